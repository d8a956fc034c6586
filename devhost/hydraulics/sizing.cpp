// Sizing and rating of trays and packing, only good enough for tests.
//
// One flooding curve (thermo/tray.h) gives the area at which a stage floods. A section's diameter and its approach
// to flood follow from that, its pressure drop from the sieve-tray formulas (trays) or the approach to flood
// (packing), and the rest from constant ratios. All types of trays are equal, so are all panels of a tray, and all
// packings.
#include "devhost/hydraulics/sizing.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "block/packings.h"
#include "block/words/targeting.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/hydraulics/usual.h"
#include "devhost/thermo/tray.h"
#include "host/hydraulics/szr.h"
#include "host/hydraulics/szr_report.h"

namespace devhost {
namespace {

using namespace tower;

constexpr Real downcomerShare = 0.1;    // of a tray's area
// A segment 0.156 D high has a chord of 0.726 D and covers 0.0996 of the circle, so this has to
// change together with downcomerShare.
constexpr Real downcomerWidth = 0.156;  // divided by the diameter, for a segment of that area
constexpr Real designVelocity = 0.15;   // m/s, in a downcomer
constexpr Real systemLimit = 0.17;      // m/s, the capacity factor that no tray exceeds
constexpr Real dropAtFlood = 1200;      // Pa/m of packing
constexpr Real packingHoldup = 0.05;    // of its volume

// Tests only whether there is a value, not its sign. Callers that divide by the result of a
// diameter check that separately.
Real orElse(Real value, Real otherwise) {
    return given(value) ? value : otherwise;
}

Real diameterOf(Real area) {
    return std::sqrt(4 / std::numbers::pi * area);
}

/// A section with the loads of its stages. Stages are numbered within the main column or stripper.
class Loaded {
  public:
    // Both factors default to 1, which changes nothing. Only references to the section and the
    // loads are kept, so both must outlive this object.
    Loaded(const SizedSection& part, const Loads& ofTower, RealList overdesign, RealList foaming)
        : section(part),
          all_(ofTower),
          peak_(orElse(part.real(overdesign), 1)),
          foaming_(orElse(part.real(foaming), 1)) {}

    const SizedSection& section;

    // Overdesign raises the flows but not the densities. It doesn't change the flow parameter
    // either, because liquid and vapour rise in proportion.
    TrayLoads<Real> loads(Int k) const {
        return {peak_ * at(all_.liquid, k), peak_ * at(all_.vapour, k), at(all_.liquidDensity, k),
                at(all_.vapourDensity, k)};
    }
    Real liquidVolume(Int k) const { return peak_ * at(all_.liquidVolume, k); }
    Real reducedVapour(Int k) const { return peak_ * at(all_.reduced, k); }
    /// Returns the net area at which the stage just floods.
    Real floodingArea(Int k, Real spacing) const {
        // The reduced vapour flow divided by the capacity is an area. A foaming factor of 0.8
        // lowers the capacity and so makes the area 1.25 times as large.
        return reducedVapour(k) /
               (foaming_ * floodingCapacity(at(all_.parameter, k), at(all_.tension, k), spacing));
    }

    // Writes only the entries from the section's start to its end, so sections can share a
    // profile.
    void fill(RealList profile, auto&& value) const {
        for (Int k = section.start(); k <= section.end(); ++k) section.profile(profile)[k] = value(k);
    }
    // Needs at least one stage, which sizeAndRate ensures. The first of equal stages wins. The
    // function is called repeatedly for the same stage, so it must have no side effects.
    Int worstStage(auto&& value) const {
        Int worst = section.start();
        for (Int k = worst + 1; k <= section.end(); ++k)
            if (value(k) > value(worst)) worst = k;
        return worst;
    }
    Real highest(auto&& value) const { return value(worstStage(value)); }
    Real sum(auto&& value) const {
        Real total = 0;
        for (Int k = section.start(); k <= section.end(); ++k) total += value(k);
        return total;
    }
    /// Stores the approach to flood, from which SZR_VFLOOD calculates the flows at which rated stages flood.
    void noteApproach(auto&& approach) const {
        // This list covers the whole tower, so the offset of the main column or stripper is added.
        // With an offset of 10, stage 3 has entry 13 here, but index 12 in the loads, which start
        // from 0.
        for (Int k = section.start(); k <= section.end(); ++k)
            section.block().reals(FloodingApproach)[section.offset() + k] = approach(k);
    }

