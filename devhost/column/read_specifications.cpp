// Turns the block's design specifications and manipulated variables into input of the column solver.
//
// A specification measures flows, fractions, ratios, recoveries, duties, temperatures, overflash, and the
// distillation points, gaps and other properties of products and stages.
#include <algorithm>

#include "block/design_specs.h"
#include "block/products.h"
#include "block/varies.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/column/read_column.h"
#include "devhost/report/property_sets.h"
#include "host/hdb.h"

namespace devhost {

using namespace tower;

namespace {

// Turns one design specification, counted from 1, into a condition. It reads the arrays and the
// finished reading but changes neither. The meaning of the table entries depends on the kind, so
// the same column can hold a stage, a count or a negated number.
class Specification {
  public:
    Specification(const SolverArrays& arrays, const ColumnReading& reading, Int number)
        : a_(arrays),
          r_(reading),
          i_(number),
          rows_(arrays.block.count(DesignSpecs)),
          type_(designSpecType(arrays.block.ints(SpecType)[number])),
          basis_(basisOf(type_.basis)) {}

    /// Returns a condition without measures if the solver doesn't support the specification.
    Condition condition() const {
        // Starts with the value as given; duty, ratio and assay may change its sign or unit. If
        // c.of is still empty at the end, readSpecifications sets unsupportedMeasure.
        Condition c{{}, a_.block.reals(SpecValue)[i_], {}};
        switch (type_.kind) {
            case SpecKind::Fraction:
                c.of = {leaving(stage(), phase(), components())};
                c.per = {leaving(stage(), phase(), baseComponentsOfFraction())};
                break;
            case SpecKind::Temperature:
                c.of = {{Measure::Temperature, fromZero(stage())}};
                break;
            case SpecKind::DutyOrFlow:
                // Without a basis the quantity is a duty. Otherwise it's a flow: that of a stage
                // if no products are listed, or else the sum over the listed products.
                if (type_.basis == codes::None)
                    duty(stage(), c.of, c.value);
                else if (table(Ntcm11::SpecStreams, 1) == 0)
                    c.of = goingOn(stage(), phase(), components());
                else
                    c.of = products(Ntcm11::SpecStreams, components());
                break;
            case SpecKind::Ratio:
                ratio(c);
                break;
            case SpecKind::Recovery:
                c.of = products(Ntcm11::SpecStreams, components());
                c.per = feeds(components());
                if (productTakesPartOf(c.per)) c.of.clear();  // this solver can't measure it
                break;
            case SpecKind::Overflash:
                // A negative stage is the number of a connection: -3 stands for connection 3,
                // which is stream 2. The divisor is the whole flow of the base feeds, since an
                // empty component list doesn't restrict a measure.
                if (stage() < 0)
                    c.of = {{Measure::StreamFlow, fromZero(-stage()), basis_}};
                else
                    c.of = {{Measure::RunningOn, fromZero(stage()), basis_}};
                c.per = feeds({});
                break;
            case SpecKind::CurvePoint:
            case SpecKind::Assay:
                assay(c);
                break;
            case SpecKind::Gap:
                gap(c);
                break;
            case SpecKind::Property:
                propertySets(c);
                break;
        }
        return c;
    }

  private:
    /// Returns the word of this specification in a column of a table.
    Int table(Ntcm11 word, Int column) const { return a_.iwork(CU_NTCM11[word])[(column - 1) * rows_ + i_]; }
    Int stage() const { return a_.iwork(CU_NTCM11[Ntcm11::SpecStage])[i_]; }
    Int phase() const {
        const Int given = a_.block.ints(SpecPhase)[i_];
        return tower::given(given) ? given : tower::Phase::Liquid;
    }

