// A tower as the host keeps it between calls: the block's vectors, its streams, its work areas, and its calls to
// the library.
//
// description.h is the data sheet, ../vectors/layout.h has the lengths of all lists. Tests build a good tower and
// change single words with integer(), real(), ints() and reals() before they run it.
#pragma once

#include <string>
#include <vector>

#include "block/column_block.h"
#include "devhost/library.h"
#include "devhost/tower/description.h"

namespace devhost {

struct Sizes;

/// The arguments of the host's calls, by name.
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
    Int inlets = 0;
    std::vector<Int> inletList;  // material first, then heat
    Int outlets = 0;
    std::vector<Int> outletList;  // in the same order
    Int heatInlets = 0;
    Int heatOutlets = 0;
    std::vector<Int> reportWord20;
    std::vector<Int> options;
    Int resultsLength = 0;
    std::vector<Real> results;
};

/// Returns the vectors of a block, by the handle of its record.
HOST_SYMBOL tower::BlockInput vectorsOf(Int block);

enum class Flowsheet {
    New,      // restarts the host, which deletes all earlier towers and streams
    Running,  // adds the tower to the existing towers; it must have the same components
};

class HOST_SYMBOL Tower {
  public:
    /// Throws std::invalid_argument if the data sheet refers to an unknown stream or component. The first tower of
    /// a flowsheet is the block TOWER, further ones are TOWER2 and so on. They share the host's work areas.
    explicit Tower(const TowerInput&, Flowsheet = Flowsheet::New);
    Tower(const Tower&) = delete;
    Tower& operator=(const Tower&) = delete;

    const TowerInput& input() const { return input_; }

    Int& integer(tower::IntWord word) const { return block().integer(word); }
    Real& real(tower::RealWord word) const { return block().real(word); }
    tower::List<Int> ints(tower::IntList list) const { return block().ints(list); }
    tower::List<Real> reals(tower::RealList list) const { return block().reals(list); }

    /// Returns a copy of the words of INT, followed by those of REAL, to compare or restore them.
    std::vector<Int> words() const;
    void restore(const std::vector<Int>& words) const;

    /// Returns the block as the library's routines use it, with its numbers of stages and components, for tests of
    /// internal routines.
    tower::ColumnBlock view();

    /// Checks the input. Returns false if it has an error; warnings don't count. If `full` is false, this mainly
    /// completes the input.
    bool check(const Library&, bool full = true);
    /// Runs the block as a host does: reads its data sheet, checks it, then makes one calculation pass. Throws
    /// std::invalid_argument if the reader refuses the data sheet (input_reader.h). If the check finds an error,
    /// there is no calculation: the outlets are missing, and the status is a failure.
    void run(const Library&);
    /// Makes one calculation pass without the check.
    void calculate(const Library&);
    void report(const Library&);
    /// Writes only the heating curves of a calculated tower. A report also includes them.
    void heatingCurves(const Library&);

    /// Returns the block status after the last call: 0 converged, negative an error or a warning.
    Int status() const { return call.status[static_cast<std::size_t>(tower::StatusWord::Status) - 1]; }

    /// Returns a stream's reference. Throws std::out_of_range for an unknown id.
    Int stream(const std::string& id) const;
    /// Returns a stream's number among the inlets or outlets, from 1.
    Int inlet(const std::string& id) const;
    Int outlet(const std::string& id) const;

    BlockCall call;

  private:
    void makeCurrent() const;
    void makeStreams();
    void makeBlock(const Sizes&);
    void makeWorkAreas(const Sizes&);
    void fillOtherArguments(const Sizes&);
    tower::BlockInput block() const { return {call.ints, call.reals, call.intLength, call.realLength}; }

    TowerInput input_;
    std::vector<std::string> inletIds_, outletIds_;
};

}  // namespace devhost
