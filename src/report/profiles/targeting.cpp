// Column targeting: how far each section is from a reversible one, and how far from flooding. The host's library
// calculates the results and stores them in lists of the block, for targeting_reports.cpp.
#include "block/words/targeting.h"

#include <vector>

#include "block/sizing_demand.h"
#include "block/status.h"
#include "block/words/report.h"
#include "block/words/results.h"
#include "host/cu.h"
#include "host/hydraulics/targeting.h"
#include "host/ku.h"
#include "report/profiles/tower_profiles.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

/// The input for the choice of a section's key components.
struct KeyInput {
    Int method, option;
    Real tolerance1, tolerance2, tolerance3, ambientTemperature;
    std::vector<Int> candidates = {0};  // their count, then the components

    // The keys in the input: ranges of stages, each with two groups of components. Two pair lists in `table`
    // locate the groups. `firstGroups` and `secondGroups` are the words where these lists start.
    Int entries = 0;
    std::vector<Int> from = {}, to = {}, table = {};
    Int firstGroups = 1, secondGroups = 1;
};

void takeCandidates(KeyInput& keys, const BlockInput::Numbers& components) {
    if (keys.method == KeyChoice::Given) return;
    keys.candidates = {components.count};
    for (Int i = 1; i <= components.count; ++i) keys.candidates.push_back(components[i]);
}

KeyInput columnKeys(const BlockInput& tower) {
    KeyInput keys{tower.integer(KeyMethod),  tower.integer(KeyOption),  tower.real(KeyTolerance1),
                  tower.real(KeyTolerance2), tower.real(KeyTolerance3), tower.real(AmbientTemperature)};
    if (const Int count = tower.count(KeyCandidates)) takeCandidates(keys, {count, tower.ints(KeyCandidate)});
    keys.entries = tower.integer(KeyEntries);
    // Assumed: for the main column, the host needs the pointer words of INT as the starts of both pair lists, and
    // the address of the first list as their table. From which word it counts the starts isn't known.
    keys.firstGroups = tower.INT()[FirstKeys];
    keys.secondGroups = tower.INT()[SecondKeys];
    return keys;
}

/// Copies the keys of one stripper to separate lists, because the strippers share their lists.
void gatherGivenKeys(const BlockInput& tower, Int stripper, KeyInput& keys) {
    std::vector<Int> places;  // in the stripper grids
    for (Int entry = 1; entry <= tower.count(StripperKeyEntries); ++entry) {
        const Int place = (entry - 1) * tower.count(Strippers) + stripper;
        if (!tower.given(StripperKeyFrom, place)) continue;
        places.push_back(place);
        keys.from.push_back(tower.ints(StripperKeyFrom)[place]);
        keys.to.push_back(tower.ints(StripperKeyTo)[place]);
    }
    keys.entries = std::ssize(places);
    keys.secondGroups = 2 * keys.entries + 1;

    std::vector<Int> members;
    for (const IntList groups : {StripperFirstKeys, StripperSecondKeys}) {
        for (const Int place : places) {
            const auto group = tower.numbers(groups, place);
            keys.table.insert(keys.table.end(), {group.count, 4 * keys.entries + std::ssize(members) + 1});
            for (Int i = 1; i <= group.count; ++i) members.push_back(group[i]);
        }
    }
    keys.table.insert(keys.table.end(), members.begin(), members.end());
}

KeyInput stripperKeys(const BlockInput& tower, Int s) {
    KeyInput keys{tower.ints(StripperKeyMethod)[s],      tower.ints(StripperKeyOption)[s],
                  tower.reals(StripperKeyTolerance1)[s], tower.reals(StripperKeyTolerance2)[s],
                  tower.reals(StripperKeyTolerance3)[s], tower.reals(StripperAmbientTemperature)[s]};
    if (tower.INT()[StripperKeyCandidates] != 0) takeCandidates(keys, tower.numbers(StripperKeyCandidates, s));
    if (keys.method == KeyChoice::Given) gatherGivenKeys(tower, s, keys);
    return keys;
}

