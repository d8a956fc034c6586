// A view of a tower's equation-oriented model, made for one request of the host or one in-block Newton solve.
//
// Variables, equations and nonzeros are numbered by section, the main column first. The connections between
// sections follow, then the design specifications. The configuration (eo/config/) is in INT; the host reads the
// vectors in its work arrays (block/model_arrays.h).
#pragma once

#include <string>

#include "block/design_specs.h"
#include "block/model_arrays.h"
#include "block/words/model.h"
#include "eo/section.h"

namespace tower {

/// A design specification, as the sequential set-up has prepared it, and its numbers in the whole model.
class ModelSpec {
  public:
    ModelSpec(const ColumnBlock& tower, Int number);

    Int number() const { return number_; }
    /// The code of its type; missing if the input has none.
    Int code() const;
    DesignSpecType type() const { return designSpecType(code()); }
    /// The code of its manipulated variable (block/vary_list.h); missing if it has none.
    Int varyCode() const;

    /// The number of its variables, and of its equations; 0 if the model doesn't contain the specification.
    Int& slots() const { return entry(configuration::SpecSlots, 1); }
    bool active() const { return slots() > 0; }
    /// The first of these variables and equations; -1 if there are none.
    Int& variable() const { return entry(configuration::SpecVariables, 1); }
    Int& equation() const { return entry(configuration::SpecEquations, 1); }
    /// Its manipulated variable; -1 if the model has none.
    Int& vary() const { return entry(configuration::SpecVariables, 2); }
    /// The variable of stream j's molar flow; T, P, H, MV and the composition follow it. A duty or an overflash is
    /// a single variable, stream(1). If the stage of a duty has a cooler and a heat stream, baseStream(1) is the
    /// heat stream's duty.
    Int& stream(Int j = 1) const { return entry(configuration::SpecStreamVariables, j); }
    Int& baseStream(Int j = 1) const { return entry(configuration::SpecBaseVariables, j); }

    /// Whether the specification is for the duty of a cooler. The cooler's variable is heat removed, the target is
    /// heat added.
    bool onCooler() const;

    /// The stage, counted through the whole tower. A negative number is a heat stream or, for an overflash, a
    /// connection.
    Int stage() const;
    /// Entry 0 is the count; more than the number of components means "all". The other entries are positions.
    Int component(Int j) const;
    /// List 1: the stages of the streams, with their count in entry 0; 2: their phases.
    Int streamList(Int list, Int j) const;
    /// List 1: the base's stages, inlets or components, with their count in entry 0; 2: phases, with the kind of a
    /// ratio's base in entry 0; 3: components, with their count in entry 0. If the base is a single stage, entry 0
    /// of list 1 is that stage instead (negative for a property).
    Int baseList(Int list, Int j) const;
    Int streams() const { return streamList(1, 0); }
    /// The base of a ratio, and its number of streams.
    BaseKind baseKind() const { return static_cast<BaseKind>(baseList(2, 0)); }
    Int ratioBases() const { return baseKind() == BaseKind::Stage ? 1 : baseList(1, 0); }
    /// Eight words that refer to a property set of the host.
    const Int* propertySet() const;
    const Int* basePropertySet() const { return propertySet() + 8; }

  private:
    Int& entry(IntList table, Int column) const { return tower_->ints(table)[number_ + count_ * (column - 1)]; }

    const ColumnBlock* tower_;
    Int number_;
    Int count_;
};

class Model {
  public:
    explicit Model(const ColumnBlock& block);

    const ColumnBlock& tower;
    /// The block's id, padded with blanks to eight characters.
    const std::string name;
    /// The engine's output units; listings go to the second.
    Int standardUnit = 0, errorUnit = 0;
    /// The count of errors in the library's and the host's routines.
    mutable Int error = 0;
    /// Whether the block solves the model itself, for thermal efficiencies, instead of the host.
    bool newtonSolve() const;

