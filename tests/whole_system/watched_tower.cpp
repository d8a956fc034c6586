/*
 * Plays the host for one tower and writes down what each call does as lines of text, so that tests
 * can compare whole answers. A call to take empties the last answer and the host's records, hands
 * the call to carryOut, and then checks that nothing of the host's was left changed. Values go
 * into the answer through note, while broken rules go into faults through require and stay there
 * over later calls. For model requests, the variables and nonzero positions are kept here between
 * calls and put back into the work space before each one.
 */
#include "tests/whole_system/watched_tower.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

#include "block/status.h"
#include "block/words/configuration.h"
#include "block/words/model.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/host/streams.h"
#include "devhost/host/strict.h"
#include "devhost/report/curves.h"
#include "devhost/summary/reader.h"
#include "devhost/tower/results.h"
#include "host/engine/opx_units.h"
#include "host/pool.h"
#include "host/report/outw.h"
#include "tests/common.h"

namespace whole_system {

using namespace tower;
namespace pool = devhost::pool;
namespace streams = devhost::streams;

namespace {

std::string digits(Real value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.17g", value);
    return text;
}

/// Returns false for the missing marker, and for results that were calculated from it.
bool isNumber(Real value) {
    // The limit is a thousandth of the marker, so half the marker is rejected too. A NaN fails the
    // comparison and is rejected like an infinity.
    return std::abs(value) < 1e-3 * missingReal();
}

}  // namespace

const char* nameOf(Call call) {
    // The enum value is the index, so the order must follow that of Call. A missing entry at the
    // end would compile and leave a null pointer.
    constexpr const char* names[callKinds] = {"check",
                                              "calculate",
                                              "results only",
                                              "check for equations",
                                              "configure",
                                              "build",
                                              "sequential solve",
                                              "initialise",
                                              "build after reset",
                                              "residuals",
                                              "Jacobian",
                                              "copy back",
                                              "second build",
                                              "report",
                                              "report of the model",
                                              "curves",
                                              "queries"};
    return names[static_cast<int>(call)];
}

// The base class is constructed before the member, so the model is given a tower that already has
// its input.
WatchedTower::WatchedTower(const devhost::TowerInput& input, devhost::Flowsheet where)
    : Tower(input, where), model(*this, library()) {}

Answer WatchedTower::take(Call kind) {
    call_ = kind;
    answer_.clear();
    devhost::messages::clear();
    devhost::calls::clear();
    devhost::report::clear();
    // Leaves out the blocks that the model may keep between calls. If a build raises the held
    // blocks from 10 to 12 and keeps both, the difference stays 10 and nothing counts as lost.
    const Int blocks = pool::heldBlocks() - blocksKept();
    const auto units = std::to_array(OPX_UNITSDEF.words);
    // These two lists are not cleared for a new call, so their lengths are remembered and only
    // entries added by this call count as faults.
    const auto errors = pool::errors().size(), complaints = devhost::strict::complaints().size();

    carryOut(kind);

    // The status follows the lines that the call itself has added and comes before the messages.
    answer_.push_back("status " + std::to_string(status()));
    for (const auto& message : devhost::messages::all()) {
        constexpr Int brokenOff = 9999;
        require(message.number != brokenOff, "it was broken off by an exception");
        answer_.push_back(message.routine + " " + std::to_string(message.number));
        answer_.insert(answer_.end(), message.lines.begin(), message.lines.end());
    }
    require(status() != BlockStatus::Running, "the status is still \"running\"");
    require(pool::heldBlocks() - blocksKept() == blocks, "blocks of the pool are lost");
    require(std::to_array(OPX_UNITSDEF.words) == units, "the host's units are changed");
    require(devhost::strict::openBrackets() == 0, "a property bracket is open");
    // Both counts start at zero with each call, so every call must undo its own changes of the
    // mode.
    require(devhost::calls::count("KTS_SET_VQMOD") == devhost::calls::count("KTS_RESET_VQMOD"),
            "the property mode is changed");
    // The condition stands outside require because its arguments are evaluated first, and back()
    // of an empty list is undefined.
    if (pool::errors().size() > errors) require(false, pool::errors().back());
    if (devhost::strict::complaints().size() > complaints) require(false, devhost::strict::complaints().back());
    return answer_;
}

void WatchedTower::carryOut(Call kind) {
    switch (kind) {
        case Call::Check:
            accepted_ = check(library());
            return;
        case Call::Calculate:
            return calculate(Calculation::Full);
        case Call::ResultsOnly:
            return calculate(Calculation::ResultsOnly);
        case Call::CheckForEquations:
            return answer_.push_back(std::to_string(model.checkInput()));
        case Call::Report:
        case Call::ReportOfModel:
            return report(kind == Call::ReportOfModel);
        case Call::Curves:
            heatingCurves(library());
            return noteCurves();
        case Call::Queries:
            return query();
        default:
            // Maps the remaining kinds by their distance from Configure: Build is one after it in
            // Call, so it becomes the request one after Request::Configure. Both enums must keep
            // the same order, and a new kind that is no model request needs its own case above.
            return request(Request(static_cast<Int>(Request::Configure) + static_cast<Int>(kind) -
                                   static_cast<Int>(Call::Configure)));
    }
}

void WatchedTower::calculate(Int mode) {
    HDB_GLOBAL[Global::CalculationMode] = mode;
    Tower::calculate(library());
    // The mode is a global word of the host, so it is put back before another tower or call can
    // see it.
    HDB_GLOBAL[Global::CalculationMode] = Calculation::Full;
    noteOutlets();
    if (mode != Calculation::Full) return;
    // A failed calculation must leave a message, unless its status is VaryAtBound. The balances
    // are checked only for status 0.
    if (status() != 0)
        return require(status() == BlockStatus::VaryAtBound || !devhost::messages::all().empty(),
                       "it fails without a word");
    const devhost::BlockBalance open = devhost::balance(*this);
    // Written as "less than", so a balance that is NaN is a fault as well.
    require(open.components < 1e-5, "status 0 with a component balance that is off by " + digits(open.components));
    const auto dropsDuty = [](const auto& message) { return message.routine == "UDL14A" && message.number == 2; };
    // The heat balance is tested only if the duties count as entered and no message 2 of UDL14A
    // was given. The component balance has no such exception.
    if (dutiesAsEntered && std::ranges::none_of(devhost::messages::all(), dropsDuty))
        require(open.enthalpy < 1e-4, "status 0 with a heat balance that is off by " + digits(open.enthalpy));
}

void WatchedTower::request(Request what) {
    const ColumnBlock block = view();
    Real* const x = block.rwork(work::Variables).data();
    Int *const rows = block.iwork(work::NonzeroRows).data(), *const columns =
                                                                 block.iwork(work::NonzeroColumns).data();
    // The length is the distance to the next work area: starts at 101 and 151 give 50 variables.
    // It is taken anew for each request, and added elements start at zero.
    x_.resize(block.location(work::LowerBounds) - block.location(work::Variables));
    rows_.resize(block.location(work::NonzeroColumns) - block.location(work::NonzeroRows));
    columns_.resize(rows_.size());
    std::ranges::copy(x_, x);
    std::ranges::copy(rows_, rows);
    std::ranges::copy(columns_, columns);

    const bool answered = model.ask({what});
    answer_.push_back(answered ? "answered" : "refused");
    if (what == Request::CopyBack) noteOutlets();
    // A refused request leaves the kept copies as they were, and so do CopyBack and
    // SequentialSolve, so the next request starts from the last ones taken.
    if (!answered || what == Request::CopyBack || what == Request::SequentialSolve) return;

    // Uses the pointers and lengths from before the request, which therefore must not move the
    // work areas.
    std::copy_n(x, x_.size(), x_.begin());
    std::copy_n(rows, rows_.size(), rows_.begin());
    std::copy_n(columns, columns_.size(), columns_.begin());
    if (what == Request::Residuals || what == Request::Jacobian) {
        const List<Real> values = what == Request::Residuals ? model.r() : model.values();
        // The model's lists count from 1. Nothing is listed after a failure, and for status 0 a
        // value need only be finite, however large.
        for (Int k = 1; status() == 0 && k <= values.length(); ++k) {
            note("value", values[k], false);
            require(std::isfinite(values[k]), "status 0 with the value " + digits(values[k]));
        }
    } else if (what != Request::Configure) {
        noteModel();
    }
}

void WatchedTower::noteModel() {
    for (Int j = 1; j <= model.variables(); ++j) {
        answer_.push_back(model.variableName(j) + (model.fixed()[j] == 1 ? " fixed" : ""));
        // Only Initialise lists values. The answers of builds hold names, fixed marks and
        // positions, so they can be compared as structure alone.
        if (call_ == Call::Initialise) note(model.variableName(j), model.x()[j], true);
    }
    for (Int i = 1; i <= model.equations(); ++i) answer_.push_back(model.equationName(i));
    for (Int k = 1; k <= model.nonzeros(); ++k)
        answer_.push_back(std::to_string(model.rows()[k]) + " " + std::to_string(model.columns()[k]));
}

void WatchedTower::report(bool ofModel) {
    HDB_RPTGLB[ReportInt::SummaryLevel] = Summary::Everything;
    // Selects the report of the model for this one report and is reset below, because the answers
    // are shared by all towers.
    devhost::answers().equationOption = ofModel ? 1 : 0;
    Tower::report(library());
    devhost::answers().equationOption = 0;

    const devhost::summary::Records records = devhost::summary::read();
    require(records.fault.empty(), "summary: " + records.fault);
    // A cell may hold the missing marker itself, but with status 0 not a number calculated from
    // it.
    for (const auto& table : records.tables)
        for (const auto& cell : table.cells)
            if (const Real* value = std::get_if<Real>(&cell.value))
                note(table.name + " " + std::to_string(cell.property), *value,
                     status() == 0 && *value != missingReal());
    for (const std::string& line : devhost::report::lines()) {
        // The host adds the text of the latest status, which may come from another block.
        if (line.find("BLOCK STATUS") == std::string::npos) answer_.push_back(line);
        // The infinities are looked for only after a blank or a minus sign, so a word that merely
        // contains "inf" is no fault.
        for (const char* word : {"NaN", "nan", " Inf", " inf", "-Inf", "-inf"})
            require(status() != 0 || line.find(word) == std::string::npos, "status 0 with the line " + line);
    }
    noteCurves();
}

/// Also queries ports, stages and kinds that don't exist.
void WatchedTower::query() {
    const devhost::Library& ask = library();
    const auto noteAll = [&](std::initializer_list<Int> words) {
        for (const Int word : words) answer_.push_back(std::to_string(word));
    };
    // One variable serves for every argument whose result isn't noted, so a routine can get the
    // same address several times.
    Int unused = 0, first = 0, second = 0, third = 0;
    // Runs from 0 to one past the larger count: with 2 inlets and 3 outlets it asks for ports 0 to
    // 4.
    for (Int port = 0; port <= std::max(call.inlets, call.outlets) + 1; ++port)
        for (const auto routine : {ask.TOWRUTL_SIN_VLOC, ask.TOWRUTL_SOUT_VLOC}) {
            routine(&call.block, &port, &first, &second);
            noteAll({first, second});
        }
    for (Int kind = 0; kind <= 6; ++kind)
        for (Int stage : {Int{0}, Int{2}, integer(Stages) + 1}) {
            // Set anew for every query, since the routines get pointers to them and could change
            // them for the next one.
            auto id = packed<2>("PA");
            Int shown = status();
            Real duty = 0, inlet = 0, outlet = 0;
            ask.TOWRUTL_UTL_OFFSETS(&kind, &stage, id.data(), &unused, &first, &second, &unused, &unused,
                                    call.ints);
            ask.TOWRUTL_UTL_DUTITO(&unused, &kind, &stage, id.data(), &unused, &unused, call.ints, &unused,
                                   call.reals, &duty, &inlet, &outlet, &unused, &unused, &unused, &unused, &third,
                                   &shown);
            noteAll({first, second});
            for (const Real value : {duty, inlet, outlet}) note("utility", value, false);
        }
    for (const Int stream : call.outletList) {
        std::array<Int, 2> id = packed<2>(streams::id(stream)), stripper{}, pumparound{};
        ask.TOWR_GET_HEAT_STRIP(call.ints, call.outletList.data(), id.data(), stripper.data());
        ask.TOWR_GET_ST_PUMP(call.ints, call.outletList.data(), id.data(), pumparound.data(), &first, &second,
                             &third);
        noteAll({stripper[0], pumparound[0], first, second, third});
    }
    for (Int form = 0; form <= 3; ++form)
        for (const auto& [table, result] :
             {std::pair{"PROFILE", "TEMP"}, {"COMPS", "X"}, {"STR-PROFILE", "TEMP"}}) {
            auto keyword = packed<3>(table), variable = packed<3>(result), id = packed<3>("1");
            // The name starts as 65 blanks for the routine to fill. The lengths of both texts
            // follow at the end of the call, as Fortran expects for character arguments.
            std::string name(65, ' '), block = "TOWER";
            Real sign = 1;
            ask.TOWR_TOWERMOD_SETEON(&form, &call.block, keyword.data(), variable.data(), &unused, id.data(),
                                     id.data(), id.data(), &unused, &unused, name.data(), block.data(), &sign,
                                     &unused, &third, name.size(), block.size());
            answer_.push_back(name);
        }
}

void WatchedTower::require(bool holds, const std::string& otherwise) {
    const std::string start = std::string(nameOf(call_)) + ": ";
    // Keeps only the first of several faults in a row from the same kind of call, as later ones
    // often follow from it. The colon in the start keeps "report" apart from "report of the
    // model".
    if (!holds && (faults.empty() || !faults.back().starts_with(start))) faults.push_back(start + otherwise);
}

// The value goes into the answer even if it is bad, and the fault then quotes that line.
void WatchedTower::note(const std::string& what, Real value, bool mustBeNumber) {
    answer_.push_back(what + " " + digits(value));
    if (mustBeNumber && !isNumber(value)) require(false, "status 0 with " + answer_.back());
}

void WatchedTower::noteOutlets() {
    for (const Int outlet : call.outletList) {
        const std::string id = streams::id(outlet);
        if (!streams::calculated(outlet)) {
            // An outlet without results is a fault only if the status claims success.
            require(status() != 0, "status 0 without the outlet " + id);
        } else if (!streams::isMaterial(outlet)) {
            note(id, streams::duty(outlet), status() == 0);
        } else {
            const streams::Material stream = streams::read(outlet);
            for (const Real flow : stream.flows) note(id + " flow", flow, status() == 0);
            // An empty stream has no state worth comparing, so only its zero flows are noted.
            if (stream.total == 0) continue;
            for (const Real value : {stream.T, stream.P, stream.enthalpy})
                note(id + " state", value, status() == 0);
        }
    }
}

// Without curves this adds no line, so the answer can then consist of the status alone.
void WatchedTower::noteCurves() {
    for (const auto& curve : devhost::report::curves())
        for (const Real value : {curve.duty, curve.inlet.T, curve.inlet.P, curve.outlet.T, curve.outlet.P})
            note("curve", value, status() == 0);
}

/// Returns how many blocks of the pool a model keeps between calls.
Int WatchedTower::blocksKept() const {
    using namespace configuration;
    // Each word whose count isn't zero stands for one kept block, whatever its size. A further
    // block kept between calls must be added here, or take reports it as lost.
    return std::ranges::count_if(std::array{GroupBlockHandle, RowStartHandle, KeptModel},
                                 [&](IntWord word) { return BlockInput::count(integer(word)) != 0; });
}

}  // namespace whole_system
