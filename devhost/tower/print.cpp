/*
 * Turns a command line into a tower run and prints the outcome, either as short tables in everyday
 * units or as the library's own report and summary. The command line is read first and ends the
 * process at a word it can't use. Diagnostics are switched on before the run, while the tables,
 * the balances and the equations read what the run left in the tower and the host's streams. The
 * exit code is 0 only if the block reports success, its balances close and the requested extra
 * output succeeds.
 */
#include "devhost/tower/print.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>

#include "block/words/configuration.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/specifications.h"
#include "devhost/column/host_solver.h"
#include "devhost/engine/settings.h"
#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "devhost/host/output_units.h"
#include "devhost/host/streams.h"
#include "devhost/host/text.h"
#include "devhost/report/report.h"
#include "devhost/summary/reader.h"
#include "devhost/thermo/oil.h"
#include "devhost/tower/print_equations.h"
#include "devhost/tower/results.h"
#include "devhost/tower/tower.h"
#include "host/hdb.h"
#include "host/hydraulics/szr.h"
#include "host/report/outw.h"

namespace devhost {

namespace {

// The results are in SI units with kmol, and the tables convert them: 0.1 kmol/s x 3600 is 360
// kmol/h, and 15 kg/s x 3600 / 1000 is 54 t/h.
constexpr double zeroCelsius = 273.15, bar = 1e5, megawatt = 1e6, hour = 3600, tonne = 1000;

// Adds up the components' own liquid volumes, so mixing changes nothing. It is independent of the
// stream's temperature, pressure and phase.
double liquidVolume(const streams::Material& stream) {
    double volume = 0;
    for (int c = 0; c < model().size(); ++c) volume += stream.flows[c] * model().liquidVolume(c);
    return volume;
}

void printStages(const Tower& tower) {
    // Changes the heading only; the flows below are printed as the block returns them.
    const bool decants = tower::orZero(tower.real(tower::DecantToProduct)) > 0;
    std::printf(
        "\nStage         Temperature   Pressure     Liquid     Vapour   (all leaving flows, with draws%s)\n",
        decants ? ", without decanted water" : "");
    std::printf("                        C        bar     kmol/h     kmol/h\n");
    // Runs on through all sections, because the result arrays hold the main column, then the
    // strippers, then the furnace. The printed number restarts in each section. After a main
    // column of 20 stages, stage 1 of the first stripper is read at 21. The sections must
    // therefore be printed in this order.
    Int stage = 0;
    const auto section = [&](const std::string& name, Int stages) {
        std::printf("%s\n", name.c_str());
        for (Int i = 1; i <= stages; ++i) {
            ++stage;
            std::printf("%5d  %18.1f %10.3f %10.1f %10.1f\n", static_cast<int>(i),
                        tower.reals(tower::StageTemperature)[stage] - zeroCelsius,
                        tower.reals(tower::StagePressure)[stage] / bar,
                        tower.reals(tower::StageLiquid)[stage] * hour,
                        tower.reals(tower::StageVapour)[stage] * hour);
        }
    };
    section("Main column", tower.input().stages);
    Int number = 0;
    for (const Stripper& stripper : tower.input().strippers) {
        ++number;
        section("Stripper " + (stripper.id.empty() ? std::to_string(number) : stripper.id), stripper.stages);
    }
    // Relies on the order of the enum's values: OwnStage and the types after it have one more
    // stage in the arrays.
    if (tower.input().furnace.type >= tower::Furnace::OwnStage) section("Furnace", 1);
}

void printStreams(const char* title, const std::vector<Int>& list) {
    std::printf("\n%-10s      Flow       Mass     Volume  Temperature      D86 5 %%     D86 95 %%\n", title);
    std::printf("              kmol/h        t/h   std m3/h            C            C            C\n");
    for (const Int reference : list) {
        // The lists can hold heat streams and streams without a result; neither has a flow and
        // temperature to print.
        if (!streams::isMaterial(reference) || !streams::calculated(reference)) continue;
        const streams::Material stream = streams::read(reference);
        // The negated comparison catches NaN as well as 0. The line then ends after the flow.
        if (!(stream.total > 0)) {  // it has no state either
            std::printf("%-10s %9.1f\n", streams::id(reference).c_str(), 0.0);
            continue;
        }
        std::printf("%-10s %9.1f %10.2f %10.1f %12.1f", streams::id(reference).c_str(), stream.total * hour,
                    stream.massFlow() * hour / tonne, liquidVolume(stream) * hour, stream.T - zeroCelsius);
        // Gas and liquefied gas evaporate before the laboratory test starts. If a liquid contains
        // gas, only its 5 % point is left out: the test's condenser, at 0 C, can't hold the gas.
        constexpr double room = 303;  // K
        const auto first = oilProperty(model(), "D86T", 5, stream.flows),
                   last = oilProperty(model(), "D86T", 95, stream.flows);
        // Both points must exist, and the 95 % point decides whether the test makes sense at all.
        // With 5 % at 260 K and 95 % at 373.15 K, the first column stays blank and the second
        // shows 100.0. The blank has the column's width, so the 95 % point stays under its
        // heading.
        if (first && last && last->value > room) {
            if (first->value > zeroCelsius)
                std::printf(" %12.1f", first->value - zeroCelsius);
            else
                std::printf(" %12s", "");
            std::printf(" %12.1f", last->value - zeroCelsius);
        }
        std::printf("\n");
    }
}

/// Returns the width of a column that has at least `least` characters and space for all its names.
int widthOf(const std::vector<std::string>& names, std::size_t least) {
    // The minimum doubles as the running maximum, so an empty list gives the minimum itself.
    for (const std::string& name : names) least = std::max(least, name.size());
    return static_cast<int>(least);
}

void printDuties(const Tower& tower) {
    const std::vector<TowerDuty> all = duties(tower);
    if (all.empty()) return;
    std::vector<std::string> names;
    for (const TowerDuty& duty : all) names.push_back(duty.name);
    // The width comes from the longest name, so the numbers stay aligned; 18 is the least.
    const int width = widthOf(names, 18);
    std::printf("\n%-*s %9s   (+ heats the tower, - cools it)\n", width, "Duty", "MW");
    for (const TowerDuty& duty : all) std::printf("%-*s %9.3f\n", width, duty.name.c_str(), duty.watts / megawatt);
}

/// Returns the first stream of a specification, or its stage.
std::string measuredAt(const TowerInput& t, const DesignSpec& spec) {
    // A stream takes precedence over a stage, and only the first stream is shown. A specification
    // with neither gets an empty text.
    if (!spec.streams.empty()) return spec.streams[0];
    if (spec.stage == 0) return "";
    const std::string stage = "stage " + std::to_string(spec.stage);
    return spec.stripper == 0 ? stage : stripperName(t, spec.stripper) + " " + stage;
}

void printSpecifications(const Tower& tower) {
    const std::vector<DesignSpec>& specifications = tower.input().specifications;
    if (specifications.empty()) return;
    std::vector<std::string> places;
    for (const DesignSpec& spec : specifications) places.push_back(measuredAt(tower.input(), spec));
    const int width = widthOf(places, 9);
    std::printf("\nSpecification  %-*s %10s    Reached   Varied         Its value   (SI units)\n", width, "Of",
                "Target");
    // Indexes two kinds of list: the places count from 0, the block's arrays from 1. It is used
    // for the place first, then incremented for the result and the varied value of the same
    // specification.
    Int i = 0;
    for (const DesignSpec& spec : specifications) {
        std::printf("%-14s %-*s %10.5g ", spec.type.c_str(), width, places[static_cast<std::size_t>(i)].c_str(),
                    spec.value);
        const Real reached = tower.reals(tower::SpecResult)[++i];
        // A result that the block didn't set is left blank at full width, which keeps the varied
        // quantity in its column.
        if (tower::given(reached))
            std::printf("%10.5g", reached);
        else
            std::printf("%10s", "");
        std::printf("   %-14s %9.5g\n", spec.vary.type.c_str(), tower.reals(tower::VaryValue)[i]);
    }
}

/// Sets the diagnostic levels of the block, of its set-up steps and of its equation-oriented model, and prints the
/// lines as they come.
void printDiagnostics(Tower& tower, Int level) {
    // The levels live in three places: the block's status words, the sizing levels and the
    // configuration. All get the same value.
    const tower::ColumnBlock block = tower.view();
    for (const tower::StatusWord word :
         {tower::StatusWord::SimulationLevel, tower::StatusWord::PropertyLevel, tower::StatusWord::PrintLevel})
        block.status(word) = level;
    (&tower.integer(tower::SizingPrintLevels))[static_cast<Int>(tower::SizingPrint::StepLevel) - 1] = level;
    tower.ints(tower::configuration::DiagnosticLevels)[1] = level;  // strippers inherit the main column's level
    for (const Int unit : {HDB_GLOBAL[tower::Global::HistoryUnit], engine::standardUnit, engine::errorUnit})
        echoUnit(unit);
}

/// Returns false if the summary is requested and its records aren't well-formed.
bool printReportPass(Tower& tower, const Library& library, const CommandLine& asked) {
    // Has to be set before the report pass below, which is when the level takes effect.
    if (asked.summary) HDB_RPTGLB[tower::ReportInt::SummaryLevel] = tower::Summary::Everything;
    tower.report(library);
    if (asked.report)
        for (const std::string& line : report::lines()) std::puts(trimmed(line).c_str());
    // Without a summary there are no records to judge, so the pass counts as successful.
    if (!asked.summary) return true;
    // The lines are printed even if the records have a fault, so that the reader can see how far
    // they go; the fault only changes the returned value.
    const summary::Records records = summary::read();
    for (const std::string& line : summary::lines(records)) std::puts(line.c_str());
    return records.fault.empty();
}

void printShortTables(const Tower& tower) {
    // Without products there are no results for the tables and balances to read.
    if (!hasProducts(tower)) {
        std::printf("the library returned no products\n");
        return;
    }
    // Goes on to print the tables, since the last state helps to find out why the calculation
    // failed.
    if (tower.status() != 0) std::printf("\nNot solved. This is the state in which the calculation ended:\n");
    printStages(tower);
    printStreams("Feed", tower.call.inletList);
    printStreams("Product", tower.call.outletList);
    printDuties(tower);
    printSpecifications(tower);
    const BlockBalance closure = balance(tower);
    std::printf("\ncomponent balance: %.1e\nenthalpy balance: %.1e\n", closure.components, closure.enthalpy);
}

bool isSolved(const Tower& tower) {
    // These conditions come first because the balance needs products. A failed status prints
    // nothing here.
    if (tower.status() != 0 || !hasProducts(tower)) return false;
    constexpr double closed = 1e-6;
    const BlockBalance closure = balance(tower);
    // Both must be below the limit. NaN fails the comparison, so it is reported as a balance that
    // doesn't close.
    if (closure.components < closed && closure.enthalpy < closed) return true;
    std::printf("the block's balances don't close\n");
    return false;
}

// Ends the process, so it is used only while the command line is read, before a tower exists.
// Callers rely on its not returning and have no path after it.
[[noreturn]] void refuse(const std::string& sentence) {
    std::fprintf(stderr, "%s\n", sentence.c_str());
    std::exit(1);
}

Int diagnosticLevel(const std::string& word) {
    constexpr Int highest = 30;  // the library's last threshold
    // Starts at an invalid value because from_chars leaves it unchanged on failure. An empty word
    // ends at once with -1 and is refused, and so is a number too large for the type. For 12x, the
    // reading stops before the end, which the first condition catches.
    Int level = -1;
    const char* const end = word.data() + word.size();
    if (std::from_chars(word.data(), end, level).ptr != end || level < 0 || level > highest)
        refuse("--diagnostics needs a level from 0 to " + std::to_string(highest) +
               (word.empty() ? "" : ", not " + word));
    return level;
}

std::string listOf(const std::vector<TowerVariant>& variants) {
    std::string list = variants.empty() ? "this tower has none" : "the variants are";
    for (const TowerVariant& known : variants) list += "\n  " + tower::padded(known.name, 15) + known.description;
    return list;
}

}  // namespace

CommandLine::CommandLine(int argc, char** argv, const std::vector<TowerVariant>& variants) {
    // Starts at 1 to skip the program's name. The option --diagnostics consumes the next word as
    // its level, so in "--diagnostics 4 --report" the 4 isn't taken for a variant. If no word
    // follows, an empty level is passed on and refused. A second variant is refused even if it
    // repeats the first.
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        if (word == "--equations")
            equations = true;
        else if (word == "--report")
            report = true;
        else if (word == "--summary")
            summary = true;
        else if (word == "--diagnostics")
            diagnostics = diagnosticLevel(++i < argc ? argv[i] : "");
        else if (word.starts_with("-"))
            refuse("unknown option " + word +
                   "; the options are --report, --summary, --equations and --diagnostics");
        else if (std::ranges::find(variants, word, &TowerVariant::name) == variants.end())
            refuse("unknown variant " + word + "; " + listOf(variants));
        else if (!variant.empty())
            refuse("one variant at a time: " + variant + " or " + word);
        else
            variant = word;
    }
}

// Exceptions from the set-up, the run and the printing all end here as a message on the error
// output and exit code 1.
int runAndPrint(const TowerInput& input, const CommandLine& asked) {
    try {
        const Library library;
        Tower tower(input);
        messages::echo(true);
        // Must come before the run, since the levels affect only later calls. The option is tested
        // for presence, so level 0 is applied too.
        if (asked.diagnostics) printDiagnostics(tower, *asked.diagnostics);
        tower.run(library);
        if (!whyNotSolved().empty()) std::printf("column solver: %s\n", whyNotSolved().c_str());
        // The short tables are replaced, not supplemented, by the report or summary. Faulty
        // summary records end the program with 1, without the balance check.
        if (!asked.report && !asked.summary)
            printShortTables(tower);
        else if (!printReportPass(tower, library, asked))
            return 1;
        // The equations are printed only after a solved run, since their model starts from the
        // sequential solution.
        return isSolved(tower) && (!asked.equations || printEquations(tower, library)) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}

}  // namespace devhost
