// The host's part of an equation-oriented run: it sends requests to a tower's block through the block entry, and
// reads the results in the work areas.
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

    /// Calls the block with these requests. Returns false if the block reports that it has no model.
    bool ask(std::initializer_list<tower::Request> requests);
    bool configure() { return ask({tower::Request::Configure}); }
    bool initialise() { return ask({tower::Request::Initialise}); }
    bool build() { return ask({tower::Request::Build}); }
    bool residuals() { return ask({tower::Request::Residuals}); }
    bool jacobian() { return ask({tower::Request::Jacobian}); }
    bool copyBack() { return ask({tower::Request::CopyBack}); }
    /// Calls the library's check outside a run. Returns 0 if it finds no input that the model doesn't support.
    Int checkInput();

    /// Returns the block status after the last request.
    Int status() const { return tower_.status(); }

    Int variables() const;
    Int equations() const;
    Int nonzeros() const;
    /// Returns the number of column groups, after a build.
    Int groups() const;
    /// Returns a text like "model: 2 variables, 1 equations, 2 nonzeros, 2 groups".
    std::string sizeLine() const;

    /// The residual of an equation, divided by the equation's largest term, |derivative| x max(|variable|, 1). NaN
    /// counts as infinite.
    struct Residual {
        Real scaled;
        Int equation;
    };
    /// Returns the residuals of all equations, the largest first. Requests residuals and Jacobian, and returns an
    /// empty list if one of them fails.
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
    /// Returns the number of the first variable or equation with this name, or 0.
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
