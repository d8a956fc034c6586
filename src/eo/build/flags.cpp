#include "eo/build/flags.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "eo/config/efficiencies.h"

namespace tower {

SectionFlags::SectionFlags(const Model& built, const ColumnSection& described, const SectionIndex& index,
                           const ModelTexts& texts, bool speaks)
    : model(built), tower(built.tower), section(described), ix(index), speaks_(speaks) {
    const Int first = model.offset(section.number()).variables + 1;
    flags_ = texts.flags.from(first);
    flags_.fill(section.size().own.variables, Solved);
    if (!model.newtonSolve()) return;
    start_ = model.x().from(first);
    held_ = model.heldValues().from(first);
}

bool SectionFlags::fix(Int variable, Real value) const {
    if (variable == 0) return false;
    flags_[variable] = Fixed;
    if (model.newtonSolve()) held_[variable] = value;
    return true;
}

bool SectionFlags::fixAtStart(Int variable) const {
    return fix(variable, variable != 0 && model.newtonSolve() ? start_[variable] : missingReal());
}

void SectionFlags::release(Int variable) const {
    if (variable != 0) flags_[variable] = Solved;
}

void SectionFlags::defaultToStart(Int variable) const {
    if (variable != 0 && model.newtonSolve() && !given(held_[variable])) held_[variable] = start_[variable];
}

namespace {

/// The given pressures of a section's stages.
class GivenPressures {
  public:
    /// Section 0 is the main column. The strippers share one list of stages, and each may leave out entries.
    GivenPressures(const BlockInput& tower, Int section) {
        for (Int i = 1; i <= tower.count(section == 0 ? PressureEntries : StripperPressureEntries); ++i) {
            const Entry entry = section == 0 ? Entry{tower.ints(PressureStage)[i], tower.reals(GivenPressure)[i]}
                                             : Entry{tower.ints(StripperPressureStage)[i],
                                                     tower.stripperGrid(StripperGivenPressure)(section, i)};
            if (given(entry.pressure)) entries_.push_back(entry);
        }
    }

    bool any() const { return !entries_.empty(); }
    /// Returns the pressure on a stage, or missing. Of several entries for a stage, the last applies.
    Real on(Int stage) const {
        Real pressure = missingReal();
        for (const Entry& entry : entries_)
            if (entry.stage == stage) pressure = entry.pressure;
        return pressure;
    }
    Real topmost() const {
        return any() ? on(std::ranges::min(entries_, {}, &Entry::stage).stage) : missingReal();
    }

