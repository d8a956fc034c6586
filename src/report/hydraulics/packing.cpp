// The report on packed sections: first the sized sections, then the rated ones.
#include <optional>

#include "block/packings.h"
#include "host/hydraulics/szr_report.h"
#include "host/messages.h"
#include "report/hydraulics/lines.h"
#include "report/hydraulics/names.h"
#include "report/hydraulics/packing_methods.h"
#include "report/hydraulics/reports.h"

namespace tower {
namespace {

using namespace hydraulics;
using namespace PhysicalType;

// Prints a block for each packed section, once for sizing and once for rating; PackingWords tells
// which stored words to read for either. writeHalf passes its functions to writeReport, which
// calls `prepare` to build a PackedBed before it calls the body to print it. The constructor has
// the host settle the method and the display of vendor data, so nothing can be printed before it
// has run. A rated section may also cause a warning, issued after its block.
constexpr Int nearFlood = 8172;
// The values passed to issue() fill the fields in this order. The 80% in the text is fixed and
// must agree with warningShare.
constexpr Message texts[] = {
    {nearFlood, Information,
     "SZRAT MESSAGE: {F8.2}%   FLOOD IN COLUMN {A}, SECTION {I3}\n"
     "                 EXCEEDS 80%."},
};
constinit const Messages messages("PCKWRP", Messages::Level::Input, texts);

/// Returns the quotient; missing if one of the two is missing, or if the divisor is 0.
Real quotient(Real value, Real divisor) {
    return given(value) && given(divisor) && divisor != 0 ? value / divisor : missingReal();
}

// Refers to the section and the words without copying them, so it is usable only while that
// section's block is being written.
class PackedBed {
  public:
    PackedBed(const PackingWords& ofKind, const SizedSection& bed)
        : words(ofKind),
          section(bed),
          packing{bed.integer(words.type), bed.integer(words.vendor), bed.integer(words.size),
                  bed.integer(words.dropMethod), words.sized()} {
        // The host's library decides whether the vendor's data may be shown, and selects the method.
        Int dataShown = packing.hasPublishedData() ? 1 : section.block().integer(PackingData);
        Int method = section.integer(words.method), unused1 = 0, unused2 = 0;
        SZR_PACKMETH(words.mode, packing.type, packing.vendor, packing.dropMethod, method, packing.dropMethod,
                     method, unused1, unused2, dataShown);
        // The host's answer matters for a single vendor; for all others the data is never hidden
        // here.
        dataHidden = packing.vendor == Vendor::Sulzer && dataShown == 0;
    }

    void write() const {
        methods();
        designParameters();
        specifications();
        results();
        // The profile uses the first and last stage as indices into columns of the whole tower, so
        // a section that reaches outside it gets none.
        if (section.withinColumn()) profile();
    }

  private:
    void methods() const {
        const MethodNames names = packing.methodNames();
        nameLine("CAPACITY CALCULATION METHOD", names.capacity, 8);
        nameLine("PRESSURE DROP CALCULATION METHOD", names.pressureDrop, 8);
        nameLine("LIQUID HOLDUP CALCULATION METHOD", names.holdup, 8);
        // Both settings must agree: the block's must be exactly 1, and the section's anything but
        // 0.
        const bool updated =
            section.block().integer(PressureUpdate) == 1 && section.integer(section.list.pressureUpdate) != 0;
        nameLine("PRESSURE PROFILE UPDATED", updated ? "YES" : "NO", 4);
    }

    void designParameters() const {
        subHeading("DESIGN PARAMETERS", 30);
        ratioLine("OVERDESIGN FACTOR", real(words.overdesign));
        ratioLine("SYSTEM FOAMING FACTOR", real(words.foaming));
        // The diameter is an input only when rating. When sizing it is a result, and the approach
        // to maximum capacity is specified instead.
        if (words.sized())
            ratioLine("FRAC. APP. TO MAXIMUM CAPACITY", real(PackingSizingApproach));
        else
            lengthLine("COLUMN DIAMETER", real(words.diameter));
        valueLine("MAXIMUM CAPACITY FACTOR", Velocity, real(words.capacityLimit));
        if (!words.sized()) return;
        valueLine("DESIGN CAPACITY FACTOR", Velocity, real(PackingSizingDesignCapacity));
        valueLine("PRESSURE DROP FOR THE SECTION", PressureDrop, real(PackingSizingPressureDrop));
        valueLine("PRESSURE DROP PER UNIT HEIGHT", PressureDropPerHeight,
                  real(PackingSizingPressureDropPerHeight));
    }

