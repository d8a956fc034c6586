// The examples as programs: each argument has its effect or is refused, and the exit status shows any failure.
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "devhost/tower/crude_tower.h"
#include "devhost/tower/print.h"
#include "tests/towers.h"

// The headers that the examples include are included above, so that these namespaces hold only the examples' code.
namespace crude_example {
#include "examples/crude_tower.cpp"
}
namespace short_example {
#include "examples/depropaniser.cpp"
}

namespace {

using namespace devhost;
using Main = int (*)(int, char**);

/// Redirects the standard output to the error stream, since a death test reads only that.
[[noreturn]] void run(Main program, const char* line) {
    std::vector<std::string> words{"example"};
    std::istringstream in(line);
    for (std::string word; in >> word;) words.push_back(word);
    std::vector<char*> argv;
    for (std::string& word : words) argv.push_back(word.data());
    dup2(STDERR_FILENO, STDOUT_FILENO);
    std::exit(program(static_cast<int>(argv.size()), argv.data()));
}

int misnamed(int, char**) {
    return lightEnd("PROPANE").isWater();
}

int inKilomolesPerHour(int argc, char** argv) {
    TowerInput t = towers::depropaniser();
    t.distillate.mole = 133;
    t.specifications = {{.type = "TEMP", .value = 325, .stage = 2, .vary = {.type = "MOLE-D"}}};
    return runAndPrint(t, {argc, argv});
}

int unsolved(int argc, char** argv) {
    TowerInput t = towers::depropaniser();
    t.specifications = {{.type = "TEMP", .value = 500, .stage = 2, .vary = {.type = "MOLE-D", .upper = 0.04}}};
    return runAndPrint(t, {argc, argv});
}

int strippedToATemperature(int argc, char** argv) {
    TowerInput t = defaultCrudeTower();
    t.specifications = {
        {.type = "TEMP", .value = 550, .stage = 2, .stripper = 2, .vary = {.type = "MOLE-B", .stripper = 2}}};
    return runAndPrint(t, {argc, argv});
}

/// The distillate contains some of the oil, which boils 200 K higher than the gases. On its way to the solution,
/// the solver of the equation-oriented model also tries points that the model can't calculate.
int gasesFromOil(int argc, char** argv) {
    TowerInput t = towers::depropaniser(6);
    t.components.back() = petroleumFraction("OIL", 500, 0.794);
    t.condenser = tower::Condenser::PartialVapour;
    t.products[0].phase = StreamPhase::Vapour;
    t.refluxRatio = {.mole = 6};
    t.distillate = {.mole = 0.086};
    return runAndPrint(t, {argc, argv});
}

/// Converges, but loses the heat: without a reboiler the bottom stage's duty is 0.
int unbalanced(int argc, char** argv) {
    TowerInput t = defaultCrudeTower();
    t.heaters = {{28, 2e6}};
    return runAndPrint(t, {argc, argv});
}

/// Converges, but the equation-oriented model can't update pressures from a packing.
int withoutModel(int argc, char** argv) {
    TowerInput t = crudeTower("hydraulics");
    t.packings[0].updatesPressure = true;
    return runAndPrint(t, {argc, argv});
}

TEST(ExamplesDeathTest, ActOnEachWordOrRefuseIt) {
    const Main crude = crude_example::main, depropaniser = short_example::main;
    const struct {
        Main program;
        const char* line;
        int status;
        const char* printed;  // a regular expression; GoogleTest lacks brackets and braces on Windows
    } rows[] = {
        {depropaniser, "", 0, "enthalpy balance"},
        // Without the 5 % point, which is far below 0 C.
        {depropaniser, "", 0, "BUTANES +\\w+.\\w +\\w+.\\w+ +\\w+.\\w +\\w+.\\w +\\w"},
        {depropaniser, "--report --equations", 0, "BLOCK: TOWER"},
        {depropaniser, "--report --equations", 0, "between the two solutions"},
        {depropaniser, "--equations --report --summary", 0, "tables, well-formed"},
        {depropaniser, "--summary --equations", 0, "between the two solutions"},
        {depropaniser, "--summary", 0, "block status: CONVERGED\\s+INLETS"},  // without the short tables
        {depropaniser, "--diagnostics 7", 0, "COLUMN SPECIFICATIONS FOR COLUMN"},
        {depropaniser, "--equations --diagnostics 7", 0, "Column Sizes"},
        {depropaniser, "--diagnostics", 1, "--diagnostics needs a level from 0 to 30"},
        {depropaniser, "--diagnostics 5x --report", 1, "--diagnostics needs a level from 0 to 30, not 5x"},
        {depropaniser, "bogus", 1, "unknown variant bogus; this tower has none"},
        {depropaniser, "--report -h", 1, "unknown option -h; the options are --report"},
        {crude, "cut-points", 0, "D86-GAP"},
        {crude, "bogus", 1, "unknown variant bogus; the variants are\\s+crude "},
        {crude, "furnace thermal", 1, "one variant at a time: furnace or thermal"},
        {strippedToATemperature, "", 0, "with draws, without decanted water"},
        {strippedToATemperature, "", 0, "TEMP +DIESSTR stage 2 +550 +550 "},
        {gasesFromOil, "--equations", 0, "start residual: \\S+ in \\S+\\s+Newton step"},
        {misnamed, "", 1, "unknown light end PROPANE; the light ends are N2 C1 C2 CO2 H2S C3 IC4 NC4 IC5 NC5"},
        {inKilomolesPerHour, "", 1, "distillate: 133 kmol/s is more"},
        {unsolved, "", 1, "Not solved"},
        {unsolved, "--report", 1, "BLOCK STATUS"},
        {unbalanced, "--report", 1, "balances don't close"},
        {withoutModel, "--equations", 1, "returned no equation-oriented model"},
    };
    for (const auto& row : rows)
        EXPECT_EXIT(run(row.program, row.line), testing::ExitedWithCode(row.status), row.printed) << row.line;
}

}  // namespace
