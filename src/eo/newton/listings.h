// What the engineer sees of the in-block Newton solve: its progress, and listings for when it won't converge.
#pragma once

#include <initializer_list>

#include "eo/newton/system.h"
#include "host/text/records.h"

namespace tower {

/// The iterations of one step of the homotopy, in the history file and on the terminal as the print level says.
class NewtonProgress {
  public:
    /// Prints the heading.
    NewtonProgress(Int step, Int steps);
    /// After every return of the solver; prints each iteration once.
    void note(const NewtonSystem& system, Int request);

  private:
    void print(Layout layout, std::initializer_list<Field> fields) const;

    const Int step_, steps_;
    Int printed_ = 0;
};

struct NewtonListing {
    bool variables = false, residuals = false, jacobian = false;
    /// Of the largest residuals: 0 none, 1 they, 2 with their variables, 3 with their derivatives too.
    Int detail = 0;
    Int largest = 10;
};
/// Writes the wanted listings of the system as it stands.
void NWTDIAG(const NewtonSystem& system, Int request, const NewtonListing& wanted);

/// The listings that the block's input asks for, once the request is answered.
void listAsAsked(const NewtonSystem& system, Int request);

}  // namespace tower
