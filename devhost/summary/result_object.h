// The blocks' result objects: single values by key. resetHost() empties them.
#pragma once

#include <map>
#include <string>

#include "host/types.h"

namespace devhost::summary {

struct ResultObjects {
    bool exist = true;                                  // false: no block has one
    std::map<Int, std::map<std::string, Real>> values;  // by block and key
    Int openHandles = 0;
};

HOST_SYMBOL ResultObjects& resultObjects();

}  // namespace devhost::summary
