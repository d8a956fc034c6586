// The port tables: the first and the last model variable of each port. A stream has the variables from its mole
// flow to its last mole fraction; a heat stream has only its duty.
#include "block/connections.h"
#include "block/products.h"
#include "block/words/strippers.h"
#include "eo/build/ports.h"
#include "host/messages.h"

namespace tower {

namespace {

enum : Int { AllLiquid = 2, AllVapour = 3, AllStripperLiquid = 4, AllStripperVapour = 5 };
constexpr Message texts[] = {
    {AllLiquid, Warning, "TOTAL LIQUID PSEUDO-STREAMS FROM TRAYS NOT SUPPORTED\nIN CURRENT VERSION."},
    {AllVapour, Warning, "TOTAL VAPOR PSEUDO-STREAMS FROM TRAYS NOT SUPPORTED\nIN CURRENT VERSION."},
    {AllStripperLiquid, Warning,
     "TOTAL LIQUID PSEUDO-STREAMS FROM STRIPPER TRAYS NOT\nSUPPORTED IN CURRENT VERSION."},
    {AllStripperVapour, Warning,
     "TOTAL VAPOR PSEUDO-STREAMS FROM STRIPPER TRAYS NOT\nSUPPORTED IN CURRENT VERSION."},
};
constexpr Messages messages{"EQXBLD1", Messages::Level::Block, texts};

// Writes one section's entries into the block's port tables. Apart from clear(), the public
// methods pair items of the section with the ports that SectionPorts finds, and all of them end in
// enter(), which overwrites the table. If two calls reach the same port, the later one therefore
// decides its entry.
class PortTables {
  public:
    PortTables(const Model& model, const ColumnSection& section, const SectionIndex& index)
        : tower_(model.tower),
          section_(section),
          index_(index),
          ports_(model.tower, section),
          offset_(model.offset(section.number()).variables) {}

    /// Clears the ports of the whole block: an earlier build may have entered variables for other input.
    void clear() const {
        // Material and heat ports share one sequence of places, and at() returns nothing for a
        // place of the other kind, so trying both kinds reaches each port once. With 3 inlets of
        // which 2 are material, places 1 and 2 give material ports 1 and 2, and place 3 gives heat
        // port 1.
        for (const auto& [side, places] :
             {std::pair{Port::Inlet, tower_.host.inlets}, {Port::Outlet, tower_.host.outlets}})
            for (const Port::Kind kind : {Port::Material, Port::Heat})
                for (Int place = 1; place <= places; ++place) enter(ports_.at(side, kind, place), 0, 0);
    }

    // An item without a port, such as a draw that stays in the block, has an empty list of ports,
    // for which enter() writes nothing.
    void streams() const {
        for (Int i = 1; i <= section_.feeds().count(); ++i)
            stream(ports_.of(section_.feeds()[i]), Streams::Feed, i);
        for (Int j = 1; j <= section_.vapourDraws().count(); ++j)
            stream(ports_.ofVapour(section_.vapourDraws()[j]), Streams::VapourDraw, j);
        for (Int j = 1; j <= section_.liquidDraws().count(); ++j)
            stream(ports_.ofLiquid(section_.liquidDraws()[j]), Streams::LiquidDraw, j);
        for (Int j = 1; j <= section_.waterDraws().count(); ++j)
            stream(ports_.of(section_.waterDraws()[j]), Streams::WaterDraw, j);
    }

    void duties() const {
        for (Int j = 1; j <= section_.coolers().count(); ++j)
            duty(ports_.ofCooler(section_.coolers()[j]), IXCOOL, j);
        for (Int j = 1; j <= section_.heaters().count(); ++j)
            duty(ports_.ofHeater(section_.heaters()[j]), IXHEAT, j);
        // The duty of an exchanger is stored under the number of its liquid draw, so draws without
        // an exchanger are skipped but still counted in j.
        for (Int j = 1; j <= section_.liquidDraws().count(); ++j) {
            const DrawRecord& draw = section_.liquidDraws()[j];
            if (draw.hasExchanger() && !leavesInletUnused(draw)) duty(ports_.ofExchanger(draw), IXLDX_Q, j);
        }
    }

    void pumparoundStreams() const {
        constexpr Int atDraw = -1;
        for (Int m = 1; m <= tower_.count(PumparoundStreams); ++m) {
            const Int pumparound = tower_.ints(PumparoundStreamNumber)[m];
            if (pumparound < 1 || pumparound > section_.pumparounds().count()) continue;
            // The number of the pumparound's draw serves for both kinds: code -1 shows the stream
            // as drawn, and other codes show the stream with the same number in
            // Streams::Exchanger.
            show(tower_.ints(PumparoundStreamOutlet)[m],
                 tower_.ints(PumparoundStreamCode)[m] == atDraw ? Streams::LiquidDraw : Streams::Exchanger,
                 section_.pumparounds()[pumparound].draw);
        }
    }

    void stageStreams() const {
        for (Int outlet = 1; outlet <= tower_.count(PseudoEntries); ++outlet) {
            const Int stage = tower_.ints(PseudoStage)[outlet], phase = tower_.ints(PseudoPhase)[outlet];
            if (!given(stage)) continue;
            showStage(outlet, stage, phase);
            if (!EQXINTFD(phase)) messages.issue(isVapour(phase) ? AllVapour : AllLiquid);
        }
    }

