// Layouts and fields produce the text that an engineer reads: widths, rounding, overflow, repeated groups.
#include "host/text/records.h"

#include <gtest/gtest.h>

#include <limits>

#include "devhost/host/output_units.h"
#include "host/hdb.h"
#include "host/text/packed.h"

namespace tower {
namespace {

using Lines = std::vector<std::string>;

constexpr Real nan = std::numeric_limits<Real>::quiet_NaN();
constexpr Real infinity = std::numeric_limits<Real>::infinity();

struct Case {
    std::string_view layout;
    std::vector<Field> fields;
    Lines expected;
};

// The expected lines come from a Fortran runtime. Engineers compare its reports with the library's.
TEST(Records, PrintAsAFortranRuntimeDoes) {
    const Case cases[] = {
        // integers
        {"(I3,'|',I3,'|',I1)", {999, 1000, 10}, {"999|***|*"}},
        {"(I5.3,I5,I4.4,I0)", {7, -42, -7, 12}, {"  007  -42****12"}},
        {"(I20)", {std::numeric_limits<Int>::min()}, {"-9223372036854775808"}},

        // fixed decimals: a narrow field drops the zero before the point first
        {"(F2.1,F3.1,F4.2,F2.1)", {0.5, -0.5, -0.001, -0.5}, {".5-.5-.00**"}},
        {"(F8.2,F8.2,F8.2)", {99999.95, 999999.6, -0.001}, {"99999.95********   -0.00"}},
        {"(F5.0,F1.0,F2.0,F0.2)", {123.45, 0.5, 2.5, 0.5}, {" 123.*2..50"}},

        // general: fixed notation ends with four blanks; the rounded value decides the notation
        {"(G12.5)", {0.0}, {"  0.0000    "}},
        {"(G12.5)", {-1.5}, {" -1.5000    "}},
        {"(G12.5)", {0.099999996}, {" 0.10000    "}},
        {"(G12.5)", {12345.678}, {"  12346.    "}},
        {"(G12.5)", {99999.95}, {" 0.10000E+06"}},
        {"(G12.5)", {0.09}, {" 0.90000E-01"}},
        {"(G11.5)", {-0.5}, {"-.50000    "}},
        {"(G10.4,G10.4)", {-0.001, 123.45}, {"-.1000E-02 123.5    "}},
        {"(G9.4,G9.4)", {-123.45, 1.0}, {"*********1.000    "}},
        {"(G12.5,G12.5)", {7, "ab"}, {"           7          ab"}},

        // an exponent of three digits replaces the letter E
        {"(E12.5,E12.5)", {-1.5e-100, 1.5e100}, {"-0.15000E-99 0.15000+101"}},
        {"(E12.4E3,E7.1E1,E7.1E1)", {123.45, 1e5, 1e12}, {" 0.1235E+003 0.1E+6*******"}},

        // the scale factor holds until the next one, for fixed decimals too
        {"(1PE12.4,F8.2,0P,F8.2)", {1.5, 1.5, 1.5}, {"  1.5000E+00   15.00    1.50"}},
        {"(2PE12.4,-1PE12.4)", {-1.5e-100, 123.45}, {" -15.000-101  0.0123E+04"}},
        {"(1PG12.5,G12.5,E12.4)", {0.5, 0.05, 0.0}, {" 0.50000     5.00000E-02  0.0000E+00"}},
        {"(1PE10.4,E10.4)", {0.0, -0.0}, {"0.0000E+00**********"}},

        // not a number, and infinity
        {"(F4.2,F3.1,F2.0,G12.5)", {nan, nan, nan, nan}, {" NaNNaN**         NaN"}},
        {"(F8.1,F8.1,F3.1,F3.1)", {infinity, -infinity, infinity, -infinity}, {"Infinity    -InfInf***"}},

        // text
        {"(A4,A,'|',A6)", {"abcdefg", "xyz", "q"}, {"abcdxyz|     q"}},
        {R"((1X,'it''s',"''",""""))", {}, {" it's''\""}},

        // positions alone don't write anything
        {"('ABCDEF',T3,'xx',T10,'y',TL4,'z',TR1,'w',5X)", {}, {"ABxxEFz wy"}},
        {"(T2,I3,T10,'NONE',T40,G12.5)", {5, 1.0}, {"   5     NONE                            1.0000    "}},

        // records, groups, and layouts that end before or after their fields
        {"(/)", {}, {"", ""}},
        {"(/,3X,5('*')/' T =',G11.4/)", {300.0}, {"", "   *****", " T =  300.0    ", ""}},
        {"(5(I3,3X))", {1, 2, 3, 4, 5, 6}, {"  1     2     3     4     5", "  6"}},
        {"5(I3,3X)", {1, 2, 3, 4, 5, 6}, {"  1     2     3     4     5", "  6"}},
        {"(I4,1X,2(I3,1X,(I2)),'|')", {1, 2, 3, 4, 5, 6, 7}, {"   1   2  3  4  5|", "  6  7"}},
        {"((I2),1X,(I3))", {1, 2, 3, 4}, {" 1   2", "  3", "  4"}},
        {"(' A',I3,'B',/)", {1, 2}, {" A  1B", "", " A  2B", ""}},
        {"(' A',I3,'B',I3,'C')", {1}, {" A  1B"}},
        {"(' A',I3,:,'B',I3,'C')", {1}, {" A  1"}},
    };
    for (const Case& c : cases) EXPECT_EQ(records(c.layout, c.fields), c.expected) << c.layout;
}

TEST(Records, PackedTextFillsAsManyDescriptorsAsItHasWords) {
    const Field value = Field::packed("0.12345E+6", 3);
    // The last word prints only two characters; the number after it must not start with the other two.
    EXPECT_EQ(record("(2A4,1X,2A4,A2,I3)", {Field::packed("KMOL", 2), value, 5}), "KMOL     0.12345E+6  5");
    EXPECT_EQ(record("(A8,'|',I2)", {Field::packed("CRUDE-1", 2), 5}), "CRUDE-1 | 5");

    const std::string text(64 + 12, 'x');
    EXPECT_EQ(records("(1X,16A4)", {Field::packed(text, 19)}),
              (Lines{' ' + std::string(64, 'x'), ' ' + std::string(12, 'x')}));

    const Int words[] = {0x2020202045454854,
                         0x2020202020204c45};  // "THEE" and "EL  ", each followed by four blanks
    EXPECT_EQ(record("(2A4,'|')", {Field::packed(words)}), "THEEEL  |");
    EXPECT_EQ(record("(2A4,'|')", {words[0], words[1]}), "THEEEL  |");
}

TEST(Records, ListDirected) {
    EXPECT_EQ(listRecord({}), "");
    EXPECT_EQ(listRecord({"a", "b"}), " ab");
    EXPECT_EQ(listRecord({"IXFD_M = ", 5}), " IXFD_M =                     5");
    EXPECT_EQ(listRecord({1.5, "b", 6}), "   1.5000000000000000      b                    6");
    EXPECT_EQ(listRecord({1e-5, 1.0 / 3.0}), "   1.0000000000000001E-005  0.33333333333333331     ");
}

TEST(Records, TextWithFieldsInBraces) {
    EXPECT_EQ(textLines("COLUMN  {I3} OF {A}.\nT = {G11.4} LIMIT ={1PE11.3}", {12, "CRUDE", 300.0, 0.5, "unused"}),
              (Lines{"COLUMN   12 OF CRUDE.", "T =   300.0     LIMIT =  5.000E-01"}));
    EXPECT_EQ(textLines("STAGE={I4}, T={G11.4} OF {A4}, {I0}.",
                        {missingInt(), missingReal(), packWord("PA-1"), missingInt()}),
              (Lines{"STAGE=    , T=            OF PA-1, ."}));
    EXPECT_THROW(textLines("STAGE {I3} TO {I3}", {1}), std::logic_error);
    EXPECT_THROW(textLines("STAGE {I3", {1}), std::logic_error);
}

// These layouts are programming errors. The complaint must show the layout, and the call must neither loop nor
// print anything else.
TEST(Records, MalformedLayoutsAreNamed) {
    const Case cases[] = {
        {"(I3", {1}, {}},           {"(I3))", {1}, {}},        {"(2(I3,'a)", {1}, {}},    {"(I)", {1}, {}},
        {"(F8)", {1.0}, {}},        {"(Q3)", {1}, {}},         {"(3'a')", {}, {}},        {"(T0,'a')", {}, {}},
        {"(99999999999X)", {}, {}}, {"('no field')", {1}, {}}, {"(I3,(1X))", {1, 2}, {}}, {"(I3)", {1.5}, {}},
        {"(I3)", {"text"}, {}},     {"(A4)", {1.5}, {}},       {"(9PE12.4)", {1.5}, {}},  {"(-I3)", {1}, {}},
    };
    for (const Case& c : cases) {
        try {
            records(c.layout, c.fields);
            ADD_FAILURE() << c.layout << " was accepted";
        } catch (const std::logic_error& error) {
            EXPECT_NE(std::string_view(error.what()).find(c.layout), std::string_view::npos) << error.what();
        }
    }
}

TEST(Records, UnitsReceiveEveryRecord) {
    constexpr Int unit = 36;
    devhost::clearUnits();
    write(unit, "(/,1X,I3)", {7});
    writeList(unit, {"Feeds"});
    writeLine(unit, "");
    EXPECT_EQ(devhost::unitLines(unit), (Lines{"", "   7", " Feeds", ""}));
    EXPECT_TRUE(devhost::unitLines(unit + 1).empty());
}

}  // namespace
}  // namespace tower
