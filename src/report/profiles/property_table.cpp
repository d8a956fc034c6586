/*
 * Holds the values of the property sets on the reported stages, and prints or plots them. The
 * constructor does all the evaluating: it learns from the host how many values there are, sizes
 * the arrays, has headings and units filled in, evaluates each row and finally sorts the values
 * into those of the whole stage and those by component. Each of these steps needs the earlier
 * ones. The methods for plotting and printing only read the result. In each row the stage number
 * comes first, so value v stands in column v + 1.
 */
#include "report/profiles/property_table.h"

#include <algorithm>

#include "block/names.h"
#include "block/words/results.h"
#include "host/cu.h"
#include "host/ku.h"
#include "host/pool.h"
#include "host/report/report_writers.h"
#include "host/streams/property_set.h"
#include "host/streams/xst.h"
#include "report/page.h"

namespace tower {
namespace {

/// Returns this number of words, but at least one, because the host needs a valid address.
std::vector<Int> words(Int count) {
    return std::vector<Int>(std::max<Int>(count, 1));
}

/// The host's data about the sets, which their evaluation needs.
struct Evaluation {
    // The host sets the count and the needs here, but types and units stay empty. The table's
    // constructor must size and fill both before onStage, which reads one type and four unit words
    // for each value.
    explicit Evaluation(const BlockInput::Numbers& ids) : sets(ids) {
        KPK_UPPNPT(sets.count, sets.list.data(), count, needs[0], needs[1], needs[2], needs[3]);
    }

    /// Evaluates the mixture of the stage's liquid and vapour. The values stay missing if there is no flow.
    void onStage(const Results& results, Int stage, Real* values) const {
        const ColumnBlock& tower = results.tower;
        const StageProfiles& all = results.profiles.stages;
        const Real liquid = tower.reals(StageLiquid)[stage], vapour = tower.reals(StageVapour)[stage];
        if (!(liquid + vapour > 0) || !given(liquid + vapour)) return;
        const Real share = vapour / (liquid + vapour);
        // The composition of the mixture is calculated with the profiles' flows. On the top stage these include
        // the water that separates only on subcooling.
        const Real L = all.flow(Basis::Mole, FlowKind::Liquid)[stage],
                   V = all.flow(Basis::Mole, FlowKind::Vapour)[stage];

        const Int components = hostComponentCount();
        // The fractions come first, by flowsheet number, and a tail follows them. The fill sets
        // all of the tail but its last word to 1, and the next line then replaces the first of
        // these with the total flow, so the order matters.
        std::vector<Real> stream(components + streamTail, 0.0);
        std::fill_n(stream.begin() + components, streamTail - 1, 1.0);
        stream[components] = liquid + vapour;
        Fractions mixed;
        for (Int c = 1; c <= tower.columnComponents; ++c) {
            const Real x = all.liquid(stage, c), y = all.vapour(stage, c);
            // The two lists are indexed differently: the stream by flowsheet number, with 0 for
            // components that the column lacks, and the mixture by position in the column. With
            // liquid 30 and vapour 10 the share is 0.25, so x = 0.2 and y = 0.6 give 0.25 * 0.6 +
            // 0.75 * 0.2 = 0.3.
            stream[tower.componentList()[c] - 1] = share * y + (1 - share) * x;
            mixed.push_back((L * x + V * y) / (L + V));
        }

        const Real *const x = all.liquid.from(stage), *const y = all.vapour.from(stage);
        Int result = 0;
        KPK_UPACKI(3, sets.count, sets.list.data(), needs[2], needs[3], needs[0], needs[1], -1, -1, count,
                   tower.reals(StageTemperature)[stage], tower.reals(StagePressure)[stage], share, 1 - share, 1.0,
                   0.0, stream.data(), 0, 1, 1, 1, tower.stageOptions(stage).data(), 2, 1, 1,
                   tower.integer(FlashIterations), tower.real(FlashTolerance), simulationLevel(),
                   KU_NTCOL6[Ntcol6::PropertyLevel], tower.columnComponents, tower.componentList().data(),
                   mixed.data(), x, x, x, y, mixed.data(), HDB_RPTGLB[ReportReal::ReportFactor], 1, values, result,
                   0, CU_NTCMPP.words);
        for (Int v = 0; v < count; ++v)
            values[v] = inReportUnits(types[v], &units[4 * v], values[v], profileForm).value;
    }

