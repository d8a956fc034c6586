/*
 * Turns a configured model into a system of named variables and equations with a Jacobian pattern.
 * Sections come first, the main column as number 0 and then the strippers, and they are numbered
 * on their own and shifted to their place in the model. Connections and design specifications
 * follow, because they free or swap variables that the sections have fixed. At the end the host
 * groups and checks the finished pattern. The steps share the name and flag texts in ModelTexts,
 * while the hash function repeats the choice of fixed variables on a scratch flag text.
 */
#include "eo/build/build.h"

#include <algorithm>
#include <bit>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "eo/build/names/namer.h"
#include "eo/build/ports.h"
#include "eo/build/structure.h"
#include "eo/config/properties.h"
#include "host/engine/model_names.h"
#include "host/engine/opx_structure.h"
#include "host/messages.h"

namespace tower {

namespace {

// The numbers start at 1 because groupAndCheck returns one of them for a failure and 0 for
// success.
enum : Int { IdsClash = 1, SectionFailed = 2, GroupingFailed = 3, Unsound = 4 };
constexpr Message messageTexts[] = {
    {IdsClash, Information,
     "DUPLICATE NAMES DETECTED FOR PUMPAROUNDS AND STRIPPERS.\n"
     "PUMPAROUND NAMES WILL BE PREFIXED WITH A \"P\".\n"
     "STRIPPER NAMES WILL BE PREFIXED WITH AN \"S\"."},
    {SectionFailed, InputError, "ERROR DURING MODEL BUILD.\nCONTACT ORVANE FOR ASSISTANCE."},
    {GroupingFailed, InputError, "ERROR DURING VARIABLE GROUPING.\nCONTACT ORVANE FOR ASSISTANCE."},
    {Unsound, InputError, "ERROR IN MODEL SPARSITY.\nCONTACT ORVANE FOR ASSISTANCE."},
};
constexpr Messages messages{"EQXBLD", Messages::Level::Block, messageTexts};

constexpr Int listModelFrom = 7;  // diagnostic level

/// Gets the host's name form. The options keep it for later requests.
void askNameForm(const Model& model) {
    // Starts at 0, so the options stay as they are unless the call sets the form to 1.
    Int form = 0;
    KNFBLK_INQ_EOFORM(model.tower.host.handle, form);
    if (form != 1) return;
    // Sections have options of their own, so the form goes to all of them. idsClash reads it from
    // the main column, so this must run before it.
    for (Int k = 0; k <= model.strippers(); ++k) model.section(k).options()[ModelOption::NameForm] = 1;
}

bool idsClash(const Model& model) {
    if (model.main().options()[ModelOption::NameForm] != 1) return false;
    // Made without a clash flag, since that is what this function finds out. EQXBLD makes the
    // PartIds for the names from the result.
    const PartIds ids{model.tower};
    for (const PumparoundRecord& pumparound : model.main().pumparounds())
        for (const StripperRecord& stripper : model.main().strippers())
            if (const auto id = ids.pumparound(pumparound.number); id && id == ids.stripper(stripper.number))
                return true;
    // Parts without an id never clash: an empty pumparound id is skipped first, as two empty
    // optionals would compare equal.
    return false;
}

// A stripper without an id is named by its number. The cut to 21 characters applies to strippers
// and includes the underscore: a block prefix of 10 characters and an id of 12 make 23 with it, so
// the underscore and the id's last character are lost.
std::string sectionPrefix(const Model& model, Int section, const PartIds& ids) {
    constexpr std::size_t longest = 21;
    if (section == 0) return blockPrefix(model);
    const std::string stripper = ids.stripper(section).value_or(Stem::Stripper + std::to_string(section));
    return (blockPrefix(model) + stripper + "_").substr(0, longest);
}

/// Returns the correction to the number of specifications that a section needs: a given bottoms flow counts in the
/// stripper, not in the main column.
Int bottomsAdjustment(const Model& model, Int section) {
    // A bottoms flow counts once, in whichever of the three units it is given and even if several
    // are.
    const auto bottomsGiven = [&](Int k) {
        return model.tower.anyGiven({StripperBottomsVolumeFlow, StripperBottomsMoleFlow, StripperBottomsMassFlow},
                                    k);
    };
    // The corrections of all sections add up to 0. If stripper 1 of two has a given bottoms flow,
    // the main column gets -1, stripper 1 gets 1 and stripper 2 gets 0.
    if (section > 0) return bottomsGiven(section) ? 1 : 0;
    Int adjustment = 0;
    for (Int k = 1; k <= model.strippers(); ++k) adjustment -= bottomsGiven(k) ? 1 : 0;
    return adjustment;
}

/// Returns the given duties of a section. A stripper has at most one given duty, on its bottom stage. Its value
/// follows the values of the earlier sections.
GivenDuties givenDuties(const Model& model, const ColumnSection& section) {
    if (!section.isStripper()) return {model.dutyStages(), model.duties(), model.dutyCount()};
    const Real duty = model.tower.reals(StripperDuty)[section.number()];
    const Int heatInlet = model.tower.ints(StripperHeatInlet)[section.number()];
    if (!given(duty) && !given(heatInlet)) return {};
    // The list is 1-based, so values[1] is the first duty after those of the earlier sections.
    const List<Real> values = model.duties().from(model.stageOffset(section.number()) + 1);
    // The value is written just for a Newton solve. Otherwise the duty still counts as given, but
    // the entry is left alone.
    if (model.newtonSolve()) {
        if (given(heatInlet)) values[1] = heatStreamDuty(heatInlet);
        // Comes after the heat stream, so a given duty wins if both are present.
        if (given(duty)) values[1] = duty;
        // With exactly one cooler in the section the duty changes sign: a given 5 is held as -5.
        if (section.coolers().count() == 1) values[1] = -values[1];
    }
    // The list of stages is the section's own stage count, read as a list of one entry. That
    // number is also the bottom stage. The list points to it and holds no copy.
    return {{&section.stages(), 1}, values, 1};
}

/// Builds one section: its names, fixed variables, pattern and ports.
void EQXBLD1(const Model& model, const ColumnSection& section, const ModelTexts& texts, const PartIds& ids) {
    // `own` is the section's size and `offset` the size of what comes before it, so the section
    // owns the numbers from offset + 1 to offset + own.
    const Counts own = section.size().own, offset = model.offset(section.number());
    for (Int v = offset.variables + 1; v <= offset.variables + own.variables; ++v) {
        setDefaultLimits(model, v);
        texts.flags[v] = Solved;
    }

    const SectionIndex index(section);
    const Namer names(model, section, index, texts, ids, sectionPrefix(model, section.number(), ids));
    nameStreams(names);
    nameColumn(names);
    nameStages(names);

    // Fixes and releases variables directly in texts.flags, sometimes the same one twice: a
    // pressure may be fixed as given and then released for rated trays. The loop below therefore
    // passes on the flags after all choices are made.
    EQXSPEC(model, section, index, givenDuties(model, section), bottomsAdjustment(model, section.number()), texts);
    for (Int v = offset.variables + 1; v <= offset.variables + own.variables; ++v)
        texts.flag(model, v, texts.flags[v]);

    EQXSTRC(model, section, index);
    const List<Int> rows = model.rows(), columns = model.columns();
    // The pattern has been written with the section's own numbers. With 200 equations before the
    // section, its row 3 becomes row 203. This must happen exactly once for an entry.
    for (Int p = offset.nonzeros + 1; p <= offset.nonzeros + own.nonzeros; ++p) {
        rows[p] += offset.equations;
        columns[p] += offset.variables;
    }
    fillPortTables(model, section, index);
}

/// Lets the host sort the nonzeros, group the Jacobian's columns (column colouring) and check that the model can
/// be solved. Returns the message for a failure, or 0.
Int groupAndCheck(const Model& model, const ModelTexts& texts) {
    const Counts size = model.size().model;
    const List<Int> rows = model.rows(), rowStarts = model.rowStarts();
    // The work array must serve both sizes, so it gets the larger one. With 100 variables and 700
    // equations that is 700, not 600.
    const Int workLength = std::max(6 * size.variables, size.equations);
    std::vector<Int> columnWork(size.variables + 2);
    std::vector<Int> work(workLength);
    Int groups = 0, fewestGroups = 0, status = 1;
    OPX_GROUP(size.equations, size.variables, size.nonzeros, rows.data(), model.columns().data(),
              model.columnGroups().data(), groups, fewestGroups, status, rowStarts.data(), columnWork.data(),
              work.data(), workLength);
    // The two host routines report success differently: 1 here, but 0 for the check below, which
    // is why the status is set anew before it.
    if (status != 1) return GroupingFailed;
    model.groupCount() = groups;

    std::string checkWork(30 * size.variables, ' ');
    status = 0;
    // Uses the row starts and column work array of the grouping, so it must follow it with both
    // unchanged.
    OPX_SPSCHK(size.variables, size.equations, rowStarts.data(), columnWork.data(), texts.flags.data(),
               checkWork.data(), texts.equationNames.data(), status, 1, 1, 1);
    if (status != 0) return Unsound;

    // Writes the row numbers again from the row starts, so that they ascend: starts 1, 3, 6 give
    // rows 1, 1, 2, 2, 2. After a failure the function has already returned and the rows stay as
    // the host left them.
    Int position = 0;
    for (Int row = 1; row <= size.equations; ++row)
        for (Int p = rowStarts[row]; p < rowStarts[row + 1]; ++p) rows[++position] = row;
    return 0;
}

/// Appends the input of a design specification that its equations depend on. Its streams and its manipulated
/// variable are in the configuration.
void addSpecInput(const Model& model, const ModelSpec& spec, std::vector<Int>& words) {
    // Entry 0 of a list of components is their count; more than all of them means "all".
    const auto components = [&](auto entry) {
        // The count goes in even if no entries follow. With 5 components in the column, a count of
        // 3 adds four words, but a count of 6 adds just itself.
        words.push_back(entry(0));
        for (Int j = 1; entry(0) <= model.main().components() && j <= entry(0); ++j) words.push_back(entry(j));
    };
    const auto own = [&](Int j) { return spec.component(j); };
    const auto propertySet = [&](const Int* reference) {
        // Adds the set and name that the reference leads to, two words each, and not the reference
        // itself.
        const PropertyQuery query = DSPCPSET(reference);
        for (const Int* name : {query.set, query.name}) words.insert(words.end(), name, name + 2);
    };

    // Stands before the test for active specifications, so a change of type changes the hash even
    // if the model can't contain the specification.
    words.push_back(spec.code());
    if (!spec.active()) return;
    const DesignSpecType type = spec.type();
    switch (type.model.group) {
        case SpecGroup::Fraction:
            components([&](Int j) { return spec.baseList(1, j); });
            return components(own);
        case SpecGroup::Recovery:
        case SpecGroup::Flow:
            return components(own);
        case SpecGroup::Ratio:
            components([&](Int j) { return spec.baseList(3, j); });
            return components(own);
        case SpecGroup::PropertyPair:
            propertySet(spec.basePropertySet());
            return propertySet(spec.propertySet());
        case SpecGroup::Property:
            return propertySet(spec.propertySet());
        default:
            // Of the remaining types, only a curve point has another input here, its percentage.
            // Its bits are taken unchanged, so no rounding can hide a difference.
            if (type.kind == SpecKind::CurvePoint)
                words.push_back(std::bit_cast<Int>(model.tower.reals(SpecFactor)[spec.number()]));
    }
}

std::string blanks(Int count) {
    return std::string(count, ' ');
}

// The list points into the string, which must therefore outlive it and keep its size.
List<char> charactersOf(std::string& text) {
    return {text.data(), static_cast<Int>(text.size())};
}

}  // namespace

Int hashOfBuildInput(const Model& model) {
    std::string flags = blanks(model.size().model.variables);
    // Covers the whole model, because the sections write at their offsets. Positions that no
    // section owns stay blank.
    const ModelTexts flagsOnly{{}, {}, charactersOf(flags)};
    for (Int k = 0; k <= model.strippers(); ++k) {
        const ColumnSection section = model.section(k);
        Int& level = section.options()[ModelOption::DiagnosticLevel];
        const Int listed = std::exchange(level, 0);  // the build lists the index
        // Just the flags are scratch. For a Newton solve, this call and givenDuties write held
        // values and duties to the model as in a build.
        EQXSPEC(model, section, SectionIndex(section), givenDuties(model, section), bottomsAdjustment(model, k),
                flagsOnly, false);
        level = listed;
    }
    std::vector<Int> words;
    for (Int n = 1; n <= model.specifications(); ++n) addSpecInput(model, model.specification(n), words);
    const std::string_view specifications(reinterpret_cast<const char*>(words.data()), words.size() * sizeof(Int));
    // Setting the lowest bit rules out 0: a hash of 6 becomes 7, and 0 becomes 1.
    return static_cast<Int>(std::hash<std::string>{}(flags.append(specifications)) | 1);
}

void EQXBLD(const Model& model) {
    const Counts size = model.size().model;
    askNameForm(model);
    // The names stand one after another in fields of equal length, filled with blanks. These
    // strings own the text that `texts` points to until the build ends.
    std::string variableNames = blanks(ModelTexts::nameLength * size.variables),
                equationNames = blanks(ModelTexts::nameLength * size.equations), flags = blanks(size.variables);
    const ModelTexts texts{charactersOf(variableNames), charactersOf(equationNames), charactersOf(flags)};

    const PartIds ids{model.tower, idsClash(model)};
    if (ids.clash) messages.issue(IdsClash);
    // A failed section doesn't end the loop, and the later steps run too.
    for (Int k = 0; k <= model.strippers(); ++k) {
        EQXBLD1(model, model.section(k), texts, ids);
        if (model.error != 0) messages.issue(SectionFailed);
    }
    EQXCXN(model, texts);
    // Must follow the connections: a specification is swapped only if its manipulated variable is
    // still fixed, and a connection may have freed that variable.
    EQXDSPC(model, texts);

    if (const Int failure = groupAndCheck(model, texts)) {
        messages.issue(failure);
        ++model.error;
    }
    // Also runs after a failure, so the lists can help to find it. Both routines are given level
    // 10 even if the actual level is 7.
    if (model.main().diagnosticLevel() >= listModelFrom) {
        constexpr Int always = 10;
        EQXPRVAR(model, texts, always);
        EQXPRJAC(model, texts, always);
    }
}

}  // namespace tower
