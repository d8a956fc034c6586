// Shows the engineer the progress of the in-block Newton solve, and lists its system if the input requests it.
#pragma once

#include <initializer_list>

#include "eo/newton/system.h"
#include "host/text/records.h"

namespace tower {

/// Prints the iterations of one homotopy step to the history file and the terminal, depending on the print level.
class NewtonProgress {
  public:
    /// Prints the heading.
    NewtonProgress(Int step, Int steps);
    /// Prints each iteration once. Must be called after every return of the solver.
    void note(const NewtonSystem& system, Int request);

  private:
    void print(Layout layout, std::initializer_list<Field> fields) const;

    const Int step_, steps_;
    Int printed_ = 0;
};

struct NewtonListing {
    bool variables = false, residuals = false, jacobian = false;
    /// The largest residuals: 0 not listed, 1 listed, 2 with their variables, 3 also with their derivatives.
    Int detail = 0;
    Int largest = 10;
};
/// Writes the selected listings of the system in its current state.
void NWTDIAG(const NewtonSystem& system, Int request, const NewtonListing& wanted);

/// Writes the listings that the block's input requests, after the solver's request has been handled.
void listAsAsked(const NewtonSystem& system, Int request);

}  // namespace tower