    BlockInput::Numbers sets;
    Int count = 0;
    Int needs[4] = {};
    std::vector<Int> types, units;  // for each value; its units have four words
};

/// Returns the components for which a set's properties have values: the qualifiers up to their first repetition.
std::vector<Int> qualifiersOf(Int record) {
    const auto entries = propertySetInts(record, PropertySetWord::Components);
    std::vector<Int> run;
    for (Int i = 1; i <= poolInt(record + PropertySetWord::Values); ++i) {
        // Zeros before the first qualifier are skipped, but a later zero ends the run. Entries 0,
        // 3, 5, 3, 5 give 3 and 5, and so do 3, 5, 0.
        if (!run.empty() && (entries[i] == 0 || entries[i] == run.front())) break;
        if (entries[i] != 0) run.push_back(entries[i]);
    }
    return run;
}

}  // namespace

PropertyTable::PropertyTable(const Results& results, const ReportedStages& stages, const BlockInput::Numbers& sets)
    : sets_(sets), rows_(stages.rows()) {
    Evaluation evaluation(sets);
    count_ = evaluation.count;
    evaluation.types = words(count_);
    evaluation.units = words(4 * count_);
    // There is one heading and one pair of unit codes more than there are values, because number 0
    // is the stage number. With 4 values the headings take 12 * 5 = 60 words.
    headings_ = words(headingWords * (count_ + 1));
    unitCodes_ = words(2 * (count_ + 1));
    plotCodes_ = words(count_);

    // Data about each value, which HTC_UPPLOD returns. HTC_TGHEAD needs some of them.
    auto names = words(2 * count_), notes1 = words(count_), notes2 = words(count_), notes3 = words(count_),
         notes4 = words(count_);
    Scratch<3> scratch(count_);
    const auto [reals1, reals2, reals3] = scratch.arrays();
    ValueText text;
    HTC_UPPLOD(sets.count, sets.list.data(), names.data(), evaluation.types.data(), evaluation.units.data(),
               notes1.data(), notes2.data(), plotCodes_.data(), notes3.data(), reals1, reals2, reals3,
               notes4.data());
    HTC_TGHEAD(1, profileForm.width, 0, text.words.data(), 1, count_, count_ + 1, names.data(), notes2.data(),
               plotCodes_.data(), evaluation.types.data(), evaluation.units.data(), sets.count, sets.list.data(),
               headings_.data(), notes4.data(), unitCodes_.data());
    CU_SPPSET(results.tower.host.outletList, CU_NTCMPP.words);

    // The table starts with missing values, which a stage without flow keeps. The + 1 in the loop
    // skips the stage number in the first column.
    values_ = Profile(rows_, missingReal(), count_ + 1);
    for (Int row = 1; row <= rows_; ++row) {
        values_(row, 1) = static_cast<Real>(stages.number(row));
        evaluation.onStage(results, stages.global(row), values_.from(row) + 1);
    }
    sortValues();
}

void PropertyTable::sortValues() {
    std::vector<std::size_t> setOf;  // for each value, from 1; 0 for a value of the whole stage
    for (Int p = 1; p <= sets_.count; ++p) {
        const Int record = HDB_LOCATI(sets_[p]);
        const auto kinds = propertySetInts(record, PropertySetWord::Kinds);
        for (Int i = 1; i <= poolInt(record + PropertySetWord::Values); ++i)
            setOf.push_back(kinds[i] % 10 == 1 ? p : 0);
        const bool any = std::ranges::count(setOf, p) > 0;
        // Each set gets an entry, even without values by component, so that set p is at index p -
        // 1.
        byComponent_.push_back({any ? qualifiersOf(record) : std::vector<Int>{}, {}});
    }
    // Makes the length equal to the host's count, so that the loops below can't read past the end.
    setOf.resize(count_, 0);

    for (Int v = 1; v <= count_; ++v)
        if (setOf[v - 1] == 0) ofStage_.push_back(v);
    for (Int v = 1; v <= count_; ++v) {
        const std::size_t p = setOf[v - 1];
        if (p == 0) continue;
        ByComponent& set = byComponent_[p - 1];
        set.starts.push_back(v);
        // Jumps to the last value of this property, and the loop then moves on: with 3 components,
        // a property starting at 4 is followed by the value at 7. The minimum of 1 keeps v from
        // stepping back, which would repeat the same value forever if the set had no components.
        v += std::max<Int>(std::ssize(set.components), 1) - 1;
    }
}

std::string PropertyTable::headingText(Int value, Heading piece, Int count) const {
    // The piece counts from 1. BasisName of value 2 is at 24 + 7 - 1 = 30, counted from 0 in
    // headings_.
    return unpackText(heading(value) + piece - 1, count);
}

void PropertyTable::plot(const ColumnBlock& tower, const ReportedStages& stages, Int entry) const {
    std::vector<Int> labels;
    // Labels are relative to the first stage in the list: stages 12, 13 and 17 become 1, 2 and 6.
    for (const Int stage : stages.list) labels.push_back(stage - stages.list.front() + 1);
    auto work = words(count_ + 2);  // a word of 0, then one for each heading
    OUTW_PLSAME(sets_.count, sets_.list.data(), 1, count_, plotCodes_.data(), headings_.data(), work.data() + 1);
    CU_TRPLOT(rows_, labels.data(), values_.from(1), headings_.data(), count_ + 1, tower.host.ints,
              tower.host.intLength, entry, work.data(), stages.inSection, stages.direction, 6);
}

void PropertyTable::print(Int componentBasis) const {
    CU_KRVTR(100 * componentBasis, headings_.data(), rows_, count_ + 1, values_.from(1), 1);
}

void PropertyTable::printStage(Int row, Int componentBasis) const {
    std::vector<Int> headings;
    std::vector<Real> values;
    for (const Int v : ofStage_) {
        // The values of the whole stage may be scattered among those by component, so their
        // headings and values are first gathered into consecutive arrays for the host.
        headings.insert(headings.end(), heading(v), heading(v) + headingWords);
        values.push_back(at(row, v));
    }
    if (!values.empty())
        CU_KRVTR(100 * componentBasis + 1, headings.data(), 1, std::ssize(values), values.data(), 0);
    for (const ByComponent& set : byComponent_) printByComponent(set, row);
}

void PropertyTable::printByComponent(const ByComponent& set, Int row) const {
    constexpr std::size_t sideBySide = 5;
    for (std::size_t first = 0; first < set.starts.size(); first += sideBySide) {
        const auto starts = std::span(set.starts).subspan(first, std::min(sideBySide, set.starts.size() - first));
        needLines(std::ssize(set.components) + 6);
        tower::print("(/)");
        for (const Heading piece : {PropertyName, PhaseName, BasisName, Label, LabelEnd}) {
            std::vector<Field> fields;
            for (const Int v : starts) fields.push_back(inWords(headingText(v, piece), 2));
            tower::print("(12X,5(2A4,4X))", fields);
        }
        for (Int q = 0; q < std::ssize(set.components); ++q) {
            std::vector<Field> fields = {inWords(componentName(set.components[q]), 2)};
            // The values of a property follow each other in the order of the components, so
            // component q is at v + q. Beyond the last value, at() returns a missing one.
            for (const Int v : starts) fields.push_back(columnText(at(row, v + q)).field(3));
            tower::print("(2X,2A4,2X,5(2A4,A2,2X))", fields);
        }
    }
}

}  // namespace tower
