#include "devhost/tower/tower.h"

#include <algorithm>
#include <stdexcept>

#include "block/words/costing.h"
#include "block/words/strippers.h"
#include "devhost/host/host.h"
#include "devhost/host/pool.h"
#include "devhost/host/ports.h"
#include "devhost/host/streams.h"
#include "devhost/host/text.h"
#include "devhost/tower/describe.h"
#include "devhost/tower/layout.h"
#include "host/hdb.h"

namespace devhost {

using namespace tower;

namespace {

/// Words of the block's record in the pool that the library reads; its vectors stand behind them.
enum BlockRecord : Int {
    IntegersOffset = 13,
    RealsOffset = 14,
    InletCount = 16,
    OutletCount = 18,
    InletsInSecondTable = 21,
    OutletsInSecondTable = 22,
    RecordWords = 64,
};

constexpr Int workArrays = 250, statusWords = 40, optionWords = 20;

pool::Block allocate(Int words) {
    const pool::Block block = pool::allocate(words);
    if (block.handle == 0) throw std::runtime_error("the host's pool has no room for this tower");
    return block;
}

Real* realsAt(Int poolWord) {
    return reinterpret_cast<Real*>(HDB_PLEX + poolWord - 1);
}

Int feedStream(const TowerInput& t, const Feed& feed) {
    std::vector<Real> flows(t.components.size(), 0.0);
    if (feed.fractions.empty()) {
        if (model().water() < 0) throw std::invalid_argument("steam " + feed.id + " needs the component H2O");
        flows[static_cast<std::size_t>(model().water())] = feed.total;
    } else if (feed.fractions.size() != flows.size()) {
        throw std::invalid_argument("feed " + feed.id + " needs a fraction for each component");
    } else {
        std::transform(feed.fractions.begin(), feed.fractions.end(), flows.begin(),
                       [&](double fraction) { return fraction * feed.total; });
    }
    return streams::material(feed.id, flows, feed.temperature, feed.pressure);
}

Int numberOf(const std::string& id, const std::vector<std::string>& ids) {
    const auto found = std::find(ids.begin(), ids.end(), id);
    return found == ids.end() ? 0 : found - ids.begin() + 1;
}

}  // namespace

Tower::Tower(const TowerInput& input) : input_(input), inletIds_(inletIds(input)), outletIds_(outletIds(input)) {
    resetHost();
    useComponents(input.components);
    makeStreams();
    const Sizes sizes(input);
    makeBlock(sizes);
    ports::connect(call.block, call.inletList, call.outletList);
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

/// The block's record in the pool, its vectors filled from the description.
void Tower::makeBlock(const Sizes& sizes) {
    const BlockVectors vectors = layOut(sizes);
    call.intLength = static_cast<Int>(vectors.ints.size());
    call.realLength = static_cast<Int>(vectors.reals.size());
    const pool::Block record = allocate(RecordWords + call.intLength + call.realLength);
    Int* const words = HDB_PLEX + record.location - 1;
    std::fill_n(words, static_cast<Int>(RecordWords), 0);
    words[IntegersOffset] = RecordWords;
    words[RealsOffset] = RecordWords + call.intLength;
    words[InletCount] = call.inlets;
    words[OutletCount] = call.outlets;
    words[InletsInSecondTable] = call.heatInlets;
    words[OutletsInSecondTable] = call.heatOutlets;
    call.block = record.handle;
    call.ints = words + words[IntegersOffset];
    call.reals = reinterpret_cast<Real*>(words + words[RealsOffset]);
    std::copy(vectors.ints.begin(), vectors.ints.end(), call.ints);
    std::copy(vectors.reals.begin(), vectors.reals.end(), call.reals);
    describe(input_, block(), vectors.numbers);
}

void Tower::makeWorkAreas(const Sizes& sizes) {
    // Nobody states how long the work arrays must be: four times stages by components holds the longest.
    const Int arrayWords = 4 * (sizes.stages + 8) * (sizes.components + 8) + 4 * sizes.connectionFractions;
    for (Int k = 0; k < workArrays; ++k) call.locations.push_back(1 + k * arrayWords);
    HDB_WORK[WorkStart::Reals] = allocate(workArrays * arrayWords).location - 1;
    HDB_WORK[WorkStart::Integers] = allocate(workArrays * arrayWords).location - 1;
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
    packText("TOWER", call.id.data(), 2);
    HDB_GLOBAL[Global::BlockId1] = call.id[0];
    HDB_GLOBAL[Global::BlockId2] = call.id[1];
    call.reportWord6.assign(4, 0);
    call.reportWord8.assign(4, 0);
    call.reportWord20.assign(4, 0);
    call.propertyOptions = {1, 1, 0, 0, 1, 1};
    call.options.assign(optionWords, 0);
    call.options[12] = call.options[13] = 1;  // neither hydraulics nor targeting

    constexpr Int segmentWords = 22, sectionWords = 4 * 6 + 8, heaterWords = 9;
    call.resultsLength = sizes.sections * (segmentWords * integer(MaxSegments) + sectionWords) +
                         heaterWords * (sizes.stages + sizes.connections);
    call.results.assign(static_cast<std::size_t>(call.resultsLength), missingReal());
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
                       realsAt(HDB_WORK[WorkStart::Reals] + 1), realsAt(HDB_STWKWK[StreamWorkInt::Reals] + 1),
                       HDB_PLEX + HDB_STWKWK[StreamWorkInt::Integers]);
    column.totalStages = integer(Stages) + (column.furnaceHasStage() ? 1 : 0);
    for (Int s = 1; s <= column.count(Strippers); ++s) column.totalStages += ints(StripperStages)[s];
    column.columnComponents = static_cast<Int>(input_.components.size());
    return column;
}

void Tower::check(const Library& library) {
    // The checks of the second pass read lists that the first one writes.
    for (const bool full : {false, true}) check(library, full);
}

void Tower::check(const Library& library, bool full) {
    HDB_ERRTWO[ErrorWord::InputCheckPass] = full ? 1 : 0;
    library.TOWR_ZUDL14(&call.block, &call.blockWord, call.status.data(), call.blockCount.data(), call.id.data(),
                        call.reportWord6.data(), call.propertyOptions.data(), call.reportWord8.data(),
                        call.locations.data(), &call.intLength, call.ints, &call.realLength, call.reals,
                        &call.inlets, call.inletList.data(), &call.outlets, call.outletList.data(),
                        &call.heatInlets, &call.heatOutlets);
}

void Tower::run(const Library& library) {
    check(library);
    calculate(library);
}

void Tower::calculate(const Library& library) {
    library.TOWR_UDL14I(&call.block, &call.blockWord, call.status.data(), call.blockCount.data(), call.id.data(),
                        call.reportWord6.data(), call.propertyOptions.data(), call.reportWord8.data(),
                        call.locations.data(), &call.intLength, call.ints, &call.realLength, call.reals,
                        &call.inlets, call.inletList.data(), &call.outlets, call.outletList.data(),
                        &call.heatInlets, &call.heatOutlets, call.reportWord20.data(), call.options.data(),
                        &call.resultsLength, call.results.data());
}

void Tower::report(const Library& library) {
    HDB_RPTGLB[ReportInt::ReportPass] = 1;
    calculate(library);
    HDB_RPTGLB[ReportInt::ReportPass] = 0;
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
    if (const Int number = numberOf(id, inletIds_)) return call.inletList[static_cast<std::size_t>(number) - 1];
    return call.outletList[static_cast<std::size_t>(outlet(id)) - 1];
}

}  // namespace devhost
