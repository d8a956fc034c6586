// Heating and cooling curves are asked for at condenser, reboiler, pumparound heaters and stripper reboilers.
#include "block/words/report.h"
#include "host/input_check.h"
#include "host/pool.h"
#include "input/sections/specification_checks.h"

namespace tower {
namespace {

/// The four sentences have the same items, at these distances from their first word.
enum CurveItem : Int {
    FirstItem = 0,
    Item2 = 2,
    Value3 = 3,  // a real
    Item4 = 4,
    Values = 5,  // count and start of a list of reals
    Item8 = 9,
    Item9 = 10,
    Item7 = 16,
    Item10 = 19,
};

/// The section that a curve belongs to, as the host is told it.
struct CurveSection {
    Int number;
    Int stages;
};

CurveSection mainColumn(const InputCheck& check, Int) {
    return {1, check.tower.integer(Stages)};
}

CurveSection pumparound(const InputCheck& check, Int curve) {
    return {check.tower.ints(PumparoundCurveNumber)[curve], HDB_INITV[InitialInt::Integer]};
}

/// A stripper that the tower doesn't have is described by the last section.
CurveSection stripper(const InputCheck& check, Int curve) {
    const Int number = check.tower.ints(StripperCurveNumber)[curve] + 1;
    const Int known = number >= 1 && number <= check.sections ? number : check.sections;
    return {number, check.tower.ints(SectionStages)[known]};
}

struct CurveSentence {
    std::string_view name;
    Int kind;
    IntWord curves;
    IntList first;
    CurveSection (*section)(const InputCheck&, Int curve);
};
constexpr CurveSentence sentences[] = {
    {"COND-HCURVE", 17, CondenserCurves, CondenserCurve, mainColumn},
    {"REB-HCURVE", 18, ReboilerCurves, ReboilerCurve, mainColumn},
    {"PA-HTR-HCURV", 19, PumparoundCurves, PumparoundCurve, pumparound},
    {"STR-REB-HCUR", 20, StripperCurves, StripperCurve, stripper},
};

void checkCurve(const InputCheck& check, const CurveSentence& sentence, Int curve) {
    const BlockInput& tower = check.tower;
    const auto list = [&](CurveItem item) { return static_cast<IntList>(sentence.first + Int{item}); };
    const auto item = [&](CurveItem which) { return tower.ints(list(which))[curve]; };
    Real value = tower.reals(static_cast<RealList>(sentence.first + Int{Value3}))[curve];
    Int count = tower.ints(list(Values))[2 * curve - 1];
    const Int start = tower.ints(list(Values))[2 * curve];
    const Real* values = BlockInput::count(count) > 0 ? tower.realsAt(start).data() : tower.REAL().data();
    const auto name = packed<3>(sentence.name);
    CurveSection section = sentence.section(check, curve);
    Int items[] = {item(FirstItem), item(Item2), item(Item4), item(Item7), item(Item8), item(Item9), item(Item10)};
    Int two = 2, kind = sentence.kind;
    VCK_ZUHCRV(items[0], items[1], value, items[2], count, values, items[3], items[4], items[5], items[6], two,
               kind, check.status(StatusWord::CurveOption), name.data(), HDB_INITV[InitialInt::Integer],
               section.number, section.stages);
}

}  // namespace

void checkHeatingCurves(const InputCheck& check) {
    for (const CurveSentence& sentence : sentences)
        for (Int curve = 1; curve <= check.tower.count(sentence.curves); ++curve)
            checkCurve(check, sentence, curve);
}

}  // namespace tower
