// Most forms of design specifications. Each target is calculated from the results of the same tower without the
// specification.
#include <gtest/gtest.h>

#include <cmath>
#include <functional>

#include "block/words/results.h"
#include "devhost/host/host.h"
#include "devhost/host/streams.h"
#include "devhost/thermo/oil.h"
#include "tests/eo/off_solution.h"

namespace tower::test {
namespace {

using devhost::DesignSpec;
using Names = std::vector<std::string>;

/// Values that an engineer would calculate from the stream table.
struct StreamTable {
    // Only a reference, so the table can be used as long as the tower exists.
    const devhost::Tower& tower;

    devhost::streams::Material operator[](const char* id) const {
        return devhost::streams::read(tower.stream(id));
    }

    /// Returns the flow of the named components, or of all.
    Real flow(const char* id, Basis basis, const Names& components = {}) const {
        // Sums the molar flows, multiplied by molar mass or liquid volume for the other bases: 2
        // moles at 72 per mole count as 144 by mass. An empty list of components means the whole
        // stream.
        const devhost::PropertyModel& model = devhost::model();
        Real sum = 0;
        for (int c = 0; c < model.size(); ++c) {
            if (!components.empty() && std::ranges::count(components, model[c].id) == 0) continue;
            const Real perMole = basis == Basis::Mass ? model[c].molarMass : model.liquidVolume(c);
            // On the mole basis perMole holds a volume that isn't used.
            sum += (*this)[id].flows[c] * (basis == Basis::Mole ? 1 : perMole);
        }
        return sum;
    }
    // Relative density of the stream without its water: the sum of the masses over the sum of the
    // liquid volumes, divided by the density of water. The stream must contain some of the four
    // components.
    Real dryGravity(const char* id) const {
        const Names oil{"NC5", "PC385", "PC465", "PC645"};
        return flow(id, Basis::Mass, oil) / flow(id, Basis::Volume, oil) / devhost::waterDensity;
    }
    // The result is dereferenced without a check, so the property must exist for this stream.
    Real oil(const char* id, const char* property, Real percent) const {
        return devhost::oilProperty(devhost::model(), property, percent, (*this)[id].flows)->value;
    }
};

// A specification still without a value, and the calculation that supplies it from the tower
// solved without specifications.
struct Form {
    DesignSpec spec;
    std::function<Real(const StreamTable&)> target;
};

// Builds seven forms for each of three bases and six that have no basis, 27 in all.
std::vector<Form> forms() {
    const Names light{"NC5"}, both{"NC5", "PC385"};
    const auto liquid = devhost::StreamPhase::Liquid;
    std::vector<Form> all;
    for (const auto& [name, basis] :
         {std::pair{"MOLE", Basis::Mole}, {"MASS", Basis::Mass}, {"STDVOL", Basis::Volume}}) {
        // Fractions by volume have a prefix of their own, STDVVOL, while recoveries, ratios and
        // flows use STDVOL.
        const std::string on = name, fraction = (basis == Basis::Volume ? "STDVVOL" : on) + "-FRAC";
        // Returns a function that holds copies of the names, because it is called long after the
        // arguments are gone. The basis is captured under a new name since it comes from a
        // structured binding.
        const auto share = [b = basis](const char* part, const Names& of, const char* whole,
                                       const Names& ofWhole) {
            return [=](const StreamTable& s) { return s.flow(part, b, of) / s.flow(whole, b, ofWhole); };
        };
        all.insert(
            all.end(),
            {{{.type = fraction, .streams = {"TOP"}, .components = light}, share("TOP", light, "TOP", {})},
             {{.type = fraction, .streams = {"TOP"}, .components = light, .baseComponents = both},
              share("TOP", light, "TOP", both)},
             {{.type = on + "-RECOV", .streams = {"TOP"}, .components = both}, share("TOP", both, "FEED", both)},
             {{.type = on + "-RATIO", .stage = 4, .baseStreams = {"TOP", "SIDE"}, .phase = liquid},
              [b = basis](auto& s) { return s.flow("LIQUID4", b) / (s.flow("TOP", b) + s.flow("SIDE", b)); }},
             {{.type = on + "-RATIO",
               .stage = 4,
               .baseStage = 4,
               .components = both,
               .baseComponents = {"PC465"},
               .phase = liquid,
               .basePhase = liquid},
              share("LIQUID4", both, "LIQUID4", {"PC465"})},
             {{.type = on + "-FLOW", .streams = {"TOP"}}, [b = basis](auto& s) { return s.flow("TOP", b); }},
             {{.type = on + "-FLOW", .streams = {"TOP", "SIDE"}, .components = both},
              [=, b = basis](auto& s) { return s.flow("TOP", b, both) + s.flow("SIDE", b, both); }}});
    }
    // A gravity of 1 corresponds to 141.5 - 131.5 = 10 in APISTD. The gap is the 5 % point of the
    // heavier product minus the 95 % point of the lighter one.
    all.insert(
        all.end(),
        {{{.type = "TEMP", .stage = 8}, [](auto& s) { return s["BOTTOM"].T; }},
         {{.type = "DUTY", .stage = 1}, [](auto& s) { return s.tower.reals(StageDuty)[1]; }},
         {{.type = "SGSTD", .streams = {"TOP"}}, [](auto& s) { return s.dryGravity("TOP"); }},
         {{.type = "APISTD", .streams = {"TOP"}}, [](auto& s) { return 141.5 / s.dryGravity("TOP") - 131.5; }},
         {{.type = "D86T", .streams = {"TOP"}, .percent = 90}, [](auto& s) { return s.oil("TOP", "D86T", 90); }},
         {{.type = "TBP-GAP", .streams = {"SIDE"}, .baseStreams = {"TOP"}},
          [](auto& s) { return s.oil("SIDE", "TBPT", 5) - s.oil("TOP", "TBPT", 95); }}});
    return all;
}

// The pseudo stream makes the liquid of stage 4 readable by name, so that the forms for a stage
// can be calculated from the stream table too.
TowerInput withSideProduct() {
    TowerInput t = steamColumn();
    addStripper(t);
    t.pseudoStreams = {{.id = "LIQUID4", .stage = 4}};
    return t;
}

TEST(SpecificationRows, VanishAtTheirTargetsAndHaveTheirDerivatives) {
    std::vector<Form> all = forms();
    {
        // All targets come from this one tower. They are plain numbers, so they outlast it when
        // the block ends.
        const ModelledTower free(withSideProduct());
        for (Form& form : all) form.spec.value = form.target({free.tower});
    }
    for (std::size_t i = 0; i < all.size(); ++i) {
        SCOPED_TRACE(all[i].spec.type + ", form " + std::to_string(i));
        TowerInput input = withSideProduct();
        input.specifications = {all[i].spec};
        // Each form varies the distillate. As its target was read from the free tower, the
        // specified tower should come out the same.
        input.specifications[0].vary = {.type = "MOLE-D"};
        // Checks the derivatives away from the solution, where terms that vanish at the target
        // still show.
        OffSolution({"", [&] { return input; }}).expectDerivativesOfResiduals();

        ModelledTower t(input);
        ASSERT_TRUE(t.host.initialise() && t.host.residuals());
        const ModelSpec spec = Model(t.block).specification(1);
        ASSERT_TRUE(spec.active());
        const Real atTarget = t.host.r()[spec.equation()];
        // The slots after the first hold auxiliary rows, which must be satisfied at the start like
        // the specification itself.
        for (Int side = 1; side < spec.slots(); ++side) EXPECT_NEAR(t.host.r()[spec.equation() + side], 0, 1e-9);

        // The forms range from fractions to duties, so no absolute tolerance suits them all.
        // Instead, the residual at the target must be less than 1e-4 of the one that a variable 1
        // % off produces.
        t.host.x()[spec.variable()] *= 1.01;
        ASSERT_TRUE(t.host.residuals());
        EXPECT_LT(std::abs(atTarget), 1e-4 * std::abs(t.host.r()[spec.equation()]));
    }
}

TEST(SpecificationRows, GivePureWaterAGravityOfOne) {
    ModelledTower t("gravity");
    ASSERT_TRUE(t.host.initialise());
    const ModelSpec spec = Model(t.block).specification(1);
    // Refers to the host's own variables, so the lines below overwrite the stream's composition in
    // place.
    const List<Real> fractions = t.host.x().from(spec.stream() + 5);
    fractions.fill(std::ssize(t.tower.input().components), 0);
    // Only component 1, water, remains. Without oil, mass and volume of the dry stream are both 0,
    // and the row must use a gravity of 1 instead of their quotient.
    fractions[1] = 1;
    ASSERT_TRUE(t.host.jacobian());
    EXPECT_DOUBLE_EQ(t.host.r()[spec.equation()], t.host.x()[spec.variable()] - 1);
    // A division by the vanished volume would appear here as an infinite or undefined derivative,
    // even if the residual is right.
    for (Int k = 1; k <= t.host.nonzeros(); ++k) ASSERT_TRUE(std::isfinite(t.host.values()[k]));
}

}  // namespace
}  // namespace tower::test