    // Column 1 holds the count, and the columns after it hold the numbers. Without a count the
    // list is empty, and the measure covers the whole flow.
    std::vector<int> components() const {
        std::vector<int> listed;
        const Int count = table(Ntcm11::SpecComponents, 1);
        for (Int k = 1; tower::given(count) && k <= count; ++k)
            listed.push_back(fromZero(table(Ntcm11::SpecComponents, k + 1)));
        return listed;
    }
    // SpecBase has groups of three columns from column 4 on. For a fraction, column 1 holds the
    // count, and the components are in columns 4, 7, 10 and so on.
    std::vector<int> baseComponentsOfFraction() const {
        std::vector<int> listed;
        for (Int k = 1; k <= table(Ntcm11::SpecBase, 1); ++k)
            listed.push_back(fromZero(table(Ntcm11::SpecBase, 3 * k + 1)));
        return listed;
    }
    // For a ratio, column 1 is a stage or a count of streams, so the component count is in column
    // 3. The components take the third place of each group, columns 6, 9, 12, after the stage and
    // phase of a product.
    std::vector<int> baseComponentsOfRatio() const {
        std::vector<int> listed;
        const Int count = table(Ntcm11::SpecBase, 3);
        for (Int k = 1; tower::given(count) && k <= count; ++k)
            listed.push_back(fromZero(table(Ntcm11::SpecBase, 3 * k + 3)));
        return listed;
    }

    Measure leaving(Int stage, Int phase, std::vector<int> components) const {
        return {isVapour(phase) ? Measure::VapourLeaving : Measure::LiquidLeaving, fromZero(stage), basis_,
                std::move(components)};
    }

    /// Returns the flow of a stage: to the next stage, without draws. It includes the overflash, even if that runs
    /// through the furnace.
    std::vector<Measure> goingOn(Int stage, Int phase, const std::vector<int>& components) const {
        if (isVapour(phase)) return {{Measure::RisingOn, fromZero(stage), basis_, components}};
        std::vector<Measure> all{{Measure::RunningOn, fromZero(stage), basis_, components}};
        // The overflash is a separate stream in the problem, so RunningOn doesn't contain it, and
        // it's added for the stage that it leaves.
        if (r_.overflash >= 0 && r_.problem.streams[index(r_.overflash)].from == fromZero(stage))
            all.push_back({Measure::StreamFlow, r_.overflash, basis_, components});
        return all;
    }

    /// Returns the product that leaves the block from a stage in this phase.
    Measure product(Int stage, Int phase, Basis basis, std::vector<int> components) const {
        const auto drawn = [&](int stream) { return Measure{Measure::StreamFlow, stream, basis, components}; };
        const auto& side = isVapour(phase) ? r_.vapourProducts : r_.liquidProducts;
        // Side draws and the liquid distillate are streams. What remains is a product at an end of
        // the main column, which readProducts leaves as the flow going on from that stage.
        if (const auto found = side.find(stage); found != side.end()) return drawn(found->second);
        if (!isVapour(phase) && stage == 1 && r_.distillate >= 0) return drawn(r_.distillate);
        return {isVapour(phase) ? Measure::RisingOn : Measure::RunningOn, fromZero(stage), basis, components};
    }
    std::vector<Measure> products(Ntcm11 list, const std::vector<int>& components) const {
        std::vector<Measure> all;
        // Column 1 holds the count. Product k has its stage in column 3k + 1 and its phase in 3k +
        // 2, so the first uses columns 4 and 5.
        for (Int k = 1; k <= table(list, 1); ++k)
            all.push_back(product(table(list, 3 * k + 1), table(list, 3 * k + 2), basis_, components));
        return all;
    }
    std::vector<Measure> feeds(const std::vector<int>& components) const {
        std::vector<Measure> all;
        for (Int k = 1; k <= table(Ntcm11::SpecBase, 1); ++k)
            if (const Int feed = table(Ntcm11::SpecBase, 3 * k + 1); feed > 0)
                all.push_back({Measure::FeedFlow, fromZero(feed), basis_, components});
        return all;
    }

    /// Whether a part of one of these feeds joins a listed product without touching a stage. The measures of
    /// products don't include this part.
    bool productTakesPartOf(const std::vector<Measure>& feeds) const {
        for (const ColumnFeed& part : r_.problem.passing) {
            if (std::ranges::count(feeds, part.source, &Measure::which) == 0) continue;
            const auto stageOf = [&](Ntcm28 phase) { return a_.iwork(CU_NTCM28[phase])[part.source + 1]; };
            // The passing part is the phase whose stage number is below 1, and end is where the
            // other phase enters. If a feed has vapour at stage 0 and liquid at stage 1, its
            // vapour joins the vapour product of stage 1, so a listed product must match both that
            // stage and that phase.
            const bool vapour = stageOf(Ntcm28::VapourStage) < 1;
            const Int end = stageOf(vapour ? Ntcm28::LiquidStage : Ntcm28::VapourStage);
            for (Int k = 1; k <= table(Ntcm11::SpecStreams, 1); ++k)
                if (table(Ntcm11::SpecStreams, 3 * k + 1) == end &&
                    isVapour(table(Ntcm11::SpecStreams, 3 * k + 2)) == vapour)
                    return true;
        }
        return false;
    }

