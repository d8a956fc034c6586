// The kinds of design specifications: the input that each needs, and its row in the solver's tables.
#include "block/furnace.h"
#include "block/words/specifications.h"
#include "sequential/specifications/design_spec.h"
#include "sequential/specifications/spec_weight.h"

namespace tower {

namespace {

/// The meaning of an empty list of components.
enum class NoneListed { Everything, Fault };

// Combines the stage and stripper of the input into one stage number. An empty result becomes
// fault 14, and the solver's stage word is then left alone.
Int encodeStage(const DesignSpec& spec) {
    const auto stage = spec.globalStage(SpecStage, SpecStripper);
    if (!stage) return spec.fault(14);
    spec.stage() = *stage;
    return 0;
}

/// Encodes a heat stream, which is stored instead of a stage, as a negative number.
Int encodeHeatStream(const DesignSpec& spec) {
    if (!given(spec.input(SpecHeatStream))) return spec.fault(14);
    // The sign keeps the two meanings of the word apart: heat stream 3 is stored as -3, while
    // stage 3 is stored as 3.
    spec.stage() = -spec.input(SpecHeatStream);
    return 0;
}

// The caller decides what an empty list means and which warning positions may give. A list that
// yields no position at all is always a fault, so it can't be taken for an empty list.
Int encodeComponents(const DesignSpec& spec, NoneListed noneListed, Int warning) {
    if (spec.numbers(SpecComponents).count == 0) {
        if (noneListed == NoneListed::Fault) return spec.fault(15);
        // A missing count stands for all components, which a count of 0 would not express.
        spec.componentCount() = missingInt();
        return 0;
    }
    const auto positions = spec.positions(SpecComponents, warning);
    if (positions.empty()) return spec.fault(19);
    // The count is a reference to the solver's word, so it grows with the entries. Positions 4 and
    // 7 go to entries 1 and 2 and leave a count of 2.
    Int& count = spec.componentCount() = 0;
    for (const Int position : positions) spec.component(++count) = position;
    return 0;
}

/// Encodes the listed streams. Each must be a product.
Int encodeProducts(const DesignSpec& spec) {
    const auto listed = spec.numbers(SpecStreams);
    if (listed.count == 0) return spec.fault(16);
    // The count is stored before the streams are checked. After an error the record is therefore
    // only partly filled and must not be used.
    spec.streamCount() = listed.count;
    for (Int k = 1; k <= listed.count; ++k) {
        const auto entry = spec.stream(k);
        if (const Int error = spec.referTo(listed[k], entry.place, entry.phase, SpecPhase)) return error;
    }
    return 0;
}

/// Encodes the base: the listed feeds, or all feeds if none is listed.
Int encodeBaseFeeds(const DesignSpec& spec) {
    const auto listed = spec.numbers(SpecBaseStreams);
    // With 3 feeds and an empty list, the base becomes 3 and its places 1, 2 and 3. A listed
    // number outside the range of feeds ends in fault 18.
    spec.base() = listed.count == 0 ? materialFeedCount() : listed.count;
    for (Int k = 1; k <= spec.base(); ++k) {
        const Int feed = listed.count == 0 ? k : listed[k];
        if (feed < 1 || feed > materialFeedCount()) return spec.fault(18);
        spec.baseEntry(k).place = feed;
    }
    return 0;
}

// An empty list would give a base of 0 without a fault. The caller, encodeRatio, comes here only
// if at least one stream is listed.
Int encodeBaseProducts(const DesignSpec& spec) {
    const auto listed = spec.numbers(SpecBaseStreams);
    spec.base() = listed.count;
    for (Int k = 1; k <= listed.count; ++k) {
        const auto entry = spec.baseEntry(k);
        if (const Int error = spec.referTo(listed[k], entry.place, entry.phase, SpecBasePhase)) return error;
    }
    return 0;
}

/// Encodes the fraction of some components in a stage or product, relative to all of its components or to listed
/// ones.
Int encodeFraction(const DesignSpec& spec) {
    // A listed stream takes precedence over a stage, and only the first one is used. Its place
    // goes into the stage word and its phase into the specification's own phase word, not into a
    // stream entry.
    if (const auto streams = spec.numbers(SpecStreams); streams.count > 0) {
        Int& phase = spec.tower.ints(SpecPhase)[spec.number];
        if (const Int error = spec.referTo(streams[1], spec.stage(), phase, SpecPhase)) return error;
    } else if (const Int error = encodeStage(spec)) {
        return error;
    }
    if (const Int error = encodeComponents(spec, NoneListed::Fault, 11)) return error;

    // Without listed base components the fraction is relative to the whole mixture: with 4
    // components the base is 4 and its places are 1 to 4.
    if (spec.numbers(SpecBaseComponents).count == 0) {
        spec.base() = spec.tower.columnComponents;
        for (Int k = 1; k <= spec.base(); ++k) spec.baseEntry(k).place = k;
        return 0;
    }
    const auto positions = spec.positions(SpecBaseComponents, 12);
    if (positions.empty()) return spec.fault(19);
    Int& count = spec.base() = 0;
    for (const Int position : positions) spec.baseEntry(++count).place = position;
    return 0;
}

// A type without a basis is a duty. A given stage wins over streams and heat streams. A stream
// count of 0 then marks a stage, and a stage of 0 marks streams.
Int encodeDutyOrFlow(const DesignSpec& spec) {
    const bool duty = spec.type.basis == Basis::None;
    if (given(spec.input(SpecStage))) {
        if (const Int error = encodeStage(spec)) return error;
        spec.streamCount() = 0;
    } else if (duty) {
        // Returns at once because a heat stream has no components to select.
        return encodeHeatStream(spec);
    } else {
        spec.stage() = 0;
        if (const Int error = encodeProducts(spec)) return error;
    }
    return encodeComponents(spec, NoneListed::Everything, 25);
}

// The numerator of a flow ratio must be a stage; only a duty may use a heat stream instead.
Int encodeRatio(const DesignSpec& spec) {
    const bool duty = spec.type.basis == Basis::None;
    if (const Int error = duty && !given(spec.input(SpecStage)) ? encodeHeatStream(spec) : encodeStage(spec))
        return error;

    if (given(spec.input(SpecBaseStage))) {
        const auto stage = spec.globalStage(SpecBaseStage, SpecBaseStripper);
        if (!stage) return spec.fault(14);
        spec.base() = *stage;
        spec.setBaseKind(BaseKind::Stage);
    } else if (duty) {
        if (!given(spec.input(SpecBaseHeatStream))) return spec.fault(20);
        // The base kind isn't set here. As in the stage word, the negative sign marks a heat
        // stream.
        spec.base() = -spec.input(SpecBaseHeatStream);
    } else {
        const auto streams = spec.numbers(SpecBaseStreams);
        // Products are numbered after the feeds, and the first listed stream decides for the whole
        // list. With 3 feeds, the list 2, 5 is read as feeds and stops at 5 with fault 18. An
        // empty list means all feeds.
        const bool products = streams.count > 0 && streams[1] > materialFeedCount();
        if (const Int error = products ? encodeBaseProducts(spec) : encodeBaseFeeds(spec)) return error;
        spec.setBaseKind(products ? BaseKind::Products : BaseKind::Feeds);
    }
    if (duty) return 0;

    if (const Int error = encodeComponents(spec, NoneListed::Everything, 25)) return error;
    if (spec.numbers(SpecBaseComponents).count == 0) {
        spec.baseComponentCount() = missingInt();
        return 0;
    }
    const auto positions = spec.positions(SpecBaseComponents, 26);
    if (positions.empty()) return spec.fault(27);
    Int& count = spec.baseComponentCount() = 0;
    // The positions go into the extra field because the place field of the same entries may
    // already hold the base streams. The two lists have separate counts and may differ in length.
    for (const Int position : positions) spec.baseEntry(++count).extra = position;
    return 0;
}

/// Encodes the fraction of the feeds' components that products recover.
Int encodeRecovery(const DesignSpec& spec) {
    // Components must be listed here, since recovery has no default for them. The base may stay
    // empty and then covers all feeds.
    if (const Int error = encodeComponents(spec, NoneListed::Fault, 13)) return error;
    if (const Int error = encodeProducts(spec)) return error;
    return encodeBaseFeeds(spec);
}

/// Encodes the overflash: the liquid flow from the stage above the flash zone, relative to the feeds of the flash
/// zone.
Int encodeOverflash(const DesignSpec& spec) {
    const auto& tower = spec.tower;
    const bool furnace = furnaceGiven(tower);
    if (!furnace) {
        // The conversion serves only as a check; the stage is stored as entered.
        if (!spec.globalStage(SpecStage, SpecStripper)) return spec.fault(14);
        spec.stage() = spec.input(SpecStage);
    }
    spec.base() = materialFeedCount();
    for (Int feed = 1; feed <= materialFeedCount(); ++feed) {
        const Int stage = tower.ints(FeedStage)[feed];
        // With a furnace, the feeds that enter it count. Otherwise those on the stage just below
        // count: for stage 20, the feeds of stage 21.
        const bool counts =
            furnace ? tower.ints(FeedConvention)[feed] == FeedEntry::IntoFurnace : stage == spec.stage() + 1;
        // Each feed keeps the entry of its own number, and 0 marks one that doesn't count. The
        // base is thus the number of all feeds, not of those that count.
        spec.baseEntry(feed).place = counts ? feed : 0;
        if (!furnace || !counts) continue;
        // If the liquid bypasses the flash zone, the overflash is the flow of the bypass.
        const Int bypass = CU_CRUDE2[Crude2::BypassConnection];
        // A feed on stage 1 has no stage above it, so it's a fault unless a bypass supplies the
        // flow. A feed on stage 22 gives stage 21, while bypass connection 2 gives -2. If several
        // feeds enter the furnace, the last one decides.
        if (bypass == 0 && stage == 1) return spec.fault(14);
        spec.stage() = bypass == 0 ? stage - 1 : -bypass;
    }
    return 0;
}

/// Encodes a property of the oil in the last listed stream.
Int encodeAssay(const DesignSpec& spec) {
    const auto listed = spec.numbers(SpecStreams);
    if (listed.count == 0) return spec.fault(16);
    spec.streamCount() = listed.count;
    // Only the entry at the list's end is filled. With 3 listed streams that is entry 3, which the
    // stored count also points to; entries 1 and 2 aren't written.
    const auto entry = spec.stream(listed.count);
    entry.extra = spec.input(SpecQualifier);
    return spec.referTo(listed[listed.count], entry.place, entry.phase, SpecPhase);
}

// The first stream is encoded like an assay and the second goes into the base, again at the entry
// of its list's last stream. Both lists must have a stream.
Int encodeGap(const DesignSpec& spec) {
    if (const Int error = encodeAssay(spec)) return error;
    const auto listed = spec.numbers(SpecBaseStreams);
    if (listed.count == 0) return spec.fault(16);
    spec.base() = listed.count;
    const auto entry = spec.baseEntry(listed.count);
    return spec.referTo(listed[listed.count], entry.place, entry.phase, SpecBasePhase);
}

// Each encoder returns 0 or the error of its fault, which goes unchanged to the caller of
// encodeSpec.
Int encodeByKind(const DesignSpec& spec) {
    switch (spec.type.kind) {
        case SpecKind::Fraction:
            return encodeFraction(spec);
        case SpecKind::DutyOrFlow:
            return encodeDutyOrFlow(spec);
        case SpecKind::Ratio:
            return encodeRatio(spec);
        case SpecKind::Property:
            return encodeProperty(spec);
        case SpecKind::Recovery:
            return encodeRecovery(spec);
        case SpecKind::Temperature:
            return encodeStage(spec);
        case SpecKind::Overflash:
            return encodeOverflash(spec);
        case SpecKind::CurvePoint:
        case SpecKind::Assay:
            return encodeAssay(spec);
        case SpecKind::Gap:
            return encodeGap(spec);
    }
    return 0;
}

}  // namespace

Int encodeSpec(const ColumnBlock& tower, Int specification) {
    const DesignSpec spec(tower, specification);
    const Real target = tower.reals(SpecValue)[specification];
    Real& scale = tower.reals(SpecScale)[specification];
    // The default is written back through the reference. This must come before the weight, which
    // is computed from the scale.
    if (!given(scale)) scale = defaultSpecScale(spec.type.kind, spec.type.basis, target);
    if (spec.type.basis != Basis::None) tower.ints(SpecBasis)[specification] = spec.type.basis;

    // An empty result means that no weight can be used, and the specification stops with fault 17
    // before its stage, streams or components are encoded.
    const auto weight = specWeight(spec.type, target, scale, tower.reals(SpecWeight)[specification]);
    if (!weight) return spec.fault(17);
    tower.rworkAt(CU_NTCM11[Ntcm11::SpecWeight])[specification] = *weight;
    return encodeByKind(spec);
}

}  // namespace tower
