// Set-up step D: the design specifications, and the manipulated variables that change to meet them.
//
// varies.h marks the variables and sets their values, design_spec.h encodes the specifications. The step reverses
// the signs of basis codes from steps A and C, so it must run only once between these steps and the column solver.
#include "block/requests.h"
#include "block/words/specifications.h"
#include "sequential/bypass.h"
#include "sequential/specifications/design_spec.h"
#include "sequential/specifications/messages.h"
#include "sequential/specifications/varies.h"
#include "sequential/steps.h"

namespace tower {

namespace {

constexpr std::string_view zeroFlow =
    "COMPONENT SPECIFIED HAS ZERO FLOW IN BLOCK.\nSKW=SPEC  SPEC-ID={I2} CID={A8}";

constexpr Message table[] = {
    {1, Bypassed, "THERE MUST BE EQUAL NUMBER OF MANIPULATED VARIABLES AND DESIGN SPECS."},
    {3, Bypassed, "A REQUIRED TKW IS MISSING.\nSKW=VARY  TKW=STAGE  VARY(OR DESIGN SPEC)-ID={I2}", MissingStage},
    {3, Bypassed, "A REQUIRED TKW IS MISSING.\nSKW=VARY  TKW=SID  VARY(OR DESIGN SPEC)-ID=, {I2}", MissingStream},
    {3, Bypassed, "A REQUIRED TKW IS MISSING.\nSKW=VARY  TKW=PUMPAROUND  VARY(OR DESIGN SPEC)-ID={I2}",
     MissingPumparound},
    {7, Bypassed,
     "AN ILLEGAL TKW HAS BEEN USED.\nSKW=VARY  TKW={A4}  VARY(OR DESIGN SPEC)-ID={I2}\n"
     "A COL-SPEC MUST APPEAR IN A COL-SPEC SENTENCE TO BE VARIED. "},
    {11, Warning, zeroFlow},  // of a fraction
    {12, Warning, zeroFlow},  // of a fraction's base
    {13, Warning, zeroFlow},  // of a recovery
    {14, Bypassed, "A REQUIRED TKW IS MISSING.\nSKW=SPEC  TKW=STAGE  SPEC-ID={I2}"},
    {15, Bypassed, "A REQUIRED TKW IS MISSING.\nSKW=SPEC  TKW=CIDS  SPEC-ID={I2}"},
    {16, Bypassed, "A REQUIRED TKW IS MISSING.\nSKW=SPEC  TKW=SIDS  SPEC-ID={I2}"},
    {17, Bypassed, "DESIGN-SPEC VALUE OUT OF RANGE.\nSKW=SPEC  SPEC-ID={I2}"},
    {18, Bypassed,
     "MIXING OF FEED, PRODUCT, AND/OR HEAT STREAMS NOT ALLOWED WITHIN A TKW.\nSKW=SPEC  SPEC-ID={I2}"},
    {19, Bypassed, "ALL COMPONENTS SPECIFIED HAVE ZERO FLOW IN BLOCK.\nSKW=SPEC  SPEC-ID={I2}"},
    // This text starts at the margin, because an indented line would end before the id.
    {20, Bypassed, "\rDESIGN-SPEC IS INVALID; SPECIFY ONLY ONE PROPERTY.      SKW=SPEC  SPEC-ID={I2}"},
    {21, Bypassed, "LIQUID2 AND SOLID PHASE PROPERTY DESIGN-SPECS NOT ALLOWED.\nSKW=SPEC  SPEC-ID={I2}"},
    {22, Bypassed, "INVALID PROPERTY DESIGN-SPEC; CHECK PHASE QUALIFIER.\n\rSKW=SPEC  SPEC-ID={I2}"},
    {23, Bypassed, "NO PROPERTY SET SPECIFIED \nSKW=SPEC  SPEC-ID={I2}"},
    {24, Bypassed, "NO BASE-STAGE OR BASE-STREAMS GIVEN \nSKW=SPEC  SPEC-ID={I2}"},
    {25, Warning, zeroFlow},  // of a duty, flow or ratio
    {26, Warning, zeroFlow},  // of a ratio's base
    {27, Bypassed, "ALL BASE COMPONENTS HAVE ZERO FLOWS \nSKW=SPEC  SPEC-ID={I2}"},
};

/// Whether the equation-oriented model has set the variables' values, as it does for residuals or derivatives.
bool modelHoldsValues() {
    return wantsEquations() && (requested(Request::Residuals) || requested(Request::Jacobian));
}

}  // namespace

constinit const Messages setupDMessages("UDL14D", Messages::Level::Block, table);

Int UDL14D(const ColumnBlock& tower) {
    for (const auto flags : {Ntcm27::DutyVaryKind, Ntcm27::HeaterVary})
        tower.iworkAt(CU_NTCM27[flags]).fill(connectionCount(), 0);
    // A failed run may have left marks.
    tower.iwork(DutyFlag).fill(tower.totalStages, 0);
    const Int specifications = tower.count(DesignSpecs);
    if (specifications == 0) return 0;

    const VaryList varies(tower);
    if (varies.count != specifications) return bypass(setupDMessages, 1);
    for (Int i = 1; i <= varies.count; ++i)
        if (const Int error = freeVary(tower, varies, i)) return error;
    if (!modelHoldsValues())
        if (const Int error = MVARMF(tower, varies)) return error;  // values and steps
    for (Int i = 1; i <= specifications; ++i)
        if (const Int error = encodeSpec(tower, i)) return error;
    return 0;
}

}  // namespace tower
