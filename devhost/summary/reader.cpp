/*
 * Parses the items of the summary stream into tables whose values carry their property code, set
 * members and units. A Reader passes once over the tokens. Set records fill sets_, a declaration
 * multiplies such sets out into an ordered list of slots, and the table's values are matched with
 * these slots one by one. So a set must precede its declaration, and a declaration its values. The
 * first fault ends the reading, but tables completed before it are kept; tolerated irregularities
 * are noted as deviations. The functions of Records search the result.
 */
#include "devhost/summary/reader.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "devhost/host/host.h"
#include "devhost/summary/tokens.h"
#include "host/hdb.h"
#include "host/physical_types.h"

namespace devhost::summary {
namespace {

/// The position of a value: a member of a set, or a combination of members of several sets.
struct Slot {
    Place place = {};
    Int property = 0;
    char qualifier = 0;  // '1' integer, '2' real, '5' plain text, '6' quoted text; 0 without a property
    // Physical type of the value; 0 means that it must come without units.
    Int type = 0;
};
using Slots = std::vector<Slot>;

/// Property codes: the kind of a key component; a design specification's difference, and the last text before its
/// manipulated variable.
constexpr Int keyKind = 132, specDifference = 241, lastSpecText = 640;

void require(bool holds, const std::string& otherwise) {
    if (!holds) throw std::runtime_error(otherwise);
}

/// Returns all combinations. The first set varies fastest.
Slots product(const Slots& first, const Slots& second) {
    Slots all;
    for (const Slot& b : second)
        for (const Slot& a : first) {
            require(!a.qualifier || !b.qualifier, "a table has two sets of properties");
            // The copy starts from the side that has the property, so its code, qualifier and type
            // are kept whichever side it is on. Then the other side's members are added. For
            // components A, B and properties p, q the order is A p, B p, A q, B q.
            Slot& both = all.emplace_back(a.qualifier ? a : b);
            for (const auto& member : (a.qualifier ? b : a).place)
                require(both.place.insert(member).second, "a table has two sets of " + member.first);
        }
    return all;
}

std::map<std::string, Slots> predefinedSets() {
    using namespace tower::PhysicalType;
    // Sets that declarations may use although no record of the stream defines them. The order of
    // the slots matters, as values are matched by position: the balance has MOLE IN, MOLE OUT,
    // MASS IN and so on.
    std::map<std::string, Slots> sets;
    for (int c = 0; c < model().size(); ++c) sets["%ID_NCC"].push_back({.place = {{"COMPONENTS", model()[c].id}}});
    constexpr std::pair<const char*, Int> totals[] = {
        {"MOLE", MoleFlow}, {"MASS", MassFlow}, {"STDVOL", VolumeFlow}, {"ENTHALPY", Duty}};
    for (const auto& [total, type] : totals)
        for (const char* side : {"IN", "OUT"})
            sets["%ID_RXBAL"].push_back({{{"NAME", total}, {"SIDE", side}}, 0, '2', type});
    return sets;
}

// The token list must end with NoMore, because the position isn't checked against the size. The
// position only moves forward, so each decision rests on the current token.
class Reader {
  public:
    Reader(const std::vector<report::Item>& items, Records& records)
        : tokens_(tokensOf(items)), records_(records) {}

    void readAll() {
        while (!at(Token::NoMore)) {
            try {
                readRecord();
            } catch (const std::runtime_error& fault) {
                // where_ changes when a record has given its name. A fault before that is reported
                // with the name of the record before it.
                throw std::runtime_error(where_ + ": " + fault.what());
            }
        }
        // The test comes first because the message reads the first declaration, which doesn't
        // exist in an empty map.
        if (!declared_.empty())
            require(false, "table " + std::to_string(declared_.begin()->first) + " has no values");
    }