    void stripperStreams() const {
        for (Int m = 1; m <= tower_.count(StripperStreamItems); ++m) {
            const auto entry = [&](IntList grid) { return tower_.stripperGrid(grid)(section_.number(), m); };
            const Int outlet = tower_.ints(StripperStreamOutlet)[m], mode = entry(StripperStreamMode);
            if (mode == StripperStream::TopVapour) {
                show(outlet, Streams::VapourDraw, section_.vapourDrawsFrom(1).last());
            } else if (mode == StripperStream::TopLiquid) {
                // Only liquid feeds count: the steam, too, enters the top stage if that is the only one.
                show(outlet, Streams::Feed, section_.liquidFeedsOf(1).last());
            } else if (mode == StripperStream::BottomLiquid) {
                // A missing state counts as 1, which shows the bottoms through Streams::Exchanger;
                // another state shows the liquid draw itself. Both use the number of the last draw
                // of type ThroughExchanger.
                const Int state = entry(StripperStreamState);
                show(outlet, state == 1 || !given(state) ? Streams::Exchanger : Streams::LiquidDraw,
                     section_.liquidDraws().where(&DrawRecord::type, DrawRecord::ThroughExchanger).last());
            } else if (mode == StripperStream::GivenStage || !given(mode)) {
                const Int stage = entry(StripperStreamStage), phase = entry(StripperStreamPhase);
                showStage(outlet, stage, phase);
                if (given(stage) && phase == Phase::TotalLiquid) messages.issue(AllStripperLiquid);
                if (phase == Phase::TotalVapour) messages.issue(AllStripperVapour);
            }
        }
    }

  private:
    /// Whether a pumparound has a heat inlet that doesn't give its duty. The host connects a heat stream to the
    /// variable on its port, so this port gets none.
    bool leavesInletUnused(const DrawRecord& draw) const {
        return draw.type == DrawRecord::ToPumparound && tower_.given(PumparoundHeatInlet, draw.target) &&
               !inletGivesPumparoundDuty(tower_, draw.target);
    }

    void enter(const Ports& ports, Int first, Int last) const {
        for (const Port& port : ports) {
            const bool inlet = port.side == Port::Inlet, heat = port.kind == Port::Heat;
            const IntList table =
                heat ? (inlet ? HeatInletPorts : HeatOutletPorts) : (inlet ? InletPorts : OutletPorts);
            const IntWord words = heat ? (inlet ? HeatInletPortWords : HeatOutletPortWords)
                                       : (inlet ? InletPortWords : OutletPortWords);
            // Entries lie one after another, each as long as the block's word count for this
            // table. With 4 words per entry, port 3 starts at (3 - 1) * 4 + 1 = 9. Only the first
            // two words of an entry are written.
            const List<Int> entry = tower_.ints(table).from((port.number - 1) * tower_.integer(words) + 1);
            // The index numbers variables within the section, and the offset turns them into
            // numbers of the whole model. With an offset of 200, variable 11 becomes 211.
            entry[1] = offset_ + first;
            entry[2] = offset_ + last;
        }
    }

    void stream(const Ports& ports, const StreamKind& kind, Int item) const {
        const StreamNumbers variables = index_.variables(kind, item);
        // This relies on the variables of a stream being consecutive from M to the mole fractions.
        // With M at 11, Z at 15 and 4 components, the range is 11 to 18.
        enter(ports, variables.M, variables.Z + section_.components() - 1);
    }
    void duty(const Ports& ports, VariableArray array, Int item) const {
        enter(ports, index_(array, item), index_(array, item));
    }

    /// Enters a pseudo stream if the section has the stream that it shows.
    void show(Int outlet, const StreamKind& kind, Int item) const {
        // Rejects numbers below 1 and beyond the section's streams of this kind, so callers can
        // pass the result of a search without testing it first.
        if (item >= 1 && item <= index_.items(kind.variables.M))
            stream(ports_.at(Port::Outlet, Port::Material, outlet), kind, item);
    }
    void showStage(Int outlet, Int stage, Int phase) const {
        // A total phase matches neither test, so nothing is entered for it; warnings about it are
        // left to the callers.
        if (phase == Phase::Liquid) show(outlet, Streams::Liquid, stage);
        if (phase == Phase::Vapour) show(outlet, Streams::Vapour, stage);
    }

    const ColumnBlock& tower_;
    const ColumnSection& section_;
    const SectionIndex& index_;
    SectionPorts ports_;
    Int offset_;
};

}  // namespace

void fillPortTables(const Model& model, const ColumnSection& section, const SectionIndex& index) {
    const PortTables tables(model, section, index);
    // clear() covers the ports of the whole block, not just the section's. The main column must
    // therefore be entered before the strippers, or it would wipe out their entries.
    if (!section.isStripper()) tables.clear();
    tables.streams();
    tables.duties();
    if (section.isStripper()) {
        tables.stripperStreams();
    } else {
        tables.pumparoundStreams();
        tables.stageStreams();
    }
}

}  // namespace tower
