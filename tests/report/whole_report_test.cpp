// The whole report of one small tower: its text, the cases in which it is shorter, and its side effects.
#include <cmath>
#include <cstdlib>
#include <sstream>

#include "block/report_options.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "block/words/targeting.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/host/strict.h"
#include "devhost/tower/crude_tower.h"
#include "host/report/outw.h"
#include "printed.h"

namespace printed {
namespace {

const PropertySet someProperties = {{{"MW"}, {"RHO", PropertySet::Liquid}, {"MOLEFRAC", PropertySet::Vapour}},
                                    {"NAPH", "KERO"}};

/// Has both forms of the profiles, in two entries.
TowerInput withProfiles() {
    TowerInput t = smallCrudeTower();
    // The first entry takes every stage; the second takes only `listedStages` and carries the
    // property set. Tests change the second by its index, so the order of the entries matters.
    t.report.profiles = {
        {.stages = StageChoice::All},
        {.stages = StageChoice::Listed, .form = ProfileLayout::Both, .properties = {someProperties}}};
    t.report.listedStages = {{1}, {7}, {.from = 2, .stripper = 1}};
    return t;
}

TEST(WholeReport, IsAsStored) {
    TowerInput t = withProfiles();
    t.report.description = "A SMALL CRUDE UNIT";
    t.report.profiles[1].form = ProfileLayout::ByStage;
    Reported tower(t);
    // The remaining error of the solver differs between machines.
    ASSERT_NEAR(tower.reals(SpecResult)[1], 0.02, 1e-8);
    // The value just checked is replaced by a fixed one, so that the printed digits don't depend
    // on the machine. This must come after the run and before the report.
    tower.reals(SpecResult)[1] = 0.0195;
    OUTW_RPT[PageWord::LinesPerPage] = 40;

    // The stored file is pasted in as further arguments of this call, so it must be valid C++
    // there. Its text belongs to the page length of 40 set above.
    expectAsStored(reportOf(tower), "small_crude_tower.report",
#include "small_crude_tower.report"
    );
    EXPECT_EQ(library().TOWR_CVXGLB[0][0], 3);
    EXPECT_EQ(strict::complaints(), Lines{});
}

// The requested counts sometimes differ from the printed lines, and most of them matter only with few page
// lengths.
TEST(WholeReport, AsksForTheRoomOfEachGroup) {
    TowerInput t = withProfiles();
    t.report.profiles[1].form = ProfileLayout::ByStage;
    Reported tower(t);
    OUTW_RPT[PageWord::LinesPerPage] = 100000;
    reportOf(tower);
    std::string asked;
    // Each call of OUTW_RPTHDR adds its requested number of lines, after a bar if its second
    // argument isn't zero and after a blank otherwise. A request of 15 with a nonzero second
    // argument becomes "|15". The recorded arguments are real numbers, hence the rounding.
    for (const auto& [name, arguments] : calls::all())
        if (name == "OUTW_RPTHDR")
            asked += (arguments[1] != 0 ? "|" : " ") + std::to_string(std::lround(arguments[0]));
    EXPECT_EQ(asked,
              " 12 4 19"                           // streams, property options, parameters
              "|15 4 10 5 1 1 12"                  // column, furnace, pumparound, two pressures, stripper
              "|5 9 16 8 15 9 8 6 7"               // results: three kinds of connections, the specification
              "|19 4 14 16 16 16 7 7 8 8 6 6 8 8"  // main column: four tables, two stages with four groups each
              "|13 4 7 9 9 9 6 6 8 8"              // stripper
              "|10 4 6 8 8 8");                    // furnace
}

TEST(WholeReport, ShowsNoOverflowAndNoMissingMarker) {
    for (const TowerVariant& variant : crudeTowerVariants()) {
        Tower tower(crudeTower(variant.name));
        tower.run(library());
        for (const std::string& line : reportOf(tower)) {
            // A line with two or more full stops is taken as a row of numbers, where two asterisks
            // mean that a number didn't fit its field. In other lines asterisks may be decoration,
            // so they aren't searched for them.
            const bool hasNumbers = std::count(line.begin(), line.end(), '.') > 1;
            EXPECT_FALSE(holds(line, "E+36") || holds(line, "E+35") || holds(line, "NaN") ||
                         (hasNumbers && holds(line, "**")))
                << variant.name << ": " << line;
        }
    }
}

TEST(WholeReport, HasThePartsThatStatusAndOptionsAllow) {
    using enum ReportOption;
    const char* const parts[] = {"OUTLETS:",  "ENERGY BALANCE", "COMPONENT BALANCE", "INPUT DATA",
                                 " RESULTS ", "MOLAR FLOW P",   "MASS FLOW P",       "VOLUME FLOW P",
                                 "X-PROFILE", "  ENTHALPY"};
    // Each case changes one option, and its string has one character for each entry of `parts`, in
    // that order. Usually only the third part, the component balance, is absent: xx-xxxxxxx.
    // Without input data the fourth goes too, which gives xx--xxxxxx.
    const struct {
        ReportOption option;
        Int value;
        std::string present;  // for each part
    } cases[] = {
        {NewPage, 0, "xx-xxxxxxx"},     {ComponentBalance, 1, "xxxxxxxxxx"}, {InputData, 0, "xx--xxxxxx"},
        {Results, 0, "xx-x-----x"},     {Profiles, 0, "xx-xx----x"},         {MassFlows, 0, "xx-xxx-xxx"},
        {VolumeFlows, 2, "xx-xxxx-xx"}, {NoCompositions, 1, "xx-xxxxx-x"},
    };
    Reported tower(smallCrudeTower());
    // Prints the report under a given status and returns its pattern of parts. The calls are
    // cleared first, so that OUTW_MBUFS is counted for this report alone, and the status must be
    // the same afterwards.
    const auto present = [&](Int status) {
        tower.call.status[4] = status;
        calls::clear();
        const Lines lines = reportOf(tower);
        EXPECT_EQ(tower.status(), status);
        EXPECT_EQ(calls::count("OUTW_MBUFS"), 1);
        std::string found;
        for (const char* part : parts) found += linesWith(lines, part).empty() ? '-' : 'x';
        return found;
    };
    const auto usual = tower.call.options;
    for (const auto& c : cases) {
        tower.call.options[static_cast<std::size_t>(c.option) - 1] = c.value;
        EXPECT_EQ(present(0), c.present) << "option " << static_cast<Int>(c.option);
        tower.call.options = usual;
    }
    // The two lists hold neighbours from both sides of the limits: -13 still gives the usual
    // report and -14 only the outlets, while -16 gives only the outlets and -17 the usual report
    // again.
    for (const Int status : {-3, -4, -6, -13, -17, -26, -99, -1013, -1016, -9993, -9998})
        EXPECT_EQ(present(status), "xx-xxxxxxx") << status;
    for (const Int status : {-1, -2, -5, -14, -16, -27, -98, -1012, -1017, -9992})
        EXPECT_EQ(present(status), "x---------") << status;
}

// A failed run keeps its partial results, possibly without products.
TEST(WholeReport, BearsWhatAFailedRunHasLeft) {
    for (Int code = -1; code >= -30; --code) {
        SCOPED_TRACE(code);
        TowerInput t = withProfiles();
        t.report.targeting = t.report.hydraulicAnalysis = true;
        Tower tower(t);
        answers().solverCode = code;
        tower.run(library());
        HDB_RPTGLB[ReportInt::SummaryLevel] = Summary::Everything;
        const Lines lines = reportOf(tower);
        // A code may leave the status at zero, and then the report must have no status line;
        // otherwise it has exactly one.
        EXPECT_EQ(linesWith(lines, "BLOCK STATUS").size(), tower.status() != 0 ? 1u : 0u);
        EXPECT_EQ(strict::openBrackets(), 0);
        EXPECT_EQ(pool::errors(), Lines{});
    }
}

TEST(WholeReport, HasEachRowOnceOnPagesOfAnyLength) {
    TowerInput t = withProfiles();
    for (int stage = 2; stage < 7; ++stage) t.heaters.push_back({stage, -1e3});
    Reported tower(t);
    // Only lines with a full stop are compared. Headings are repeated on new pages and so depend
    // on the page length, whereas a row of numbers must appear once whatever the length.
    const auto rows = [&](Int pageLength) {
        OUTW_RPT[PageWord::LinesPerPage] = pageLength;
        Lines lines = reportOf(tower);
        std::erase_if(lines, [](const std::string& line) { return !holds(line, "."); });
        return lines;
    };
    const Lines uncut = rows(100000);
    for (Int length = 0; length <= 70; ++length) ASSERT_EQ(rows(length), uncut) << length;
}

// Returns the words of a line that are numbers as a whole, in order. A word counts only if
// `strtod` reads it to its end, so 12.5 is kept and 12.5F is dropped.
std::vector<double> numbersOf(std::string line) {
    // The label fills the first five characters, and a number may follow it directly. Without the
    // inserted blank that number would be lost in the word.
    if (line.starts_with(" SUBC")) line.insert(5, " ");
    std::istringstream in(line);
    std::vector<double> numbers;
    for (std::string word; in >> word;) {
        char* end = nullptr;
        const double number = std::strtod(word.c_str(), &end);
        if (*end == 0) numbers.push_back(number);
    }
    return numbers;
}

/// Finds the flows and duties in a line, which the report factor scales. They are its numbers from index
/// `first(line)` on.
class Extensive {
  public:
    static constexpr std::size_t none = 99;