    /// Finds the duty of a stage, or of the equipment with this heat outlet (a negative number). The duty of a
    /// heat outlet is positive if the equipment cools, so the value changes its sign.
    void duty(Int place, std::vector<Measure>& measures, double& value) const {
        if (place > 0) {
            measures.push_back({Measure::StageDuty, fromZero(place)});
            return;
        }
        // The numbers run through the material feeds, then the heat inlets, then the heat outlets.
        // With 2 feeds and 1 inlet, place -5 is outlet 5 - 2 - 1 = 2. A result below 1 leaves
        // measures empty, so the specification counts as unsupported.
        const Int outlet = -place - materialFeedCount() - heatInletCount();
        if (outlet < 1) return;
        value = -value;
        const auto& block = a_.block;
        if (const Int stage = block.ints(ProductStage)[outlet]; tower::given(stage))
            measures.push_back({Measure::StageDuty, fromZero(stage)});
        // The searches run only while measures is empty, so callers must pass an empty list.
        // Stripper s is section s + 1, because the main column is section 1.
        for (Int s = 1; measures.empty() && s <= block.count(Strippers); ++s)
            if (block.ints(StripperHeatOutlet)[s] == outlet)
                measures.push_back({Measure::StageDuty, fromZero(a_.lastStage(s + 1))});
        // Pumparound q is connection q, and therefore stream q - 1.
        for (Int q = 1; measures.empty() && q <= block.count(Pumparounds); ++q)
            if (block.ints(PumparoundHeatOutlet)[q] == outlet)
                measures.push_back({Measure::StreamDuty, fromZero(q)});
    }

    void ratio(Condition& c) const {
        enum BaseKind : Int { Stage = 1, Products = 2 };
        const Int base = table(Ntcm11::SpecBase, 1);
        if (type_.basis == codes::None) {
            // Each heat stream in the ratio changes its sign.
            double baseSign = 1;
            // Each call may flip the sign of its own number. If both duties belong to heat
            // outlets, the flips cancel: 2 becomes -2, baseSign becomes -1, and their product is 2
            // again. If only one does, the ratio changes its sign.
            duty(stage(), c.of, c.value);
            duty(base, c.per, baseSign);
            c.value *= baseSign;
            // Without this, a base that can't be measured would leave a condition that takes the
            // ratio for a duty.
            if (c.per.empty()) c.of.clear();
            return;
        }
        c.of = goingOn(stage(), phase(), components());
        // The base is a stage flow, a list of products or, for other codes, a list of feeds. base
        // is a stage number only in the first case; the lists read the same word as their count.
        const Int kind = table(Ntcm11::SpecBase, 2);
        const Int basePhase = a_.block.ints(SpecBasePhase)[i_];
        if (kind == Stage)
            c.per =
                goingOn(base, tower::given(basePhase) ? basePhase : tower::Phase::Liquid, baseComponentsOfRatio());
        else
            c.per = kind == Products ? products(Ntcm11::SpecBase, baseComponentsOfRatio())
                                     : feeds(baseComponentsOfRatio());
    }

    /// Returns a property of the last product in one of the lists.
    Measure propertyOf(Ntcm11 list, std::string_view property, double percent) const {
        const Int last = table(list, 1);
        Measure m = leaving(table(list, 3 * last + 1), table(list, 3 * last + 2), {});
        m.property = {property, percent};
        return m;
    }