  private:
    Real at(const Real* list, Int k) const { return list[section.offset() + k - 1]; }

    const Loads& all_;
    const Real peak_, foaming_;
};

// The limits keep later divisions by the passes valid and the panels within A to D, whatever the
// block holds.
Real passesOf(const SizedSection& trays, IntList word) {
    return static_cast<Real>(std::clamp<Int>(trays.integer(word), 1, 4));
}

void sizeTrays(const SizedSection& trays, const Loads& loads) {
    const Loaded on(trays, loads, TraySizingOverdesign, TraySizingFoaming);
    const Real spacing = orElse(trays.real(TraySizingSpacing), usual::spacing);
    const Real approach = orElse(trays.real(TraySizingApproach), usual::trayApproach);
    const Real least = orElse(trays.real(TraySizingLeastDiameter), usual::leastDiameter);
    const auto diameter = [&](Int k) {
        // The approach leaves a margin to flood, and the last division adds the downcomer that the
        // net area leaves out. A flooding area of 1.44 m2 with an approach of 0.8 needs 1.8 m2 net
        // and 2 m2 in all, so a diameter of 1.6 m.
        return std::max(diameterOf(on.floodingArea(k, spacing) / approach / (1 - downcomerShare)), least);
    };
    // Calculated back from the diameter, so that the areas also fit a stage that gets the least
    // diameter.
    const auto area = [&](Int k) { return TrayShape{diameter(k)}.area(); };
    on.fill(TraySizingStageDiameter, diameter);
    // The downcomers to and from the tray both reduce the active area: 2 m2 in all leave 1.6 m2.
    on.fill(TraySizingStageActiveArea, [&](Int k) { return (1 - 2 * downcomerShare) * area(k); });
    on.fill(TraySizingStageDowncomerArea, [&](Int k) { return downcomerShare * area(k); });

    // The stage that needs the largest diameter sets the one of the whole section.
    const Int widest = trays.integer(TraySizingWidestStage) = on.worstStage(diameter);
    const Real D = trays.real(TraySizingDiameter) = diameter(widest), passes = passesOf(trays, TraySizingPasses);
    // This result is a share of the tray's area, whereas the stage profile above holds areas.
    trays.real(TraySizingDowncomerArea) = downcomerShare;
    trays.real(TraySizingDowncomerVelocity) = on.liquidVolume(widest) / (downcomerShare * area(widest));
    // Two and four passes have a centre downcomer, three and four have off-centre ones. As factors
    // below, these flags set the sizes of absent downcomers to 0.
    const bool centre = passes == 2 || passes == 4, offCentre = passes >= 3;
    // With 2 m and two passes, the path is (1 - 0.312) / 2 * 2 = 0.688 m long, each side downcomer
    // 0.156 m wide and the centre one 0.2 m.
    const std::pair<RealList, Real> overDiameter[] = {
        {TraySizingPathLength, (1 - 2 * downcomerWidth) / passes},
        {TraySizingSideWidth, downcomerWidth / passes},
        {TraySizingSideWeir, 0.75},
        {TraySizingCentreWidth, centre * downcomerShare},
        {TraySizingCentreWeir, centre * 1.0},
        {TraySizingOffCentreWidth, offCentre * downcomerShare / 2},
        {TraySizingShortWeir, offCentre * 0.85},
        {TraySizingLongWeir, offCentre * 0.9},
        {TraySizingOffCentrePlace, offCentre * 0.25},
    };
    for (const auto& [result, share] : overDiameter) trays.real(result) = share * D;
}

void rateTrays(const SizedSection& trays, const Loads& loads) {
    const Loaded on(trays, loads, TrayRatingOverdesign, TrayRatingFoaming);
    const Real spacing = orElse(trays.real(TrayRatingSpacing), usual::spacing);
    TrayShape tray{trays.real(TrayRatingDiameter), passesOf(trays, TrayRatingPasses)};
    tray.weirHeight = orElse(trays.real(TrayRatingWeirHeight), tray.weirHeight);
    // Without a usable diameter, the section's results stay as they were, and its stages keep the
    // missing approach set by sizeAndRate.
    if (!given(tray.diameter) || tray.diameter <= 0) return;

    const auto approach = [&](Int k) {
        // The inverse of the rule in sizeTrays: with the same spacing and factors, a tray sized
        // for 0.8 is rated at 0.8, unless the least diameter applied.
        return on.floodingArea(k, spacing) / ((1 - downcomerShare) * tray.area());
    };
    const auto drop = [&](Int k) { return trayDrop(tray, on.loads(k), 1.0).total; };
    const auto velocity = [&](Int k) { return on.liquidVolume(k) / (downcomerShare * tray.area()); };
    const auto velocityShare = [&](Int k) { return velocity(k) / designVelocity; };
    const auto backup = [&](Int k) {
        // Expresses the pressure drop as a height of clear liquid before adding it: 700 Pa at 800
        // kg/m3 are 0.089 m.
        return trayDrop(tray, on.loads(k), 1.0).liquidHead + drop(k) / (9.80665 * on.loads(k).liquidDensity);
    };
    const auto backupShare = [&](Int k) { return backup(k) / spacing; };
    const auto weirLoading = [&](Int k) { return on.liquidVolume(k) / tray.weirLength(); };
    // Uses the whole tray area and neither spacing nor foaming, so it is independent of the
    // approach to flood. With 2 m2, a reduced flow of 0.255 gives 0.255 / 0.34 = 0.75.
    const auto limit = [&](Int k) { return on.reducedVapour(k) / (systemLimit * tray.area()); };

    for (Int panel = 0; panel < static_cast<Int>(tray.passes); ++panel) {
        on.fill(panelProfile(panel, PanelProfile::Approach), approach);
        on.fill(panelProfile(panel, PanelProfile::Drop), drop);
        on.fill(panelProfile(panel, PanelProfile::Velocity), velocity);
        on.fill(panelProfile(panel, PanelProfile::VelocityShare), velocityShare);
        on.fill(panelProfile(panel, PanelProfile::Backup), backup);
        on.fill(panelProfile(panel, PanelProfile::BackupShare), backupShare);
    }
    on.noteApproach(approach);

    // The panels are equal, so A counts as the worst one: its code is the stage's number.
    trays.integer(TrayRatingFloodPlace) = on.worstStage(approach);
    trays.integer(TrayRatingBackupPlace) = on.worstStage(backup);
    trays.integer(TrayRatingVelocityPlace) = on.worstStage(velocity);
    trays.integer(TrayRatingWeirPlace) = on.worstStage(weirLoading);
    // This stage number has its place among the real results, hence the conversion.
    trays.real(TrayRatingSystemLimitStage) = static_cast<Real>(on.worstStage(limit));
    trays.real(TrayRatingApproach) = on.highest(approach);
    trays.real(TrayRatingBackup) = on.highest(backup);
    trays.real(TrayRatingBackupShare) = on.highest(backupShare);
    trays.real(TrayRatingVelocity) = on.highest(velocity);
    trays.real(TrayRatingVelocityShare) = on.highest(velocityShare);
    trays.real(TrayRatingWeirLoading) = on.highest(weirLoading);
    trays.real(TrayRatingSystemLimit) = on.highest(limit);
    // The efficiency turns the drop over the calculated stages into that over the actual trays:
    // 7000 Pa at 0.7 become 10000 Pa. The stage profile isn't converted.
    trays.real(TrayRatingDrop) = on.sum(drop) / orElse(trays.real(TrayRatingEfficiency), 1);
    trays.real(TrayRatingWallDistance) = orElse(trays.real(TrayRatingOffCentreToWall), tray.diameter / 4);
}

/// Sizes or rates a packing. It floods like trays with the default spacing and without downcomers.
void calculatePacking(const PackingWords& words, const SizedSection& bed, const Loads& loads) {
    const Loaded on(bed, loads, words.overdesign, words.foaming);
    const auto floodingArea = [&](Int k) { return on.floodingArea(k, usual::spacing); };
    if (words.sized()) {
        const Real approach = orElse(bed.real(PackingSizingApproach), usual::packingApproach);
        // The diameter is stored before anything else, because the code below reads it from the
        // block for sized and rated beds alike.
        bed.real(words.diameter) = std::max(diameterOf(on.highest(floodingArea) / approach), usual::leastDiameter);
    }
    if (!given(bed.real(words.diameter)) || bed.real(words.diameter) <= 0) return;
    const Real area = TrayShape{bed.real(words.diameter)}.area(), stages = static_cast<Real>(bed.length());
    // A given height comes first, then the stages times the HETP: 10 stages of 0.5 m make 5 m.
    // Empty beds never get here, so the divisions by the stages below are valid.
    const Real height = orElse(bed.real(words.givenHeight), stages * orElse(bed.real(words.hetp), usual::spacing));

    const auto capacity = [&](Int k) { return floodingArea(k) / area; };
    // The drop rises with the square of the capacity. At 0.8 and 0.5 m per stage, it is 1200 *
    // 0.64 * 0.5 = 384 Pa.
    const auto drop = [&](Int k) { return dropAtFlood * capacity(k) * capacity(k) * height / stages; };
    // The same for each stage. The unused stage number is there because fill and highest pass one.
    const auto holdup = [&](Int) { return packingHoldup * area * height / stages; };
    const auto velocity = [&](Int k) { return on.liquidVolume(k) / area; };
    on.fill(words.stageCapacity, capacity);
    on.fill(words.stageDrop, drop);
    on.fill(words.stageHeight, [&](Int) { return height / stages; });
    on.fill(words.stageHoldup, holdup);
    on.fill(words.stageVelocity, velocity);
    // Sized beds leave the approach alone, so that it describes rated sections only.
    if (!words.sized()) on.noteApproach(capacity);

    bed.real(words.height) = height;
    bed.real(words.capacity) = on.highest(capacity);
    bed.real(words.capacityFactor) = on.highest([&](Int k) { return on.reducedVapour(k) / area; });
    bed.real(words.drop) = on.sum(drop);
    bed.real(words.holdup) = on.highest(holdup);
    bed.real(words.liquidVelocity) = on.highest(velocity);
    // Approximate values for metal rings of 50 mm.
    bed.real(words.factor) = 90;
    bed.real(words.surface) = 110;
    bed.real(words.voids) = 0.96;
    constexpr Real stichlmair[] = {33, 7, 1.4};
    for (Int k = 0; k < 3; ++k) bed.real(words.stichlmair, k) = stichlmair[k];
}

// Values already given stay, and the function is called only for the missing ones.
void fillMissing(Int passes, Real* values, auto&& value) {
    for (Int k = 0; k < passes; ++k)
        if (!given(values[k])) values[k] = value(k);
}

}  // namespace

Int sizeAndRate(const BlockInput& block, Int stages, const Loads& loads) {
    // Must come before the ratings, which fill in only their own stages. The others stay missing,
    // and SZR_VFLOOD then reports no flooding flows for them.
    block.reals(FloodingApproach).fill(stages, missingReal());
    const auto forEach = [&](const SectionList* lists, auto&& calculate) {
        for (const Kind kind : {OfMainColumn, OfStrippers})
            forEachSection(block, lists[kind], [&](const SizedSection& section) {
                // Skips empty sections, because worstStage and the height per stage need at least
                // one stage.
                if (section.withinColumn() && section.length() > 0) calculate(section, loads);
            });
    };
    // The same routine serves both kinds of packing; the words tell it where each finds its input
    // and results.
    for (const PackingWords& words : {sizedPacking, ratedPacking})
        forEach(words.lists, [&](const SizedSection& bed, const Loads& on) { calculatePacking(words, bed, on); });
    forEach(traysSized, sizeTrays);
    forEach(traysRated, rateTrays);
    // Set after the calculations, so a test that asks for an error still gets filled results. The
    // returned code is set independently.
    if (answers().sizingError != 0) SZR_TPERR[static_cast<SizingError>(answers().sizingError)] = -1;
    return answers().sizingCode;
}

}  // namespace devhost

