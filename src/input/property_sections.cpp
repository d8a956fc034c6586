// Sets the property options of every stage.
//
// A stage has the block's option set, unless it is in a property section. The table of option sets is ordered by
// global stage (block/sections.h), as the column solver and the reports need it.
#include <algorithm>
#include <array>

#include "block/words/strippers.h"
#include "input/section_defaults.h"

namespace tower {
namespace {

/// A property section sets all words of a stage's options except the third, which becomes 0.
constexpr Int optionWords = BlockInput::optionWords;
constexpr std::array<Int, 5> givenWords = {1, 2, 4, 5, 6};
constexpr Int approachWord = 4;  // true or apparent components; the same for the whole block

/// A sentence that gives property sections, and its messages.
struct Sentence {
    IntWord rows;
    IntList start, end, options;
    Int startTooHigh, endTooHigh, otherApproach;
};
constexpr Sentence ofColumn = {
    PropertySections, PropertySectionStart, PropertySectionEnd, PropertySectionOptions, 1, 2, 3};
constexpr Sentence ofStrippers = {StripperPropertySections,
                                  StripperPropertySectionStart,
                                  StripperPropertySectionEnd,
                                  StripperPropertySectionOptions,
                                  4,
                                  5,
                                  6};

/// Returns how many of the stages fit into the host's lists. The host's limit includes the strippers only if their
/// total was entered, and can be 0 if the host only checks input.
Int stagesThatFit(const BlockInput& tower, Int stages) {
    const Int room = tower.count(StageLimit);
    const bool withStrippers = tower.count(StripperStageTotal) > 0;
    const Int counted = withStrippers ? stages : tower.integer(Stages) + (tower.furnaceHasStage() ? 1 : 0);
    return std::min(room == 0 || counted <= room ? stages : room, tower.ints(StageOptions).length() / optionWords);
}

/// Returns the number of stages with options, or 0 if a section's number of stages is invalid, because such a
/// tower can't run.
Int stagesWithOptions(const InputCheck& check) {
    const BlockInput& tower = check.tower;
    Int stages = tower.furnaceHasStage() ? 1 : 0;
    for (Int section = 1; section <= check.strippers + 1; ++section) {
        const Int ofSection = tower.ints(SectionStages)[section];
        if (ofSection < 0 || !given(ofSection)) return 0;
        stages += ofSection;
    }
    return stagesThatFit(tower, stages);
}

class StageOptionTable {
  public:
    StageOptionTable(const InputCheck& inputCheck, Int stages)
        : check_(inputCheck),
          tower_(inputCheck.tower),
          table_(tower_.ints(StageOptions), optionWords),
          stages_(stages) {
        for (Int stage = 1; stage <= stages; ++stage)
            for (Int word = 1; word <= optionWords; ++word) table_(word, stage) = blockOption(word);
    }

    /// Applies one entry of a sentence to its stages. Starting stages are stored by row, ends and options by
    /// entry. For the strippers, a row has an entry per stripper.
    void apply(const Sentence& sentence, Int row, Int entry, Int section) const {
        const Int start = tower_.ints(sentence.start)[row];
        const auto option = [&](std::size_t k) -> Int& {
            return tower_.ints(static_cast<IntList>(sentence.options + static_cast<Int>(k)))[entry];
        };
        bool anyOption = false;
        for (std::size_t k = 0; k < givenWords.size(); ++k) anyOption |= given(option(k));
        if (!given(start) || !anyOption) return;

        const Int stages = tower_.ints(SectionStages)[section];
        if (start > stages) report(sentence.startTooHigh);
        Int& givenEnd = tower_.ints(sentence.end)[entry];
        Int end = given(givenEnd) ? givenEnd : start;
        if (end > stages) {
            end = stages;
            if (report(sentence.endTooHigh)) givenEnd = stages;
        }
        for (std::size_t k = 0; k < givenWords.size(); ++k) {
            const Int ofBlock = blockOption(givenWords[k]);
            if (!given(option(k))) option(k) = ofBlock;
            if (givenWords[k] == approachWord && option(k) != ofBlock && report(sentence.otherApproach))
                option(k) = ofBlock;
        }
        if (start < 1 || start > stages) return;

        const Int before = tower_.sections().offset(section);
        // The starting stage gets the options even if the section ends above it.
        for (Int stage = start; stage <= std::min(std::max(start, end), stages_ - before); ++stage) {
            table_(3, before + stage) = 0;
            for (std::size_t k = 0; k < givenWords.size(); ++k) table_(givenWords[k], before + stage) = option(k);
        }
    }

  private:
    Int blockOption(Int word) const { return check_.host.propertyOptions[word - 1]; }

    /// Issues a message and returns true. If the host hasn't requested all checks, returns false, so that the
    /// input isn't corrected.
    bool report(Int message) const {
        if (check_.full) sectionDefaultsMessages.issue(message);
        return check_.full;
    }

    const InputCheck& check_;
    const BlockInput& tower_;
    const Table<Int> table_;
    const Int stages_;
};

}  // namespace

void placePropertyOptions(const InputCheck& check) {
    const BlockInput& tower = check.tower;
    const Int stages = stagesWithOptions(check);
    if (stages == 0) return;
    const StageOptionTable options(check, stages);
    for (Int row = 1; row <= tower.count(ofColumn.rows); ++row) options.apply(ofColumn, row, row, 1);
    for (Int row = 1; row <= tower.count(ofStrippers.rows); ++row)
        for (Int stripper = 1; stripper <= check.strippers; ++stripper)
            options.apply(ofStrippers, row, (row - 1) * check.strippers + stripper, stripper + 1);
}

}  // namespace tower
