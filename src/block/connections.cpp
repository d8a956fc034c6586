/*
 * Builds the numbered table of connections between stages, such as pumparounds, stripper draws and
 * furnace streams, and answers searches in it. CRDSETUP passes one ConnectionTable through the
 * join functions, which read the entered lists and append an entry for each stream they find. The
 * entries go into parallel lists of the block, so a connection is just its position, counted from
 * 1. The searches read those lists back up to connectionCount(), so they rely on the count that
 * CRDSETUP stores after the last join.
 */
#include "block/connections.h"

#include <algorithm>
#include <iterator>

#include "block/furnace.h"
#include "block/outlet_kinds.h"
#include "block/products.h"
#include "block/requests.h"
#include "block/section_stages.h"
#include "block/words/strippers.h"
#include "host/cu.h"

namespace tower {
namespace {

// Sections are numbered with the main column first, then the strippers, then a separate furnace.
// With 3 strippers, these are sections 2 to 4 and the furnace is 5.
constexpr Int mainColumn = 1;
constexpr Int sectionOf(Int stripper) {
    return stripper + 1;
}

struct Place {
    Int section;
    Int stage;
};

// A field that a join leaves out stays missing, which differs from zero: a duty of 0 is a value,
// while a missing one says that none was specified.
struct Connection {
    Int kind;
    Place from;
    Place to;
    bool vapour = false;
    Int stripper = 0;  // the stripper of a draw or a vapour return

    Real moleFlow = missingReal();
    Real massFlow = missingReal();
    Real volumeFlow = missingReal();
    Real duty = missingReal();
    Real temperature = missingReal();
    Real temperatureChange = missingReal();
    Int heatInlet = missingInt();
    Int heatOutlet = missingInt();
};

class ConnectionTable {
  public:
    explicit ConnectionTable(const ColumnBlock& tower) : tower_(tower) {}

    Int count() const { return count_; }

    /// Writes every field, because the lists may contain values of an earlier, different tower.
    void append(const Connection& c) {
        const Int i = ++count_;
        tower_.connectionKinds()[i] = c.kind;
        tower_.ints(FromSection)[i] = c.from.section;
        tower_.ints(FromStage)[i] = c.from.stage;
        tower_.ints(ToSection)[i] = c.to.section;
        tower_.ints(ToStage)[i] = c.to.stage;
        tower_.ints(ConnectionPhase)[i] = c.vapour ? Phase::Vapour : Phase::Liquid;
        tower_.ints(ConnectionStripper)[i] = c.stripper;
        tower_.reals(ConnectionMoleFlow)[i] = c.moleFlow;
        tower_.reals(ConnectionGivenMassFlow)[i] = c.massFlow;
        tower_.reals(ConnectionGivenVolumeFlow)[i] = c.volumeFlow;
        tower_.reals(ConnectionDuty)[i] = c.duty;
        tower_.reals(ConnectionGivenTemperature)[i] = c.temperature;
        tower_.reals(ConnectionGivenChange)[i] = c.temperatureChange;
        tower_.ints(ConnectionHeatInlet)[i] = c.heatInlet;
        tower_.ints(ConnectionHeatOutlet)[i] = c.heatOutlet;
    }