    void specifications() const {
        // Counts the optional lines before anything is printed, so that the heading and its lines
        // stay together. The count includes a channel angle that channels() leaves out when data
        // is hidden, so the reservation is never too small for these lines.
        Int channelLines = 0;
        for (const RealList value : {words.channelAngle, words.equivalentDiameter, words.dropParameter})
            if (packing.describedByChannels() && given(real(value))) ++channelLines;
        needLines(packing.specificationLines() + channelLines);
        subHeading("PACKING SPECIFICATIONS", 30);
        nameLine("PACKING TYPE", PCKTYP(packing.type), 16);
        // A packing that is neither in the catalogue nor described by channels gets only its type
        // here.
        if (packing.inCatalogue())
            catalogueEntry();
        else if (packing.describedByChannels())
            channels();
        if (!dataHidden) characteristics();
        heights();
    }

    void catalogueEntry() const {
        nameLine("PACKING MATERIAL", PCKMAT(section.integer(words.material)), 8);
        nameLine("PACKING SIZE", PCKSIZ(packing.size), 8);
        nameLine("VENDOR", PCKVND(packing.vendor), 8);
        // The factor has two conditions: one vendor's packings never show it, and hidden data
        // suppresses it for the others.
        if (packing.vendor != Vendor::Raschig && !dataHidden)
            valueLine("PACKING FACTOR", PackingFactor, real(words.factor));
    }

    // Lines without a given value are left out instead of being printed as missing. Only the angle
    // depends on whether data is hidden.
    void channels() const {
        if (given(real(words.channelAngle)) && !dataHidden)
            ratioLine("CHANNEL ANGLE (DEGREE)", real(words.channelAngle));
        if (given(real(words.equivalentDiameter)))
            lengthLine("PACKING EQUIVALENT DIAMETER", real(words.equivalentDiameter));
        if (given(real(words.dropParameter))) ratioLine("FAIR PDROP CORRELATION PARAM", real(words.dropParameter));
    }

    // Must not be called when data is hidden; the caller checks this. The three constants are
    // stored one after another, at offsets 0 to 2.
    void characteristics() const {
        if (packing.vendor != Vendor::Montz) valueLine("PACKING SURFACE AREA", AreaPerVolume, real(words.surface));
        ratioLine("PACKING VOID FRACTION", real(words.voids));
        if (packing.vendor == Vendor::Raschig) return;
        ratioLine("FIRST STICHLMAIR CONSTANT", section.real(words.stichlmair, 0));
        ratioLine("SECOND STICHLMAIR CONSTANT", section.real(words.stichlmair, 1));
        ratioLine("THIRD STICHLMAIR CONSTANT", section.real(words.stichlmair, 2));
    }

    /// Prints both heights. If only one is given, the other is calculated from it.
    void heights() const {
        const Real hetp = real(words.hetp), height = real(words.givenHeight);
        const auto stages = static_cast<Real>(section.length());
        // With a height of 6 over 12 stages this gives 0.5. It is missing if the height is missing
        // too, or if there are no stages.
        lengthLine("HETP", given(hetp) ? hetp : quotient(height, stages));
        // The reverse: 12 stages of 0.5 give 6. If both values are given, both are printed as they
        // stand, even if they don't match; if neither is, the missing height is printed.
        lengthLine("PACKING HEIGHT", given(height) || !given(hetp) ? height : stages * hetp);
        if (!packing.madeOfSheets()) return;
        const Real sheet = real(words.sheetThickness);
        lengthLine("PACKING SHEET THICKNESS", given(sheet) ? sheet : packing.usualSheet());
    }