    void assay(Condition& c) const {
        const bool gravity = type_.model.group == SpecGroup::Gravity;
        // Turns degrees API into relative density: 10 degrees gives 141.5 / 141.5 = 1, and 30
        // degrees gives about 0.876. This must come before the multiplication by the density of
        // water.
        if (type_.keyword == "APISTD") c.value = 141.5 / (131.5 + c.value);
        if (gravity) c.value *= waterDensity;
        c.of = {propertyOf(Ntcm11::SpecStreams, gravity ? "RHOLSTD" : type_.model.hostProperty,
                           orZero(a_.block.reals(SpecFactor)[i_]))};
    }

    /// Sets a gap: the 5 % point of a product minus the 95 % point of the lighter product.
    void gap(Condition& c) const {
        c.of = {propertyOf(Ntcm11::SpecStreams, type_.model.hostProperty, 5),
                propertyOf(Ntcm11::SpecBase, type_.model.hostProperty, 95)};
        // The negative sign turns the sum into a difference: a 5 % point of 180 and a 95 % point
        // of 170 give a gap of 10.
        c.of[1].sign = -1;
    }

    /// Returns the single value of a property set, for the first product in the list or, without products, for a
    /// stage. As in the equation-oriented model, a stage's property for all phases is the property of its liquid.
    Measure ofSet(Int set, Ntcm11 list, Int stage) const {
        const report::SetValue value = report::valuesOf(set).at(0);
        // A positive count means that products are listed, and columns 4 and 5 describe the first.
        // Otherwise the stage is used, with the liquid for any phase but vapour.
        Measure m = table(list, 1) > 0
                        ? product(table(list, 4), table(list, 5), Basis::Mole, {})
                        : Measure{value.phase == PropertySet::Vapour ? Measure::RisingOn : Measure::RunningOn,
                                  fromZero(stage)};
        m.property = {value.name, value.qualifier};
        if (value.component > 0) {  // the solver numbers only the column's components
            // The qualifier becomes a position from 1: if the column's list is 3, 7, 9, component
            // 7 gets 2.
            const Int* place = std::find(a_.componentList, a_.componentList + a_.components, value.component);
            m.property.qualifier = static_cast<double>(place - a_.componentList + 1);
        }
        return m;
    }

    void propertySets(Condition& c) const {
        constexpr Int recordWords = 8;  // each starts with the set's handle; a specification has two
        // One specification takes 2 * 8 = 16 words, so the records of specification 3 start 32
        // words in. Word 1 is the first set, and word 9 is the set to compare with.
        const auto record = a_.iwork(CU_NTCM11[Ntcm11::PropertyRecords] + 2 * recordWords * (i_ - 1));
        c.of = {ofSet(record[1], Ntcm11::SpecStreams, stage())};
        if (type_.comparison == SpecComparison::None) return;
        // The first column of SpecBase is a product count if positive, or else a negated stage
        // number, which the minus restores. If products are listed, ofSet doesn't use the stage.
        Measure base = ofSet(record[recordWords + 1], Ntcm11::SpecBase, -table(Ntcm11::SpecBase, 1));
        const bool difference = type_.comparison == SpecComparison::Difference;
        base.sign = difference ? -1 : 1;
        (difference ? c.of : c.per).push_back(base);
    }