using namespace devhost;

void SZR_SZRATP(const Int& a1, const Int& stages, const Int* a3, Real* a4, Real* liquid, Real* vapour,
                Real* liquidVolume, Real* a8, Real* liquidDensity, Real* vapourDensity, Real* a11, Real* a12,
                Real* tension, Real* parameter, Real* reduced, Real* a16, const Int& intLength, Int* INT,
                const Int& realLength, Real* REAL, Int* a21, const Int& a22, const Int* a23, Int& error,
                const Int& a25, Int* a26, Int* a27, Int* a28, Int* a29, Real* a30, Real* a31) {
    calls::show("SZR_SZRATP", a1, stages, a3, a4, liquid, vapour, liquidVolume, a8, liquidDensity, vapourDensity,
                a11, a12, tension, parameter, reduced, a16, intLength, INT, realLength, REAL, a21, a22, a23, error,
                a25, a26, a27, a28, a29, a30, a31);
    calls::record("SZR_SZRATP");
    // The block is used in place, so the results go straight into the caller's INT and REAL.
    error = sizeAndRate({INT, REAL, intLength, realLength}, stages,
                        {liquid, vapour, liquidVolume, liquidDensity, vapourDensity, tension, parameter, reduced});
}

void SZR_SZRER(const Int& section, Int* errorRecord) {
    calls::record("SZR_SZRER", section);
    // Starts with zeros, and all six words are copied, so a section without an error clears what
    // the caller had in its record. One section can have both marks.
    DataBlock<SizingRecord, Int, 6> record{};
    if (section == answers().sectionInError) record[SizingRecord::Error] = 1;
    if (section == answers().sectionOffItsDrop) record[SizingRecord::PressureDrop] = -1;
    std::ranges::copy(record.words, errorRecord);
}

