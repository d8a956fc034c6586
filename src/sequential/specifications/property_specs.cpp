// Design specifications on a property of a stream or stage, or on the difference or ratio of two properties.
#include "block/products.h"
#include "block/words/specifications.h"
#include "host/pool.h"
#include "host/streams/property_set.h"
#include "sequential/specifications/design_spec.h"

namespace tower {

namespace {

/// The solver's record of a property set. The record of a specification's second set follows.
enum RecordWord : Int {
    SetId = 1,
    Below200 = 2,  // 1, except for property codes from 200 to 299; then From200 is 1
    From200 = 3,
    PhaseOption = 6,
    PhaseDigit = 7,
    Comparison = 8,
    RecordWords = 8,
};

/// The phase of a property set: the second digit of its property codes.
enum PhaseDigits : Int { OfVapour = 1, OfLiquid = 2, OfLiquid2 = 3, OfSolid = 4, OfTotal = 5, OfFirstLiquid = 6 };

Int describeSet(const DesignSpec& spec, Int id, List<Int> record) {
    const Int set = HDB_LOCATI(id);
    if (poolInt(set + PropertySetWord::Values) != 1) return spec.fault(21);
    const Int code = propertySetInts(set, PropertySetWord::Kinds)[1];
    const bool from200 = code / 100 == 2;
    const Int phase = code % 100 / 10;
    record[SetId] = id;
    record[Below200] = !from200;
    record[From200] = from200;
    if (phase == OfLiquid2 || phase == OfSolid) return spec.fault(21);
    record[PhaseOption] = phase == OfTotal ? 2 : 0;
    record[PhaseDigit] = phase;
    return 0;
}

bool fits(Int digit, Int phase) {
    switch (digit) {
        case OfTotal:
            return true;
        case OfVapour:
            return phase == Phase::Vapour;
        case OfLiquid:
            return phase == Phase::Liquid;
        case OfFirstLiquid:
            return isTrue(CU_NTCM13[Ntcm13::StageFreeWater]) &&
                   (phase == Phase::Liquid || phase == Phase::FirstLiquid);
        default:
            return false;
    }
}

enum class Side { Specified, Base };

/// Enters the listed products, whose phases must fit the property set.
Int ofProducts(const DesignSpec& spec, Side side, Int digit) {
    const bool base = side == Side::Base;
    const auto listed = spec.numbers(base ? SpecBaseStreams : SpecStreams);
    for (Int k = 1; k <= listed.count; ++k) {
        if (const auto product = spec.product(listed[k]); product && !fits(digit, product->phase))
            return spec.fault(22);
        const auto entry = base ? spec.baseEntry(k) : spec.stream(k);
        if (const Int error = spec.referTo(listed[k], entry.place, entry.phase, base ? SpecBasePhase : SpecPhase))
            return error;
    }
    return 0;
}

}  // namespace

Int encodeProperty(const DesignSpec& spec) {
    const auto record =
        spec.tower.iworkAt(CU_NTCM11[Ntcm11::PropertyRecords] + 2 * RecordWords * (spec.number - 1));
    const auto second = record.from(RecordWords + 1);
    const bool compares = spec.type.comparison != SpecComparison::None;
    record[Comparison] = static_cast<Int>(spec.type.comparison);

    if (!given(spec.input(SpecPropertySet))) return spec.fault(23);
    if (const Int error = describeSet(spec, spec.input(SpecPropertySet), record)) return error;
    if (!compares || !given(spec.input(SpecBasePropertySet))) {
        copy(record, second, RecordWords);
    } else if (const Int error = describeSet(spec, spec.input(SpecBasePropertySet), second)) {
        return error;
    }

    if (given(spec.input(SpecStage))) {
        const auto stage = spec.globalStage(SpecStage, SpecStripper);
        if (!stage) return spec.fault(14);
        spec.stage() = *stage;
        spec.streamCount() = 0;
    } else {
        spec.streamCount() = spec.numbers(SpecStreams).count;
        if (spec.streamCount() == 0) return spec.fault(16);
        if (const Int error = ofProducts(spec, Side::Specified, record[PhaseDigit])) return error;
    }
    if (!compares) return 0;

    // A negative base is a stage, a positive one the number of streams.
    if (given(spec.input(SpecBaseStage))) {
        const auto stage = spec.globalStage(SpecBaseStage, SpecBaseStripper);
        if (!stage) return spec.fault(14);
        spec.base() = -*stage;
        return 0;
    }
    spec.base() = spec.numbers(SpecBaseStreams).count;
    if (spec.base() == 0) return spec.fault(24);
    return ofProducts(spec, Side::Base, second[PhaseDigit]);
}

}  // namespace tower
