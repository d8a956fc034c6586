// Views of the block, which the library's routines take instead of the host's long argument lists.
//
// BlockInput is the input in the vectors INT and REAL, which the host keeps between calls. ColumnBlock adds the
// data of a run: the status, the work areas with their location table, and the counts that the driver has
// determined. Both are cheap to pass by reference and own nothing: every word belongs to the host.
#pragma once

#include <algorithm>
#include <initializer_list>

#include "block/sections.h"
#include "block/words/column.h"
#include "block/work_arrays.h"
#include "host/hdb.h"
#include "host/list.h"

namespace tower {

class BlockInput {
  public:
    /// The lengths are optional, because some callers receive the vectors without them.
    BlockInput(Int* ints, Real* reals, Int intLength = List<Int>::unknownLength,
               Int realLength = List<Int>::unknownLength)
        : ints_(ints, intLength), reals_(reals, realLength) {}

    Int& integer(IntWord word) const { return ints_[word]; }
    Real& real(RealWord word) const { return reals_[word]; }

    /// A count, or 0 if the word is missing or negative.
    Int count(IntWord word) const { return count(integer(word)); }
    static Int count(Int value) { return tower::given(value) ? std::max<Int>(value, 0) : 0; }

    bool given(IntWord word) const { return tower::given(integer(word)); }
    bool given(RealWord word) const { return tower::given(real(word)); }
    /// Whether any of these is given, for example a flow on one of its bases.
    template <class... Words>
    bool anyGiven(Words... words) const {
        return (given(words) || ...);
    }
    /// Whether an entry of a list, or of any of several lists, is given.
    bool given(IntList list, Int entry) const { return tower::given(ints(list)[entry]); }
    bool given(RealList list, Int entry) const { return tower::given(reals(list)[entry]); }
    bool anyGiven(std::initializer_list<RealList> lists, Int entry) const {
        return std::ranges::any_of(lists, [&](RealList list) { return given(list, entry); });
    }

    /// The list whose start is in a pointer word.
    List<Int> ints(IntList pointer) const { return ints_.from(ints_[pointer]); }
    List<Real> reals(RealList pointer) const { return reals_.from(ints_[pointer]); }

    /// A stripper grid (words/kinds.h), by stripper and entry.
    Table<Int> stripperGrid(IntList pointer) const { return {ints(pointer), count(Strippers)}; }
    Table<Real> stripperGrid(RealList pointer) const { return {reals(pointer), count(Strippers)}; }

    /// The property option set of a stage, by its global number. The last two words are for its free water.
    static constexpr Int optionWords = 6;
    List<Int> stageOptions(Int stage) const { return ints(StageOptions).from(optionWords * (stage - 1) + 1); }

    /// An entry of a pair list: a count, and a list with that many numbers.
    struct Numbers {
        Int count;
        List<Int> list;
        Int operator[](Int i) const { return list[i]; }
    };
    Numbers numbers(IntList pairs, Int entry) const;

    /// Lists by their start, for example from a word of a host block.
    List<Int> intsAt(Int start) const { return ints_.from(start); }
    List<Real> realsAt(Int start) const { return reals_.from(start); }

    /// The complete vectors, for routines of the host that need them.
    List<Int> INT() const { return ints_; }
    List<Real> REAL() const { return reals_; }

    /// The entered duties of the main column's end stages, without entered heaters and furnace. Each can be in one
    /// of two words.
    Real enteredTopDuty() const { return real(given(CondenserDutyGiven) ? CondenserDutyGiven : TopDutyGiven); }
    Real enteredBottomDuty() const { return real(given(ReboilerDutyGiven) ? ReboilerDutyGiven : BottomDutyGiven); }

    bool furnaceHasStage() const { return integer(FurnaceType) >= Furnace::OwnStage; }
    /// Main column, strippers, and the furnace if it is a separate section.
    Int sectionCount() const { return count(Strippers) + 1 + (furnaceHasStage() ? 1 : 0); }
    Sections sections() const { return {ints(SectionStages), sectionCount(), count(Strippers)}; }