/// Corrects the exergy loss of the top stage: the host's targeting includes only the hydrocarbon liquid at the
/// stage's temperature, without its subcooling and without the decanted water.
void correctTopExergy(const ColumnBlock& tower, Real ambient) {
    Real& loss = tower.reals(ExergyLoss)[1];
    if (!given(loss)) return;
    const Real P = tower.reals(StagePressure)[1];
    const bool subcooled = tower.given(SubcoolingDuty, 1);
    const Real T = tower.reals(subcooled ? SubcooledTemperature : StageLiquidTemperature)[1];
    const auto exergy = [&](Real enthalpy, Real entropy) { return enthalpy - ambient * entropy; };

    if (subcooled) {
        const Fractions x = subcooledLiquid(tower);
        const PhaseState cold = Phases::ofStage(tower, 1).liquidWithEntropy(T, P, x, Fractions(x.size(), 0.0));
        const Real warm = exergy(tower.reals(ActualLiquidEnthalpy)[1], tower.reals(ActualLiquidEntropy)[1]);
        loss += (warm - exergy(cold.enthalpy, cold.entropy)) * tower.reals(StageLiquid)[1] +
                (1 - ambient / T) * tower.reals(SubcoolingDuty)[1];
    }
    const Real toProduct = orZero(tower.real(DecantToProduct)), toReflux = orZero(tower.real(DecantToReflux));
    if (tower.count(WaterPosition) > 0 && (toProduct > zeroTolerance() || toReflux > zeroTolerance())) {
        const PhaseState water = Phases::ofWater(tower).liquidWithEntropy(T, P, {1.0}, {1.0});
        loss -= exergy(water.enthalpy, water.entropy) * (toProduct + toReflux);
    }
}

class SectionTargeting {
  public:
    SectionTargeting(const Results& found, Int number) : results(found), section(number) {}

    /// Runs the targeting. Returns whether it has succeeded.
    bool run() {
        chooseKeys();
        findTargets();
        if (section == 1) correctTopExergy(tower, keys.ambientTemperature);
        judge();
        findFlowLimits();
        return status == 0;
    }

  private:
    // Returns the section's part of a list by stage, or by stage and component.
    Real* part(RealList list) const { return tower.reals(list).from(first).data(); }
    Real* rows(RealList list) const { return tower.reals(list).from((first - 1) * components + 1).data(); }
    Int* rows(IntList list) const { return tower.ints(list).from((first - 1) * components + 1).data(); }

    std::vector<Int> work(Int perStage) const { return std::vector<Int>(tower.totalStages * perStage); }

    void chooseKeys() {
        SectionProducts products = results.products[section - 1];
        const Int count = std::ssize(products.stages);
        std::vector<Real> splits(std::max(tower.totalStages, count) * components);
        // The host needs a valid address even for an empty list.
        for (auto* list : {&products.stages, &keys.from, &keys.to, &keys.table}) list->push_back(0);
        products.flows.push_back(0);
        if (keys.method == KeyChoice::BySplitFractions)
            CU_SPFTAR(components, count, products.stages.data(), products.flows.data(), splits.data());

        const StageProfiles& all = results.profiles.stages;
        const Real* const otherK = all.kVapourOverWater.from(first);
        const auto list = [&](IntList ofColumn, std::vector<Int>& gathered) {
            return section == 1 ? tower.ints(ofColumn).data() : gathered.data();
        };
        TGT_KEYSEL(stages, components, keys.method, componentList, all.kValues.from(first), otherK, otherK, otherK,
                   rows(LiquidByHostComponent), rows(TargetVapourFraction), keys.tolerance1, keys.tolerance2,
                   products.stages.data(), splits.data(), keys.entries, list(KeyFrom, keys.from),
                   list(KeyTo, keys.to), keys.firstGroups, keys.secondGroups, list(FirstKeys, keys.table), count,
                   keys.option, work(12 * components).data(), keyMarks.data(), stageNotes[0].data(),
                   stageNotes[1].data(), stageNotes[2].data(), notes[0], notes[1], notes[2], notes[3], 0,
                   CU_NTCM13.words, keys.candidates.data(), keys.tolerance3, rows(KeyText1), rows(KeyText2),
                   rows(KeyText3), 0, splits.data());
    }

    void findTargets() {
        Scratch<1> scratch(3 * tower.totalStages);
        TGT_TGTAR(stages, components, part(TargetVapour), part(StageVapour), rows(TargetVapourFraction),
                  rows(VapourByHostComponent), part(TargetLiquid), part(StageLiquid), rows(LiquidByHostComponent),
                  part(StageTemperature), part(TargetVapourEnthalpy), part(ActualVapourEnthalpy),
                  part(TargetLiquidEnthalpy), part(ActualLiquidEnthalpy), part(TargetVapourEntropy),
                  part(ActualVapourEntropy), part(TargetLiquidEntropy), part(ActualLiquidEntropy),
                  part(TargetDuty), part(EnthalpyDeficit), scratch.arrays()[0], keyMarks.data(),
                  part(MinimumLiquid), part(MinimumVapour), part(ExergyLoss), part(CarnotFactor),
                  stageNotes[3].data(), status, part(ActualEnthalpyProfile), tower.reals(SubcoolingDuty)[section],
                  keys.ambientTemperature);
    }

