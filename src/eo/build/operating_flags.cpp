// Fixes the rates, temperatures and duties that the engineer has chosen for a section. Draws, heaters and coolers
// add degrees of freedom; each specification removes one. A runback fixes the liquid flow of a stage and frees a
// duty or a pumparound's flow.
#include <array>

#include "block/connections.h"
#include "block/flows.h"
#include "block/products.h"
#include "block/words/strippers.h"
#include "eo/build/flags.h"
#include "eo/index/runbacks.h"
#include "host/engine/model_names.h"

namespace tower {
namespace {

enum : Int { MainShell = 0, InStripper = 1 };
constexpr Message table[] = {
    {1, Warning,
     "THE MODEL SPECIFICATIONS WERE NOT CORRECTLY \nGENERATED IN THE MAIN SHELL.\n"
     "YOU MUST SPECIFY {I3} MORE VARIABLES.",
     MainShell},
    {1, Warning,
     "THE MODEL SPECIFICATIONS WERE NOT CORRECTLY \nGENERATED IN STRIPPER NUMBER {I3}.\n"
     "YOU MUST SPECIFY {I3} MORE VARIABLES.",
     InStripper},
    {7, Warning,
     "PROBLEM WITH RUNBACK FOR STAGE {I3}\nVARY VARIABLE IS ALREADY CALC\nYOUR MODEL MAY BE NON-SQUARE"},
    {8, Warning,
     "PROBLEM WITH RUNBACK FOR STAGE {I3}\nRUNBACK FLOW IS ALREADY CONST\nYOUR MODEL MAY BE NON-SQUARE"},
};
constexpr Messages messages("EQXSPEC", Messages::Level::Block, table);

/// A flow, or a ratio of flows, that may be given on three bases.
template <class Value>
struct OnBases {
    Value mass, volume, mole;
};

class Operation {
  public:
    explicit Operation(const SectionFlags& flags) : f(flags) {}

    /// Fixes all specifications. Returns how many are still missing.
    Int fixAll(const GivenDuties& duties, Int bottomsAdjustment) {
        open = degreesOfFreedom() + bottomsAdjustment;
        if (section.isStripper()) {
            stripperProducts();
        } else {
            columnSpecifications();
            for (Int i = 1; i <= tower.count(ProductRateEntries); ++i) sideProduct(i);
            for (Int k = 1; k <= section.strippers().count(); ++k) drawsToStripper(k);
        }
        for (Int u = 1; u <= duties.count; ++u) duty(duties, u);
        for (Int n = 1; n <= section.pumparounds().count(); ++n) pumparound(n);
        return open;
    }

  private:
    const SectionFlags& f;
    const BlockInput& tower = f.tower;
    const ColumnSection& section = f.section;
    const SectionIndex& ix = f.ix;
    Int open = 0;

    /// Returns the degrees of freedom, without the two flows at the section's ends, which are fixed at 0.
    Int degreesOfFreedom() const {
        Int degrees =
            section.heaters().count() + section.coolers().count() + 2 * section.pumparounds().count() - 2;
        for (const DrawRecord& draw : section.vapourDraws())
            if (!draw.combined() && draw.type == DrawRecord::Product) ++degrees;
        for (const DrawRecord& draw : section.liquidDraws())
            if (!draw.combined() && draw.type != DrawRecord::ToPumparound) degrees += draw.hasExchanger() ? 2 : 1;
        if (section.isStripper()) return degrees;
        for (Int r = 1; r <= tower.count(Runbacks); ++r)
            if (tower.given(RunbackPumparound, r)) --degrees;
        return degrees;
    }

    void specify(Int variable, Real value) {
        if (f.fix(variable, value)) --open;
    }
    void specifyIfGiven(Int variable, Real value) {
        if (given(value)) specify(variable, value);
    }
    /// Does nothing for item 0.
    void specifyFlow(const StreamKind& kind, Int item, OnBases<Real> rate) {
        if (item == 0) return;
        const StreamNumbers stream = ix.variables(kind, item);
        specifyIfGiven(stream.W, rate.mass);
        specifyIfGiven(stream.SV, rate.volume);
        specifyIfGiven(stream.M, rate.mole);
    }
    OnBases<Real> rates(OnBases<RealList> lists, Int entry) const {
        return {tower.reals(lists.mass)[entry], tower.reals(lists.volume)[entry], tower.reals(lists.mole)[entry]};
    }