  private:
    const ColumnBlock& tower_;
    Int count_ = 0;
};

// Runs first on an empty table, so pumparound entry p also becomes connection p.
void joinPumparounds(const ColumnBlock& tower, ConnectionTable& table) {
    if (tower.count(Pumparounds) == 0) return;
    for (Int p = 1; p <= tower.count(PumparoundEntries); ++p) {
        table.append({.kind = ConnectionKind::Pumparound,
                      .from = {mainColumn, tower.ints(PumparoundDrawStage)[p]},
                      .to = {mainColumn, tower.ints(PumparoundReturnStage)[p]},
                      .moleFlow = tower.reals(PumparoundMoleFlow)[p],
                      .massFlow = tower.reals(PumparoundMassFlow)[p],
                      .volumeFlow = tower.reals(PumparoundVolumeFlow)[p],
                      .duty = tower.reals(PumparoundDuty)[p],
                      .temperature = tower.reals(PumparoundTemperature)[p],
                      .temperatureChange = tower.reals(PumparoundTemperatureChange)[p],
                      .heatInlet = tower.ints(PumparoundHeatInlet)[p],
                      .heatOutlet = tower.ints(PumparoundHeatOutlet)[p]});
    }
}

// Gives each stripper two or three consecutive connections. After 2 pumparounds, stripper 1 with a
// bottoms return takes 3, 4 and 5, and stripper 2 starts at 6.
void joinStrippers(const ColumnBlock& tower, ConnectionTable& table) {
    if (tower.count(Strippers) == 0) return;
    for (Int s = 1; s <= tower.count(StripperEntries); ++s) {
        table.append({.kind = ConnectionKind::StripperDraw,
                      .from = {mainColumn, tower.ints(StripperDrawStage)[s]},
                      .to = {sectionOf(s), 1},
                      .stripper = s,
                      .moleFlow = tower.reals(StripperDrawMoleFlow)[s],
                      .massFlow = tower.reals(StripperDrawMassFlow)[s],
                      .volumeFlow = tower.reals(StripperDrawVolumeFlow)[s]});
        // The vapour leaves the stripper's top stage with no entered flow, so its three flow
        // fields stay missing; only the duty is fixed, at 0.
        table.append({.kind = ConnectionKind::StripperVapour,
                      .from = {sectionOf(s), 1},
                      .to = {mainColumn, tower.ints(StripperReturnStage)[s]},
                      .vapour = true,
                      .stripper = s,
                      .duty = 0});
        const Int returnStage = tower.ints(StripperBottomsReturnStage)[s];
        if (!given(returnStage)) continue;
        table.append({.kind = ConnectionKind::StripperBottoms,
                      .from = {sectionOf(s), tower.ints(StripperStages)[s]},
                      .to = {mainColumn, returnStage},
                      .moleFlow = tower.reals(StripperReturnMoleFlow)[s],
                      .massFlow = tower.reals(StripperReturnMassFlow)[s],
                      .volumeFlow = tower.reals(StripperReturnVolumeFlow)[s],
                      .duty = tower.reals(StripperReturnDuty)[s],
                      .temperature = tower.reals(StripperReturnTemperature)[s],
                      .temperatureChange = tower.reals(StripperReturnTemperatureChange)[s],
                      .heatInlet = tower.ints(StripperReturnHeatInlet)[s],
                      .heatOutlet = tower.ints(StripperReturnHeatOutlet)[s]});
    }
}

/// Connects a separate furnace stage, which is between the feed and the column. If its feed is on the top stage or
/// missing, there is no stage above for its vapour; the set-up then ends the run before these connections are
/// used.
void joinFurnace(const ColumnBlock& tower, ConnectionTable& table) {
    // Reset ahead of the early return, so that a tower without a bypass doesn't keep the number
    // from an earlier set-up.
    CU_CRUDE2[Crude2::BypassConnection] = 0;
    const Int type = tower.integer(FurnaceType);
    if (!furnaceGiven(tower) || (type != Furnace::OwnStage && type != Furnace::OwnStageWithBypass)) return;

    const Place furnace = {tower.count(Strippers) + 2, 1};
    const Place feedStage = {mainColumn, CU_CRUDE2[Crude2::FeedStage]};
    const Place above = {mainColumn, feedStage.stage - 1};
    table.append({.kind = ConnectionKind::FurnaceVapour, .from = furnace, .to = above, .vapour = true, .duty = 0});
    table.append({.kind = ConnectionKind::FurnaceLiquid, .from = furnace, .to = feedStage, .duty = 0});
    if (type == Furnace::OwnStageWithBypass) {
        // The bypass carries liquid from the stage above the feed into the furnace. It is the
        // newest entry, so the count right after the append is its number.
        table.append({.kind = ConnectionKind::FurnaceBypass, .from = above, .to = furnace, .duty = 0});
        CU_CRUDE2[Crude2::BypassConnection] = table.count();
    }
}

// An item names one draw stage of the main column, which can feed several strippers. A pair of
// item and stripper with no flow on any basis gets no connection. The stripper field stays 0 here;
// connectionsOfStripper finds the entry through its section.
void joinStripperFeeds(const ColumnBlock& tower, ConnectionTable& table) {
    const Int strippers = tower.count(Strippers);
    for (Int item = 1; item <= tower.count(StripperFeedItems); ++item) {
        for (Int s = 1; s <= strippers; ++s) {
            const Real mole = tower.stripperGrid(StripperFeedMoleFlow)(s, item);
            const Real mass = tower.stripperGrid(StripperFeedMassFlow)(s, item);
            const Real volume = tower.stripperGrid(StripperFeedVolumeFlow)(s, item);
            if (!given(mole) && !given(mass) && !given(volume)) continue;
            table.append({.kind = ConnectionKind::StripperFeed,
                          .from = {mainColumn, tower.ints(StripperFeedStage)[item]},
                          .to = {sectionOf(s), 1},
                          .moleFlow = mole,
                          .massFlow = mass,
                          .volumeFlow = volume});
        }
    }
}

/// Adds a placeholder if the tower has no connections: the column solver needs at least one, the equation-oriented
/// model doesn't.
void joinPlaceholder(const ColumnBlock& tower, ConnectionTable& table) {
    if (wantsEquations() || tower.count(Pumparounds) != 0 || tower.count(Strippers) != 0 ||
        tower.furnaceHasStage())
        return;
    const Int bottom = tower.integer(Stages);
    // Runs from the bottom stage to the one above, for example from 20 to 19. In a column with one
    // stage, max keeps the target at 1 instead of 0.
    table.append({.kind = ConnectionKind::Placeholder,
                  .from = {mainColumn, bottom},
                  .to = {mainColumn, std::max<Int>(bottom - 1, 1)},
                  .duty = 0});
}

}  // namespace

// Here p is an entry of the pumparound lists. A flow on any of the three bases counts as one
// specification, and without a heat inlet the answer is false.
bool inletGivesPumparoundDuty(const BlockInput& tower, Int p) {
    return tower.given(PumparoundHeatInlet, p) &&
           needsDutyOfInlet(tower.given(PumparoundDuty, p),
                            tower.anyGiven({PumparoundMoleFlow, PumparoundMassFlow, PumparoundVolumeFlow}, p),
                            tower.given(PumparoundTemperature, p), tower.given(PumparoundTemperatureChange, p));
}

Int realConnections(const ColumnBlock& tower) {
    return connectionCount() - std::ssize(connectionsOf(tower, {ConnectionKind::Placeholder}));
}

// The result is grouped in the order of kinds and ascends by number only within one kind. Section
// 0 accepts all sections; otherwise either end may match, so a stripper's draw is found by its
// target and its vapour by its source.
Connections connectionsOf(const ColumnBlock& tower, std::initializer_list<Int> kinds, Int section) {
    Connections found;
    for (const Int kind : kinds)
        for (Int i = 1; i <= connectionCount(); ++i)
            if (tower.connectionKinds()[i] == kind &&
                (section == 0 || tower.ints(FromSection)[i] == section || tower.ints(ToSection)[i] == section))
                found.push_back(i);
    return found;
}

Connections connectionsOfStripper(const ColumnBlock& tower, Int stripper) {
    using namespace ConnectionKind;
    return connectionsOf(tower, {StripperDraw, StripperFeed, ConnectionKind::StripperVapour, StripperBottoms},
                         sectionOf(stripper));
}

Connections connectionsOfFurnace(const ColumnBlock& tower) {
    using namespace ConnectionKind;
    return connectionsOf(tower, {FurnaceVapour, FurnaceLiquid, FurnaceBypass});
}

// Numbers start at 1, so 0 can stand for no match, as for a stripper without a bottoms return. If
// several feeds match, the lowest number is returned.
Int stripperConnection(const ColumnBlock& tower, Int kind, Int stripper) {
    const Connections found = connectionsOf(tower, {kind}, sectionOf(stripper));
    return found.empty() ? 0 : found.front();
}

// joinFurnace reads the feed stage from CU_CRUDE2, so findFurnaceFeed has to run before it. The
// other joins can't be reordered freely either, because their order sets the connection numbers.
void CRDSETUP(const ColumnBlock& tower) {
    ConnectionTable table(tower);
    joinPumparounds(tower, table);
    joinStrippers(tower, table);
    findFurnaceFeed(tower);
    joinFurnace(tower, table);
    joinStripperFeeds(tower, table);
    joinPlaceholder(tower, table);
    // Stored before the calls below, since connectionsOf searches only up to this count and would
    // otherwise use that of the former set-up.
    connectionCount() = table.count();
    listSectionStages(tower);
    // A furnace without a specification has no stage; the driver then finds that the number of stages is wrong.
    if (tower.furnaceHasStage() && !furnaceGiven(tower)) tower.ints(SectionStages)[tower.count(Strippers) + 2] = 0;
    findOutletKinds(tower);
}

}  // namespace tower