  private:
    const Token& token() const { return tokens_[at_]; }
    bool at(Token::Kind kind) const { return token().kind == kind; }
    // Moves on only if the token matches. The increment is part of the condition and is never 0
    // there, so the result is true exactly when a token was consumed.
    bool skip(Token::Kind kind) { return at(kind) && ++at_; }
    bool skip(const char* word) { return at(Token::Value) && shown(token().value) == word && ++at_; }
    const Token& take(Token::Kind kind, const char* what) {
        require(at(kind), std::string(what) + " is missing");
        return tokens_[at_++];
    }
    std::string word() { return shown(take(Token::Value, "a word").value); }
    Int number(Token::Kind kind) {
        const Int* found = std::get_if<Int>(&take(kind, "a number").value);
        require(found, "a number is no integer");
        return *found;
    }
    void endRecord() { take(Token::End, "the end of the record"); }

    void readRecord() {
        if (skip(Token::End)) return;
        if (skip("IDSET")) return readSet();
        if (skip("LSET")) return readDeclaration();
        if (at(Token::Header)) return readTable();
        if (skip(Token::Stage)) return readStage();
        // The remaining form is an opening bracket, COL and a number. It has no end of record, and
        // is accepted as a deviation.
        require(skip(Token::Open) && skip("COL"), "what follows is no record");
        number(Token::Value);
        records_.deviations.insert(Deviation::SectionMark);
    }

    /// Numbers continue from block to block, so the first one can be any number.
    Int nextNumber(const std::string& prefix, Int& last) {
        // The name is kept in where_ for the messages, and readSet also builds the set's key from
        // it.
        where_ = word();
        const std::string digits = where_.starts_with(prefix) ? where_.substr(prefix.size()) : "";
        require(!digits.empty() && digits.find_first_not_of("0123456789") == std::string::npos,
                "it has no number");
        const Int own = std::stoll(digits);
        // 0 stands for no number so far, so the first one must be positive. After ID_6 only ID_7
        // is accepted, which also excludes duplicates.
        require(last == 0 ? own > 0 : own == last + 1, "it follows number " + std::to_string(last));
        return last = own;
    }

    void readSet() {
        nextNumber("ID_", lastSet_);
        take(Token::Open, "its kind");
        // The first kind tells what the members are. For PROPERTIES, the further kinds name what
        // follows each property, such as its component.
        std::vector<std::string> kinds = {word()};
        while (skip(",")) kinds.push_back(word());
        take(Token::Close, "the end of its kind");

        // Declarations refer to a set with a percent sign, so ID_7 is stored as %ID_7.
        Slots& members = sets_["%" + where_];
        take(Token::Open, "the list of its members");
        while (!skip(Token::Close)) {
            if (kinds[0] == "PROPERTIES") {
                members.push_back(readProperty(kinds));
            } else if (const std::string member = word(); member.starts_with('#')) {
                // A count stands for numbered members: #3 gives the members 1, 2 and 3.
                for (Int k = 1; k <= std::atoll(member.c_str() + 1); ++k)
                    members.push_back({{{kinds[0], std::to_string(k)}}});
            } else {
                members.push_back({{{kinds[0], member}}});
            }
        }
        endRecord();
        ++records_.sets;
    }

    Slot readProperty(const std::vector<std::string>& kinds) {
        Slot slot = {.property = number(Token::Value)};
        const std::string qualifier = word();
        require(qualifier == "*1" || qualifier == "*2" || qualifier == "*5" || qualifier == "*6",
                "no such qualifier: " + qualifier);
        slot.qualifier = qualifier[1];
        // In a set, the units token holds a physical type; after a value in a table it holds a
        // units index. readValue converts the type before it compares the two.
        if (at(Token::Units)) slot.type = number(Token::Units);
        for (std::size_t k = 1; k < kinds.size(); ++k) {
            require(skip(","), "a member lacks its " + kinds[k]);
            slot.place[kinds[k]] = word();
        }
        return slot;
    }

