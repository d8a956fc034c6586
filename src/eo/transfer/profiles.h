// Both forms of a column section's solution: the stage profiles of the sequential run, and the model's variables.
#pragma once

#include "eo/index/index.h"
#include "eo/model.h"

namespace tower::transfer {

/// Mole fractions of consecutive stages, stage by stage.
class Compositions {
  public:
    Compositions(List<Real> words, Int components) : words_(words), components_(components) {}
    List<Real> operator[](Int stage) const { return {&words_[(stage - 1) * components_ + 1], components_}; }

  private:
    List<Real> words_;
    Int components_;
};

/// Stages are counted from the section's first stage; the main column's profiles continue into the strippers and
/// the furnace stage. Flows include the side draws. The equilibrium stream is the vapour or liquid of a stage with
/// a thermal efficiency, before the part that bypassed the equilibrium is mixed in.
struct Profiles {
    Profiles(const Model& model, Int section);

    List<Real> vapour, liquid, equilibrium;
    List<Real> vapourTemperature, liquidTemperature, pressure;
    /// Work arrays, which loadCompositions fills.
    Compositions x, y, equilibriumFractions;
};

/// The block stores compositions by component, the transfer needs them by stage. Liquid and vapour compositions of
/// the last completed run are also stored by the host's component numbers.
enum class CompositionsOf { ThisCall, LastRun };
void loadCompositions(const ColumnBlock& tower, CompositionsOf source);
void storeCompositions(const ColumnBlock& tower);

/// Returns the connection for the n-th liquid stream from the main column to a stripper; 0 if there is none.
Int stripperDrawConnection(const ColumnBlock& tower, Int stripper, Int n);

/// Returns the aeration of a rated section in the input; null if the input has none.
Real* aerationOf(const ColumnSection& section, const RatedSectionRecord& rated);

/// A section's slice of the variable vector, by number or by the names of its index.
class Variables {
  public:
    Variables(const Model& model, const ColumnSection& section)
        : index(section),
          before(model.offset(section.number()).variables),
          all(model.x().from(before + 1).data(), section.size().own.variables),
          components_(section.components()) {}

    const SectionIndex index;
    const Int before;  // variables of the earlier sections
    const List<Real> all;

    Real& operator[](Int number) const { return all[number]; }
    Real& operator()(VariableArray array, Int item = 1) const { return all[index(array, item)]; }
    /// Returns the values of all components, from this number on.
    List<Real> run(Int first) const { return {&all[first], components_}; }
    List<Real> run(VariableArray array, Int item = 1) const { return run(index(array, item)); }

  private:
    Int components_;
};

}  // namespace tower::transfer
