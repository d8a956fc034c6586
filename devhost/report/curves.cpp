/*
 * Calculates the heating and cooling curves that the library requests, prints each as a table and
 * keeps it. HTC_HCVINT takes the inlet from the stream, flashes the outlet at its temperature and
 * pressure, and then flashes at equal steps of pressure and enthalpy from the inlet on. The
 * finished curve goes to print() and into the list made, which curves() exposes and clearCurves()
 * empties.
 */
#include "devhost/report/curves.h"

#include <algorithm>

#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/strict.h"
#include "devhost/host/text.h"
#include "devhost/report/parts.h"
#include "devhost/report/report.h"
#include "devhost/thermo/flash.h"
#include "host/physical_types.h"
#include "host/report/heat_curves.h"
#include "host/streams/xst.h"

using namespace tower;

namespace devhost::report {
namespace {

std::vector<Curve> made;

void print(const Curve& curve, const Int* blockId) {
    using namespace PhysicalType;
    const auto shown = [](Int type, Real value) {
        return shortText(value * unit(type).factor + unit(type).offset);
    };
    const auto row = [](const std::string& a, const std::string& b, const std::string& c, const std::string& d) {
        return formatted("%14s%14s%14s%14s", a.c_str(), b.c_str(), c.c_str(), d.c_str());
    };
    std::string title = "    " + unpackTrimmed(&HDB_ERRTWO[ErrorWord::Keyword], 4) + ' ' +
                        std::to_string(curve.number) + " OF BLOCK " + unpackTrimmed(blockId, 2);
    if (given(curve.pumparound)) title += ", PUMPAROUND " + std::to_string(curve.pumparound);
    // Section 1 is not mentioned in the title; section 3 appears as STRIPPER 2.
    if (curve.section > 1) title += ", STRIPPER " + std::to_string(curve.section - 1);
    std::vector<std::string> group{"", title, row("DUTY", "TEMPERATURE", "PRESSURE", "VAPOR FRAC"),
                                   row(unit(Duty).label, unit(Temperature).label, unit(Pressure).label, "")};
    // Points hold the enthalpy of the whole stream. Without the inlet's share, the row of the
    // inlet shows a duty of 0 and the last step shows the full duty.
    for (const CurvePoint& point : curve.points)
        group.push_back(row(shown(Duty, point.enthalpy - curve.inlet.enthalpy), shown(Temperature, point.T),
                            shown(Pressure, point.P), formatted("%.4f", point.vapourFraction)));
    printGroup(group);
}

}  // namespace

// Elements of this list can move when another curve is added, so references to single curves
// should not be kept across requests.
const std::vector<Curve>& curves() {
    return made;
}

void clearCurves() {
    made.clear();
}

}  // namespace devhost::report

using namespace devhost;
using namespace devhost::report;

void HTC_HCVINT(const Int& number, const Int* blockId, const Int& item1, const Int& item2, const Real& item3,
                const Int& points, const Int& realCount, const Real* realList, const Int& intCount,
                const Int* intList, const Int& item7, const Real& item8, const Int& item16, const Int& item9,
                const Int& item10, const Int& item19, const Int& item14, const Int& item17, const Int& item18,
                const Int& item11, const Int& item12, const Int& item13, const Int& item15, Real* stream,
                const Int&, const Int&, const Int*, const Int*, const Int* propertyOptions, const Int& phaseCode,
                const Int& onePhase, const Int& iterationLimit, const Real& tolerance, const Int&, const Int&,
                const Real& outletT, const Real& outletP, const Real& outletVapour, const Real& duty,
                const Int& kind, Int& error, Int*, Real*, const Int&, Int*, Real*, const Int*, Int&, Int&,
                const Int& section, const Int& pumparound, const Int& numberAgain, const Int*, const Int&) {
    using enum StreamWord;
    calls::record("HTC_HCVINT", kind, number, HTC_PASTHC[CurrentCurve::OfPumparound],
                  HTC_PASTHC[CurrentCurve::OfStripper]);
    strict::require(strict::openBrackets() == 0, "a heating curve inside a property bracket");
    strict::require(number == numberAgain, "HTC_HCVINT: two numbers for one curve");
    const auto tail = [&](StreamWord word) { return streamWord(stream, word); };
    const std::vector<Real> flows(stream, stream + model().size());
    const Real total = tail(TotalFlow);
    // A phase code of 10 or more turns on free water, both for the outlet and for the points
    // between.
    const FreeWater water = phaseCode >= 10 ? FreeWater::Yes : FreeWater::No;
    // The inlet's enthalpy is stored per mass, hence the factor of molar mass; the flash gives it
    // per mole. Both become W for the whole stream, as the points need.
    Curve curve{
        static_cast<Exchanger>(kind),
        number,
        section,
        pumparound,
        phaseCode,
        flows,
        duty,
        {tail(Temperature), tail(Pressure), tail(StreamWord::VapourFraction),
         total * tail(MolarMass) * tail(Enthalpy)},
        {outletT, outletP, outletVapour, total * flashTP(model(), flows, outletT, outletP, water).enthalpy}};
    // Appends its arguments from left to right as Real. The order is part of the result: the
    // number of points has to be the fourth item, as curvePoints in the header says.
    const auto keep = [&](auto... values) { (curve.items.push_back(static_cast<Real>(values)), ...); };
    keep(item1, item2, item3, points, realCount);
    std::for_each_n(realList, BlockInput::count(realCount), keep);
    keep(intCount);
    std::for_each_n(intList, BlockInput::count(intCount), keep);
    keep(item7, item8, item16, item9, item10, item19, item14, item17, item18, item11, item12, item13, item15);
    // Only the pointer is kept, so it is valid only as long as the caller's options are.
    curve.propertyOptions = propertyOptions;
    curve.onePhase = onePhase;
    curve.iterationLimit = iterationLimit;
    curve.tolerance = tolerance;

    // A request for 11 points gives 10 steps, and a missing number gives 4 steps, thus 5 points.
    // The lower limit of 1 step prevents a division by 0 below when a single point is requested.
    const Int steps = given(points) ? std::max<Int>(points - 1, 1) : 4;
    error = 0;
    for (Int step = 0; step <= steps; ++step) {
        const Real way = static_cast<Real>(step) / static_cast<Real>(steps);
        const Real P = curve.inlet.P + way * (outletP - curve.inlet.P),
                   enthalpy = curve.inlet.enthalpy + way * duty;
        // A point whose flash fails is left out, so the table can have fewer rows than requested.
        // The error stays -1 even if later points converge, and the curve is still printed and
        // kept.
        const FlashResult flash = flashPH(model(), flows, P, enthalpy / total, water);
        if (flash.converged)
            curve.points.push_back({flash.T, P, flash.vapourFraction, enthalpy});
        else
            error = -1;
    }
    print(curve, blockId);
    made.push_back(curve);
}
