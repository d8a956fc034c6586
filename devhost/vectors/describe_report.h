// From what a data sheet says of the report to the words and records that the library reads.
#pragma once

#include <vector>

#include "block/column_block.h"
#include "devhost/tower/description.h"

namespace devhost {

/// Label, profile entries, property sections and how key components are chosen; `numbers` is the first free word
/// for lists of numbers.
void describeReport(const TowerInput&, const tower::BlockInput& block, Int numbers);
/// The option record of the block's call.
std::vector<Int> reportOptions(const ReportSheet&);
/// Puts id and description into the block's record in the pool.
void labelRecord(Int block, const std::vector<Int>& id, const ReportSheet&);

}  // namespace devhost