  private:
    List<Int> ints_;
    List<Real> reals_;
};

/// Words of the status vector.
enum class StatusWord : Int {
    SimulationLevel = 1,
    PropertyLevel = 2,
    CurveOption = 3,  // for the host's check of heating curves
    Status = 5,       // the block status (block/status.h)
    Restart = 6,      // 2: a stored solution may start the next run, 1: it may not
    FreeWater = 15,   // 1: free water is considered
    ExitWord = 16,
    PrintLevel = 18,
    ModelMissing = 26,  // logical: the equation-oriented model is missing
};

/// The host's arguments of a block run, by name.
struct BlockArguments {
    const Int& handle;
    Int* blockWord;
    Int* status;
    Int* blockCount;
    const Int* id;  // two words
    Int* reportWord6;
    Int* propertyOptions;  // six words
    Int* reportWord8;
    Int* locations;
    const Int& intLength;
    Int* ints;
    const Int& realLength;
    Real* reals;
    const Int& inlets;  // material, then heat
    Int* inletList;
    const Int& outlets;
    Int* outletList;
    const Int& heatInlets;
    const Int& heatOutlets;
    Int* reportWord20;
    Int* options;  // see ReportOption (block/report_options.h)
    const Int& resultsLength;
    Real* results;
};

class ColumnBlock : public BlockInput {
  public:
    ColumnBlock(const BlockArguments& arguments, Int* iwork, Real* rwork, Int* srwork, Real* siwork)
        : BlockInput(arguments.ints, arguments.reals, arguments.intLength, arguments.realLength),
          host(arguments),
          iwork_(iwork, List<Int>::unknownLength),
          rwork_(rwork, List<Real>::unknownLength),
          srwork_(srwork),
          siwork_(siwork) {}

    const BlockArguments host;

    Int& status(StatusWord word) const { return host.status[static_cast<Int>(word) - 1]; }
    bool freeWater() const { return status(StatusWord::FreeWater) == 1; }

    /// Word k of the location table LOC.
    Int location(Int k) const { return host.locations[k - 1]; }
    List<Int> iwork(IntWork array) const { return iworkAt(location(array)); }
    List<Real> rwork(RealWork array) const { return rworkAt(location(array)); }
    /// Arrays whose start is in a word of a host block.
    List<Int> iworkAt(Int start) const { return iwork_.from(start); }
    List<Real> rworkAt(Int start) const { return rwork_.from(start); }
    Int* IWORK() const { return iwork_.data(); }
    Real* RWORK() const { return rwork_.data(); }
    /// The stream work areas have the host's names, which are misleading: see host/streams/flash.h.
    Int* SRWORK() const { return srwork_; }
    Real* SIWORK() const { return siwork_; }

    Int materialFeeds() const { return host.inlets - host.heatInlets; }
    Int materialProducts() const { return host.outlets - host.heatOutlets; }

    /// The driver and its steps set these members.
    Int totalStages = 0;          // of all sections
    Int columnComponents = 0;     // NCC
    bool freshStart = true;       // the run doesn't start from a stored solution; mirrors Ntcol5::FreshStart
    Int configurationChange = 0;  // 1: the stored solution belongs to another configuration
    bool inputChanged = false;    // an input check has completed the input since the last call

    /// The arrays for the kinds of the outlets and connections. A report pass uses separate arrays.
    IntWork outletKindArray = OutletKind;
    IntWork connectionKindArray = ConnectionKinds;
    List<Int> outletKinds() const { return iwork(outletKindArray); }
    List<Int> connectionKinds() const { return iwork(connectionKindArray); }

    List<Int> componentList() const { return ints(ComponentList); }
    /// The number of connections that arrive on each stage, by class 1 to 4 (block/connections.h).
    Table<Int> arrivals() const { return {iwork(FeedMark).from(totalStages + 1), totalStages}; }
    /// The StageKind of each stage.
    List<Int> stageKinds() const { return iwork(StageFlags).from(2 * totalStages + 1); }
    /// A stage-by-component composition of the stored solution.
    Table<Real> composition(RealList profile) const { return {reals(profile), totalStages}; }

  private:
    List<Int> iwork_;
    List<Real> rwork_;
    Int* srwork_;
    Real* siwork_;
};

}  // namespace tower
