// A tower as the host keeps it between calls: the block's vectors laid out from its description, its streams, its
// work areas, and the calls of the library that it goes through.
//
// description.h is the data sheet, layout.h knows which list has which length. Tests build a good tower and change
// single words with integer(), real(), ints() and reals() before they run it.
#pragma once

#include <string>
#include <vector>

#include "block/column_block.h"
#include "devhost/library.h"
#include "devhost/tower/description.h"

namespace devhost {

struct Sizes;

/// What the host hands over with every call, by name.
struct BlockCall {
    Int block = 0;  // handle of the block's pool record
    Int blockWord = 0;
    std::vector<Int> status;
    std::vector<Int> blockCount;
    std::vector<Int> id;  // two words
    std::vector<Int> reportWord6;
    std::vector<Int> propertyOptions;
    std::vector<Int> reportWord8;
    std::vector<Int> locations;
    Int intLength = 0;
    Int* ints = nullptr;
    Int realLength = 0;
    Real* reals = nullptr;
    Int inlets = 0;  // material first, then heat
    std::vector<Int> inletList;
    Int outlets = 0;
    std::vector<Int> outletList;
    Int heatInlets = 0;
    Int heatOutlets = 0;
    std::vector<Int> reportWord20;
    std::vector<Int> options;
    Int resultsLength = 0;
    std::vector<Real> results;
};

/// The vectors of a block, by the handle of its record.
HOST_SYMBOL tower::BlockInput vectorsOf(Int block);

enum class Flowsheet {
    New,      // starts the host anew: every tower and stream made before is gone
    Running,  // joins the towers that are there; it must have their components
};

class HOST_SYMBOL Tower {
  public:
    /// Throws std::invalid_argument when the description names a stream or component that it doesn't have. The
    /// first tower of a flowsheet is the block TOWER, those that join it TOWER2 and so on. They share the host's
    /// work areas.
    explicit Tower(const TowerInput&, Flowsheet = Flowsheet::New);
    Tower(const Tower&) = delete;
    Tower& operator=(const Tower&) = delete;

    const TowerInput& input() const { return input_; }

    Int& integer(tower::IntWord word) const { return block().integer(word); }
    Real& real(tower::RealWord word) const { return block().real(word); }
    tower::List<Int> ints(tower::IntList list) const { return block().ints(list); }
    tower::List<Real> reals(tower::RealList list) const { return block().reals(list); }

    /// The block as the library's routines see it, its stages and components counted. For tests of internal
    /// routines.
    tower::ColumnBlock view();

    /// The input check. False when it found an error; warnings don't count. A check that isn't `full` only
    /// completes the input.
    bool check(const Library&, bool full = true);
    /// As a host runs a block: reads its data sheet, checks, then one calculation pass. Throws
    /// std::invalid_argument for what the reader refuses (input_reader.h). After a check with an error nothing is
    /// calculated: the outlets are missing and the status is a failed one.
    void run(const Library&);
    /// One calculation pass without the check.
    void calculate(const Library&);
    void report(const Library&);
    /// Those alone, of a tower that has been calculated; a report has them too.
    void heatingCurves(const Library&);

    /// The outcome of the last call: 0 converged, negative otherwise.
    Int status() const { return call.status[static_cast<std::size_t>(tower::StatusWord::Status) - 1]; }

    /// The stream's reference, by its id. Throws std::out_of_range for another name.
    Int stream(const std::string& id) const;
    /// Its number among the inlets or outlets, from 1.
    Int inlet(const std::string& id) const;
    Int outlet(const std::string& id) const;

    BlockCall call;

  private:
    void nameBlock() const;
    void makeStreams();
    void makeBlock(const Sizes&);
    void makeWorkAreas(const Sizes&);
    void fillOtherArguments(const Sizes&);
    tower::BlockInput block() const { return {call.ints, call.reals, call.intLength, call.realLength}; }

    TowerInput input_;
    std::vector<std::string> inletIds_, outletIds_;
};

}  // namespace devhost
