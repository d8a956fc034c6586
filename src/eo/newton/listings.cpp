#include "eo/newton/listings.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>
#include <vector>

#include "block/words/newton.h"
#include "host/hydraulics/szr.h"

namespace tower {
namespace {

std::string shownName(const Real* packedName) {
    return {reinterpret_cast<const char*>(packedName), 40};
}

/// Writes the listings. Rows are numbered as in the model. The rows of the fixed variables come before them, so
/// the last of these has the number 0.
class Lister {
  public:
    Lister(const NewtonSystem& system, Int request) : s(system), request_(request) {}

    template <class Body>
    void framed(const std::string& title, Body body) const {
        frame(title);
        body();
        frame("END OF " + title);
    }

    void variable(Int j) const {
        write(unit, "(I5,2X,A40,3X,4G16.8)",
              {j, shownName(model.variableName(j)), model.x()[j], model.variableScales[j], model.lowerBounds()[j],
               model.upperBounds()[j]});
    }

    void residual(Int i) const {
        const Real* name = i > s.fixedRows ? model.equationName(i - s.fixedRows) : model.variableName(s.column(i));
        write(unit, "(I5,2X,A40,3X,3G16.8)",
              {i - s.fixedRows, shownName(name), s.residuals[i], s.rowScale(i), scaled(i)});
    }

    void nonzero(Int k) const {
        write(unit, "(3I10,G16.8)", {s.row(k) - s.fixedRows, s.column(k), k, s.values[k]});
    }

    void largest(Int wanted, Int detail) const {
        const std::vector<Int> rows = largestRows(std::min({wanted, Int{100}, s.size}));
        // The misspelling is intended: the text is fixed.
        write(unit, "(/1X,'TOP (',I5,') GREATEST FUCTIONS:'/)", {rows.size()});
        for (const Int i : rows) {
            if (detail >= 2) write(unit, "(/1X,'EQUATION:',I10/)", {i - s.fixedRows});
            residual(i);
            if (detail >= 2) ofRow(i, "RELEVANT UNKNOWN VARIABLES:", [&](Int k) { variable(s.column(k)); });
            if (detail >= 3) ofRow(i, "RELEVANT JACOBIAN ELEMENTS:", [&](Int k) { nonzero(k); });
        }
    }

  private:
    Real scaled(Int i) const { return s.residuals[i] / s.rowScale(i); }

    void frame(std::string title) const {
        title.resize(20, ' ');
        write(unit, "(/1X,A,'( ITOL =',I4,',        ISOLVE =',I2,')'/)", {title, s.iteration, request_});
    }

    template <class Line>
    void ofRow(Int i, std::string_view heading, Line line) const {
        write(unit, "(/1X,A/)", {heading});
        for (Int k = 1; k <= s.nonzeros; ++k)
            if (s.row(k) == i) line(k);
    }

    /// Returns the rows with the largest scaled residuals. A residual that isn't a number counts as the largest.
    std::vector<Int> largestRows(Int count) const {
        std::vector<Real> sizes;
        std::vector<Int> rows;
        for (Int i = 1; i <= s.size && count > 0; ++i) {
            const Real size = std::isnan(scaled(i)) ? HUGE_VAL : std::abs(scaled(i));
            if (std::ssize(rows) < count) {
                sizes.push_back(size);
                rows.push_back(i);
            } else if (const auto smallest = std::ranges::min_element(sizes); size > *smallest) {
                *smallest = size;
                rows.begin()[smallest - sizes.begin()] = i;
            }
        }
        HDB_RSORT(-1, std::ssize(rows), sizes.data(), rows.data());
        return rows;
    }

    const NewtonSystem& s;
    const Model& model = s.model;
    const Int request_;
    const Int unit = HDB_GLOBAL[Global::HistoryUnit];
};

}  // namespace

NewtonProgress::NewtonProgress(Int step, Int steps) : step_(step), steps_(steps) {
    print("(/6X,'Newton iterations:'/T9,A,'Iter           Err/Tol')", {steps > 1 ? "Homotopy step     " : ""});
}

void NewtonProgress::note(const NewtonSystem& system, Int request) {
    const bool converged = request == SolverRequest::Converged;
    if (system.iteration > printed_ || (system.iteration == 0 && converged)) {
        printed_ = system.iteration;
        const Real error = system.error / system.tolerance;
        if (steps_ > 1)
            print("(T9,I5,T27,I5,T42,G13.5)", {step_, printed_, error});
        else
            print("(T9,I5,T24,G13.5)", {printed_, error});
    }
    if (converged && step_ == steps_ && !system.stale()) print("(/6X,'Newton iterations converged.'/)", {});
}

void NewtonProgress::print(Layout layout, std::initializer_list<Field> fields) const {
    const Int level = SZR_NTCOL4[SizingPrint::NewtonLevel];
    if (level < 4) return;
    write(HDB_GLOBAL[Global::HistoryUnit], layout, fields);
    if (level < 5 && HDB_GLOBAL[Global::TerminalFollowsHistory] != 1) return;
    std::vector<std::string> lines = records(layout, fields);
    char* buffer = HDB_MAXWRT;
    for (std::string& line : lines) {
        line.resize(terminalLineLength, ' ');
        buffer = std::ranges::copy(line, buffer).out;
    }
    HDB_WRTTRM(std::ssize(lines));
}

void NWTDIAG(const NewtonSystem& system, Int request, const NewtonListing& wanted) {
    const Lister list(system, request);
    const auto all = [&](const char* title, Int count, void (Lister::*line)(Int) const) {
        list.framed(title, [&] {
            for (Int n = 1; n <= count; ++n) (list.*line)(n);
        });
    };
    if (wanted.variables) all("X VECTOR", system.size, &Lister::variable);
    if (wanted.residuals) all("RESIDUE", system.size, &Lister::residual);
    if (wanted.detail > 0) list.framed("TOP RESIDUES", [&] { list.largest(wanted.largest, wanted.detail); });
    if (wanted.jacobian) all("JACOBIAN", system.nonzeros, &Lister::nonzero);
}

void listAsAsked(const NewtonSystem& system, Int request) {
    const BlockInput& tower = system.model.tower;
    if (!tower.given(NewtonListings) || request < SolverRequest::Residuals) return;
    if (tower.given(NewtonListedUpTo) && tower.integer(NewtonListedUpTo) >= system.iteration) {
        NWTDIAG(system, request, {.residuals = true});
        NWTDIAG(system, request, {.variables = true});
    }
    const Int detail = tower.count(NewtonLargestDetail);
    NWTDIAG(system, request, {.detail = request < SolverRequest::Jacobian ? std::min<Int>(detail, 2) : detail});
}

}  // namespace tower
