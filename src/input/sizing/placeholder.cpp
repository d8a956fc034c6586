// Stands in until this room has its steps; whoever writes them removes this file.
#include "input/check.h"

namespace tower {

[[gnu::weak]] void ZSARFL(InputCheck&) {}
[[gnu::weak]] void ZSARCK(InputCheck&) {}

}  // namespace tower
