// Configures the model's design specifications: finds the variables that each one measures, and its manipulated
// variable. If all measured variables exist, the specification gets variables and equations after those of the
// sections. The build reports the other specifications.
#include <algorithm>
#include <vector>

#include "block/products.h"
#include "block/vary_list.h"
#include "eo/config/properties.h"
#include "eo/config/steps.h"
#include "eo/config/varies.h"
#include "eo/index/runbacks.h"
#include "host/engine/opx_rows.h"

namespace tower {
namespace {

constexpr Message table[] = {
    {1, Warning, "STREAM PHASE FOR DESIGN SPEC NUMBER {I3}\nIS NOT SUPPORTED. PHASE OF L IS ASSUMED."},
    {2, Warning, "BASE STREAM PHASE FOR DESIGN SPEC NUMBER {I3}\nIS NOT SUPPORTED. PHASE OF L IS ASSUMED."},
};
constexpr Messages messages("DSPCCFG1", Messages::Level::Block, table);

/// A quantity that a specification measures, and the table entry for its variable.
struct Measured {
    enum What { StageFlow, StageProperty, Product, Feed, Duty, Overflash } what;
    // Points to a word in the model's storage, not in the ModelSpec object, so it stays valid when
    // the specification is copied into a Candidate. It holds 0 until a section finds the variable.
    Int* variable;
    Int place = 0;  // a stage of the whole tower, or an inlet
    Int phase = 0;
    bool isBase = false;
};

// Lists what the specification measures apart from its base. Some groups name a single quantity
// and return at once. The others use their listed products, and fall through to the stage if there
// are none. Fractions, ratios and temperatures go straight to the stage.
std::vector<Measured> streamsOf(const BlockInput& tower, const ModelSpec& spec) {
    const SpecGroup group = spec.type().model.group;
    const auto product = [&](Int j, Int column) {
        return Measured{Measured::Product, &spec.stream(column), spec.streamList(1, j), spec.streamList(2, j)};
    };
    switch (group) {
        case SpecGroup::Overflash:
            return {{Measured::Overflash, &spec.stream()}};
        case SpecGroup::Duty:
            return {{Measured::Duty, &spec.stream(), spec.stage()}};
        case SpecGroup::OilProperty:
        case SpecGroup::Gravity:
        case SpecGroup::Gap:  // as in the column solver, only the last stream counts
            // The last stream is stored in column 1, so the specification still has just one
            // variable to find.
            return {product(spec.streams(), 1)};
        case SpecGroup::Fraction:
        case SpecGroup::Ratio:
        case SpecGroup::Temperature:
            break;
        default:
            std::vector<Measured> products;
            for (Int j = 1; j <= tower.count(spec.streams()); ++j) products.push_back(product(j, j));
            if (!products.empty()) return products;
    }
    const bool property = group == SpecGroup::Property || group == SpecGroup::PropertyPair;
    if (property)
        return {{Measured::StageProperty, &spec.stream(), spec.stage(), phaseOfPropertySet(spec.propertySet())}};
    return {{Measured::StageFlow, &spec.stream(), spec.stage(), tower.ints(SpecPhase)[spec.number()]}};
}

void addBase(const BlockInput& tower, const ModelSpec& spec, std::vector<Measured>& all) {
    // This word has two meanings. For a property pair a negative value is a stage, so -7 means
    // stage 7, while 3 means three listed products. For a ratio the kind of base decides which
    // meaning applies.
    const Int countOrStage = spec.baseList(1, 0);
    const auto add = [&](Measured::What what, Int column, Int place, Int phase) {
        all.push_back({what, &spec.baseStream(column), place, phase, true});
    };
    const auto addEach = [&](Measured::What what) {
        for (Int j = 1; j <= tower.count(countOrStage); ++j)
            add(what, j, spec.baseList(1, j), spec.baseList(2, j));
    };
    switch (spec.type().model.group) {
        case SpecGroup::PropertyPair:
            if (countOrStage < 0)
                return add(Measured::StageProperty, 1, -countOrStage, phaseOfPropertySet(spec.basePropertySet()));
            return addEach(Measured::Product);
        case SpecGroup::Recovery:
            return addEach(Measured::Feed);
        case SpecGroup::Ratio:
            if (spec.baseKind() == BaseKind::Stage)
                return add(Measured::StageFlow, 1, countOrStage, tower.ints(SpecBasePhase)[spec.number()]);
            return addEach(spec.baseKind() == BaseKind::Feeds ? Measured::Feed : Measured::Product);
        case SpecGroup::Gap:
            // Only the last base product counts, as in streamsOf, and it also goes to column 1.
            return add(Measured::Product, 1, spec.baseList(1, countOrStage), spec.baseList(2, countOrStage));
        default:
            return;
    }
}

struct Candidate {
    ModelSpec spec;
    std::vector<Measured> measured;
};

/// Returns the specifications that the model can contain if it has their variables. It has no equation for a ratio
/// of duties.
std::vector<Candidate> candidates(const Model& model) {
    std::vector<Candidate> found;
    for (Int k = 1; k <= model.specifications(); ++k) {
        const ModelSpec spec = model.specification(k);
        // The defaults are set before the test below, so that a rejected specification also ends
        // up without variable, equation and vary.
        spec.slots() = spec.stream() = spec.baseStream() = 0;
        spec.variable() = spec.equation() = spec.vary() = -1;
        // The code is tested first, so the type is only looked up for a specification that has
        // one.
        if (!given(spec.code()) || !DSPCVOK(spec.varyCode()) || spec.type().model.group == SpecGroup::DutyRatio)
            continue;
        auto measured = streamsOf(model.tower, spec);
        addBase(model.tower, spec, measured);
        // The reset above clears only the first columns. With several products the further columns
        // need it too, since DSPCCFG takes 0 to mean that a variable was not found.
        for (const Measured& item : measured) *item.variable = 0;
        found.push_back({spec, std::move(measured)});
    }
    return found;
}

/// Finds the variables of the specifications in one section.
class SectionMap {
  public:
    SectionMap(const Configuring& run, Int number) : run_(run), section(run.model.section(number)) {}

