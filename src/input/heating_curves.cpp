// Passes the heating and cooling curves of condenser, reboiler, pumparounds and stripper reboilers to the host,
// which checks them.
#include "block/heat_curves.h"
#include "block/section_stages.h"
#include "host/input_check.h"
#include "host/pool.h"
#include "input/specification_checks.h"

namespace tower {
namespace {

/// The section of a curve, in the form that the host's check needs.
struct CurveSection {
    Int number;
    Int stages;
};

CurveSection sectionOf(const InputCheck& check, const HeatCurve& curve) {
    if (curve.sentence.exchanger == Exchanger::Pumparound) return {curve.owner(), HDB_INITV[InitialInt::Integer]};
    if (curve.sentence.exchanger != Exchanger::StripperReboiler) return {1, check.tower.integer(Stages)};
    // For a stripper that doesn't exist, the host gets the stages of the last section.
    const Int number = curve.owner() + 1;
    const Int known = number >= 1 && number <= check.sections ? number : check.sections;
    return {number, enteredStages(check.tower, known)};
}

void checkCurve(const InputCheck& check, const HeatCurve& curve) {
    const auto item = [&](Int which) { return curve.integer(which); };
    Real value = curve.real(3);
    Int count = curve.count(HeatCurve::RealValues);
    const auto name = packed<3>(curve.sentence.shortKeyword);
    CurveSection section = sectionOf(check, curve);
    Int items[] = {curve.number(), item(2), item(4), item(16), item(9), item(10), item(19)};
    Int two = 2, kind = static_cast<Int>(curve.sentence.exchanger);
    VCK_ZUHCRV(items[0], items[1], value, items[2], count, curve.reals(), items[3], items[4], items[5], items[6],
               two, kind, check.status(StatusWord::CurveOption), name.data(), HDB_INITV[InitialInt::Integer],
               section.number, section.stages);
}

}  // namespace

void checkHeatingCurves(const InputCheck& check) {
    for (const CurveSentence& sentence : curveSentences)
        for (Int entry = 1; entry <= check.tower.count(sentence.curves); ++entry)
            checkCurve(check, {check.tower, sentence, entry});
}

}  // namespace tower