    const SolverArrays& a_;
    const ColumnReading& r_;
    // rows_ is the stride of the tables, which are stored column by column: with 10
    // specifications, column 3 of specification 2 is at (3 - 1) * 10 + 2 = 22.
    const Int i_, rows_;
    const DesignSpecType type_;
    // Must stay declared after type_, because members are initialised in the order of declaration
    // and basis_ reads type_.basis.
    const Basis basis_;
};

/// Returns the number of the condition that fixes the manipulated variable, or -1 if the column has none.
int variedCondition(const SolverArrays& a, const ColumnReading& r, Int i, VaryKind kind) {
    const int item = fromZero(a.iwork(CU_NTCM11[Ntcm11::VaryItem])[i]);
    const int connection = fromZero(a.block.intsAt(CU_NTCM11[Ntcm11::VaryPumparound])[i]);
    const auto side = [&](const std::map<Int, int>& products) {
        const auto found = products.find(item + 1);
        return found == products.end() ? -1 : r.conditionOn(Measure::StreamFlow, found->second);
    };
    const auto withDistillate = [&](bool ratio) {
        for (std::size_t k = 0; k < r.problem.conditions.size(); ++k) {
            const Condition& c = r.problem.conditions[k];
            // conditionOn finds only single measures, so these two are recognised by their shape.
            // The vapour share of the distillate also starts with RisingOn, but it has a divisor,
            // and a condition of zero vapour has only one measure, so neither is mistaken for the
            // whole distillate.
            const bool refluxRatio = c.of[0].what == Measure::RunningOn && c.of[0].which == 0 && !c.per.empty();
            const bool distillate = c.per.empty() && c.of[0].what == Measure::RisingOn && c.of.size() > 1;
            if (ratio ? refluxRatio : distillate) return static_cast<int>(k);
        }
        return -1;
    };
    switch (kind) {
        case VaryKind::LiquidProduct:
            return side(r.liquidProducts);
        case VaryKind::VapourProduct:
            return side(r.vapourProducts);
        case VaryKind::Distillate:
            return withDistillate(false);
        case VaryKind::RefluxRatio:
            return withDistillate(true);
        case VaryKind::Reflux:
            return r.conditionOn(Measure::RunningOn, 0);
        case VaryKind::Bottoms:
        case VaryKind::Runback:
            return r.conditionOn(Measure::RunningOn, item);
        case VaryKind::PumparoundFlow:
            return r.conditionOn(Measure::StreamFlow, connection);
        case VaryKind::PumparoundDuty:
            return r.conditionOn(Measure::StreamDuty, connection);
        case VaryKind::PumparoundTemperature:
            return r.conditionOn(Measure::StreamTemperature, connection);
        case VaryKind::PumparoundChange:
            return r.conditionOn(Measure::StreamHeating, connection);
        case VaryKind::FurnaceTemperature:
        case VaryKind::TopTemperature:
            return r.conditionOn(Measure::Temperature, item);
        case VaryKind::FurnaceDuty:
        case VaryKind::StageDuty:
        case VaryKind::CondenserDuty:
        case VaryKind::ReboilerDuty:
            return r.conditionOn(Measure::StageDuty, item);
        case VaryKind::FeedFlow:
            return r.conditionOn(Measure::FeedFlow, item);
    }
    return -1;
}

}  // namespace

// Appends the specifications in their order and adjusts the conditions that they vary. It stops at
// the first one that can't be measured, while those before it stay in the list, so the caller must
// check unsupportedMeasure.
void readSpecifications(const SolverArrays& a, ColumnReading& r) {
    const Int count = CU_NTCM10[Ntcm10::DesignSpecs];
    for (Int i = 1; i <= count; ++i) {
        DesignSpecification specification{Specification(a, r, i).condition(), -1};
        if (specification.target.of.empty()) {
            r.unsupportedMeasure = true;
            return;
        }
        const VaryType vary = varyType(a.block.intsAt(CU_NTCM11[Ntcm11::VaryCode])[i]);
        // If this is -1, the specification is still added, but no condition is adjusted.
        specification.varied = variedCondition(a, r, i, vary.kind);
        const Real lower = a.block.reals(VaryLower)[i], upper = a.block.reals(VaryUpper)[i];
        if (given(lower)) specification.lower = lower;
        if (given(upper)) specification.upper = upper;
        if (specification.varied >= 0) {
            // Use the manipulated variable's own value and basis, since the condition may still have different
            // ones.
            Condition& condition = r.problem.conditions[specification.varied];
            if (vary.kind == VaryKind::FeedFlow) {
                // A feed keeps the flow that freeFeed has stored, and this only scales it. which
                // counts from 0 and the array from 1.
                condition.value *= a.rwork(CU_NCFMNV[Ncfmnv::BasisFactor])[condition.of[0].which + 1];
            } else {
                const Real value = a.block.realsAt(CU_NTCM11[Ntcm11::VaryValue])[i];
                if (given(value)) condition.value = value;
            }
            // Both sides of a ratio get the same basis. If the variable has none, the condition
            // keeps the basis that it had.
            if (vary.basis != codes::None)
                for (auto* measures : {&condition.of, &condition.per})
                    for (Measure& m : *measures) m.basis = basisOf(vary.basis);
        }
        r.problem.specifications.push_back(std::move(specification));
    }
}

}  // namespace devhost
