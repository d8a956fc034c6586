/*
 * Works out what the input fixes for each connection between stages and sorts the connections by
 * stage. specifyConnections must run first, because it stores the class that the lists are built
 * from. listConnections then groups all connections by destination and stores their source stages.
 * listVariedConnections needs both the classes and these sources, so it comes last.
 */
#include "sequential/flows/connection_specs.h"

#include <algorithm>

#include "block/column_specs.h"
#include "block/flows.h"
#include "block/products.h"
#include "block/words/strippers.h"
#include "host/ku.h"
#include "sequential/varied_connections.h"

namespace tower {

namespace {

/// Returns a global stage that is always inside the stage arrays. The input may have a stage beyond the end of its
/// section.
Int globalStage(const ColumnBlock& tower, Int section, Int stage) {
    // The stage is limited before the section's offset is added, and the sum once more. With 30
    // stages in total and an offset of 20, stage 15 would be 35 and becomes 30.
    return std::clamp<Int>(tower.sections().global(section, std::min(stage, tower.totalStages)), 1,
                           tower.totalStages);
}
Int sourceStage(const ColumnBlock& tower, Int i) {
    return globalStage(tower, tower.ints(FromSection)[i], tower.ints(FromStage)[i]);
}

/// Takes the duty of a connection's heater from its heat stream, if the heater needs it.
void takeDutyOfHeatStream(const ColumnBlock& tower, Int i, bool flow) {
    // This is a reference into the block's own list, so a duty found below is stored there, and
    // connectionInput later sees it as given.
    Real& duty = tower.reals(ConnectionDuty)[i];
    const Int heatStream = tower.ints(ConnectionHeatInlet)[i];
    if (!given(heatStream) || !needsDutyOfInlet(given(duty), flow, tower.given(ConnectionGivenTemperature, i),
                                                tower.given(ConnectionGivenChange, i)))
        return;
    // Heat streams are numbered after the material feeds: with 4 feeds, number 6 is heat inlet 2.
    // A number outside the range leaves the duty as it is.
    const Int heatInlet = heatStream - materialFeedCount();
    if (heatInlet >= 1 && heatInlet <= heatInletCount()) duty = tower.rwork(HeatInletDuty)[heatInlet];
}

ConnectionInput connectionInput(const ColumnBlock& tower, Int i) {
    const Int section = tower.ints(FromSection)[i], stage = tower.ints(FromStage)[i],
              phase = tower.ints(ConnectionPhase)[i];
    ConnectionInput input;
    // Reads the stored flow and not the input's own words, so specifyConnections must have copied
    // it before.
    input.flow = given(SpecifiedFlows(tower, SpecifiedFlows::connection).value[i]);
    input.duty = given(tower.reals(ConnectionDuty)[i]);
    input.temperature = given(tower.reals(ConnectionGivenTemperature)[i]);
    input.change = given(tower.reals(ConnectionGivenChange)[i]);
    input.vapour = phase == Phase::Vapour;
    // Vapour leaves a section at its first stage and liquid at its last. Only there can a
    // connection take the whole stream, which then needs no given flow.
    input.sectionEnd =
        input.vapour ? stage == 1 : phase == Phase::Liquid && stage == tower.sections().stages(section);
    input.varied = VariedConnections(tower).contains(i);
    return input;
}

/// Whether a connection replaces the condenser: it returns to the top of its section, whose specifications include
/// the bottom duty, but not the top duty. The return temperature then determines its flow.
bool condensesTop(const ColumnBlock& tower, const ConnectionInput& input, Int i) {
    const Int section = tower.ints(ToSection)[i];
    const Int pair = tower.ints(ColumnSpecCode)[section];
    return tower.ints(ToStage)[i] == 1 && section == tower.ints(FromSection)[i] &&
           specifies(pair, ColumnSpec::QNT) && !specifies(pair, ColumnSpec::Q1) &&
           (input.temperature || input.change);
}

/// Numbers sorted by stage: their count for each stage, their start in the list, and the list.
struct StageLists {
    List<Int> count, start, numbers;
    Int firstStart;  // the position of the first number in the list: 1 or 0
};

/// Sorts the numbers by stage. `stageOf(i)` is the stage of number i, or 0 if the number isn't listed.
template <class StageOf>
void listByStage(const StageLists& lists, Int stages, Int numbers, StageOf stageOf) {
    Int listed = 0;
    for (Int stage = 1; stage <= stages; ++stage) {
        const Int before = listed;
        // If numbers 1, 2 and 3 belong to stages 5, 2 and 5, the list is 2, 1, 3. Stage 2 has
        // count 1 and start 1, stage 5 count 2 and start 2. With firstStart 0 the starts are 0 and
        // 1, so a start of 0 doesn't mean an empty stage there; the count must tell.
        for (Int i = 1; i <= numbers; ++i)
            if (stageOf(i) == stage) lists.numbers[++listed] = i;
        lists.count[stage] = listed - before;
        lists.start[stage] = listed > before ? before + lists.firstStart : 0;
    }
}

}  // namespace

Int connectionGiven(const ConnectionInput& connection) {
    // A duty together with a temperature or a change determines the flow, so this case must be
    // tested before a missing flow is rejected.
    if (connection.duty && !connection.flow) {
        if (connection.temperature) return ConnectionGiven::DutyAndTemperature;
        if (connection.change) return ConnectionGiven::DutyAndChange;
    }
    // Nothing determines the flow: it isn't given, isn't the whole stream and isn't varied. A duty
    // alone ends here too, unless the connection is at a section's end.
    if (!connection.flow && !connection.sectionEnd && !connection.varied) return ConnectionGiven::Nothing;
    if (connection.duty) return ConnectionGiven::Flow;
    if (connection.temperature) return ConnectionGiven::FlowAndTemperature;
    if (connection.change) return ConnectionGiven::FlowAndChange;
    return ConnectionGiven::Flow;
}

Int connectionArrival(const ConnectionInput& connection, Int specified) {
    // The comparison relies on the order of the codes: those in which a duty determines the flow
    // must be the highest. Liquid from the last stage counts as whole only if nothing fixes its
    // flow.
    const bool flowFixed =
        connection.flow || connection.varied || specified >= ConnectionGiven::DutyAndTemperature;
    const bool whole = connection.sectionEnd && !flowFixed;
    if (connection.vapour) return whole ? Arrival::WholeVapour : Arrival::Vapour;
    return whole ? Arrival::WholeLiquid : Arrival::Liquid;
}

// Returns 0, or the number of the first connection whose flow can't be determined. Connections
// from that one on have no new spec or class then.
Int specifyConnections(const ColumnBlock& tower) {
    const auto returnsToTop = tower.iworkAt(CU_NTCM22[Ntcm22::TopReturn]);
    returnsToTop.fill(tower.sections().count(), 0);

    const SpecifiedFlows flows(tower, SpecifiedFlows::connection);
    for (Int i = 1; i <= connectionCount(); ++i) {
        const auto flow =
            firstGiven(tower, ConnectionMoleFlow, ConnectionGivenMassFlow, ConnectionGivenVolumeFlow, i);
        takeDutyOfHeatStream(tower, i, static_cast<bool>(flow));
        // The value is stored even if no flow is given, because connectionInput tells from it
        // whether there is one. The basis changes only with a given flow.
        flows.value[i] = flow.value;
        if (flow) flows.basis[i] = flow.basis;
    }
    for (Int i = 1; i <= connectionCount(); ++i) {
        auto input = connectionInput(tower, i);
        Int specified = connectionGiven(input);
        if (specified == ConnectionGiven::Nothing) {
            if (!condensesTop(tower, input, i)) return i;
            // Both the local copy and the list of varied connections are updated, so that this
            // pass and later readers agree. The second call then yields FlowAndTemperature or
            // FlowAndChange, since condensesTop requires one of the two.
            input.varied = true;
            VariedConnections(tower).add(i);
            returnsToTop[tower.ints(ToSection)[i]] = 1;
            specified = connectionGiven(input);
        }
        tower.ints(ConnectionSpec)[i] = specified;
        tower.ints(ConnectionClass)[i] = connectionArrival(input, specified);
    }
    return 0;
}

void tellSourceStages(const ColumnBlock& tower) {
    const auto stages = tower.iworkAt(CU_NTCM11[Ntcm11::SourceStage]);
    for (Int i = 1; i <= connectionCount(); ++i) stages[i] = sourceStage(tower, i);
}

void listConnections(const ColumnBlock& tower) {
    const Int n = connectionCount(), stages = tower.totalStages;
    const auto classes = tower.ints(ConnectionClass);
    const auto destination = [&](Int i) {
        return globalStage(tower, tower.ints(ToSection)[i], tower.ints(ToStage)[i]);
    };
    const auto sources = tower.iwork(ConnectionSource);
    const auto lists = sources.from(n + 1);
    // The first n words hold the sources, followed by one list of n words for each class. Clearing
    // them leaves 0 after the last number of each list.
    lists.fill(4 * n, 0);
    for (Int arrival = Arrival::WholeLiquid; arrival <= Arrival::Vapour; ++arrival) {
        // Each class has its own block of one word per stage. With 30 stages, the third class
        // starts at word 61 of the pointers, and at word 91 of FeedMark, whose first 30 words are
        // left alone.
        const Int column = (arrival - 1) * stages + 1;
        listByStage({tower.iwork(FeedMark).from(stages + column), tower.iwork(ArrivalPointer).from(column),
                     lists.from((arrival - 1) * n + 1), 1},
                    stages, n, [&](Int i) { return classes[i] == arrival ? destination(i) : 0; });
    }

    const auto liquidDrawn = tower.iwork(StageFlags), vapourDrawn = liquidDrawn.from(stages + 1);
    for (Int i = 1; i <= n; ++i) {
        sources[i] = sourceStage(tower, i);
        // Only connections that take part of a stream set a flag; whole streams don't. The flags
        // for vapour follow those for liquid.
        if (classes[i] == Arrival::Liquid) liquidDrawn[sources[i]] = True;
        if (classes[i] == Arrival::Vapour) vapourDrawn[sources[i]] = True;
    }
    tellSourceStages(tower);
}

void listVariedConnections(const ColumnBlock& tower) {
    const VariedConnections varied(tower);
    const auto classes = tower.ints(ConnectionClass), sources = tower.iwork(ConnectionSource);
    const auto list = [&](Int arrival, Ntcm18 count, Ntcm18 start, Ntcm18 numbers) {
        listByStage({tower.iworkAt(CU_NTCM18[count]), tower.iworkAt(CU_NTCM18[start]),
                     tower.iworkAt(CU_NTCM18[numbers]), 0},
                    tower.totalStages, varied.count(), [&](Int m) {
                        // The lists hold m, the position among the varied connections, and not the
                        // connection's number i. They are grouped by source stage, unlike those of
                        // listConnections.
                        const Int i = varied[m];
                        return classes[i] == arrival ? sources[i] : 0;
                    });
    };
    list(Arrival::Liquid, Ntcm18::LiquidCount, Ntcm18::LiquidStart, Ntcm18::LiquidList);
    list(Arrival::Vapour, Ntcm18::VapourCount, Ntcm18::VapourStart, Ntcm18::VapourList);
}

}  // namespace tower
