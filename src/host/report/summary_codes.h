// The codes of the items in the summary stream (HDB_SUMOUT); summary/writer.h explains their grammar.
#pragma once

#include "host/types.h"

namespace tower::summary {

enum Code : Int {
    Plain = 0,
    Opens = 1,   // opens a list; an item that isn't blank is its first member
    Closes = 2,  // closes a list; an item that isn't blank is its last member
    Alone = 3,   // a list of this one item
    TextValue = 5,
    Joined = 7,  // joined to the next item
    Units = 8,
    Label = 9,  // starts a group of qualifiers
    LabelEnd = 10,
    StageStart = 13,
    GroupName = 14,
    Gap = 16,  // separates the parts of a group of qualifiers
    Identifier = 18,
};

}  // namespace tower::summary
