// Converts a design specification from the block's input to the column solver's tables.
//
// The solver reads a specification from one row of four tables: its stage, its components, its streams and its
// base, the reference of a ratio, recovery or difference. spec_kinds.cpp fills the rows, kind by kind, with the
// functions here.
#pragma once

#include <optional>
#include <vector>

#include "block/column_block.h"
#include "block/design_specs.h"
#include "host/cu.h"

namespace tower {

class DesignSpec {
  public:
    DesignSpec(const ColumnBlock& block, Int specification);

    const ColumnBlock& tower;
    const Int number;
    const DesignSpecType type;

    // The row in the solver's tables. Entry k of the streams and of the base has three words: a stage (or feed, or
    // component position), a phase, and a qualifier (or the position of a base component).
    struct Entry {
        Int &place, &phase, &extra;
    };
    Int& stage() const { return tower.iworkAt(CU_NTCM11[Ntcm11::SpecStage])[number]; }
    Int& componentCount() const { return components_(number, 1); }
    Int& component(Int k) const { return components_(number, k + 1); }
    Int& streamCount() const { return streams_(number, 1); }
    Entry stream(Int k) const { return entry(streams_, k); }
    Int& base() const { return base_(number, 1); }
    void setBaseKind(BaseKind kind) const { base_(number, 2) = static_cast<Int>(kind); }
    Int& baseComponentCount() const { return base_(number, 3); }
    Entry baseEntry(Int k) const { return entry(base_, k); }

    // The input for this specification.
    Int input(IntList list) const { return tower.ints(list)[number]; }
    BlockInput::Numbers numbers(IntList pairs) const { return tower.numbers(pairs, number); }
    /// Returns the global number of a stage that is given with its stripper, or nothing if the tower has no stage
    /// with this number. A stage beyond the end of its section isn't detected if another section follows.
    std::optional<Int> globalStage(IntList stages, IntList strippers) const;

    /// Ends the block's calculation with a message about this specification. Returns the error code.
    Int fault(Int message) const;

    /// The global stage and the phase of a material product. `product` returns nothing for any other stream.
    struct Product {
        Int stage, phase;
    };
    std::optional<Product> product(Int stream) const;
    /// Stores a product's stage and phase in an entry, adjusted for free-water draws, and its phase in `phases`.
    /// Returns 0, or the error code for a stream that isn't a product.
    Int referTo(Int stream, Int& stageEntry, Int& phaseEntry, IntList phases) const;

    /// Returns the listed components' positions in the column. A component that the column doesn't have causes a
    /// warning.
    std::vector<Int> positions(IntList pairs, Int warning) const;

  private:
    Entry entry(const Table<Int>& table, Int k) const {
        return {table(number, 3 * k + 1), table(number, 3 * k + 2), table(number, 3 * k + 3)};
    }
    Table<Int> components_, streams_, base_;
};

/// Validates the specification and fills its row. Returns 0 or the error code.
Int encodeSpec(const ColumnBlock& tower, Int specification);

/// Fills the row of a property specification (property_specs.cpp).
Int encodeProperty(const DesignSpec& spec);

}  // namespace tower
