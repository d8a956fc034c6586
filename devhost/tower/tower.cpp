#include "devhost/tower/tower.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "block/status.h"
#include "block/words/costing.h"
#include "block/words/report.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/host/ports.h"
#include "devhost/host/streams.h"
#include "devhost/host/text.h"
#include "devhost/tower/input_reader.h"
#include "devhost/vectors/describe.h"
#include "devhost/vectors/describe_report.h"
#include "devhost/vectors/layout.h"
#include "devhost/vectors/model_layout.h"
#include "host/hdb.h"
#include "host/messages.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "host/report/outw.h"
#include "host/streams/xst.h"

namespace devhost {

using namespace tower;

namespace {

using namespace BlockRecord;
/// The host's words in a block's record. The block's vectors follow them.
constexpr Int RealsOffset = 14, RecordWords = 64;

constexpr Int workArrays = 250, statusWords = 40;

/// Data that the towers of the current flowsheet share.
struct {
    int towers = 0;
    Int workWords = 0;  // of each of the two work areas
} flowsheet;

void join(const std::vector<Component>& components) {
    bool same = static_cast<int>(components.size()) == model().size();
    for (int c = 0; same && c < model().size(); ++c) same = components[c].id == model()[c].id;
    if (!same)
        throw std::invalid_argument("a tower that joins a flowsheet needs the components of that flowsheet");
}

/// Estimates the length of a work array, which isn't stated anywhere. Most arrays have a few words per stage,
/// stream or connection, or one for each component there.
Int workArrayWords(const Sizes& sizes, const ModelCapacity& capacity, Int array) {
    if (const Int words = modelArrayWords(sizes, capacity, array)) return words;
    return (sizes.stages + sizes.connections + sizes.inlets + sizes.outlets) * (sizes.components + 8);
}

pool::Block allocate(Int words) {
    const pool::Block block = pool::allocate(words);
    if (block.handle == 0) throw std::runtime_error("the host's pool has no space for this tower");
    return block;
}

Int feedStream(const TowerInput& t, const Feed& feed) {
    std::vector<Real> flows(t.components.size(), 0.0);
    if (feed.fractions.empty()) {
        if (model().water() < 0) throw std::invalid_argument("steam " + feed.id + " needs the component H2O");
        flows[model().water()] = feed.total;
    } else if (feed.fractions.size() != flows.size()) {
        throw std::invalid_argument("feed " + feed.id + " needs a fraction for each component");
    } else {
        std::ranges::transform(feed.fractions, flows.begin(),
                               [&](double fraction) { return fraction * feed.total; });
    }
    return streams::material(feed.id, flows, feed.temperature, feed.pressure);
}

Int numberOf(const std::string& id, const std::vector<std::string>& ids) {
    const auto found = std::ranges::find(ids, id);
    return found == ids.end() ? 0 : found - ids.begin() + 1;
}

}  // namespace

BlockInput vectorsOf(Int block) {
    Int* const words = HDB_PLEX + HDB_LOCATI(block) - 1;
    return {words + words[IntegersOffset], reinterpret_cast<Real*>(words + words[RealsOffset])};
}

ports::Counts ports::countsOf(Int block) {
    const Int* const words = HDB_PLEX + HDB_LOCATI(block) - 1;
    return {words[InletCount], words[HeatInletCount], words[OutletCount], words[HeatOutletCount]};
}

Tower::Tower(const TowerInput& input, Flowsheet where)
    : input_(input), inletIds_(inletIds(input)), outletIds_(outletIds(input)) {
    if (where == Flowsheet::New) {
        resetHost();
        useComponents(input.components);
        flowsheet = {};
    } else {
        join(input.components);
    }
    ++flowsheet.towers;
    makeStreams();
    const Sizes sizes(input);
    makeBlock(sizes);
    makeWorkAreas(sizes);
    fillOtherArguments(sizes);
}

void Tower::makeStreams() {
    for (const Feed& feed : input_.feeds) call.inletList.push_back(feedStream(input_, feed));
    for (const HeatFeed& heat : input_.heatFeeds) call.inletList.push_back(streams::heat(heat.id, heat.duty));
    const std::size_t materialProducts = outletIds_.size() - input_.heatProducts.size();
    for (std::size_t i = 0; i < outletIds_.size(); ++i)
        call.outletList.push_back(i < materialProducts ? streams::material(outletIds_[i])
                                                       : streams::heat(outletIds_[i]));
    call.inlets = static_cast<Int>(call.inletList.size());
    call.outlets = static_cast<Int>(call.outletList.size());
    call.heatInlets = static_cast<Int>(input_.heatFeeds.size());
    call.heatOutlets = static_cast<Int>(input_.heatProducts.size());
}

/// Creates the block's record in the pool, and fills its vectors from the data sheet.
void Tower::makeBlock(const Sizes& sizes) {
    const BlockVectors vectors = layOut(sizes);
    call.intLength = static_cast<Int>(vectors.ints.size());
    call.realLength = static_cast<Int>(vectors.reals.size());
    const pool::Block record =
        allocate(RecordWords + call.intLength + call.realLength + call.inlets + call.outlets);
    Int* const words = HDB_PLEX + record.location - 1;
    std::fill_n(words, RecordWords, 0);
    words[IntegersOffset] = RecordWords;
    words[RealsOffset] = RecordWords + call.intLength;
    words[InletsOffset] = words[RealsOffset] + call.realLength;
    words[OutletsOffset] = words[InletsOffset] + call.inlets;
    std::ranges::copy(call.inletList, words + words[InletsOffset]);
    std::ranges::copy(call.outletList, words + words[OutletsOffset]);
    words[InletCount] = call.inlets;
    words[OutletCount] = call.outlets;
    words[HeatInletCount] = call.heatInlets;
    words[HeatOutletCount] = call.heatOutlets;
    call.block = record.handle;
    call.ints = words + words[IntegersOffset];
    call.reals = reinterpret_cast<Real*>(words + words[RealsOffset]);
    std::ranges::copy(vectors.ints, call.ints);
    std::ranges::copy(vectors.reals, call.reals);
    for (const Int* word = call.ints; word != call.ints + call.intLength + call.realLength; ++word)
        if (*word == guardWord) pool::guard(word);
    describe(input_, block(), vectors.numbers);
}

void Tower::makeWorkAreas(const Sizes& sizes) {
    Int words = 0;
    for (Int array = 1; array <= workArrays; ++array) {
        call.locations.push_back(words + 1);
        words += workArrayWords(sizes, input_.modelCapacity, array);
    }
    integer(MixingWork) = call.locations.back();  // the last array has no other known use
    if (words <= flowsheet.workWords) return;
    flowsheet.workWords = words;
    HDB_WORK[WorkStart::Reals] = allocate(words).location - 1;
    HDB_WORK[WorkStart::Integers] = allocate(words).location - 1;
}

void Tower::fillOtherArguments(const Sizes& sizes) {
    call.status.assign(statusWords, 0);
    const auto status = [&](StatusWord word) -> Int& { return call.status[static_cast<std::size_t>(word) - 1]; };
    status(StatusWord::SimulationLevel) = status(StatusWord::PropertyLevel) = HDB_GLOBAL[Global::MessageLevel];
    status(StatusWord::Restart) = 1;
    status(StatusWord::FreeWater) = input_.freeWater ? 1 : 0;
    status(StatusWord::PrintLevel) = missingInt();

    call.blockCount.assign(4, 1);
    call.id.resize(2);
    packText(flowsheet.towers == 1 ? "TOWER" : "TOWER" + std::to_string(flowsheet.towers), call.id.data(), 2);
    makeCurrent();
    call.reportWord6.assign(4, 0);
    call.reportWord8.assign(4, 0);
    call.reportWord20.assign(4, 0);
    call.propertyOptions = {1, 1, 0, 0, 1, 1};
    call.options = reportOptions(input_.report);
    labelRecord(call.block, call.id, input_.report);

    constexpr Int segmentWords = 22, sectionWords = 4 * 6 + 8, heaterWords = 9;
    call.resultsLength = sizes.sections * (segmentWords * integer(MaxSegments) + sectionWords) +
                         heaterWords * (sizes.stages + sizes.connections);
    call.results.assign(call.resultsLength, missingReal());
}

/// Makes this the host's current block, for messages, reports and the routines about ports.
void Tower::makeCurrent() const {
    ports::connect(call.block, call.inletList, call.outletList);
    HDB_GLOBAL[Global::BlockId1] = call.id[0];
    HDB_GLOBAL[Global::BlockId2] = call.id[1];
}

std::vector<Int> Tower::words() const {
    std::vector<Int> copy(call.intLength + call.realLength);
    pool::copyUnguarded(call.ints, copy.data(), std::ssize(copy));
    return copy;
}

void Tower::restore(const std::vector<Int>& words) const {
    pool::copyUnguarded(words.data(), call.ints, std::ssize(words));
}

ColumnBlock Tower::view() {
    const BlockArguments arguments{call.block,
                                   &call.blockWord,
                                   call.status.data(),
                                   call.blockCount.data(),
                                   call.id.data(),
                                   call.reportWord6.data(),
                                   call.propertyOptions.data(),
                                   call.reportWord8.data(),
                                   call.locations.data(),
                                   call.intLength,
                                   call.ints,
                                   call.realLength,
                                   call.reals,
                                   call.inlets,
                                   call.inletList.data(),
                                   call.outlets,
                                   call.outletList.data(),
                                   call.heatInlets,
                                   call.heatOutlets,
                                   call.reportWord20.data(),
                                   call.options.data(),
                                   call.resultsLength,
                                   call.results.data()};
    ColumnBlock column(arguments, HDB_PLEX + HDB_WORK[WorkStart::Integers],
                       &poolReal(HDB_WORK[WorkStart::Reals] + 1), HDB_PLEX + HDB_STWKWK[StreamWorkInt::Integers],
                       &poolReal(HDB_STWKWK[StreamWorkInt::Reals] + 1));
    column.totalStages = integer(Stages) + (column.furnaceHasStage() ? 1 : 0);
    for (Int s = 1; s <= column.count(Strippers); ++s) column.totalStages += ints(StripperStages)[s];
    column.columnComponents = static_cast<Int>(input_.components.size());
    return column;
}

bool Tower::check(const Library& library, bool full) {
    makeCurrent();
    const auto before = std::ssize(messages::all());
    HDB_ERRTWO[ErrorWord::InputCheckPass] = full ? 1 : 0;
    library.TOWR_ZUDL14(&call.block, &call.blockWord, call.status.data(), call.blockCount.data(), call.id.data(),
                        call.reportWord6.data(), call.propertyOptions.data(), call.reportWord8.data(),
                        call.locations.data(), &call.intLength, call.ints, &call.realLength, call.reals,
                        &call.inlets, call.inletList.data(), &call.outlets, call.outletList.data(),
                        &call.heatInlets, &call.heatOutlets);
    return std::none_of(messages::all().begin() + before, messages::all().end(),
                        [](const messages::Message& message) { return message.severity <= InputError; });
}

void Tower::run(const Library& library) {
    std::string refused;
    for (const std::string& sentence : refusals(input_)) refused += (refused.empty() ? "" : "\n") + sentence;
    if (!refused.empty()) throw std::invalid_argument(refused);
    if (check(library)) return calculate(library);

    XST_SMISSO(call.outlets, call.outletList.data());
    call.status[static_cast<std::size_t>(StatusWord::Status) - 1] = tower::BlockStatus::NotInitialised;
    failBlock(status(), "BLOCK IS NOT CALCULATED BECAUSE OF ERRORS IN ITS INPUT");
}

void Tower::calculate(const Library& library) {
    makeCurrent();
    library.TOWR_UDL14I(&call.block, &call.blockWord, call.status.data(), call.blockCount.data(), call.id.data(),
                        call.reportWord6.data(), call.propertyOptions.data(), call.reportWord8.data(),
                        call.locations.data(), &call.intLength, call.ints, &call.realLength, call.reals,
                        &call.inlets, call.inletList.data(), &call.outlets, call.outletList.data(),
                        &call.heatInlets, &call.heatOutlets, call.reportWord20.data(), call.options.data(),
                        &call.resultsLength, call.results.data());
}

void Tower::report(const Library& library) {
    HDB_RPTGLB[ReportInt::ReportPass] = 1;
    HDB_SUMGLB[SummaryWord::Block] = call.block;
    calculate(library);
    HDB_RPTGLB[ReportInt::ReportPass] = 0;
}

void Tower::heatingCurves(const Library& library) {
    Int unused = 0, water = logical(integer(StageWaterReported) == 1);
    library.TOWR_UDL14H(&call.inlets, call.inletList.data(), &call.outlets, call.outletList.data(),
                        &call.intLength, call.ints, &call.realLength, call.reals, &unused,
                        ints(StageOptions).data(), &unused, call.id.data(), &unused, call.status.data(),
                        &integer(ColumnComponents), &call.heatInlets, &call.heatOutlets, &unused,
                        call.locations.data(), &water, &unused, &unused);
}

Int Tower::inlet(const std::string& id) const {
    if (const Int number = numberOf(id, inletIds_)) return number;
    throw std::out_of_range("the tower has no inlet " + id);
}

Int Tower::outlet(const std::string& id) const {
    if (const Int number = numberOf(id, outletIds_)) return number;
    throw std::out_of_range("the tower has no outlet " + id);
}

Int Tower::stream(const std::string& id) const {
    if (const Int number = numberOf(id, inletIds_)) return call.inletList[number - 1];
    return call.outletList[outlet(id) - 1];
}

}  // namespace devhost