    /// Reads a set, or a list of products of sets, one after the other.
    Slots readSets() {
        // A name stands for one set. A bracket holds terms whose slots are appended in order, and
        // each term may be a product: with 2, 3 and 4 members, (%ID_1 & %ID_2 %ID_3) gives 2 * 3 +
        // 4 = 10 slots.
        if (!skip(Token::Open)) {
            const std::string name = word();
            require(sets_.contains(name), name + " is not declared");
            return sets_[name];
        }
        Slots all;
        while (!skip(Token::Close)) {
            Slots term = readSets();
            while (skip("&")) term = product(term, readSets());
            all.insert(all.end(), term.begin(), term.end());
        }
        return all;
    }

    void readDeclaration() {
        const Int table = nextNumber("L_", lastTable_);
        require(at(Token::Open), "the list of its sets is missing");
        declared_[table] = readSets();
        // A slot without a qualifier would leave readValue nothing to compare the value's kind
        // with.
        require(std::ranges::all_of(declared_[table], &Slot::qualifier), "it has values without a property");
        // The header of a table with a routine may follow directly, without an end of record. It
        // isn't consumed here, so readRecord finds it next.
        if (at(Token::Header) && !token().header.routine.empty())
            records_.deviations.insert(Deviation::BalanceHead);
        else
            endRecord();
    }

    void readTable() {
        const report::TableHeader& header = tokens_[at_++].header;
        where_ = header.name + " (table " + std::to_string(header.table) + ')';
        // Taking the declaration out of the map makes a second table with the same number fail,
        // and leaves in declared_ just the tables that readAll must report. The slots live as long
        // as this local variable.
        const auto declaration = declared_.extract(header.table);
        require(!declaration.empty(), "it is not declared, or has its values already");
        const Slots& slots = declaration.mapped();

        Table table = {header.name, header.block, {}};
        // IN_PORT may lack the opening bracket, and the end of the record may then close its list.
        const bool inlets = header.name == "IN_PORT";
        require(skip(Token::Open) || inlets, "the list of its values is missing");
        while (!at(Token::Close) && !(inlets && at(Token::End))) {
            // Must precede the access to slots, since the number of values read so far is the
            // index of the next slot.
            require(table.cells.size() < slots.size(), "it has too many values, or their list isn't closed");
            const Slot& slot = slots[table.cells.size()];
            table.cells.push_back(readValue(slot, header.name));
            // After these properties an end of record may stand between the values without ending
            // the table.
            const bool mayEnd =
                slot.property == keyKind || (header.name == "DES_SPEC" && slot.property == lastSpecText);
            if (mayEnd && skip(Token::End)) records_.deviations.insert(Deviation::EndAmongValues);
        }
        constexpr std::size_t portRow = 3;
        // IN_PORT may stop early, but only after whole groups of three values: of 9 slots, 6
        // values are accepted and 7 are not. The closing bracket is optional in this case.
        if (inlets && table.cells.size() < slots.size() && table.cells.size() % portRow == 0) {
            records_.deviations.insert(Deviation::PortWithoutRow);
            skip(Token::Close);
        } else {
            require(table.cells.size() == slots.size(), "it has too few values");
            take(Token::Close, "the end of its values");
        }
        endRecord();
        // The table is added only after its record has ended, so a table with a fault doesn't
        // appear in the result.
        records_.tables.push_back(std::move(table));
    }

