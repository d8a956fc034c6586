// The words that describe the column for costing.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord MaxSegments{24};      // the most costing segments that one column section may have
constexpr IntWord SizingSections{818};  // sizing sections that describe the main column for costing
constexpr IntWord SizeDataEntries{819};
constexpr IntWord CostedCondenser{821};  // 1: costing treats the top stage as a condenser
constexpr IntWord CostedReboiler{822};   // 1: costing treats the bottom stage as a reboiler
constexpr IntWord SegmentValuesB{823};
constexpr IntWord SegmentValuesA{825};
constexpr IntWord SizingSectionKind{827};  // 827 to 830, kinds of up to four sizing sections
constexpr IntWord SizingSectionId{831};    // 831 to 834, their ids

// Lists of integers.
constexpr IntList SizeDataStage{820};
constexpr IntList SegmentValueB{824};
constexpr IntList SegmentValueA{826};
constexpr IntList StripperSizingSections{1165};  // 1165 to 1178: per stripper, the counterparts of 818 to 834
constexpr IntList StripperSizeData{1166};
constexpr IntList StripperCostedCondenser{1167};
constexpr IntList StripperCostedReboiler{1168};
constexpr IntList StripperSegmentValuesB{1169};
constexpr IntList StripperSegmentValuesA{1170};
constexpr IntList StripperSizingSectionKind{1171};  // 1171 to 1174
constexpr IntList StripperSizingSectionId{1175};    // 1175 to 1178

}  // namespace tower