    void results() const {
        needLines(10);
        resultsHeading(words.sized() ? "***** SIZING RESULTS *****" : "***** RATING RESULTS *****", 26);
        lengthLine("COLUMN DIAMETER", real(words.diameter));
        ratioLine("MAXIMUM FRACTIONAL CAPACITY", real(words.capacity));
        valueLine("MAXIMUM CAPACITY FACTOR", Velocity, real(words.capacityFactor));
        valueLine("PRESSURE DROP FOR THE SECTION", PressureDrop, real(words.drop));
        // Divides by `height`, not by the `givenHeight` that heights() reads. If it is missing or
        // 0, the average is shown as missing.
        valueLine("AVERAGE PRESSURE DROP/HEIGHT", PressureDropPerHeight,
                  quotient(real(words.drop), real(words.height)));
        valueLine("MAXIMUM LIQUID HOLDUP/STAGE", Volume, real(words.holdup));
        valueLine("MAX LIQ SUPERFICIAL VELOCITY", Velocity, real(words.liquidVelocity));
    }

    void profile() const {
        // These stay in the units of the stored results. The gradient must be calculated from them
        // and not from the converted columns, because add() converts the quotient itself.
        const auto drops = section.profile(words.stageDrop), heights = section.profile(words.stageHeight);
        // Owns the columns and labels behind the pointers below, so it must exist until the host's
        // call returns. The slots 1 to 5 follow the order in which the columns are passed.
        ProfileColumns columns(section, 5);
        const Real* drop = columns.add(PressureDrop, 1, words.stageDrop);
        const Real* height = columns.add(Length, 2, words.stageHeight);
        const Real* gradient = columns.add(PressureDropPerHeight, 3,
                                           [&](Int stage) { return quotient(drops[stage], heights[stage]); });
        const Real* holdup = columns.add(Volume, 4, words.stageHoldup);
        const Real* velocity = columns.add(Velocity, 5, words.stageVelocity);
        // The capacity is passed as stored, without a units label. The last argument starts at the
        // section's first stage, unlike the columns, which start at stage 1 of the tower.
        CU_PCKPRF(1, section.length(), columns.allStages(), section.start(), section.end(),
                  section.profile(words.stageCapacity).data(), drop, height, gradient, holdup, velocity,
                  columns.labels(), packing.type, &heights[section.start()]);
    }

    Real real(RealList word) const { return section.real(word); }

    const PackingWords& words;
    const SizedSection& section;
    Packing packing;
    bool dataHidden;
};

void warn(const ColumnBlock& tower, const SizedSection& rated) {
    const Real capacity = rated.real(PackingRatingCapacity);
    // A capacity of 0.85 is reported as 85.00%. Exactly 0.8 gives no warning, and neither does a
    // missing value.
    if (given(capacity) && capacity > warningShare)
        messages.issue(nearFlood, {100 * capacity, columnName(tower, rated), rated.id()});
}

void writeHalf(const ColumnBlock& tower, const PackingWords& words) {
    // Empty until `prepare` fills it, and built anew for each section, since an object with
    // reference members can't be assigned.
    std::optional<PackedBed> bed;
    const auto writeSection = [&](const SizedSection& section) {
        // Relies on writeReport calling `prepare` for the same section first; otherwise `bed`
        // would be empty.
        bed->write();
        if (!words.sized()) warn(tower, section);
    };
    // The title reserves three lines more than a later section, 27 against 24 when sizing and 24
    // against 21 when rating, because it also covers the first block.
    writeReport(tower, {.lists = words.lists,
                        .title = words.sized() ? "***** PACKING SIZING CALCULATIONS ***** "
                                               : "***** PACKING RATING CALCULATIONS ***** ",
                        .packing = true,
                        .titleLines = [&](const SectionList&) { return words.sized() ? 27 : 24; },
                        .sectionLines = [&](const SizedSection&) { return words.sized() ? 24 : 21; },
                        .body = writeSection,
                        .prepare = [&](const SizedSection& section) { bed.emplace(words, section); }});
}

}  // namespace

void PCKWRP(const ColumnBlock& tower) {
    // Each half has its own title, so a tower with sized and rated sections gets two, and one
    // without either prints nothing.
    writeHalf(tower, sizedPacking);
    writeHalf(tower, ratedPacking);
}

}  // namespace tower