    // Runs once for each section and specification. Results become global by adding the section's
    // offset: local variable 15 in a section with offset 200 is stored as 215. A section that
    // finds nothing writes nothing, so it can't erase what another section found.
    void DSPCCFG1(const Candidate& candidate) const {
        const ModelSpec& spec = candidate.spec;
        list({});
        list({" Design Spec = ", spec.number()});
        for (const Measured& item : candidate.measured)
            if (const Int variable = find(spec, item); variable > 0) *item.variable = offset + variable;
        list({" Spec variable global index = ", spec.stream()});
        findVary(spec);
    }

  private:
    Int of(VariableArray array, Int item = 1) const { return variableOf(index, array, item); }

    Int find(const ModelSpec& spec, const Measured& item) const {
        // An overflash has no stage and a feed is identified by its inlet, so both are handled
        // before the place is read as a stage.
        if (item.what == Measured::Overflash) {
            const Basis basis = spec.type().basis;
            return of(onBasis(basis, IXFOFL_M, IXFOFL_W, IXFOFL_SV));
        }
        if (item.what == Measured::Feed)
            return of(IXFD_M, section.feeds().where(&FeedRecord::inlet, item.place).first());

        // Places count through the whole tower. With a stage offset of 20, place 23 is stage 3 of
        // this section. A place outside the section returns 0, which leaves it for another section
        // to find.
        const Int stage = item.place - run_.model.stageOffset(section.number());
        if (stage < 1 || stage > section.stages()) return 0;
        // With both a cooler and a heat stream, the second variable goes into the base stream's
        // word. DSPCSIZE recognises this case by that word being nonzero and counts one more
        // nonzero.
        if (item.what == Measured::Duty) {
            // The duty of a stage with a cooler and a heat stream includes both.
            if (section.coolerOn(stage) != 0 && section.heaterOn(stage) != 0)
                spec.baseStream() = offset + of(IXHEAT, section.heaterOn(stage));
            return ownDutyOf(section, index, stage);
        }

        // In a property set, the code Phase::TotalVapour means all phases.
        const bool vapour =
            item.what == Measured::StageProperty ? item.phase == Phase::Vapour : isVapour(item.phase);
        const Int product =
            vapour ? of(IXVD_M, section.vapourProductOn(stage)) : of(IXLD_M, section.liquidProductOn(stage));
        // A product has no substitute: the stage's internal flow is used only for quantities
        // measured on the stage itself.
        if (item.what == Measured::Product) return product;
        // The vapour from the top stage and the liquid from the bottom stage are products.
        if (vapour) return stage == 1 && product != 0 ? product : of(IXVAP_M, stage);
        // Vapour has already returned, so any phase other than liquid is reported here and then
        // measured as liquid. The message number tells a base stream from a measured one.
        if (item.phase != Phase::Liquid) run_.tell(messages, item.isBase ? 2 : 1, {spec.number()});
        return stage == section.stages() ? product : of(IXLIQ_M, stage);
    }

