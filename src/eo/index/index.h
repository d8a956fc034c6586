// The index of one column section: the number of every variable and of every equation row.
//
//   const SectionIndex index(section);           // numbers the section; the numbers live as long as the object
//   index(IXVAP_T, stage)                        // a variable        index(IRVAP_T, stage)   its row
//   index(IXFRN_Q)                               // a variable that a section has once
//   index(IXLIQ_X, stage) + c - 1                // component c: a composition holds the number of component 1
//   index.variables(Streams::Feed, i).H          // a whole stream (streams.h); index.rows(...) likewise
//
// Numbers count from 1 within the section; 0 means that there is no such variable or row. A quantity without a
// separate variable has the number of the variable that it equals: the parts of an unflashed feed, the equilibrium
// phases without a thermal efficiency, a rated tray's streams. The arrays are in one block of the host's pool. The
// exported data blocks give the host their places, so only one index may exist at a time.
#pragma once

#include <array>

#include "eo/index/arrays.h"
#include "eo/index/streams.h"
#include "host/list.h"

namespace tower {

class ColumnSection;
struct LiquidSource;

/// How many items of each kind a section has: the lengths of its index arrays.
struct ItemCounts {
    Int stages = 0, feeds = 0, vapourDraws = 0, liquidDraws = 0, waterDraws = 0;
    Int pressures = 0, heaters = 0, coolers = 0;
    Int stageEfficiencies = 0, componentEfficiencies = 0, thermalEfficiencies = 0;
    Int ratedSections = 0, ratedTrays = 0;
};

class SectionIndex {
  public:
    explicit SectionIndex(const ColumnSection& section) { EQXNUMB(section); }
    SectionIndex(const SectionIndex&) = delete;
    SectionIndex& operator=(const SectionIndex&) = delete;

    Int operator()(VariableArray array, Int item = 1) const { return variables_[array][item]; }
    Int operator()(RowArray array, Int item = 1) const { return rows_[array][item]; }

    StreamNumbers variables(const StreamKind& kind, Int item = 1) const { return numbers(kind.variables, item); }
    StreamNumbers rows(const StreamKind& kind, Int item = 1) const { return numbers(kind.rows, item); }
    /// Returns the variables of the liquid that runs down from a stage. There must be such a liquid.
    StreamNumbers variables(const LiquidSource& liquid) const;

    /// Returns the number of items in an array, to check item numbers from the input.
    Int items(VariableArray array) const { return variables_[array].length(); }
    Int items(RowArray array) const { return rows_[array].length(); }
    const ItemCounts& counts() const { return counts_; }

    /// Returns the last assigned number.
    Int variableCount() const { return variableCount_; }
    Int rowCount() const { return rowCount_; }

  private:
    /// Numbers the section's variables and rows.
    void EQXNUMB(const ColumnSection& section);
    /// Allocates the index block in the pool and places the arrays in it.
    void EQXIDXALC(Int level, Int unit);

    /// The index block in the pool. It is freed even if the numbering fails.
    struct Block {
        Int start = 0;
        ~Block() { EQXIDXFRE(); }
        void EQXIDXFRE();
    };

    template <class Array>
    StreamNumbers numbers(const StreamQuantities<Array>& a, Int item) const {
        const auto of = [&](Array array) { return array == Array{} ? 0 : (*this)(array, item); };
        return {of(a.W), of(a.V),  of(a.SV), of(a.M),   of(a.T),  of(a.P),
                of(a.H), of(a.MV), of(a.Z),  of(a.SUM), of(a.FC), of(a.HN)};
    }

    ItemCounts counts_;
    Block block_;
    std::array<List<Int>, variableArrays + 1> variables_;
    std::array<List<Int>, rowArrays + 1> rows_;
    Int variableCount_ = 0;
    Int rowCount_ = 0;
};

}  // namespace tower