    void columnSpecifications() {
        // The temperature of a subcooled condenser is the reflux temperature, and uses no degree of freedom.
        const bool topTemperature =
            tower.given(CondenserTemperature) && tower.integer(CondenserType) != Condenser::Subcooled;
        if (topTemperature) specify(ix(IXVAP_T, 1), tower.real(CondenserTemperature));
        const auto flow = [&](const StreamKind& kind, Int item, RealWord mass, RealWord volume, RealWord mole) {
            specifyFlow(kind, item, {tower.real(mass), tower.real(volume), tower.real(mole)});
        };
        const Int bottoms = section.liquidProductOn(section.stages());
        flow(Streams::Distillate, 1, DistillateMassFlow, DistillateVolumeFlow, DistillateMoleFlow);
        // A given top temperature determines how much of the distillate is vapour, so a given share is only an
        // estimate. A distillate with one phase has no share.
        if (!topTemperature && section.vapourProductOn(1) != 0 && section.liquidProductOn(1) != 0)
            flow(Streams::DistillateVapourShare, 1, VapourMassFraction, VapourVolumeFraction, VapourMoleFraction);
        flow(Streams::LiquidDraw, bottoms, BottomsMassFlow, BottomsVolumeFlow, BottomsMoleFlow);
        flow(Streams::Reflux, 1, RefluxMassFlow, RefluxVolumeFlow, RefluxMoleFlow);
        flow(Streams::RefluxRatio, 1, RefluxMassRatio, RefluxVolumeRatio, RefluxMoleRatio);
    }

    /// Fixes the rate of a side product. A draw of a stage's whole liquid or vapour instead stops the flow to the
    /// next stage; its rate is only an estimate.
    void sideProduct(Int outlet) {
        const Int stage = tower.ints(ProductStage)[outlet], phase = plainPhase(tower, outlet);
        const bool liquid = phase == Phase::Liquid || phase == Phase::TotalLiquid;
        const Int draw = liquid ? section.liquidProductOn(stage) : section.vapourProductOn(stage);
        if (draw == 0) return;
        const OnBases<Real> rate = rates({ProductMassFlow, ProductVolumeFlow, ProductMoleFlow}, outlet);
        if (phase == Phase::Liquid || phase == Phase::Vapour)
            return specifyFlow(liquid ? Streams::LiquidDraw : Streams::VapourDraw, draw, rate);
        for (Real value : {rate.mass, rate.volume, rate.mole})
            if (given(value)) specify(ix(liquid ? IXLIQ_M : IXVAP_M, stage), 0);
    }

    void drawsToStripper(Int k) {
        const StripperRecord& stripper = section.strippers()[k];
        Int draw = stripper.firstDraw;
        specifyFlow(Streams::LiquidDraw, draw,
                    rates({StripperDrawMassFlow, StripperDrawVolumeFlow, StripperDrawMoleFlow}, k));
        if (stripper.draws <= 1) return;
        for (Int m = 1; m <= tower.count(StripperFeedItems); ++m) {
            const auto of = [&](RealList grid) { return tower.stripperGrid(grid)(k, m); };
            const OnBases<Real> rate{of(StripperFeedMassFlow), of(StripperFeedVolumeFlow),
                                     of(StripperFeedMoleFlow)};
            if (given(rate.mass) || given(rate.volume) || given(rate.mole))
                specifyFlow(Streams::LiquidDraw, ++draw, rate);
        }
    }

    /// Fixes the bottoms, and the part of them that returns to the main column through an exchanger.
    void stripperProducts() {
        const Int k = section.number();
        specifyFlow(Streams::LiquidDraw, section.liquidProductOn(section.stages()),
                    rates({StripperBottomsMassFlow, StripperBottomsVolumeFlow, StripperBottomsMoleFlow}, k));
        Int back = 0;
        for (Int draw : section.liquidDrawsFrom(section.stages()))
            if (section.liquidDraws()[draw].type == DrawRecord::ThroughExchanger) back = draw;
        if (back == 0) return;
        specifyFlow(Streams::LiquidDraw, back,
                    rates({StripperReturnMassFlow, StripperReturnVolumeFlow, StripperReturnMoleFlow}, k));
        if (tower.given(StripperReturnDuty, k)) exchangerDuty(back, tower.reals(StripperReturnDuty)[k]);
        specifyIfGiven(ix(IXLDX_T, back), tower.reals(StripperReturnTemperature)[k]);
        specifyIfGiven(ix(IXLDX_DT, back), tower.reals(StripperReturnTemperatureChange)[k]);
        if (tower.given(StripperReturnHeatInlet, k))
            exchangerDuty(back, streamDuty(tower.ints(StripperReturnHeatInlet)[k]));
    }

    Real streamDuty(Int inlet) const { return f.model.newtonSolve() ? heatStreamDuty(inlet) : 0; }

    /// Fixes an exchanger's duty. `heat` is heat added; without a heat inlet, the variable is heat removed.
    void exchangerDuty(Int draw, Real heat) {
        specify(ix(IXLDX_Q, draw), section.liquidDraws()[draw].direction == 1 ? -heat : heat);
    }

