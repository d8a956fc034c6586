// The equation-oriented model of a tower as one request of the host sees it.
//
// Variables, equations and nonzeros are numbered section after section, the main column first. The equations that
// connect the sections follow, then the variables and equations of the design specifications. The configuration
// (eo/config/) lies in INT; the vectors lie in the host's work arrays (block/model_arrays.h), where the host reads
// them.
#pragma once

#include <string>

#include "block/design_specs.h"
#include "block/model_arrays.h"
#include "block/words/model.h"
#include "eo/section.h"

namespace tower {

/// A design specification: what the sequential set-up has made of its input, and its place in the model. Variable
/// and equation numbers are those of the whole model.
class ModelSpec {
  public:
    ModelSpec(const ColumnBlock& tower, Int number);

    Int number() const { return number_; }
    /// Missing when the input has none.
    Int code() const;
    DesignSpecType type() const { return designSpecType(code()); }
    /// Of the vary that serves it (block/vary_list.h); missing when there is none.
    Int varyCode() const;

    /// Its variables, and as many equations; 0 when the model doesn't carry it.
    Int& slots() const { return entry(configuration::SpecSlots, 1); }
    bool active() const { return slots() > 0; }
    /// The first of them; -1 when it isn't carried.
    Int& variable() const { return entry(configuration::SpecVariables, 1); }
    Int& equation() const { return entry(configuration::SpecEquations, 1); }
    /// The variable that it frees; -1 when there is none.
    Int& vary() const { return entry(configuration::SpecVariables, 2); }
    /// The molar flow of stream j, which T, P, H, MV and the composition follow. For a duty or an overflash,
    /// stream 1 is that variable.
    Int& stream(Int j = 1) const { return entry(configuration::SpecStreamVariables, j); }
    Int& baseStream(Int j = 1) const { return entry(configuration::SpecBaseVariables, j); }

    /// A duty specification whose variable is a cooler's: that is heat removed, while the target is heat added.
    bool onCooler() const;

    /// By its number in the whole tower.
    Int stage() const;
    /// Entry 0 is the count, above the number of components for "all"; the others are positions.
    Int component(Int j) const;
    /// Three lists, whose entry 0 is a count. Streams: 1 their stages, 2 their phases.
    Int streamList(Int list, Int j) const;
    /// Base: 1 stages, inlets or components; 2 phases, and the kind of a ratio's base in entry 0; 3 components.
    Int baseList(Int list, Int j) const;
    Int streams() const { return streamList(1, 0); }
    /// What a ratio is taken against, and how many streams that is.
    BaseKind baseKind() const { return static_cast<BaseKind>(baseList(2, 0)); }
    Int ratioBases() const { return baseKind() == BaseKind::Stage ? 1 : baseList(1, 0); }
    /// Eight words that lead to a property set of the host.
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
    /// The block's id, eight characters with their blanks.
    const std::string name;
    /// The engine's output units; listings go to the second.
    Int standardUnit = 0, errorUnit = 0;
    /// Not 0 after a failure. The host's routines set it, ours count in it.
    mutable Int error = 0;
    /// The block solves the model itself (thermal efficiencies), instead of the host.
    bool newtonSolve() const;

    // Sections.
    Int strippers() const { return main().strippers().count(); }
    ColumnSection main() const { return {tower, 0}; }
    /// 0 to strippers().
    ColumnSection section(Int number) const { return {tower, number}; }
    SizeRecord& size() const { return main().size(); }
    /// What the sections before this one hold: a number in the model is this plus the section's own number. One
    /// behind the last section answers what lies before the connections.
    Counts offset(Int section) const;
    Counts connectionOffset() const { return offset(strippers() + 1); }
    Counts specificationOffset() const;
    /// Stages of the sections before this one.
    Int stageOffset(Int section) const;

    // Connections: size().connections pairs, in blocks of one stream each.
    List<ConnectionPair> pairs() const;
    List<ConnectionBlock> blocks() const;
    /// The blocks of stripper k run from firstBlock(k) to before firstBlock(k + 1). Only with strippers.
    Int& firstBlock(Int stripper) const { return tower.ints(configuration::FirstConnectionBlocks)[stripper + 1]; }

    // Design specifications, carried or not.
    Int specifications() const;
    Int& activeSpecifications() const { return tower.integer(configuration::ActiveSpecs); }
    ModelSpec specification(Int number) const { return {tower, number}; }

    /// The stages of the main column whose duty is known or estimated, unsorted; the values are there only in the
    /// Newton solve, positive when heating.
    Int& dutyCount() const { return main().word(configuration::DutyCounts); }
    List<Int> dutyStages() const { return tower.iwork(work::DutyStages); }
    List<Real> duties() const { return tower.rwork(work::Duties); }

    // The size as the host is told it, and the room that it has made.
    Counts total() const;
    Counts capacity() const;

    // Vectors. Each ends at its capacity, so that a debug build stops at a write beyond it.
    List<Real> x() const { return byVariable(work::Variables); }
    List<Real> lowerBounds() const { return byVariable(work::LowerBounds); }
    List<Real> upperBounds() const { return byVariable(work::UpperBounds); }
    List<Real> stepLimits() const { return byVariable(work::StepLimits); }
    List<Real> unitScales() const { return byVariable(work::UnitScales); }
    List<Real> heldValues() const { return byVariable(work::HeldValues); }
    List<Int> fixed() const { return {tower.iwork(work::FixedFlags).data(), capacity().variables}; }
    List<Int> physicalTypes() const { return {tower.iwork(work::PhysicalTypes).data(), capacity().variables}; }
    List<Real> residuals() const { return behindFixedRows(work::Residuals, capacity().equations); }
    List<Int> rows() const { return {tower.iwork(work::NonzeroRows).data(), capacity().nonzeros}; }
    List<Int> columns() const { return {tower.iwork(work::NonzeroColumns).data(), capacity().nonzeros}; }
    List<Real> jacobian() const { return behindFixedRows(work::JacobianValues, capacity().nonzeros); }
    /// The eight words of a packed name.
    Real* variableName(Int variable) const { return packedName(work::VariableNames, variable); }
    Real* equationName(Int equation) const { return packedName(work::EquationNames, equation); }
    /// The scales of the Newton solve, one of each for every variable. The driver owns them; empty otherwise.
    List<Real> variableScales, equationScales;
    /// The Newton solve puts so many rows, of one nonzero each, in front of the model's own.
    Int rowsInFront = 0;

    // The two pool blocks that outlast the build; the driver has located them.
    Int& groupCount() const;
    List<Int> columnGroups() const;
    List<Int> rowStarts() const;

  private:
    List<Real> byVariable(RealWork array) const { return {tower.rwork(array).data(), capacity().variables}; }
    List<Real> behindFixedRows(RealWork array, Int room) const {
        return {tower.rwork(array).data() + rowsInFront, room - rowsInFront};
    }
    Real* packedName(RealWork names, Int number) const {
        return &tower.rwork(names)[work::nameWords * (number - 1) + 1];
    }
};

}  // namespace tower