    // Remembers the table from the last heading seen, so it needs the lines of the report in
    // order, headings included. If a line holds several of the headings, the one latest in the
    // list decides.
    std::size_t first(const std::string& line) {
        constexpr struct {
            const char* heading;
            Table table;
        } headings[] = {{"HEAT DUTY", Stages},   {"FLOW PROFILES", Rows}, {"MOLE FLOW", Rows},
                        {"STAGE =", StageBlock}, {"K-VALUES", Other},     {"-PROFILE", Other},
                        {"CONNECTING", Other},   {"MANIPULATED", Other},  {"*******", Other},
                        {"CONDITIONS", Other}};
        for (const auto& h : headings)
            if (holds(line, h.heading)) table_ = h.table;

        const bool subcooled = line.starts_with(" SUBC") && !holds(line, "TEMP");
        switch (table_) {
            case Stages:  // the duty is the last of a full row
                return subcooled ? 3 : 5;
            case Rows:  // all but the first number: the row's number, or the flow of the subcooled liquid
                return 1;
            case StageBlock:
                // The order of these tests matters, since the first that holds decides: a line
                // with a duty gets 2 even if it also names a phase.
                return holds(line, "DUTY =") || subcooled              ? 2
                       : holds(line, "MIXED")                          ? 0
                       : holds(line, "VAPOR") || holds(line, "LIQUID") ? 1
                                                                       : none;
            default:
                return holds(line, "/HR") || holds(line, " MW     ") ? 0 : none;
        }
    }