    Cell readValue(const Slot& slot, const std::string& table) {
        const auto check = [&](bool holds, const char* otherwise) {
            if (!holds) require(false, "a value of property " + std::to_string(slot.property) + ' ' + otherwise);
        };
        check(at(Token::Value), "is missing");
        const Token& found = tokens_[at_++];
        const Real* real = std::get_if<Real>(&found.value);
        char kind = found.quoted ? '6' : '5';
        if (std::holds_alternative<Int>(found.value)) kind = '1';
        if (real) kind = '2';
        // A missing value is stored as a real, so it is accepted in place of an integer or a text
        // too.
        check(kind == slot.qualifier || (real && !tower::given(*real)), "is of another kind");
        check(at(Token::Units) == (slot.type != 0), slot.type != 0 ? "has no units" : "has units");

        const Int units = slot.type != 0 ? number(Token::Units) : 0;
        // Two departures from the expected units are tolerated and noted: a design specification's
        // difference may have the units of the value just before it, and tables starting with TWRY
        // may use other units.
        if (slot.type != 0 && units != report::unitsIndex(slot.type)) {
            const bool difference = table == "DES_SPEC" && slot.property == specDifference;
            check(difference ? units == lastUnits_ : table.starts_with("TWRY"), "has the units of another type");
            records_.deviations.insert(difference ? Deviation::DifferenceUnits : Deviation::SeparateUnits);
        }
        // Also set for values without units, which give 0, so the comparison above sees only the
        // immediately preceding value.
        lastUnits_ = units;
        return {slot.property, slot.place, found.value, units};
    }

    /// Reads names, each with a value or a list of components and their values. A phase applies until the next
    /// one.
    void readStage() {
        Place place = {{"TRAY_NO", std::to_string(number(Token::Value))}};
        where_ = "the record of stage " + place["TRAY_NO"];
        Table table = {"TRAY", 0, {}};
        const auto addValue = [&](const Place& of) {
            table.cells.push_back({0, of, take(Token::Value, "a value").value});
            require(std::holds_alternative<Real>(table.cells.back().value), "a value is no real");
        };
        while (!skip(Token::End)) {
            // The phase stays in place for the names that follow, while NAME is replaced each
            // time. A quoted text directly after a name becomes part of the name.
            if (at(Token::Phase)) place["PHASE"] = shown(tokens_[at_++].value);
            place["NAME"] = word();
            if (token().quoted) place["NAME"] += ' ' + word();
            if (!skip(Token::Open)) {
                addValue(place);
                continue;
            }
            // Works on a copy, so that the last component of the list doesn't stick to the next
            // name. The body reads a component, and the loop's last part then adds its value.
            for (Place ofComponent = place; !skip(Token::Close); addValue(ofComponent))
                ofComponent["COMPONENTS"] = word();
        }
        records_.tables.push_back(std::move(table));
    }

    const std::vector<Token> tokens_;
    Records& records_;
    std::size_t at_ = 0;
    std::string where_ = "the start";
    std::map<std::string, Slots> sets_ = predefinedSets();
    std::map<Int, Slots> declared_;  // tables whose values are still to come
    Int lastSet_ = 0, lastTable_ = 0, lastUnits_ = 0;
};

}  // namespace

Records read(const std::vector<report::Item>& items) {
    Records records;
    try {
        // The reader writes directly into records, so what it stored before a fault is still
        // returned. Callers must look at fault to know whether the stream was read to its end.
        Reader(items, records).readAll();
    } catch (const std::runtime_error& fault) {
        records.fault = fault.what();
    }
    return records;
}

std::vector<Cell> Records::cells(const std::string& name, Int property, const Place& place) const {
    std::vector<Cell> found;
    for (const Table& table : tables) {
        if (table.name != name) continue;
        for (const Cell& one : table.cells)
            if (one.property == property && std::ranges::includes(one.place, place)) found.push_back(one);
    }
    return found;
}

Cell Records::cell(const std::string& table, Int property, const Place& place) const {
    const std::vector<Cell> found = cells(table, property, place);
    // Several matches are an error just like none. The count in the message tells whether the
    // place was too loose or wrong.
    if (found.size() == 1) return found.front();
    throw std::out_of_range(table + " has " + std::to_string(found.size()) + " such values of property " +
                            std::to_string(property));
}

Real Records::real(const std::string& table, Int property, const Place& place) const {
    // Throws std::bad_variant_access if the value is an integer or a text.
    return std::get<Real>(cell(table, property, place).value);
}

bool Records::has(const std::string& table) const {
    return std::ranges::count(tables, table, &Table::name) > 0;
}

}  // namespace devhost::summary
