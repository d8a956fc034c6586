// The heating and cooling curves in the input: for condenser, reboiler, pumparounds and the reboilers of
// strippers. The four input sentences have the same items, which the host defines.
#pragma once

#include <string_view>

#include "block/column_block.h"
#include "block/words/report.h"

namespace tower {

/// Exchangers, with the host's codes.
enum class Exchanger : Int { Condenser = 17, Reboiler = 18, Pumparound = 19, StripperReboiler = 20 };

struct CurveSentence {
    Exchanger exchanger;
    std::string_view keyword, shortKeyword;  // the input check allows only 12 characters
    IntWord curves;
    IntList first;       // the curves' numbers; the lists of the other items follow
    IntList owner = {};  // the pumparound or stripper
};
inline constexpr CurveSentence curveSentences[] = {
    {Exchanger::Condenser, "COND-HCURVE", "COND-HCURVE", CondenserCurves, CondenserCurve},
    {Exchanger::Reboiler, "REB-HCURVE", "REB-HCURVE", ReboilerCurves, ReboilerCurve},
    {Exchanger::Pumparound, "PA-HCURVE", "PA-HTR-HCURV", PumparoundCurves, PumparoundCurve, PumparoundCurveNumber},
    {Exchanger::StripperReboiler, "STR-REB-HCURVE", "STR-REB-HCUR", StripperCurves, StripperCurve,
     StripperCurveNumber},
};

/// One curve. An item's number, 1 to 19, is the distance of its word from the sentence's first word.
struct HeatCurve {
    const BlockInput& tower;
    const CurveSentence& sentence;
    Int entry;

    Int& number() const { return integer(0); }
    Int& owner() const { return tower.ints(sentence.owner)[entry]; }
    Int& integer(Int item) const { return tower.ints(list(item))[entry]; }
    /// Call this function only for items 3 and 8, which are reals.
    Real& real(Int item) const { return tower.reals(static_cast<RealList>(list(item)))[entry]; }

    /// Two items are lists. An empty list has no start; the host then gets the first word of the vector.
    enum : Int { RealValues = 5, IntValues = 6 };
    Int& count(Int item) const { return tower.ints(list(item))[2 * entry - 1]; }
    const Real* reals() const { return tower.realsAt(start(RealValues)).data(); }
    const Int* ints() const { return tower.intsAt(start(IntValues)).data(); }

  private:
    IntList list(Int item) const { return static_cast<IntList>(sentence.first + item); }
    Int start(Int item) const {
        return BlockInput::count(count(item)) > 0 ? tower.ints(list(item))[2 * entry] : 1;
    }
};

}  // namespace tower