/// Leaves the block's method and the data that it may show unchanged, unless a test changes them.
void SZR_PACKMETH(const Int& mode, const Int& type, const Int& vendor, Int& dropMethod, Int&, Int&, Int&,
                  Int& out1, Int& out2, Int& dataShown) {
    // Recorded before any change, so that a test sees the method that the caller passed.
    calls::record("SZR_PACKMETH", mode, type, vendor, dropMethod, dataShown);
    out1 = out2 = 0;
    if (answers().packingMethod == 0) return;
    dropMethod = answers().packingMethod;
    dataShown = 1;
}

/// Sets missing clearances to half an inch less than the weir height.
void SZR_DC_CLEARANCE_DEF(const Int& passes, Real* clearances, const Real* weirHeights) {
    fillMissing(passes, clearances, [&](Int k) { return weirHeights[k] - 0.0127; });
}

// The same rule as for the side width in sizeTrays: 2 m and two passes give 0.156 m.
void SZR_TOPDCWIDTH_DEF(const Int& passes, Real* topWidths, const Real& diameter) {
    fillMissing(passes, topWidths, [&](Int) { return downcomerWidth * diameter / static_cast<Real>(passes); });
}

// The top widths must be filled in first, because they are copied as they are. The downcomer is
// then as wide at the bottom as at the top.
void SZR_BOTTOMDCWIDTH_DEF(const Int& passes, Real* bottomWidths, const Real* topWidths) {
    fillMissing(passes, bottomWidths, [&](Int k) { return topWidths[k]; });
}
