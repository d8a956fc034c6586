// The host's side of an equation-oriented run: it asks a tower's block for its model, request by request, through
// the block entry, and reads the answers in the work areas.
//
//     tower.run(library);                   // the sequential solution comes first
//     EquationRun model(tower, library);
//     model.initialise();                   // configures and builds as well
//     model.x()[model.variable("TOWER.TR_5_V_TEMP")] += 1;
//     model.residuals();
//
// Variables, equations and nonzeros count from 1.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "block/model_arrays.h"
#include "devhost/tower/tower.h"
#include "host/ku.h"

namespace devhost {

class HOST_SYMBOL EquationRun {
  public:
    EquationRun(Tower& of, const Library& library) : tower_(of), library_(library) {}

    /// One call of the block with these requests. False when it answers that it has no model.
    bool ask(std::initializer_list<tower::Request> requests);
    bool configure() { return ask({tower::Request::Configure}); }
    bool initialise() { return ask({tower::Request::Initialise}); }
    bool build() { return ask({tower::Request::Build}); }
    bool residuals() { return ask({tower::Request::Residuals}); }
    bool jacobian() { return ask({tower::Request::Jacobian}); }
    bool copyBack() { return ask({tower::Request::CopyBack}); }
    /// The library's check outside a run: 0 when the model can represent the tower.
    Int checkInput();

    /// The block status after the last request.
    Int status() const { return tower_.status(); }

    Int variables() const;
    Int equations() const;
    Int nonzeros() const;
    /// After a build.
    Int groups() const;
    /// "model: 2 variables, 1 equations, 2 nonzeros, 2 groups"
    std::string sizeLine() const;

    /// How far the variables are from solving a row: its residual over the largest term that a variable has in it,
    /// |derivative| x max(|variable|, 1). One that is no number counts as infinite.
    struct Residual {
        Real scaled;
        Int equation;
    };
    /// Of all rows, the largest first. Asks for residuals and Jacobian; empty when the block fails either.
    std::vector<Residual> scaledResiduals();

    tower::List<Real> x() const { return reals(tower::work::Variables, variables()); }
    tower::List<Real> lowerBounds() const { return reals(tower::work::LowerBounds, variables()); }
    tower::List<Real> upperBounds() const { return reals(tower::work::UpperBounds, variables()); }
    tower::List<Int> fixed() const { return ints(tower::work::FixedFlags, variables()); }
    tower::List<Int> physicalTypes() const { return ints(tower::work::PhysicalTypes, variables()); }
    tower::List<Real> r() const { return reals(tower::work::Residuals, equations()); }
    tower::List<Int> rows() const { return ints(tower::work::NonzeroRows, nonzeros()); }
    tower::List<Int> columns() const { return ints(tower::work::NonzeroColumns, nonzeros()); }
    tower::List<Real> values() const { return reals(tower::work::JacobianValues, nonzeros()); }

    std::string variableName(Int variable) const { return name(tower::work::VariableNames, variable); }
    std::string equationName(Int equation) const { return name(tower::work::EquationNames, equation); }
    /// The first of that name; 0 when there is none.
    Int variable(std::string_view name) const;
    Int equation(std::string_view name) const;

  private:
    tower::List<Real> reals(tower::RealWork array, Int length) const;
    tower::List<Int> ints(tower::IntWork array, Int length) const;
    std::string name(tower::RealWork names, Int number) const;

    Tower& tower_;
    const Library& library_;
};

}  // namespace devhost