    // Sections.
    Int strippers() const { return main().strippers().count(); }
    ColumnSection main() const { return {tower, 0}; }
    /// The section with a number from 0 to strippers().
    ColumnSection section(Int number) const { return {tower, number}; }
    SizeRecord& size() const { return main().size(); }
    /// The counts of all sections before this one: the offset of the section's numbers in the model. The section
    /// after the last gives the offset of the connections.
    Counts offset(Int section) const;
    Counts connectionOffset() const { return offset(strippers() + 1); }
    Counts specificationOffset() const;
    /// The number of stages in the sections before this one.
    Int stageOffset(Int section) const;

    // Connections: size().connections pairs, in blocks of one stream each.
    List<ConnectionPair> pairs() const;
    List<ConnectionBlock> blocks() const;
    /// Stripper k has the blocks from firstBlock(k) to before firstBlock(k + 1). Set only if there are strippers.
    Int& firstBlock(Int stripper) const { return tower.ints(configuration::FirstConnectionBlocks)[stripper + 1]; }

    // Design specifications, in the model or not.
    Int specifications() const;
    Int& activeSpecifications() const { return tower.integer(configuration::ActiveSpecs); }
    ModelSpec specification(Int number) const { return {tower, number}; }

    /// The stages of the main column with a known or estimated duty, unsorted. The duties are set only in the
    /// Newton solve, positive when heating.
    Int& dutyCount() const { return main().word(configuration::DutyCounts); }
    List<Int> dutyStages() const { return tower.iwork(work::DutyStages); }
    List<Real> duties() const { return tower.rwork(work::Duties); }

    // The size reported to the host, and the capacity of the host's arrays.
    Counts total() const;
    Counts capacity() const;

    // Vectors. Each is as long as its capacity, so that a debug build stops at a write beyond it.
    List<Real> x() const { return byVariable(work::Variables); }
    List<Real> lowerBounds() const { return byVariable(work::LowerBounds); }
    List<Real> upperBounds() const { return byVariable(work::UpperBounds); }
    List<Real> stepLimits() const { return byVariable(work::StepLimits); }
    List<Real> unitScales() const { return byVariable(work::UnitScales); }
    List<Real> heldValues() const { return byVariable(work::HeldValues); }
    List<Int> fixed() const { return {tower.iwork(work::FixedFlags).data(), capacity().variables}; }
    List<Int> physicalTypes() const { return {tower.iwork(work::PhysicalTypes).data(), capacity().variables}; }
    List<Real> residuals() const { return afterFixedRows(work::Residuals, capacity().equations); }
    List<Int> rows() const { return {tower.iwork(work::NonzeroRows).data(), capacity().nonzeros}; }
    List<Int> columns() const { return {tower.iwork(work::NonzeroColumns).data(), capacity().nonzeros}; }
    List<Real> jacobian() const { return afterFixedRows(work::JacobianValues, capacity().nonzeros); }
    /// The eight words of a packed name.
    Real* variableName(Int variable) const { return packedName(work::VariableNames, variable); }
    Real* equationName(Int equation) const { return packedName(work::EquationNames, equation); }
    /// The scales of the Newton solve, one of each per variable. EquationFrame (entry/) owns them. Empty for the
    /// host's solve.
    List<Real> variableScales, equationScales;
    /// The number of rows that hold fixed variables in the Newton solve. They have one nonzero each and precede
    /// the model's rows.
    Int fixedRows = 0;

    // The column groups and the row starts, which stay in the pool after the build. entry/kept_model.h locates
    // them.
    Int& groupCount() const;
    List<Int> columnGroups() const;
    List<Int> rowStarts() const;

  private:
    List<Real> byVariable(RealWork array) const { return {tower.rwork(array).data(), capacity().variables}; }
    List<Real> afterFixedRows(RealWork array, Int room) const {
        return {tower.rwork(array).data() + fixedRows, room - fixedRows};
    }
    Real* packedName(RealWork names, Int number) const {
        return &tower.rwork(names)[work::nameWords * (number - 1) + 1];
    }
};

}  // namespace tower