    void findVary(const ModelSpec& spec) const {
        const VaryList varies(run_.model.tower);
        const Int k = spec.number();
        list({});
        list({" Vary stripper = ", varies.strippers[k]});
        list({" Vary stage    = ", varies.stages[k]});
        list({" Vary stream   = ", varies.feeds[k]});
        list({" Vary pa       = ", varies.pumparounds[k]});
        // Only the section that the vary names may set the index. If no variable is found there,
        // it stays at -1, but the specification remains active, because DSPCCFG checks only the
        // measured variables.
        if (BlockInput::count(varies.strippers[k]) != section.number()) return;
        const Int variable = DSPCVIDX(section, index, spec.varyCode(), varies.stages[k], varies.pumparounds[k]);
        if (variable > 0) spec.vary() = offset + variable;
        list({" Vary variable local index = ", variable > 0 ? variable : -1});
    }

    void list(std::initializer_list<Field> fields) const {
        if (section.diagnosticLevel() >= 10) writeList(run_.model.errorUnit, fields);
    }

    // The order of these members matters: the index is built from the section, and the offset
    // needs both the run and the section.
    const Configuring& run_;
    const ColumnSection section;
    const SectionIndex index{section};
    const Int offset = run_.model.offset(section.number()).variables;
};

/// Counts the components in a fraction's row. By moles, a base of all components adds none: its fractions add up
/// to 1.
Int componentsInFraction(const ModelSpec& spec, Int components) {
    // Flags are used instead of adding the list lengths because a component in both lists has only
    // one nonzero. With components 1 and 2 over 2 and 3, the row contains three fractions.
    std::vector<bool> own(components), either = own, base = own;
    // Positions count from 1 and must not exceed the number of components.
    const auto mark = [](std::vector<bool>& set, Int position) { set[position - 1] = true; };
    for (Int j = 1; j <= spec.component(0); ++j) mark(own, spec.component(j));
    either = own;
    for (Int j = 1; j <= spec.baseList(1, 0); ++j) {
        mark(base, spec.baseList(1, j));
        mark(either, spec.baseList(1, j));
    }
    const bool whole = std::ranges::count(base, true) == components;
    return std::ranges::count(spec.type().basis == Basis::Mole && whole ? own : either, true);
}

/// Adds a specification's variables, equations and nonzeros to the sum.
void DSPCSIZE(const ColumnSection& column, const ModelSpec& spec, Counts& sum) {
    const Int C = column.components();
    // A row adds one variable and one equation. The extra nonzero is the specification's own
    // variable.
    const auto row = [&](Int others) { sum += {1, 1, 1 + others}; };
    const auto property = [&](const PropertyQuery& query) {
        OPX_PROPSETNMZ(1, query.options, query.set, query.name, query.firstQualifier, query.secondQualifier, C,
                       column.componentList().data(), sum.variables, sum.equations, sum.nonzeros);
    };
    // Counts the variables in the flow of some components of a stream. The molar flow of all components is a
    // variable itself.
    const auto flow = [&](Int listed) {
        // A listed number above C stands for all components. With C = 10, three listed components
        // give 4 nonzeros, while all of them give 1 by moles and 11 on another basis.
        return 1 + (listed <= C ? listed : spec.type().basis == Basis::Mole ? 0 : C);
    };

    switch (spec.type().model.group) {
        case SpecGroup::Fraction:
            return row(componentsInFraction(spec, C));
        case SpecGroup::Duty:
            return row(spec.baseStream() != 0 ? 2 : 1);
        case SpecGroup::Temperature:
        case SpecGroup::Overflash:
            return row(1);
        case SpecGroup::Property:
            return property(DSPCPSET(spec.propertySet()));
        case SpecGroup::PropertyPair:
            // This row joins the values of the two properties, which the host then counts with
            // their own rows.
            row(2);
            property(DSPCPSET(spec.propertySet()));
            return property(DSPCPSET(spec.basePropertySet()));
        case SpecGroup::Recovery:
            // Two products, three feeds and one component give (2 + 3) * (1 + 1) = 10 nonzeros
            // besides the specification's own.
            return row((spec.streams() + spec.baseList(1, 0)) * flow(spec.component(0)));
        case SpecGroup::Flow:
            // Without listed products the flow is measured on one stage, so at least one stream is
            // counted.
            return row(std::max<Int>(spec.streams(), 1) * flow(spec.component(0)));
        case SpecGroup::Ratio:
            return row(flow(spec.component(0)) + spec.ratioBases() * flow(spec.baseList(3, 0)));
        case SpecGroup::OilProperty:
            return property(DSPCPPRP(spec.code()));
        case SpecGroup::Gravity:
            return row(column.waterComponent() != 0 ? C - 1 : C);
        case SpecGroup::Gap:
            row(2);
            // The same property is counted twice, once for the stream and once for the base
            // stream.
            property(DSPCPPRP(spec.code()));
            return property(DSPCPPRP(spec.code()));
        case SpecGroup::DutyRatio:
            return;
    }
}

}  // namespace

// Works in three steps: collect the candidates, let every section search for their variables, then
// number those that are complete. The sections must have been sized before, because the numbering
// continues after their totals.
void DSPCCFG(const Configuring& run) {
    const Model& model = run.model;
    model.activeSpecifications() = 0;
    if (model.specifications() == 0) return;

    const auto all = candidates(model);
    // Number 0 is the main column. All sections are searched before anything is decided, since one
    // specification can measure streams of several sections.
    for (Int k = 0; k <= model.strippers(); ++k) {
        const SectionMap map(run, k);
        for (const Candidate& candidate : all) map.DSPCCFG1(candidate);
    }

    SizeRecord& size = model.size();
    Int slots = 0;
    for (const auto& [spec, measured] : all) {
        if (std::ranges::any_of(measured, [](const Measured& item) { return *item.variable == 0; })) {
            // The search may already have stored a manipulated variable, so it is withdrawn. The
            // variable and equation still have their -1 from candidates.
            spec.vary() = -1;
            continue;
        }
        ++model.activeSpecifications();
        // If the sections have 500 variables and the first specification takes 3 slots, it starts
        // at 501 and the next at 504. Equations are shifted by the same slots, so the type's slot
        // count has to agree with what DSPCSIZE adds.
        spec.variable() = size.model.variables + slots + 1;
        spec.equation() = size.model.equations + slots + 1;
        slots += spec.slots() = spec.type().model.slots();
        DSPCSIZE(model.main(), spec, size.specifications);
    }
    // The totals are raised only after the loop, because the numbering above uses them as a fixed
    // base.
    size.model += size.specifications;
    if (model.main().diagnosticLevel() >= 5) listSizes("Design Specs Sizes", size.specifications, model.errorUnit);
}

}  // namespace tower