  private:
    struct Entry {
        Int stage;
        Real pressure;
    };
    std::vector<Entry> entries_;
};

Int pressurePoints(const SectionFlags& f) {
    return f.section.pressureStages().count();
}

void fixPressure(const SectionFlags& f, Int point, Real pressure) {
    f.fix(f.ix(IXPRES, point), pressure);
    f.defaultToStart(f.ix(IXPRES, point));
}

void fixPressuresFrom(const SectionFlags& f, Int firstPoint, const GivenPressures& pressures) {
    for (Int j = firstPoint; j <= pressurePoints(f); ++j)
        fixPressure(f, j, pressures.on(f.section.pressureStages()[j]));
}

void fixDropsAtStart(const SectionFlags& f) {
    for (Int j = 1; j < pressurePoints(f); ++j) f.fixAtStart(f.ix(IXDP, j));
}

/// Fixes the subcooling or, if a subcooled condenser has a given temperature, the temperature of the reflux. With
/// free water the whole stage has that temperature, and its vapour flow is solved, which gives 0.
void subcooling(const SectionFlags& f) {
    if (!f.tower.given(CondenserTemperature) || f.tower.integer(CondenserType) != Condenser::Subcooled) {
        f.fix(f.ix(IXRFL_SC), orZero(f.tower.real(DegreesSubcooled)));
        return;
    }
    f.fix(f.ix(IXRFL_T), f.tower.real(CondenserTemperature));
    if (f.section.waterDrawsFrom(1).first() != 1) return;
    f.fix(f.ix(IXRFL_SC), 0);
    f.release(f.ix(IXVAP_M, 1));
}

void mainPressures(const SectionFlags& f) {
    const GivenPressures pressures(f.tower, 0);
    fixPressure(f, 1, pressures.topmost());
    if (f.tower.count(PressureDropSegments) > 0 || f.tower.anyGiven(ColumnPressureDrop, StagePressureDrop))
        fixDropsAtStart(f);
    else
        fixPressuresFrom(f, 2, pressures);
    // A stripper without given pressures has the pressure of the stage that its vapour returns to.
    for (Int k = 1; k <= f.section.strippers().count(); ++k)
        if (!GivenPressures(f.tower, k).any()) f.fix(f.ix(IXFD_DP, f.section.strippers()[k].returnFeed), 0);
}

/// Returns a stripper's total pressure drop, from the given total or drop per stage; missing if neither is given.
Real givenDrop(const SectionFlags& f) {
    const Int k = f.section.number();
    if (f.tower.given(StripperPressureDrop, k)) return f.tower.reals(StripperPressureDrop)[k];
    if (!f.tower.given(StripperStagePressureDrop, k)) return missingReal();
    return static_cast<Real>(f.section.stages() - 1) * f.tower.reals(StripperStagePressureDrop)[k];
}

bool hasDropRanges(const BlockInput& tower, Int stripper) {
    for (Int e = 1; e <= tower.count(StripperPressureDropSegments); ++e)
        if (given(tower.stripperGrid(StripperPressureDropValue)(stripper, e))) return true;
    return false;
}

void stripperPressures(const SectionFlags& f) {
    const GivenPressures pressures(f.tower, f.section.number());
    const Real drop = givenDrop(f);
    if (given(drop) || hasDropRanges(f.tower, f.section.number())) {
        // The sequential run has calculated the drop of each interval from drops by stage or by range, also if the
        // pressure on the last stage is given too.
        fixDropsAtStart(f);
        if (given(drop) && pressurePoints(f) == 2 && !given(pressures.on(f.section.stages())))
            f.fix(f.ix(IXDP, 1), drop);
        if (pressures.any()) fixPressure(f, 1, pressures.on(1));
    } else if (pressures.any()) {
        fixPressuresFrom(f, 1, pressures);
    } else {
        for (Int j = 1; j < pressurePoints(f); ++j) f.fix(f.ix(IXDP, j), 0);
    }
}

void efficiencies(const SectionFlags& f) {
    for (const auto& [kind, array] : {std::pair{EfficiencyOf::Stage, IXEFF}, {EfficiencyOf::Component, IXCEFF}}) {
        Int n = 0;
        for (const EfficiencyEntry& entry : efficiencyEntries(f.section, kind).list)
            f.fix(f.ix(array, ++n), entry.value);
    }
    // The start values are the given efficiencies, which the in-block Newton solve may approach in steps.
    for (Int n = 1; n <= f.section.thermalEfficiencies(); ++n) f.fixAtStart(f.ix(IXTHEFF, n));
}

/// Fixes at most one pressure of a section with rated trays, and all drops except those that the rating
/// calculates.
void ratedSections(const SectionFlags& f) {
    if (f.section.ratedSections().count() < 1) return;
    const Int points = pressurePoints(f);
    constexpr Int keepBottomPressure = 2;
    const bool bottomPressureKept = f.tower.integer(PressureKept) == keepBottomPressure;
    for (Int j = 2; j <= points; ++j) f.release(f.ix(IXPRES, j));
    fixDropsAtStart(f);
    for (Int r = 1; r <= f.section.ratedSections().count(); ++r) {
        const RatedSectionRecord& rated = f.section.ratedSections()[r];
        f.fixAtStart(f.ix(IXTPA, r));
        if (rated.updatesPressure == 0) continue;
        for (Int j = 1; j < points; ++j) {
            const Int stage = f.section.pressureStages()[j];
            if (stage >= rated.first && stage <= rated.last) f.release(f.ix(IXDP, j));
        }
        if (bottomPressureKept && f.isFixed(f.ix(IXPRES, 1))) {
            f.release(f.ix(IXPRES, 1));
            f.fixAtStart(f.ix(IXPRES, points));
        }
    }
}

/// Fixes the feeds from outside and, until their connections free them, the streams from other sections.
void feeds(const SectionFlags& f) {
    for (Int i = 1; i <= f.section.feeds().count(); ++i) {
        const FeedRecord::Type type = f.section.feeds()[i].type;
        if (type == FeedRecord::PumparoundReturn || type == FeedRecord::FurnaceOutlet) continue;
        const StreamNumbers feed = f.ix.variables(Streams::Feed, i);
        for (Int variable : {feed.M, feed.T, feed.P, feed.H, feed.MV}) f.fixAtStart(variable);
        for (Int k = 0; k < f.section.components(); ++k) f.fixAtStart(feed.Z + k);
    }
}

/// Fixes the duty, the outlet temperature or the overflash at the given value: the start value may come from an
/// earlier run or from a failed column solver. An overflash given as a flow is fixed as its mole share at the
/// start, even if a share is given too.
void furnace(const SectionFlags& f) {
    const FurnaceRecord& furnace = f.section.furnace();
    if (furnace.type == Furnace::None) return;
    const bool heater = furnace.type == Furnace::Heater;
    if (!heater) f.fixAtStart(f.ix(IXFD_P, furnace.feed));
    const auto fixIfGiven = [&](RealWord word, VariableArray variable, Int item = 1) {
        if (f.tower.given(word)) f.fix(f.ix(variable, item), f.tower.real(word));
        return f.tower.given(word);
    };
    const bool overflashFlow = f.tower.anyGiven(OverflashMoleFlow, OverflashMassFlow, OverflashVolumeFlow);
    const bool fixed =
        fixIfGiven(FurnaceDuty, IXFRN_Q) ||
        fixIfGiven(FurnaceTemperature, heater ? IXVAP_T : IXFD_T, heater ? furnace.stage : furnace.feed) ||
        (!overflashFlow && (fixIfGiven(OverflashMoleShare, IXFOFL_M) || fixIfGiven(OverflashMassShare, IXFOFL_W) ||
                            fixIfGiven(OverflashVolumeShare, IXFOFL_SV)));
    if (!fixed) f.fixAtStart(f.ix(IXFOFL_M));
}

}  // namespace

void EQXSPEC(const Model& model, const ColumnSection& section, const SectionIndex& index,
             const GivenDuties& duties, Int bottomsAdjustment, const ModelTexts& texts, bool speaks) {
    const SectionFlags f(model, section, index, texts, speaks);
    // Products at the ends of a section are draws, so these flows are 0.
    f.fix(index(IXVAP_M, 1), 0);
    f.fix(index(IXLIQ_M, section.stages()), 0);
    if (section.isStripper()) {
        if (section.hasCondenser()) f.fix(index(IXRFL_SC), 0);
        stripperPressures(f);
    } else {
        if (section.hasCondenser()) subcooling(f);
        mainPressures(f);
    }
    f.defaultToStart(index(IXPRES, pressurePoints(f)));
    for (Int j = 1; j < pressurePoints(f); ++j) f.defaultToStart(index(IXDP, j));
    efficiencies(f);
    ratedSections(f);
    feeds(f);
    furnace(f);
    fixOperation(f, duties, bottomsAdjustment);
}

}  // namespace tower