    /// Lets the host issue the messages about errors, and replaces the host's number for the block status.
    void judge() {
        Int& blockStatus = tower.status(StatusWord::Status);
        TGT_KEYERR(section, stages, stageNotes[0].data(), stageNotes[1].data(), stageNotes[2].data(),
                   stageNotes[3].data(), notes[0], notes[1], notes[2], status, notes[3], KU_NTCOL6.words,
                   CU_NTCM13.words, blockStatus, 0);
        constexpr struct {
            Int host, ours;
        } statuses[] = {{-39, BlockStatus::KeysApproximated}, {-40, BlockStatus::TargetingSkipped}};
        for (const auto& [host, ours] : statuses)
            if (blockStatus == host) blockStatus = ours;
    }

    /// Calculates the flow limits, except the vapour's maximum, which is a result of the calculation
    /// (entry/hydraulics.h).
    void findFlowLimits() const {
        constexpr Int massAndVolume = -1;
        const Int volumes = logical(results.option(ReportOption::VolumeFlows) == 1);
        if (status == 0) {
            TGT_VMINCV(stages, components, componentList, rows(VapourByHostComponent), part(MinimumVapour),
                       massAndVolume, part(MinimumVapourMass), volumes, part(MinimumVapourVolume));
            TGT_VMINCV(stages, components, componentList, rows(LiquidByHostComponent), part(MinimumLiquid),
                       massAndVolume, part(MinimumLiquidMass), volumes, part(MinimumLiquidVolume));
        }
        if (results.option(ReportOption::NoHydraulicAnalysis) == 1 || !isRated(tower, section)) return;
        SZR_VFLOOD(stages, components, componentList, part(FloodingApproach), part(LiquidMassLoad),
                   rows(LiquidByHostComponent), part(MaximumLiquid), part(MaximumLiquidMass), volumes,
                   part(MaximumLiquidVolume));
    }

    const Results& results;
    const Int section;
    const ColumnBlock& tower = results.tower;
    const Int first = results.sections.first(section), stages = results.sections.stages(section);
    const Int components = tower.columnComponents;
    const Int* const componentList = tower.componentList().data();
    KeyInput keys = section == 1 ? columnKeys(tower) : stripperKeys(tower, section - 1);

    // Data that TGT_KEYSEL, TGT_TGTAR and TGT_KEYERR pass to each other.
    std::vector<Int> keyMarks = work(components);
    std::vector<Int> stageNotes[4] = {work(1), work(1), work(1), work(1)};
    Int notes[4] = {};
    Int status = 0;
};

/// The tower as the host's targeting needs it: without a furnace section, and with the compositions of the
/// column's components, stage by stage, in LiquidByHostComponent and VapourByHostComponent. The destructor
/// restores these lists, because the next start of the equation-oriented model needs them with all of the host's
/// components.
class TargetingView {
  public:
    explicit TargetingView(const ColumnBlock& tower) : tower_(tower) {
        CU_NCPAC4(tower.totalStages, tower.columnComponents, array(LiquidFraction), array(VapourFraction),
                  array(LiquidByHostComponent), array(VapourByHostComponent), 0);
        TOWR_CVXGLB[0] = tower.count(Strippers) + 1;
    }
    TargetingView(const TargetingView&) = delete;
    TargetingView& operator=(const TargetingView&) = delete;
    ~TargetingView() {
        TOWR_CVXGLB[0] = tower_.sectionCount();
        CU_NCRPAC(tower_.totalStages, tower_.columnComponents, hostComponentCount(), tower_.componentList().data(),
                  array(LiquidByHostComponent), array(VapourByHostComponent), array(LiquidFraction),
                  array(VapourFraction), 1);
    }

  private:
    Real* array(RealList list) const { return tower_.reals(list).data(); }

    const ColumnBlock& tower_;
};

}  // namespace

void findTargets(Results& results) {
    if (results.option(ReportOption::NoTargeting) == 1 && results.option(ReportOption::NoHydraulicAnalysis) == 1)
        return;
    const TargetingView view(results.tower);
    for (Int section = 1; section <= results.sections.strippers() + 1; ++section)
        results.targeted[section - 1] = SectionTargeting(results, section).run();
}

}  // namespace tower
