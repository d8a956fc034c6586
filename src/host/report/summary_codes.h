// The codes of the items in the summary stream (HDB_SUMOUT); summary/writer.h has the grammar that is made of
// them.
#pragma once

#include "host/types.h"

namespace tower::summary {

enum Code : Int {
    Plain = 0,
    Opens = 1,   // a list; an item that isn't blank is its first member
    Closes = 2,  // the same at its end
    Alone = 3,   // a list of this one item
    TextValue = 5,
    Joined = 7,  // to the next item
    Units = 8,
    Label = 9,  // starts a group of qualifiers ...
    LabelEnd = 10,
    StageStart = 13,
    GroupName = 14,
    Gap = 16,  // ... and parts it
    Identifier = 18,
};

}  // namespace tower::summary
