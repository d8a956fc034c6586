// Checks that every "SPEC" sentence has the values that its type needs, and doesn't refer to free water, which
// can't be specified.
#include "block/words/specifications.h"

#include "block/design_specs.h"
#include "block/products.h"
#include "input/outlet_places.h"
#include "input/specification_checks.h"

namespace tower {
namespace {

// This text and the three below each serve several message numbers: 5 and 17 here, then 9, 18, 20
// and 21, then 10 and 14, then 16 and 22. The number still tells which kind of specification is at
// fault, so the numbers shouldn't be merged.
constexpr std::string_view valueOutOfBounds =
    "\"VALUE\" OF \"SPEC-NO={I4}\" IS OUT OF BOUNDS.\n"
    "\"VALUE\" MUST BE GREATER THAN 0 AND LESS THAN 1.";
constexpr std::string_view noStreams = "\"STREAM\" IS NOT SPECIFIED FOR \"SPEC-NO={I4}\"";
constexpr std::string_view noStageOrStreams =
    "\"STAGE\" OR \"STREAMS\" ARE REQUIRED BUT NOT SPECIFIED IN\n"
    "\"SPEC\" SENTENCE FOR \"SPEC-NO={I4}\".";
constexpr std::string_view noBase =
    "\"BASE-STRIP\", \"BASE-STAGE\" OR \"BASE-STREAMS\" ARE REQUIRED BUT\n"
    "NOT SPECIFIED IN \"SPEC\" SENTENCE FOR \"SPEC-NO={I4}\".";

constexpr Message texts[] = {
    // Free water, as a phase and as a stream.
    {1, InputError,
     "\"PHASE=W OR L2\" ENTERED IN SPEC SENTENCE FOR \"SPEC-NO={I4}\" IS NOT\n"
     "ALLOWED;  SPECIFICATIONS MAY NOT BE GIVEN FOR FREE WATER PHASE."},
    {2, InputError,
     "\"BASE-PHASE=W OR L2\" ENTERED IN SPEC SENTENCE FOR \"SPEC-NO={I4}\"\n"
     "IS NOT ALLOWED;  SPECIFICATIONS MAY NOT BE GIVEN FOR FREE WATER PHASE."},
    {3, InputError,
     "\"STREAMS={A8}\" ENTERED IN SPEC SENTENCE FOR \"SPEC-NO={I4}\"\n"
     "IS NOT ALLOWED;  SPECIFICATIONS MAY NOT BE GIVEN FOR FREE WATER STREAM."},
    {4, InputError,
     "\"BASE-STREAMS={A8}\" ENTERED IN SPEC SENTENCE FOR \"SPEC-NO={I4}\"\n"
     "IS NOT ALLOWED;  SPECIFICATIONS MAY NOT BE GIVEN FOR FREE WATER STREAM."},

    // Missing or invalid values.
    {5, InputError, valueOutOfBounds},
    {6, InputError,
     "\"STAGE\" OR \"STREAMS\" ARE REQUIRED BUT NOT SPECIFIED\n"
     "\"SPEC\" SENTENCE FOR \"SPEC-NO={I4}\"."},
    {7, InputError,
     "\"STAGE\" OR \"PA-STREAM\" ARE REQUIRED BUT NOT SPECIFIED\n"
     "IN \"SPEC\" SENTENCE FOR \"SPEC-NO={I4}\"."},
    {8, InputError,
     "\"BASE-STRIPPER\" AND \"BASE-STAGE\" OR \"BASE-PA-STREAM\" ARE REQUIRED BUT NOT\n"
     "SPECIFIED IN \"SPEC\" SENTENCE \"SPEC-NO={I4}\""},
    {9, InputError, noStreams},
    {10, InputError, noStageOrStreams},
    {11, InputError,
     "\"BASE-STRIP\", \"BASE-STAGE\" ARE REQUIRED BUT NOT SPECIFIED IN \n"
     "\"SPEC\" SENTENCE FOR \"SPEC-NO={I4}\"."},
    {12, InputError,
     "\"STAGE\" ARE REQUIRED BUT NOT SPECIFIED IN \"SPEC\" SENTENCE\n"
     "FOR \"SPEC-NO={I4}\"."},
    {13, InputError,
     "\"PROPERTY\" IS REQUIRED BUT NOT SPECIFIED IN \"SPEC\" SENTENCE\n"
     "FOR \"SPEC-NO={I4}\"."},
    {14, InputError, noStageOrStreams},
    {15, InputError,
     "\"BASE-PROPERTY\" IS REQUIRED BUT NOT SPECIFIED IN \"SPEC\" SENTENCE FOR\n"
     "\"SPEC-NO={I4}\"."},
    {16, InputError, noBase},
    {17, InputError, valueOutOfBounds},
    {18, InputError, noStreams},
    {19, InputError,
     "\"LVPCT\" OR \"BASE-LVPCT\" ARE REQUIRED, BUT NOT SPECIFIED\n"
     "IN \"SPEC\" SENTENCE FOR \"SPEC-NO={I4}\"."},
    {20, InputError, noStreams},
    {21, InputError, noStreams},
    {22, InputError, noBase},
    {23, InputError,
     "\"COMPS\" IS REQUIRED BUT NOT SPECIFIED IN \"SPEC\" SENTENCE\n"
     "FOR \"SPEC-NO={I4}\"."},
};
constinit const Messages messages("ZUDL14S", Messages::Level::Input, texts);

/// One "SPEC" sentence.
struct Specification {
    // Only the tower and the entry are passed in. The code and the type are derived from them in
    // the order of declaration, so these four members must keep their order.
    const BlockInput& tower;
    const Int entry;
    const Int code = tower.ints(SpecType)[entry];
    const DesignSpecType type = designSpecType(code);