  private:
    enum Table { Other, Stages, Rows, StageBlock } table_ = Other;
};

TEST(WholeReport, ScalesFlowsAndDutiesOnce) {
    TowerInput t = withProfiles();
    t.report.profiles[1].properties.clear();
    Reported tower(t);
    const Lines plain = reportOf(tower);
    HDB_RPTGLB[ReportReal::ReportFactor] = 2;
    const Lines twice = reportOf(tower);
    ASSERT_EQ(plain.size(), twice.size());

    Extensive extensive;
    int doubled = 0;
    for (std::size_t i = 0; i < plain.size(); ++i) {
        const auto one = numbersOf(plain[i]), two = numbersOf(twice[i]);
        const std::size_t first = extensive.first(plain[i]);
        ASSERT_EQ(one.size(), two.size()) << twice[i];
        for (std::size_t k = 0; k < one.size(); ++k) {
            // The tolerance of 0.2 % covers the rounding of printed digits. A scaled 100 must
            // become 199.8 to 200.2, so a missing factor (100) and one applied twice (400) both
            // fail. A printed 0 must stay exactly 0.
            EXPECT_NEAR(two[k], k >= first ? 2 * one[k] : one[k], 2e-3 * std::abs(one[k])) << plain[i] << '\n'
                                                                                           << twice[i];
            doubled += k >= first;
        }
    }
    EXPECT_GT(doubled, 150);
}

TEST(WholeReport, LeavesTheBlockAlone) {
    TowerInput t = withProfiles();
    t.report.targeting = t.report.hydraulicAnalysis = t.report.plots = true;
    Reported tower(t);
    HDB_RPTGLB[ReportInt::SummaryLevel] = Summary::Everything;
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    // Copies INT and REAL and blanks the parts that a report may change, so that two copies can be
    // compared word by word.
    const auto vectors = [&] {
        // The report may change the places where inlets enter, and the results of column targeting.
        const auto block = tower.view();
        std::vector<Int> words = tower.words();
        // Each pointer word holds the place, counted from 1, where its list starts in INT or REAL.
        // REAL follows INT in the copy, hence the offset. A pointer of 11 with offset 0 and length
        // 3 clears indices 10 to 12.
        const auto forget = [&](Int offset, Int from, Int to, Int length) {
            for (Int pointer = from; pointer <= to; ++pointer)
                std::fill_n(&words[offset + block.INT()[pointer] - 1], length, 0);
        };
        forget(0, InletSection, InletStage, tower.call.inlets);
        forget(0, KeyText1, KeyText3, block.totalStages * block.columnComponents);
        for (const auto& [from, to] :
             {std::pair(TargetDuty, TargetDuty), std::pair(EnthalpyDeficit, MinimumVapourVolume),
              std::pair(MinimumLiquidMass, ActualEnthalpyProfile)})
            forget(tower.call.intLength, from, to, block.totalStages);
        // Every call rebuilds the table of connections from the input.
        forget(tower.call.intLength, ConnectionMoleFlow, ConnectionDuty, 5);
        return words;
    };
    const auto before = vectors();
    const Int held = pool::heldBlocks();
    const Real top = tower.reals(StageTemperature)[1];

    const Lines first = reportOf(tower);
    const auto after = vectors();
    // Finds the first word that changed, which the message counts from 1; numbers above the length
    // of INT lie in REAL.
    const auto difference = std::mismatch(before.begin(), before.end(), after.begin()).first;
    EXPECT_EQ(difference, before.end()) << "word " << difference - before.begin() + 1 << " of INT and REAL";
    EXPECT_EQ(pool::heldBlocks(), held);
    EXPECT_EQ(strict::openBrackets(), 0);
    EXPECT_EQ(strict::complaints(), Lines{});
    EXPECT_EQ(pool::errors(), Lines{});
    EXPECT_EQ(reportOf(tower), first);

    tower.calculate(library());
    EXPECT_TRUE(solved(tower));
    EXPECT_NEAR(tower.reals(StageTemperature)[1], top, 1e-6);
}

TEST(WholeReport, IsThatOfItsOwnTower) {
    Reported tower(withProfiles());
    const Lines own = reportOf(tower);

    TowerInput another = smallCrudeTower();
    another.feeds[1].total *= 2;
    another.furnace = {.type = Furnace::Heater, .temperature = 620};
    Tower other(another, Flowsheet::Running);
    other.real(WaterRefluxRatio) = 0.01;
    other.run(library());
    // Printing the other tower in between refills what the towers share. This line also proves
    // that the two reports differ, without which the next comparison would show little.
    EXPECT_NE(linesWith(reportOf(other), "FREE WATER REFLUX"), linesWith(own, "FREE WATER REFLUX"));
    EXPECT_EQ(reportOf(tower), own);
}

TEST(WholeReport, TellsWhatSizingAndFlashesHaveMet) {
    const struct {
        std::vector<IntWord> errors;
        Int failingFlashes;
        std::vector<Int> messages;
    } cases[] = {
        {{SizingDensityError, SizingFailedError}, 0, {1}},
        {{SizingLimitError, SizingFailedError}, 0, {3, 2}},
        {{}, 1, {1}},
    };
    for (const auto& c : cases) {
        Reported tower(smallCrudeTower());
        // Set after the run, so that only the report meets the errors and the failing flash. The
        // messages are cleared for the same reason.
        for (const IntWord word : c.errors) tower.integer(word) = -1;
        answers().failingFlashes = c.failingFlashes;
        HDB_RPTGLB[ReportInt::SummaryLevel] = Summary::Everything;
        messages::clear();
        EXPECT_FALSE(linesWith(reportOf(tower), "FURNACE  :").empty());

        EXPECT_EQ(messageNumbers("UDL14R"), c.messages);
        EXPECT_EQ(holds(messages::all().back().lines[0], "FEED PROFILE IN REPORT"), c.failingFlashes > 0);
        // After a density error the call of CU_TPSSUM is left out; a limit error or a failing
        // flash still leads to one. In each case the furnace is printed and the tower counts as
        // solved.
        EXPECT_EQ(calls::count("CU_TPSSUM"), tower.integer(SizingDensityError) < 0 ? 0 : 1);
        EXPECT_TRUE(solved(tower));
    }
}

}  // namespace
}  // namespace printed
