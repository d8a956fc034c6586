/*
 * Keeps the driver's message texts in one constant table and wraps it in the object through which
 * other code issues them by number, as UDL14R does. Each entry joins a number and a severity to a
 * text, whose fields in braces take the values of the case. Where texts share a number, a variant
 * from the enums of the header tells them apart, so number and variant together must stay unique:
 * 19 with variant 0 is the pressure drop error, 19 with NewtonText::NoSpace, which is 1, the lack
 * of space for the LU decomposition. The severity belongs to the entry, so it can differ between
 * variants of one number.
 */
#include "entry/driver_messages.h"

namespace tower {
namespace {

// Shared by both variants of message 21, so that their wording can't drift apart: NoRoom::Last
// gives it as Terminal, NoRoom::MoreFollows as Bypassed. The texts for M and NZ occur once each
// and stand directly in the table. The first field is the number of variables N, the second the
// limit MAX-VAR; exchanging them here would also need the values exchanged wherever message 21 is
// issued, for both variants. The adjacent literals join into one string without a separator, so
// the line break after the first sentence comes only from its \n. The constant must stay above the
// table that uses it.
constexpr std::string_view tooManyVariables =
    "ERROR ENCOUNTERED DURING OPEN MODEL CREATE:\n  N ({I8}) EXCEEDS MAX-VAR ({I8}).\n"
    "  INCREASE MAX-VAR IN THE EO-OPTIONS SENTENCE.";

// Misspellings are intended: the texts are fixed.
constexpr Message messages[] = {
    {7021, Bypassed, "NUMBER OF STAGES HAS BEEN RESET TO \"{I12}\". BLOCK BYPASSED."},
    {7022, Bypassed,
     "NUMBER OF STAGES HAS BEEN RESET TO ({I0}), WHICH IS GREATER\n"
     "THAN THE NUMBER OF STAGES SPECIFIED ({I0}). INCREASING THE \n"
     "NUMBER OF STAGES BEYOND THE VALUE SPECIFIED IN THE BLOCK \n"
     "IS NOT ALLOWED.  BLOCK BYPASSED."},
    {1, Bypassed,
     "SUM OF STAGES FOR EACH COLUMN IS NOT EQUAL TO\n"
     "TOTAL NO. OF STAGES; BLOCK BYPASSED."},
    {2, Warning, "ZERO FEED - BLOCK BYPASSED.", variant(Feeds::None)},
    {2, Warning, "COLUMN FEEDS CONTAIN ONLY ONE COMPONENT; BLOCK BYPASSED.", variant(Feeds::OneComponent)},
    {3, Bypassed, "NO BOTTOM PRODUCT IN MAIN COLUMN FOR SOLIDS - BLOCK BY PASSED."},
    {4, Bypassed, "ERROR IN INITIALIZATION - BLOCK BYPASSED."},
    {31, Bypassed,
     "THE EQUATION-ORIENTED MODEL HAS NO SOLUTION OF THIS COLUMN TO START FROM.\n"
     "RUN THE BLOCK SEQUENTIALLY FIRST."},

    // Results of the column solver.
    {5, Bypassed, "INSUFFICIENT TIME TO CONTINUE - CALCULATION TERMINATED"},
    {6, Bypassed, "ERROR IN INITIALIZATION - BLOCK BYPASSED."},
    {7, Bypassed, "COLUMN CALCULATIONS FAILED TO CONVERGE IN{I4} ITERATIONS.",
     variant(NotConverged::InIterations)},
    {7, Bypassed, "COLUMN CALCULATIONS FAILED TO CONVERGE WITHIN TOLERANCE.",
     variant(NotConverged::WithinTolerance)},
    {7, Bypassed,
     "COLUMN CALCULATIONS FAILED TO CONVERGE BECAUSE OF ERRORS IN\n"
     "COMPUTING THE FOLLOWING PROPERTY SPECIFICATIONS:\n"
     "SPEC NO -{A}",
     variant(NotConverged::PropertySpecifications)},
    {9, Bypassed,
     "COLUMN INCORRECTLY SPECIFIED RESULTING IN SINGULAR\n"
     "ENTHALPY BALANCE MATRIX; BLOCK BYPASSED."},
    {10, Bypassed,
     "COLUMN CALCULATION IS DIVERGING; BLOCK CALCULATION\n"
     "TERMINATED.  ONE FREQUENT CAUSE OF DIVERGENCE IS  \n"
     "DRY STAGES; IF SO, USE L-SPEC OR V-SPEC TO GET \n"
     "AROUND THE PROBLEM.",
     variant(Diverging::DryStages)},
    {10, Bypassed,
     "COLUMN CALCULATION IS DIVERGING; BLOCK CALCULATION TERMINATED. \n"
     "COLUMN SPECIFICATIONS MAY BE INFEASIBLE.          ",
     variant(Diverging::Infeasible)},
    {11, Bypassed,
     "BOTTOM/DISTILLATE FLOW FOR MAIN COLUMN AND BOTTOM \n"
     "FLOW OF ALL REMAINING COLUMNS MUST BE AVAILABLE   \n"
     "FOR INITIALIZATION IF TEMPERATURE ESTIMATES ARE   \n"
     "NOT SUPPLIED; BLOCK CALCULATION BYPASSED.         "},
    {12, Bypassed, "NEGATIVE BOTTOM FLOW RATE CALCULATED; BLOCK BYPASSED."},
    {13, Bypassed,
     "UNABLE TO FIND A RDV TO MEET SPECIFIED T1, RERUN  \n"
     "PROBLEM WITH RDV EQUAL TO 0 OR 1.                 "},
    {15, InputError,
     "COLUMN SPECIFICATIONS CANNOT BE SATISFIED.  SPECIFICATIONS ARE \n"
     "INFEASIBLE OR COLUMN DRIED UP.",
     variant(Infeasible::Specifications)},
    {15, InputError,
     "ONE OR MORE DESIGN SPECIFICATION IS NOT CHANGING.  DESIGN \n"
     "SPECIFICATION IS INFEASIBLE OR COLUMN DRIED UP.",
     variant(Infeasible::NotChanging)},
    {16, InputError, "COMPONENT MASS BALANCE CALCULATIONS FAILED TO CONVERGE."},
    {17, InputError,
     "OUTSIDE LOOP TOLERANCE WAS SATISFIED BUT DESIGN SPEC ITERATION\n"
     "(MIDDLE LOOP) FAILED TO CONVERGE."},

    // A flow that vanishes. The first field is the stage or connection, the second the stripper or connection.
    {8, Bypassed, "COLUMN DRIES UP.  REVIEW SPECIFICATIONS OR PROVIDE BETTER INITIAL GUESSES.",
     variant(Vanished::Column)},
    {8, Bypassed, "HYDROCARBON LIQUID PHASE IS TENDING TO DISAPPEAR ON STAGE{I4}.",
     variant(Vanished::HydrocarbonPhase)},
    {8, Bypassed,
     "VAPOR OR LIQUID FLOW ON STAGE {I3} IS TENDING TO DISAPPEAR DUE TO\n"
     "SPECIFICATIONS FOR PUMPAROUND.",
     variant(Vanished::FlowByPumparounds)},
    {8, Bypassed,
     "VAPOR OR LIQUID FLOW ON STAGE {I3} IS TENDING TO DISAPPEAR DUE TO\n"
     "SPECIFICATIONS FOR CONNECT-STREAM {I3}",
     variant(Vanished::FlowByConnection)},
    {8, Bypassed,
     "VAPOR OR LIQUID FLOW ON STAGE {I3} IS TENDING TO DISAPPEAR DUE TO\n"
     "SPECIFICATIONS FOR PUMPAROUND {I3}",
     variant(Vanished::FlowByPumparound)},
    {8, Bypassed, "FLOW FOR CONNECT-STREAM {I3} IS TENDING TO DISAPPEAR.", variant(Vanished::Connection)},
    {8, Bypassed, "FLOW FOR PUMPAROUND {I3} IS TENDING TO DISAPPEAR.", variant(Vanished::Pumparound)},
    {8, Bypassed,
     "BOTH VAPOR AND LIQUID PHASES MUST BE PRESENT IN FURNACE WHEN\n"
     "FURNACE MODEL=FLASH OR FLASH-BYPASS IS USED. \n"
     "SPECIFY FURNACE MODEL=HEATER.",
     variant(Vanished::Furnace)},
    {8, Bypassed,
     "LIQUID FLOW ON STAGE {I3} IS TENDING TO DISAPPEAR DUE TO \n"
     "LIQUID PRODUCT SPECIFICATION.",
     variant(Vanished::LiquidByProduct)},
    {8, Bypassed,
     "LIQUID FLOW ON STAGE {I3} OF STRIPPER {I3} IS TENDING TO\n"
     "DISAPPEAR DUE TO LIQUID PRODUCT SPECIFICATION.",
     variant(Vanished::LiquidByProductOfStripper)},
    {8, Bypassed, "FLOW FOR LIQUID PRODUCT ON STAGE {I3} IS TENDING TO DISAPPEAR.",
     variant(Vanished::LiquidProduct)},
    {8, Bypassed,
     "FLOW FOR LIQUID PRODUCT ON STAGE {I3} OF STRIPPER {I3} IS TENDING TO\n"
     "DISAPPEAR.",
     variant(Vanished::LiquidProductOfStripper)},
    {8, Bypassed,
     "VAPOR FLOW ON STAGE {I3} IS TENDING TO DISAPPEAR DUE TO \n"
     "VAPOR PRODUCT SPECIFICATION.",
     variant(Vanished::VapourByProduct)},
    {8, Bypassed,
     "VAPOR FLOW ON STAGE {I3} OF STRIPPER {I3} IS TENDING TO\n"
     "DISAPPEAR DUE TO VAPOR PRODUCT SPECIFICATION.",
     variant(Vanished::VapourByProductOfStripper)},
    {8, Bypassed, "FLOW FOR VAPOR PRODUCT ON STAGE {I3} IS TENDING TO DISAPPEAR.",
     variant(Vanished::VapourProduct)},
    {8, Bypassed,
     "FLOW FOR VAPOR PRODUCT ON STAGE {I3} OF STRIPPER {I3} IS TENDING TO\n"
     "DISAPPEAR.",
     variant(Vanished::VapourProductOfStripper)},
    {8, Bypassed,
     "VAPOR OR LIQUID FLOW ON STAGE {I3} IS TENDING TO DISAPPEAR.  PLEASE \n"
     "REVIEW REFLUX/BOILUP SPECIFICATIONS, AND DUTY SPECIFICATIONS FOR \n"
     "HEATERS AND/OR PUMPAROUNDS.",
     variant(Vanished::StageFlow)},
    {8, Bypassed,
     "VAPOR OR LIQUID FLOW ON STAGE {I3} OF STRIPPER {I3} IS TENDING TO\n"
     "DISAPPEAR.  PLEASE REVIEW STEAM FLOW AND REBOILER DUTY\n"
     "SPECIFICATIONS.",
     variant(Vanished::StageFlowOfStripper)},

    // Sizing and the top of the column.
    {18, InputError,
     "ITERATIONS TO MEET PRESSURE DROP SPECIFICATIONS FOR SECTION\n"
     "({I3}) FAILED TO CONVERGE.  COLUMN DIAMETER WILL BE \n"
     "DETERMINED FROM FLOODING FACTOR SPECIFICATION."},
    {19, InputError,
     "ERROR ENCOUNTERED DURING PRESSURE DROP UPDATING CALCULATIONS.\n"
     "PRESSURE PROFILE IS RESET TO INITIAL VALUE."},
    {23, Bypassed,
     "SPECIFIED SUBCOOLED TEMPERATURE ({F8.2})K FOR MAIN COLUMN\n"
     "IS GREATER THAN SATURATION TEMPERATURE FOR STAGE 1 ({F8.2})K ;\n"
     "FINAL RESULTS ASSUME REFLUX IS LIQUID AT SPECIFIED CONDITION."},

    // Results of the in-block Newton solve.
    {19, Bypassed, "INSUFFICIENT SPACE FOR LU DECOMPOSITION, \nPLEASE INCREASE STOR-FACOR.",
     variant(NewtonText::NoSpace)},
    {20, Bypassed, "SINGULARITY OR IMPROPER STRUCTURE OF JACOBIAN \nENCOUNTERED; BLOCK BYPASSED.",
     variant(NewtonText::Singular)},
    {23, Bypassed, "COLUMN CALCULATIONS FAILED TO CONVERGE WITHIN TOLERANCE.", variant(NewtonText::Tolerance)},
    {23, Bypassed, "COLUMN CALCULATIONS FAILED TO CONVERGE IN{I3} ITERATIONS.", variant(NewtonText::Iterations)},
    {32, InputError,
     "DESIGN-SPEC NUMBER {I3} CANNOT BE HELD WITH THERMAL EFFICIENCY.\n"
     "THE COLUMN WAS SOLVED WITHOUT IT."},
    {33, InputError,
     "DESIGN-SPEC NUMBER {I3} IS MET WITH ITS MANIPULATED VARIABLE\n"
     "AT {G12.5}, BEYOND THE BOUND OF {G12.5} (SI UNITS)."},

    // An equation-oriented model that is too large for the host's work areas.
    {20, Bypassed, "ERROR ENCOUNTERED DURING OPEN MODEL CREATE:\n  M ({I8}) EXCEEDS MAX-FCN ({I8})."},
    {21, Terminal, tooManyVariables, variant(NoRoom::Last)},
    {21, Bypassed, tooManyVariables, variant(NoRoom::MoreFollows)},
    {22, Terminal,
     "ERROR ENCOUNTERED DURING OPEN MODEL CREATE:\n  NZ ({I8}) EXCEEDS MAX-NZ ({I8}).\n"
     "  INCREASE MAX-NZ IN THE EO-OPTIONS SENTENCE."},
};

}  // namespace

// Because of constinit, the object must be complete at compile time, so code that runs during the
// start-up of another source file can already use it, whatever the order of initialisation. An
// entry whose value is known only at run time would stop the build here. The table has static
// storage and lives as long as the program, so the object may refer to it. A const object at
// namespace scope is normally private to its source file; the extern declaration in the included
// header is what makes this one visible to the other files. The name "UD14II" is the one that the
// driver also passes to guarded.
constinit const Messages driverMessages("UD14II", Messages::Level::Block, messages);

}  // namespace tower
