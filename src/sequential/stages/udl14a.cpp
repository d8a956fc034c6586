// Set-up step A: its messages and the order of its parts (parts.h).
#include "sequential/stages/parts.h"
#include "sequential/steps.h"

namespace tower {

namespace {

// The first value is the number by which a step selects its message; setPressures passes 1 to
// bypass, for example. The numbers have gaps, so an entry's position in the table can't replace
// its number.
constexpr Message table[] = {
    {1, Bypassed, "PRESSURE SPECIFICATION MISSING FOR MAIN COLUMN;\nBLOCK BYPASSED."},
    {2, Warning,
     "HEAT STREAM DUTY SUPPLIED TO TOP OR BOTTOM STAGE OF COLUMN{I3}\n"
     "IS NOT USED TO AVOID OVER SPECIFICATIONS."},
    {3, Bypassed, "COLUMN  {I3} UNDERSPECIFIED; BLOCK BYPASSED."},
    {4, Bypassed, "COLUMN  {I3} OVERSPECIFIED; BLOCK BYPASSED."},
    {5, Bypassed, "RDV SPECIFICATION OR ESTIMATE NOT PROVIDED; BLOCK BYPASSED."},
    {6, Bypassed, "INVALID COLUMN SPECIFICATION FOR COLUMN{I3}; BLOCK BYPASSED."},
    {9, Bypassed, "NO DESTINATION FOR VAPOR PORTION OF FEED {I2}"},
    {10, Bypassed, "NO DESTINATION FOR LIQUID PORTION OF FEED {I2}"},
    {11, Warning,
     "FEED STREAMS ARE NOT REFLASHED AT COLUMN PRESSURE DURING PRESSURE\n"
     "UPDATING CALCULATIONS.  USING \"FEED-CONV=ON-STAGE\" FOR MIXED-PHASE\n"
     "FEEDS IS RECOMMENDED."},
    {12, InputError, "\"CONDENSER=NONE-TOPFEED\" IS SPECIFIED, BUT TOP FEED HAS ZERO FLOW."},
    {13, InputError, "\"REBOILER=NONE-BOTFEED\" IS SPECIFIED, BUT BOTTOM FEED HAS ZERO FLOW."},
    {14, InputError, "FEED FURNACE IS SPECIFIED, BUT FURNACE FEED HAS ZERO FLOW."},
    {15, InputError, "STRIPPER {I2} HAS NEITHER A REBOILER NOR A BOTTOM FEED."},
};

}  // namespace

// Because of constinit, the messages are initialized at compile time and don't depend on the order
// in which other files initialize their globals.
constinit const Messages setupAMessages("UDL14A", Messages::Level::Block, table);

// Runs the parts on one shared SetupA. A part that returns a nonzero error ends the set-up at
// once, so the later parts don't run and their arrays keep the reset values.
Int UDL14A(ColumnBlock& tower) {
    SetupA setup(tower);
    // This must come first: it clears pressures, specified flows, water marks and the count of
    // varied connections, and would erase what later parts enter.
    resetStages(setup);
    startSectionDuties(setup);
    if (const Int error = checkStages(setup)) return error;
    if (const Int error = checkFurnaceFeed(setup)) return error;
    setFeedRatios(setup);
    findWater(setup);
    setFlowSpecifications(setup);
    addDuties(setup);
    setSolverOptions(setup);
    if (const Int error = setPressures(setup)) return error;
    setEstimates(setup);
    setEfficiencies(setup);
    setTopTemperature(setup);
    if (const Int error = setColumnSpecifications(setup)) return error;
    // Adds to the list of varied connections, whose count resetStages has set to 0.
    setStageFlows(setup);
    setOverflash(setup);
    setTopSwitches(setup);
    FURNSET(setup);  // a given furnace temperature
    if (const Int error = enterFeeds(setup)) return error;
    if (const Int error = checkFeeds(setup)) return error;
    noticeChangedHeaters(setup);
    return 0;
}

}  // namespace tower
