/*
 * Describes a column section for costing by the sized or rated parts that the input names.
 * sizingSections collects pairs of kind and id, and TPSIZE looks each pair up among the sentences
 * of its kind. It then sorts the parts found by their start stage and writes one record for each
 * that joins up with the part above. A failed lookup ends the work before any record is written,
 * while a part out of line is only left out.
 */
#include "sequential/costing/sizing_sections.h"

#include <algorithm>
#include <vector>

#include "block/sized_section.h"
#include "block/words/costing.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "host/cu.h"
#include "host/messages.h"
#include "host/pool.h"

namespace tower {
namespace {

constexpr Message texts[] = {
    {1, InputError,
     "INVALID SIZING/RATING SENTENCE SPECIFIED FOR\n"
     "SECTION {A1}{I12}{A1}.  SIZING CALCULATIONS SKIPPED"},
    {2, InputError,
     "SPECIFIED SIZING/RATING SECTION ({I12}) NOT FOUND      IN {A9}\n"
     " SENTENCES.  SIZING CALCULATIONS SKIPPED"},
    {3, InputError,
     "START STAGE FOR {A1}{A12}{A1} SECTION #{A1}{I12}{A1}\n"
     "({I12}) DOES NOT LINE UP WITH NEXT STAGE IN TOWER\n"
     "({I12}).  SECTION IGNORED."},
};
constexpr Messages messages("TPSIZE", Messages::Level::Input, texts);

// Marks a geometry word that a kind doesn't have; writeRecord leaves that word of the record as it
// was.
constexpr RealList none{};

/// The sentences of one kind, for sized or rated trays or packings.
struct Sentences {
    std::string_view keyword;
    const SectionList* lists;
    RealList geometry[4];  // diameter, height of a theoretical plate, packed height, tray spacing: words 18 to 21
};

// Rows are the kind codes 1 to 4.
constexpr Sentences kinds[] = {
    {"PACK-RATE   ", packingsRated, {PackingRatingDiameter, PackingRatingHetp, PackingRatingHeight, none}},
    {"PACK-SIZE   ", packingsSized, {PackingSizingDiameter, PackingSizingHetp, PackingSizingHeight, none}},
    {"TRAY-RATE   ", traysRated, {TrayRatingDiameter, none, none, TrayRatingSpacing}},
    {"TRAY-SIZE   ", traysSized, {TraySizingDiameter, none, none, TraySizingSpacing}},
};

// All strippers share one list, which is why findSentence compares the stripper as well.
const SectionList& listOf(const Sentences& sentences, Int section) {
    return sentences.lists[section == 1 ? OfMainColumn : OfStrippers];
}

/// Returns the entry with this id, or 0. The stripper must match too, because each stripper numbers its sections.
Int findSentence(const BlockInput& tower, const SectionList& list, Int section, Int id) {
    // The main column is section 1 and so matches stripper 0; section 3 matches stripper 2. If an
    // id occurs twice, the first entry wins.
    for (Int j = 1; j <= tower.count(list.entries); ++j)
        if (const SizedSection sized(tower, list, j); sized.id() == id && sized.stripper == section - 1) return j;
    return 0;
}

struct SizedPart {
    const Sentences* sentences;
    Int entry;
    Int id;
    Int start;
    Int end;
};

void writeRecord(const BlockInput& tower, Int section, Int position, const SizedPart& part, List<Real> record) {
    const Sections sections = tower.sections();
    // Starting values for the two maxima. They remain in the record if the part has no stage
    // within the section.
    Real pressure = -missingReal(), temperature = -missingReal();
    // The end is cut to the section's last stage, because the input may name a later one and the
    // global number would then lie outside the section.
    for (Int stage = part.start; stage <= std::min(part.end, sections.stages(section)); ++stage) {
        const Int i = sections.global(section, stage);
        pressure = std::max(pressure, tower.reals(StagePressure)[i]);
        temperature = std::max(temperature, tower.reals(StageTemperature)[i]);
    }
    Int feeds = 0;
    for (Int i = 1; i <= materialFeedCount(); ++i) {
        const Int stage = tower.ints(InletStage)[i];
        if (tower.ints(InletSection)[i] == section && stage >= part.start && stage <= part.end) ++feeds;
    }

    record[1] = static_cast<Real>(section);
    // The position is stored as a negative number: the second part from the top gets -2.
    record[2] = static_cast<Real>(-position);
    record[7] = pressure;
    record[8] = temperature;
    record[9] = static_cast<Real>(feeds);
    const SizedSection sized(tower, listOf(*part.sentences, section), part.entry);
    for (Int k = 0; k < 4; ++k)
        if (part.sentences->geometry[k] != none) record[18 + k] = sized.real(part.sentences->geometry[k]);
    // Both ends belong to the part, so stages 5 to 9 give 5.
    record[22] = static_cast<Real>(part.end - part.start + 1);
}

}  // namespace

bool SizingSectionList::anyKindGiven() const {
    // A count above the four slots is cut, so the search stays inside the array.
    const Int named = std::min(BlockInput::count(count), maxSizingSections);
    return std::any_of(sections, sections + named, [](const auto& section) { return given(section.kind); });
}

SizingSectionList sizingSections(const BlockInput& tower, Int section) {
    SizingSectionList list{};
    const Int stripper = section - 1;
    // Returns a word of a list with one word per stripper, or a missing value if the host hasn't created the list.
    const auto ofStripper = [&](Int pointer) {
        const Int start = tower.INT()[pointer];
        return start >= 1 && given(start) ? tower.intsAt(start)[stripper] : missingInt();
    };
    list.count = stripper == 0 ? tower.integer(SizingSections) : ofStripper(StripperSizingSections);
    // All four slots are filled whatever the count is, so readers must stop at the count
    // themselves.
    for (Int k = 0; k < maxSizingSections; ++k) {
        if (stripper == 0)
            list.sections[k] = {tower.INT()[SizingSectionKind + k], tower.INT()[SizingSectionId + k]};
        else
            list.sections[k] = {ofStripper(StripperSizingSectionKind + k),
                                ofStripper(StripperSizingSectionId + k)};
    }
    return list;
}

void TPSIZE(const BlockInput& tower, Int section, const SizingSectionList& list, List<Real> records) {
    const std::string quote = unpackText(&HDB_ERRTWO[ErrorWord::QuoteCharacter], 1).substr(0, 1);

    std::vector<SizedPart> parts;
    for (Int k = 0; k < std::min(BlockInput::count(list.count), maxSizingSections); ++k) {
        const auto [kind, id] = list.sections[k];
        // The kind is an index into `kinds`, so it must be checked before the lookup.
        if (kind < 1 || kind > 4) return messages.issue(1, {quote, k + 1, quote});
        const Sentences& sentences = kinds[kind - 1];
        const Int j = findSentence(tower, listOf(sentences, section), section, id);
        if (j == 0) return messages.issue(2, {id, sentences.keyword});
        const SizedSection sized(tower, listOf(sentences, section), j);
        parts.push_back({&sentences, j, id, sized.start(), sized.end()});
    }
    // The input may list parts in any order, but the check for gaps needs them from top to bottom.
    // Parts with the same start keep their input order, so the later one is the one that fails the
    // check.
    std::ranges::stable_sort(parts, [](const SizedPart& a, const SizedPart& b) { return a.start < b.start; });

    // The condenser of the main column has neither trays nor packing.
    Int expected = section == 1 && tower.integer(CostedCondenser) == 1 ? 2 : 1;
    // `position` also counts ignored parts, but `written` doesn't. If the second of three parts is
    // ignored, the records carry -1 and -3 and still follow each other without a gap.
    Int position = 0, written = 0;
    for (const SizedPart& part : parts) {
        ++position;
        // After a part from 2 to 10, the next must start at 11. If it starts at 12, `expected`
        // stays 11, and since the starts are sorted, the parts after it are ignored too. A part
        // that overlaps the one above is ignored alone, and a later one can still join up.
        if (part.start != expected) {
            messages.issue(3,
                           {quote, part.sentences->keyword, quote, quote, part.id, quote, part.start, expected});
            continue;
        }
        expected = part.end + 1;
        writeRecord(tower, section, position, part, records.from(written * segmentRecord + 1));
        ++written;
    }
}

}  // namespace tower
