#include "entry/not_built.h"

namespace tower {

/// The block status tells how the column was solved; a report that isn't written doesn't change that.
void UDL14R(ColumnBlock&) {
    driverMessages.issue(34);
}

}  // namespace tower
