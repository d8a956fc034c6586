// The codes of packings and trays, and their names in the reports.
#include "report/hydraulics/names.h"

#include <gtest/gtest.h>

#include "block/section_lists.h"
#include "block/tray_panels.h"
#include "devhost/host/host.h"
#include "report/hydraulics/packing_methods.h"

namespace tower::hydraulics {
namespace {

// GoogleTest builds a new fixture for each test, so the constructor resets the host before each
// body and no test sees what another has left there.
struct Codes : testing::Test {
    Codes() { devhost::resetHost(); }
};

using Names = std::initializer_list<std::pair<Int, std::string_view>>;

// The table is a plain function pointer, so one check serves several tables. A failure also prints
// the code, since the two names alone would not tell which row was wrong.
void expectNames(std::string_view (*table)(Int), Names names) {
    for (const auto& [code, name] : names) EXPECT_EQ(table(code), name) << code;
}

// The codes have gaps: 50, 103 and 400 must give an empty name, not that of a neighbour. One name
// can belong to several codes, as GRID does to 100 and 307.
TEST_F(Codes, HaveTheirNamesAndReadOnWithinAList) {
    expectNames(PCKTYP,
                {{0, ""},           {1, "BERL-SADDLE"}, {20, "HcKp"},     {38, "NEXRING"},   {50, ""},
                 {99, "USER"},      {100, "GRID"},      {101, "GOODLOE"}, {103, ""},         {200, "GOODLOE"},
                 {300, "DURAPACK"}, {301, "SULZER-BX"}, {307, "GRID"},    {400, ""},         {405, "SULZER-BX"},
                 {504, "MELLAPAK"}, {518, "GEMPAK-1A"}, {607, "ISP"},     {701, "FLEXIPAC"}, {804, "RASCHIGPAK"},
                 {901, "BXPLUS"},   {911, "RALU-PAK"},  {1001, ""}});
    // A missing size is named MISSING, while a code without a name, such as 2121, gives an empty
    // text.
    expectNames(PCKSIZ, {{100, ""},        {114, "25-MM"},     {133, "NO.70"},
                         {201, "NO-0A"},   {235, "NO-1.2"},    {237, "1X"},
                         {300, "II"},      {350, "II"},        {400, ""},
                         {420, "700Y"},    {421, "TEC"},       {500, "MONTZ"},
                         {501, "STYLE-2"}, {503, ""},          {613, "250X"},
                         {657, "A3-500M"}, {701, "1T"},        {851, "1A"},
                         {863, "0.25-IN"}, {898, "NO-70"},     {916, ""},
                         {917, "1.5-MM"},  {2000, "752Y"},     {2120, "NO-70"},
                         {2121, ""},       {9999, "STANDARD"}, {missingInt(), "MISSING"}});
    // A missing material reads like code 7, so it cannot be told from STANDARD in a report.
    expectNames(
        PCKMAT,
        {{7, "STANDARD"}, {8, "METAL"}, {9, "PLASTIC"}, {10, "GLASS"}, {11, ""}, {missingInt(), "STANDARD"}});
    expectNames(PCKVND, {{6, "GENERIC"}, {15, "MONTZ"}, {16, ""}, {missingInt(), "GENERIC"}});
    // The same method code 1 is FAIR on one type of tray and GLITSCH6 on two others, so it has no
    // name without the type.
    EXPECT_EQ(FLDMTH(TrayType::Flexi, 1), "FAIR");
    EXPECT_EQ(FLDMTH(TrayType::Ballast, 1), "GLITSCH6");
    EXPECT_EQ(FLDMTH(TrayType::FloatValve, 1), "GLITSCH6");
}

TEST_F(Codes, OfAnyValueGiveANameThatFitsItsField) {
    // Each number is the greatest length that a name may have. FLDMTH also needs a tray type, so a
    // lambda without captures fixes it and still converts to the pointer type.
    const std::pair<std::string_view (*)(Int), std::size_t> tables[] = {
        {PCKTYP, 16}, {PCKSIZ, 8},
        {PCKMAT, 8},  {PCKVND, 8},
        {PCKMTH, 8},  {TRYTYP, 12},
        {VLVTYP, 4},  {VLVMAT, 16},
        {DCEDGE, 8},  {[](Int code) { return FLDMTH(TrayType::Sieve, code); }, 8}};
    // The scan includes negative codes and the gaps between the lists. The missing value is tried
    // separately.
    for (const auto& [table, width] : tables) {
        for (Int code = -5; code <= 3100; ++code) ASSERT_LE(std::string(table(code)).size(), width) << code;
        EXPECT_LE(table(missingInt()).size(), width);
    }
}

TEST_F(Codes, TellTheMethodsOfAPacking) {
    const Int none = missingInt();
    // The method code does not decide alone. Type 9 with vendor 4 and method 13 begins with STICHL
    // when sized but with VENDOR when rated, while type 15 has STICHL in both cases.
    const struct {
        Int type, vendor, method;
        bool sized;
        MethodNames names;
    } cases[] = {
        {15, 4, 16, true, {"GPDC-85", "GPDC-85", "STICHL"}},
        {15, 9, 22, true, {"SULZER", "SULZER", "VENDOR"}},
        {15, 4, 13, false, {"STICHL", "STICHL", "STICHL"}},
        {9, 4, 13, true, {"STICHL", "STICHL", "STICHL"}},
        {9, 4, 13, false, {"VENDOR", "STICHL", "STICHL"}},
        {15, 3, none, true, {"VENDOR", "VENDOR", "STICHL"}},
        {15, none, none, true, {"ECKERT", "ECKERT", "STICHL"}},
        {15, 9, 2, true, {"VENDOR", "VENDOR", "VENDOR"}},
        {20, 7, 2, true, {"KOCH", "KOCH", "STICHL"}},
        {300, none, none, true, {"VENDOR", "VENDOR", "STICHL"}},
        {301, none, none, true, {"VENDOR", "FAIR", "STICHL"}},
        {503, 8, none, true, {"SULZER", "SULZER", "STICHL"}},
        {503, 8, 9, true, {"SULZER", "FAIR", "STICHL"}},
        {601, 4, 9, true, {"NORTON", "NORTON", "STICHL"}},
        {904, 8, none, true, {"VENDOR", "VENDOR", "VENDOR"}},
        {906, 8, 20, true, {"SULZER", "BILLET99", "STICHL"}},
        {908, 15, none, true, {"KOCH", "KOCH", "STICHL"}},
    };
    for (const auto& c : cases)
        EXPECT_TRUE((Packing{c.type, c.vendor, none, c.method, c.sized}.methodNames() == c.names))
            << c.type << ' ' << c.vendor << ' ' << c.method;
}

TEST_F(Codes, TellTheUsualSheetAndTheRoomOfAPacking) {
    const Real none = missingReal();
    // The usual sheet can depend on the kind of calculation: 508 with size 619 has 0.00015 when
    // sized and 0.0001 when rated, and 513 with size 618 has the reverse.
    const struct {
        Int type, size;
        Real whenSized, whenRated;
        Int lines;
    } cases[] = {{502, 612, 0.0002, 0.0002, 15},  {503, 613, 0.0001, 0.0001, 15}, {508, 619, 0.00015, 0.0001, 15},
                 {513, 618, 0.0001, 0.00015, 15}, {509, 620, none, none, 15},     {200, 250, none, none, 15},
                 {300, 250, none, none, 11},      {601, 250, none, none, 11},     {701, 250, none, none, 15},
                 {903, 250, none, none, 11}};
    for (const auto& c : cases) {
        Packing packing{c.type, missingInt(), c.size, missingInt(), true};
        EXPECT_EQ(packing.usualSheet(), c.whenSized) << c.type;
        EXPECT_EQ(packing.specificationLines(), c.lines) << c.type;
        // Only the flag changes in the finished object, so usualSheet() must read it at each call.
        packing.sized = false;
        EXPECT_EQ(packing.usualSheet(), c.whenRated) << c.type;
    }
}

TEST_F(Codes, PlaceAResultOnAPanel) {
    // The sign selects the panel of a pair, and from three passes on a number above the 20 stages
    // means the second pair. With four passes -21 is stage 21 - 20 = 1 on panel D, but with two
    // passes 23 stays stage 23 on panel A.
    const struct {
        Int code, passes;
        TrayPlace place;
    } cases[] = {{20, 2, {20, 'A'}},  {23, 2, {23, 'A'}}, {-4, 2, {4, 'B'}},   {0, 2, {0, 'B'}},
                 {20, 3, {20, 'A'}},  {21, 3, {1, 'C'}},  {-24, 3, {24, 'B'}}, {23, 4, {3, 'C'}},
                 {-20, 4, {20, 'B'}}, {-21, 4, {1, 'D'}}};
    for (const auto& c : cases)
        EXPECT_TRUE(locateOnTrays(c.code, c.passes, 20) == c.place) << c.code << ' ' << c.passes;
}

// devhost finds these words in the same way as the library, so only a comparison of the numbers shows an error.
TEST_F(Codes, OfStrippersStandWhereAHostHasThem) {
    // No single offset leads from one set of words to the other: 568 moves by 667, 598 by 664 and
    // 1410 by 53.
    const std::pair<Int, Int> words[] = {{568, 1235},  {598, 1262},  {612, 1460},  {615, 934},   {627, 946},
                                         {633, 952},   {656, 1287},  {706, 1338},  {740, 1059},  {762, 1081},
                                         {789, 1093},  {805, 1109},  {812, 1116},  {1410, 1463}, {1434, 1487},
                                         {2239, 2261}, {2250, 2272}, {2283, 2304}, {2326, 2347}};
    for (const auto& [ofMainColumn, ofStrippers] : words) EXPECT_EQ(strippersWord(ofMainColumn), ofStrippers);
}

}  // namespace
}  // namespace tower::hydraulics
