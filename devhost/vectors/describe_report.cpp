/*
 * Carries the report part of a data sheet to three places: the block's vectors, the option words
 * of the call and the block's record in the pool. describeReport raises an entry counter for each
 * profile, stage range, property section and curve and writes at the new number, so the vectors
 * must be laid out with counters at 0. reportOptions and labelRecord don't touch the vectors.
 */
#include "devhost/vectors/describe_report.h"

#include <algorithm>
#include <utility>

#include "block/report_options.h"
#include "block/words/strippers.h"
#include "block/words/targeting.h"
#include "devhost/report/curves.h"
#include "devhost/report/property_sets.h"
#include "devhost/report/report.h"
#include "devhost/vectors/describe.h"
#include "host/pool_records.h"

namespace devhost {

using namespace tower;

namespace {

// `numbers` is a local cursor over INT that moves on by one word for each property set, so the
// lists of successive entries don't overlap. The caller doesn't see how far it got.
void describeProfiles(const ReportSheet& sheet, const BlockInput& block, Int numbers) {
    block.integer(DefaultStageChoice) = sheet.allStages ? StageChoice::All : StageChoice::Significant;
    block.integer(ProfilePlots) = sheet.plots;
    for (const ProfileEntry& entry : sheet.profiles) {
        const Int k = ++block.integer(ProfileEntries);
        block.ints(ProfileStages)[k] = entry.stages;
        block.ints(ProfileForm)[k] = entry.form;
        block.ints(ProfileNumbering)[k] = entry.fromBottom;
        block.ints(ProfileSummary)[k] = entry.recorded;
        // Entry k owns two words, the length of its list and the list's first word: entry 2 uses
        // words 3 and 4.
        block.ints(ProfilePropertySets)[2 * k - 1] = std::ssize(entry.properties);
        block.ints(ProfilePropertySets)[2 * k] = numbers;
        for (const PropertySet& set : entry.properties) block.INT()[numbers++] = report::makePropertySet(set);
    }
    for (const StageRange& range : sheet.listedStages) {
        const bool ofStripper = range.stripper > 0;
        const Int k = ++block.integer(ofStripper ? StripperIncludedTrays : IncludedTrays);
        if (ofStripper) block.ints(StripperIncludedNumber)[k] = range.stripper;
        block.ints(ofStripper ? StripperIncludedFrom : IncludedFrom)[k] = range.from;
        block.ints(ofStripper ? StripperIncludedTo : IncludedTo)[k] = orMissing(range.to);
    }
}

// For a stripper, the start is stored by entry alone, but end and options go into grids by
// stripper and entry. The main column needs only the entry number for all three.
void describePropertySection(const PropertySection& section, const BlockInput& block) {
    const auto [from, to, stripper] = section.stages;
    const Int options = report::textRecord(section.optionSet, 2);
    if (stripper > 0) {
        const Int k = ++block.integer(StripperPropertySections);
        block.ints(StripperPropertySectionStart)[k] = from;
        block.stripperGrid(StripperPropertySectionEnd)(stripper, k) = orMissing(to);
        block.stripperGrid(StripperPropertySectionOptions)(stripper, k) = options;
    } else {
        const Int k = ++block.integer(PropertySections);
        block.ints(PropertySectionStart)[k] = from;
        block.ints(PropertySectionEnd)[k] = orMissing(to);
        block.ints(PropertySectionOptions)[k] = options;
    }
}

// Strippers have lists of their own for both settings, so these are filled with the main column's
// values for as many strippers as the block counts. That count must therefore be set before.
void describeKeys(const BlockInput& block) {
    constexpr Real ambient = 298.15;
    block.integer(KeyMethod) = KeyChoice::BySplitFractions;
    block.real(AmbientTemperature) = ambient;
    block.ints(StripperKeyMethod).fill(block.count(Strippers), KeyChoice::BySplitFractions);
    block.reals(StripperAmbientTemperature).fill(block.count(Strippers), ambient);
}

/// Adds a curve. Its number is its position among the curves of its kind.
void describeCurve(const HeatingCurve& wanted, const BlockInput& block) {
    // `wanted.at` must have a row in `curveSentences`, because the result of the search is
    // dereferenced directly.
    const CurveSentence& sentence = *std::ranges::find(curveSentences, wanted.at, &CurveSentence::exchanger);
    const HeatCurve curve{block, sentence, ++block.integer(sentence.curves)};
    curve.number() = curve.entry;
    // Only some kinds of curve have a list of owners, and 0 means that no owner is given.
    if (sentence.owner != IntList{} && wanted.of != 0) curve.owner() = wanted.of;
    curve.integer(report::curvePoints) = wanted.points;
    curve.count(HeatCurve::RealValues) = curve.count(HeatCurve::IntValues) = 0;
}

}  // namespace

void describeReport(const TowerInput& input, const BlockInput& block, Int numbers) {
    if (!input.label.empty()) block.integer(ColumnLabel) = report::textRecord(input.label, 3);
    describeProfiles(input.report, block, numbers);
    for (const PropertySection& section : input.propertySections) describePropertySection(section, block);
    describeKeys(block);
    for (const HeatingCurve& curve : input.report.curves) describeCurve(curve, block);
}

// Each enumerator is the number of a word, counted from 1. Options named for leaving something out
// take the negated switch: without compositions in the sheet, the word for NoCompositions is 1.
std::vector<Int> reportOptions(const ReportSheet& sheet) {
    using enum ReportOption;
    const std::pair<ReportOption, bool> switches[] = {
        {ComponentBalance, sheet.componentBalance},
        {InputData, sheet.input},
        {Results, sheet.results},
        {Profiles, sheet.stageProfiles},
        {NoCompositions, !sheet.compositions},
        {Hydraulics, true},
        {Enthalpies, sheet.enthalpies},
        {MassFlows, sheet.massFlows},
        {VolumeFlows, sheet.volumeFlows},
        {NoTargeting, !sheet.targeting},
        {NoHydraulicAnalysis, !sheet.hydraulicAnalysis},
        {BasicHydraulics, !sheet.extendedHydraulics},
    };
    // Words without a switch above stay 0.
    std::vector<Int> words(20, 0);
    for (const auto& [word, on] : switches) words[static_cast<std::size_t>(word) - 1] = on;
    return words;
}

// The id is copied to consecutive words from `idOffset` on, and the record's own offset word tells
// where it starts. The record must have room for the whole id after that offset.
void labelRecord(Int block, const std::vector<Int>& id, const ReportSheet& sheet) {
    constexpr Int idOffset = 60;  // not used by other words of the record
    const Int record = HDB_LOCATI(block);
    poolInt(record + BlockRecord::IdOffset) = idOffset;
    std::ranges::copy(id, &poolInt(record + idOffset));
    // The length in words is rounded up at four characters to a word: 9 characters take (9 + 3) /
    // 4 = 3 words. Without a description the record's word is left alone.
    if (!sheet.description.empty())
        poolInt(record + BlockRecord::Description) =
            report::textRecord(sheet.description, (std::ssize(sheet.description) + 3) / 4);
}

}  // namespace devhost