    // The type of the list selects the overload, so the same call works for integer and real
    // items. Items that can hold several numbers are tested with lists() instead.
    bool has(IntList item) const { return given(tower.ints(item)[entry]); }
    bool has(RealList item) const { return given(tower.reals(item)[entry]); }
    bool lists(IntList item) const { return tower.numbers(item, entry).count > 0; }

    bool isShare() const {
        const Real value = tower.reals(SpecValue)[entry];
        return value >= 0 && value <= 1;
    }
    // A stage or at least one stream is enough. The variant for duties below takes a single heat
    // stream instead of a list.
    bool hasPlace() const { return has(SpecStage) || lists(SpecStreams); }
    bool hasDutyPlace() const { return has(SpecStage) || has(SpecHeatStream); }
    /// Whether the stripper of the base is missing. A specification in a stripper needs it.
    bool baseStripperOpen() const { return has(SpecStripper) && !has(SpecBaseStripper); }
    /// Whether a specification of the kind DutyOrFlow or Ratio is for flows. Duties have no mole, mass or volume
    /// basis.
    bool ofFlow() const { return type.basis != Basis::None; }
    bool compares() const { return type.comparison != SpecComparison::None; }
};

/// A value that a kind of specification needs, and the message if it is missing.
struct Need {
    SpecKind kind;
    Int message;
    // Returns true if the value is missing or invalid. The lambdas in the table capture nothing,
    // so they convert to plain function pointers and the table can be constexpr.
    bool (*lacking)(const Specification&);
};
using Spec = const Specification&;
// Every row of the matching kind is tested, and the messages come in the order of the rows. A
// Fraction with the value 2, no stage, no streams and no components gives 5, 6 and 23. A kind
// without rows would pass unchecked.
constexpr Need needs[] = {
    {SpecKind::Fraction, 5, [](Spec s) { return !s.isShare(); }},
    {SpecKind::Fraction, 6, [](Spec s) { return !s.hasPlace(); }},
    {SpecKind::Fraction, 23, [](Spec s) { return !s.lists(SpecComponents); }},

    {SpecKind::DutyOrFlow, 7, [](Spec s) { return !s.ofFlow() && !s.hasDutyPlace(); }},
    {SpecKind::DutyOrFlow, 10, [](Spec s) { return s.ofFlow() && !s.hasPlace(); }},

    {SpecKind::Ratio, 7, [](Spec s) { return !s.ofFlow() && !s.hasDutyPlace(); }},
    {SpecKind::Ratio, 8,
     [](Spec s) {
         // For duties the base must be complete. In a stripper, a base stage without a base
         // stripper still counts as missing, because the stage alone doesn't tell which column it
         // is in.
         return !s.ofFlow() && (s.baseStripperOpen() || (!s.has(SpecBaseStage) && !s.has(SpecBaseHeatStream)));
     }},
    {SpecKind::Ratio, 10, [](Spec s) { return s.ofFlow() && !s.hasPlace(); }},
    // Without a base, the ratio refers to all feeds.
    {SpecKind::Ratio, 11,
     [](Spec s) {
         // Base streams settle the matter alone. Otherwise a base stage needs its stripper if the
         // specification is in a stripper, and a base stripper without a stage is incomplete. If
         // neither is given, nothing is missing.
         return s.ofFlow() && !s.lists(SpecBaseStreams) &&
                (s.has(SpecBaseStage) ? s.baseStripperOpen() : s.has(SpecBaseStripper));
     }},

    {SpecKind::Property, 13, [](Spec s) { return !s.has(SpecPropertySet); }},
    {SpecKind::Property, 14, [](Spec s) { return !s.hasPlace(); }},
    {SpecKind::Property, 15, [](Spec s) { return s.compares() && !s.has(SpecBasePropertySet); }},
    {SpecKind::Property, 16,
     [](Spec s) {
         // In contrast to flow ratios, a comparison of properties can't do without a base: either
         // base streams, or a base stage with its stripper where one is needed. Without a
         // comparison the base isn't looked at.
         return s.compares() && !s.lists(SpecBaseStreams) && (s.baseStripperOpen() || !s.has(SpecBaseStage));
     }},

    {SpecKind::Recovery, 9, [](Spec s) { return !s.lists(SpecStreams); }},
    {SpecKind::Recovery, 23, [](Spec s) { return !s.lists(SpecComponents); }},

    {SpecKind::Temperature, 12, [](Spec s) { return !s.has(SpecStage); }},
    {SpecKind::Overflash, 17, [](Spec s) { return !s.isShare(); }},

    {SpecKind::CurvePoint, 18, [](Spec s) { return !s.lists(SpecStreams); }},
    {SpecKind::CurvePoint, 19, [](Spec s) { return !s.has(SpecFactor); }},
    {SpecKind::Assay, 20, [](Spec s) { return !s.lists(SpecStreams); }},

    {SpecKind::Gap, 21, [](Spec s) { return !s.lists(SpecStreams); }},
    {SpecKind::Gap, 22, [](Spec s) { return !s.lists(SpecBaseStreams); }},
};

/// Whether the outlet is free water, as a product or as a pseudo stream. A stripper's bottoms never are.
bool isFreeWater(const BlockInput& tower, Int outlet) {
    // A product decides at once. The pseudo streams are searched only if the outlet isn't a
    // product.
    if (const auto product = productPlace(tower, outlet)) return product->phase == Phase::FreeWater;
    // Candidates that aren't filled in are skipped, and the first one with a stage or a mode
    // decides. Stripper streams are judged by the phase as entered, stage streams by their phase.
    for (const CandidatePlace& place : outletPlaces(tower, outlet)) {
        if (place.sentence == CandidatePlace::StageStream && given(place.stage))
            return place.phase == Phase::FreeWater;
        if (place.sentence == CandidatePlace::StripperStream && given(place.mode))
            return place.enteredPhase == Phase::FreeWater;
    }
    // An outlet found in no sentence isn't reported as water.
    return false;
}

void refuseWaterStreams(const InputCheck& check, Int entry, IntList streams, Int message) {
    const auto listed = check.tower.numbers(streams, entry);
    for (Int k = 1; k <= listed.count; ++k) {
        // The listed numbers count the inlets first and then the outlets. With 3 inlets, number 5
        // is outlet 2, while number 2 gives -1, an inlet, and is skipped. The upper limit keeps
        // the index into outletList in range.
        const Int outlet = listed[k] - check.host.inlets;
        if (outlet < 1 || outlet > check.host.outlets) continue;
        if (isFreeWater(check.tower, outlet))
            messages.issue(message,
                           {portName(check.host.outletList[outlet - 1]), check.tower.ints(SpecId)[entry]});
    }
}

}  // namespace

void checkSpecifications(const InputCheck& check) {
    const BlockInput& tower = check.tower;
    // Entries count from 1, in all lists of the sentence alike.
    for (Int entry = 1; entry <= tower.count(DesignSpecs); ++entry) {
        const Int id = tower.ints(SpecId)[entry];
        // Free water is refused for every type of specification, before and apart from the needs
        // of its kind. A message doesn't end the checks, so one sentence can get several.
        if (tower.ints(SpecPhase)[entry] == Phase::FreeWater) messages.issue(1, {id});
        if (tower.ints(SpecBasePhase)[entry] == Phase::FreeWater) messages.issue(2, {id});
        refuseWaterStreams(check, entry, SpecStreams, 3);
        refuseWaterStreams(check, entry, SpecBaseStreams, 4);

        const Specification specification{tower, entry};
        for (const Need& need : needs)
            if (need.kind == specification.type.kind && need.lacking(specification))
                messages.issue(need.message, {id});
    }
}

}  // namespace tower