    /// Fixes a stage's heater or cooler at a given duty. If the stage has both, the heater is a heat stream, whose
    /// known duty is listed last.
    void duty(const GivenDuties& duties, Int entry) {
        const Int stage = duties.stages[entry], cooler = section.coolerOn(stage), heater = section.heaterOn(stage);
        const Real value = f.model.newtonSolve() ? duties.values[entry] : 0;
        const bool lastOfStage = !contains(duties.stages.from(entry + 1), duties.count - entry, stage);
        if (heater != 0 && (cooler == 0 || lastOfStage))
            specify(ix(IXHEAT, heater), value);
        else if (cooler != 0)
            specify(ix(IXCOOL, cooler), section.isStripper() ? value : -value);
    }

    void pumparound(Int n) {
        enum : unsigned { Temperature = 1, Change = 2, Duty = 4, Flow = 8 };
        constexpr std::array<unsigned, 9> fixedByCode = {
            Temperature,   Temperature | Flow, Temperature | Duty, Change,
            Change | Flow, Change | Duty,      Duty | Flow,        Flow,
            Duty};
        const PumparoundRecord& record = section.pumparounds()[n];
        const auto code = static_cast<std::size_t>(record.specification);
        const unsigned fixes = code < fixedByCode.size() ? fixedByCode[code] : 0;
        if (fixes & Temperature) specify(ix(IXLDX_T, record.draw), tower.reals(PumparoundTemperature)[n]);
        if (fixes & Change) specify(ix(IXLDX_DT, record.draw), tower.reals(PumparoundTemperatureChange)[n]);
        if (fixes & Duty)
            exchangerDuty(record.draw, inletGivesPumparoundDuty(tower, n)
                                           ? streamDuty(tower.ints(PumparoundHeatInlet)[n])
                                           : tower.reals(PumparoundDuty)[n]);
        if (fixes & Flow) pumparoundFlow(n, record);
    }

    void pumparoundFlow(Int n, const PumparoundRecord& record) {
        switch (record.flowBasis) {
            case PumparoundRecord::MassFlow:
                return specify(ix(IXLD_W, record.draw), tower.reals(PumparoundMassFlow)[n]);
            case PumparoundRecord::VolumeFlow:
                return specify(ix(IXLD_SV, record.draw), tower.reals(PumparoundVolumeFlow)[n]);
            case PumparoundRecord::WholeStageLiquid:
                if (f.fixAtStart(ix(IXLIQ_M, record.drawStage))) --open;
                return;
            default:
                return specify(ix(IXLD_M, record.draw), tower.reals(PumparoundMoleFlow)[n]);
        }
    }
};

/// Frees the variable that a runback manipulates.
void releaseForRunback(const SectionFlags& f, Int variable, Int runbackStage) {
    if (variable != 0 && !f.isFixed(variable)) f.tell(messages, 7, {runbackStage});
    f.release(variable);
}

/// Returns the variable of a pumparound's flow, on the basis of the input; 0 if the flow isn't given.
Int pumparoundFlowVariable(const SectionFlags& f, Int n) {
    if (n < 1 || n > f.section.pumparounds().count()) return 0;
    const StreamNumbers draw = f.ix.variables(Streams::LiquidDraw, f.section.pumparounds()[n].draw);
    const GivenFlow flow = firstGiven(f.tower, PumparoundMoleFlow, PumparoundMassFlow, PumparoundVolumeFlow, n);
    return flow ? onBasis(flow.basis, draw.M, draw.W, draw.SV) : 0;
}

void runback(const SectionFlags& f, Int r) {
    const Int stage = f.tower.ints(RunbackStage)[r], heated = f.tower.ints(RunbackDutyStage)[r];
    const RunbackFlow flow = EQXDRWVAR(f.section, f.ix, stage);
    if (f.isFixed(flow.variable))
        f.tell(messages, 8, {stage});
    else
        f.fix(flow.variable, flow.value);

    if (!given(heated)) {
        releaseForRunback(f, pumparoundFlowVariable(f, f.tower.ints(RunbackPumparound)[r]), stage);
        return;
    }
    releaseForRunback(f, ownDutyOf(f.section, f.ix, heated), stage);
}

}  // namespace

void fixOperation(const SectionFlags& flags, const GivenDuties& duties, Int bottomsAdjustment) {
    const Int open = Operation(flags).fixAll(duties, bottomsAdjustment);
    if (flags.section.isStripper()) {
        if (open != 0) flags.tell(messages, 1, {flags.section.number(), open}, InStripper);
        return;
    }
    if (open != 0) flags.tell(messages, 1, {open}, MainShell);
    for (Int r = 1; r <= flags.tower.count(Runbacks); ++r) runback(flags, r);
}

}  // namespace tower
