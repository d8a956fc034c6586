// The report's calls to the host's column targeting, and its use of the results.
#include "block/words/targeting.h"

#include <tuple>

#include "block/words/results.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/tower/equation_run.h"
#include "printed.h"

namespace printed {
namespace {

TowerInput targeted(TowerInput t = smallCrudeTower()) {
    t.report.targeting = t.report.hydraulicAnalysis = true;
    return t;
}

// Keeps the order of the calls, so that an entry can be matched to its section: first the main
// column, then the strippers.
std::vector<std::vector<Real>> argumentsOf(const std::string& routine) {
    std::vector<std::vector<Real>> found;
    for (const calls::Call& call : calls::all())
        if (call.name == routine) found.push_back(call.arguments);
    return found;
}

TEST(ReportTargeting, RunsAsTheOptionsSayAndNeverForTheFurnace) {
    // The 2 stands for main column and stripper. Keys are selected if either option is on, but the
    // thermal tables need targeting itself. After an error of the host the keys of both sections
    // are still selected, while tables and analyses are left out. The error becomes the block's
    // status: -39 gives -23, and -40 gives -24.
    const struct {
        bool targeting, analysis;
        Int hostStatus;
        Int targetedSections, thermalTables, analyses, status;
    } cases[] = {
        {true, true, 0, 2, 2, 2, 0},   {true, false, 0, 2, 2, 0, 0},    {false, true, 0, 2, 0, 2, 0},
        {false, false, 0, 0, 0, 0, 0}, {true, true, -39, 2, 0, 0, -23}, {true, true, -40, 2, 0, 0, -24},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << "targeting " << c.targeting << ", analysis " << c.analysis
                                        << ", host's status " << c.hostStatus);
        TowerInput t = smallCrudeTower();
        t.report.targeting = c.targeting;
        t.report.hydraulicAnalysis = c.analysis;
        Reported tower(t);
        answers().targetingError = c.hostStatus;
        const Lines lines = reportOf(tower);
        EXPECT_EQ(calls::count("TGT_KEYSEL"), c.targetedSections);
        EXPECT_EQ(calls::count("NTCL_CTMWRT"), c.thermalTables);
        EXPECT_EQ(std::ssize(linesWith(lines, "HYDRAULIC ANALYSIS")), c.analyses);
        // The first part writes the title.
        EXPECT_EQ(std::ssize(linesWith(lines, "COLUMN TARGETING RESULTS")), std::max(c.thermalTables, c.analyses));
        EXPECT_EQ(tower.status(), c.status);
        EXPECT_EQ(library().TOWR_CVXGLB[0][0], 3);
    }
}

TEST(ReportTargeting, HandsEachSectionItsOwnKeys) {
    const TowerInput t = targeted(twoStrippers());
    Reported tower(t);
    const auto set = [&](IntList list, std::initializer_list<Int> words) {
        std::ranges::copy(words, tower.ints(list).data());
    };
    // A group of keys is stored as a count and a position in the integer pool. The groups below
    // point into the four words 2, 4, 5, 3, so `members` is the place of the 2 and members + 3
    // that of the 3. The main column takes only the first two words as candidates.
    const Int none = missingInt(), members = tower.view().INT()[KeyCandidate];
    tower.integer(KeyCandidates) = 2;
    set(KeyCandidate, {2, 4, 5, 3});
    // Both strippers have separate keys: the first stripper in entry 1, the second in both entries.
    set(StripperKeyMethod, {KeyChoice::Given, KeyChoice::Given});
    set(StripperKeyCandidates, {1, members, 1, members});
    // The lists run through both strippers for entry 1, then for entry 2. The first stripper's
    // second entry is empty and must not reach the host. The second stripper's is stage 2 with {1,
    // members + 3}, which is 3, and {2, members + 1}, which is 4 and 5. Since the keys are given,
    // the candidates set above must arrive as 0.
    tower.integer(StripperKeyEntries) = 2;
    set(StripperKeyFrom, {1, 1, none, 2});
    set(StripperKeyTo, {2, 1, none, 2});
    set(StripperFirstKeys, {1, members, 2, members, 0, 0, 1, members + 3});
    set(StripperSecondKeys, {1, members + 1, 1, members + 2, 0, 0, 2, members + 1});
    reportOf(tower);

    // Per section: the method, the candidates, then the stages and both groups of each entry. A list starts with
    // its count.
    EXPECT_EQ(argumentsOf("TGT_KEYSEL"), (std::vector<std::vector<Real>>{
                                             {1, /**/ 2, 2, 4},
                                             {3, /**/ 0, /**/ 1, 2, 1, 2, 1, 4},
                                             {3, /**/ 0, /**/ 1, 1, 2, 2, 4, 1, 5, /**/ 2, 2, 1, 3, 2, 4, 5},
                                         }));
    // Only the main column uses its products: naphtha, water and residue.
    EXPECT_EQ(argumentsOf("CU_SPFTAR"), (std::vector<std::vector<Real>>{{3}}));
}

TEST(ReportTargeting, HandsTheHostEachListInItsPlace) {
    TowerInput t = targeted();
    t.trays = {{.from = 2, .to = 6}};
    Reported tower(t);
    constexpr Int stripperTop = 9;
    reportOf(tower);
    // The first call for a top stage is the main column's, so its last argument must be the
    // condenser's duty.
    EXPECT_EQ(argumentsOf("TGT_TGTAR top stage").at(0).back(), tower.reals(CondenserDuty)[1]);

    // A minimum flow has the composition of the actual flow.
    for (const auto& [phase, moles, mass] : {std::tuple(LiquidFraction, MinimumLiquid, MinimumLiquidMass),
                                             std::tuple(VapourFraction, MinimumVapour, MinimumVapourMass)}) {
        double molarMass = 0;
        for (int c = 0; c < model().size(); ++c)
            molarMass += model()[c].molarMass * tower.reals(phase)[stripperTop + c * tower.view().totalStages];
        EXPECT_NEAR(tower.reals(mass)[stripperTop] / tower.reals(moles)[stripperTop], molarMass, 1e-6);
    }

    // Each list contains the number of its pointer word.
    const std::pair<std::string, std::vector<Real>> routines[] = {
        {"TGT_TGTAR", {2410, 349, 2409, 348, 346, 2412, 2414, 2413, 2415, 2416, 2418, 2417, 2419}},
        {"CU_HPMEXT", {473,  474, 475,  2061, 2059, 476, 477,  2062, 2060, 478, 2068, 2070, 2069,
                       2071, 479, 2064, 2063, 480,  481, 2066, 2065, 482,  483, 2067, 484,  485}}};
    for (const auto& [routine, lists] : routines) {
        // Puts each word's number into its own list at stage 9, for example 2410 into list 2410.
        // The host must then receive the numbers in the order given above, and two exchanged lists
        // would show. The last call is the stripper's, and its arguments after the lists are cut
        // off.
        for (const Real list : lists) tower.reals(RealList{static_cast<Int>(list)})[stripperTop] = list;
        reportOf(tower);
        auto got = calls::last(routine + " top stage").arguments;
        got.resize(lists.size());
        EXPECT_EQ(got, lists) << routine;
    }
}

/// The limits don't depend on a report pass or its options: the host may need them later, without a new solve.
TEST(ReportTargeting, FindsTheVapoursLimitsWhereverTheLoadsWereRenewed) {
    const auto calculate = [](Tower& t) { t.calculate(library()); };
    const struct {
        const char* name;
        bool updatesPressure;
        void (*renew)(Tower&);
        RealList leftOut = {};  // missing in the host
    } cases[] = {
        {"rated after the solve", false, calculate},
        {"rated by the solver", true, calculate},
        {"sizing fails", false,
         [](Tower& t) {
             answers().sizingCode = -1;
             t.calculate(library());
         }},
        {"sequential solve for the model", true,
         [](Tower& t) { EquationRun(t, library()).ask({Request::SequentialSolve}); }},
        {"no list of volumes", false, calculate, VapourVolumeToStage},
        {"no list of limits", false, calculate, MaximumVapourMass},
        {"no list of their volumes", false, calculate, MaximumVapourVolume},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        TowerInput t = smallCrudeTower();
        t.report.volumeFlows = false;
        t.trays = {{.from = 2, .to = 6, .diameter = 2, .updatesPressure = c.updatesPressure},
                   {.stripper = 1, .from = 1, .to = 2, .diameter = 1, .updatesPressure = c.updatesPressure}};
        Reported tower(t);
        constexpr Int furnace = 11;
        // Taken before a pointer word is set to missing, so that the storage can still be read
        // afterwards. The fill wipes all 11 stages, since the first solve may have left values
        // there. What is found later therefore comes from `renew`.
        const List<Real> volume = tower.reals(VapourVolumeToStage), most = tower.reals(MaximumVapour),
                         mostMass = tower.reals(MaximumVapourMass), mostVolume = tower.reals(MaximumVapourVolume);
        for (const List<Real>& list : {volume, most, mostMass, mostVolume}) list.fill(furnace, missingReal());
        if (c.leftOut != 0) tower.view().INT()[c.leftOut] = missingInt();
        c.renew(tower);

        for (const Int stage : {3, 9}) {
            // A list that is left out keeps the marker from the fill. Without the list of mass
            // limits there are no molar limits either, whereas a missing list of volumes or of
            // volume limits doesn't prevent them.
            EXPECT_EQ(given(volume[stage]), c.leftOut != VapourVolumeToStage);
            EXPECT_EQ(given(most[stage]), c.leftOut != MaximumVapourMass);
            if (c.leftOut != 0) continue;
            // The stage's flow is the same share of its limit on every basis.
            for (const Real share :
                 {tower.reals(VapourToStage)[stage] / most[stage],
                  tower.reals(VapourMassLoad)[stage] / mostMass[stage], volume[stage] / mostVolume[stage]})
                EXPECT_NEAR(share, tower.reals(FloodingApproach)[stage], 1e-9) << stage;
        }
        EXPECT_FALSE(given(volume[furnace]));
    }
}

TEST(ReportTargeting, FindsNoVapourLimitsOfASectionThatIsNotRated) {
    TowerInput t = smallCrudeTower();
    t.trays = {{.from = 2, .to = 6, .diameter = 2}};
    Reported tower(t);
    constexpr Int rated = 3, ofStripper = 9;
    const List<Real> most = tower.reals(MaximumVapour);
    // No limit is negative, so the mark shows what was written: stage 3 must lose it, and stage 9,
    // in the stripper without trays, must keep it.
    most.fill(ofStripper, -1.0);
    tower.calculate(library());
    EXPECT_GT(most[rated], 0);
    EXPECT_EQ(most[ofStripper], -1);
}

TEST(ReportTargeting, AddsSubcoolingAndDecantToTheExergyLossOfTheTopStage) {
    constexpr double ambient = 298.15, subcooled = 320;
    Reported tower(targeted());
    // Returns how much the top stage's loss changes per unit of `word`. The report calculates the
    // loss, so one is needed before and one after the step. The expected rates don't depend on the
    // step's size, as the loss is linear in these words. The word keeps its increase, which is
    // part of the next call's starting point.
    const auto change = [&](Real& word, double by) {
        reportOf(tower);
        const double before = tower.reals(ExergyLoss)[1], below = tower.reals(ExergyLoss)[2];
        word += by;
        reportOf(tower);
        EXPECT_EQ(tower.reals(ExergyLoss)[2], below);
        return (tower.reals(ExergyLoss)[1] - before) / by;
    };
    const int water = model().water();
    // Heat at 320 K is worth 1 - 298.15 / 320 = 0.068 of its amount as work.
    EXPECT_NEAR(change(tower.reals(SubcoolingDuty)[1], 1e5), 1 - ambient / subcooled, 1e-9);
    // Entropy counts per mole, so its rate is the ambient temperature times the liquid flow. It is
    // negative because the liquid takes the entropy away from the stage.
    EXPECT_NEAR(change(tower.reals(ActualLiquidEntropy)[1], 100), -ambient * tower.reals(StageLiquid)[1], 1e-6);
    EXPECT_NEAR(change(tower.real(DecantToReflux), 0.01),
                ambient * model().liquidEntropy(water, subcooled) - model().liquidEnthalpy(water, subcooled),
                1e-2);
}

TEST(ReportTargeting, ShowsHydraulicResultsOnceForEachSectionButTheFurnace) {
    TowerInput t = smallCrudeTower();
    t.trays = {{.from = 2, .to = 6}};
    // Two entries would print the hydraulic results twice if these belonged to an entry and not to
    // the section.
    t.report.profiles = {{}, {}};
    Reported tower(t);
    reportOf(tower);
    // Each call includes the global stages of the section's feeds.
    EXPECT_EQ(argumentsOf("CU_HPMEXT"), (std::vector<std::vector<Real>>{{1, 7, 8}, {2, 10}}));
    EXPECT_EQ(calls::count("CU_HPMWRT"), 0);

    t.report.extendedHydraulics = false;
    // The counts below are for this tower alone: the extended calls of the first one are no longer
    // in the log.
    Reported basic(t);
    reportOf(basic);
    EXPECT_EQ(calls::count("CU_HPMEXT"), 0);
    EXPECT_EQ(calls::count("CU_HPMWRT"), 2);
}

}  // namespace
}  // namespace printed
