/*
 * Adds tray and packing sections to the block as entries of four sentences: trays or packings,
 * each sized or rated. A section without a diameter is sized, and one with a diameter is rated.
 * Both addSection functions open a NewEntry, which counts the section and finds its place, and
 * then pass it attributes under the main column's names; for a stripper, NewEntry redirects them
 * to the stripper's lists. Values that the sheet leaves out keep what the layout put there, except
 * where a usual value is filled in.
 */
#include "devhost/vectors/describe_sections.h"

#include <algorithm>

#include "block/packings.h"
#include "devhost/hydraulics/usual.h"

namespace devhost {

using namespace tower;

namespace {

/// The words of an input sentence, such as TRAY-RATE. The lists for strippers have the same order as those for the
/// main column, but are stripper grids (block/words/kinds.h).
struct Sentence {
    IntWord entries;
    IntList id;
    IntWord rows, listed;  // counts: rows of the grids, entries of the lists that the input check makes from them
    // The distance from `id` to `row` is also the distance from each attribute of the main column
    // to that of the strippers, so these two must be matching lists.
    IntList row;
};
constexpr Sentence sizedTrays{TraySizings, TraySizingId, StripperTraySizings, StripperTraySizingItems,
                              StripperTraySizingRow};
constexpr Sentence ratedTrays{TrayRatings, TrayRatingId, StripperTrayRatings, StripperTrayRatingItems,
                              StripperTrayRatingRow};
constexpr Sentence sizedPackings{PackingSizings, PackingSizingId, StripperPackingSizings,
                                 StripperPackingSizingItems, StripperPackingSizingRow};
constexpr Sentence ratedPackings{PackingRatings, PackingRatingId, StripperPackingRatings,
                                 StripperPackingRatingItems, StripperPackingRatingRow};

// One new entry in a sentence, opened by the constructor and filled by the setters. It keeps a
// reference to the block, which must outlive it.
class NewEntry {
  public:
    // A section of a stripper takes a new row of the grid, even if an earlier row is still free
    // for that stripper. With 3 strippers, a section of stripper 1 in row 2 is written at (2 - 1)
    // * 3 + 1 = 4. The id list is indexed by the row itself, the attributes by `entry_`.
    NewEntry(const BlockInput& vectors, const Sentence& sentence, int stripper)
        : block(vectors), shift_(stripper == 0 ? 0 : sentence.row - sentence.id) {
        const Int id = ++block.integer(stripper == 0 ? sentence.entries : sentence.rows);
        block.ints(stripper == 0 ? sentence.id : sentence.row)[id] = id;
        if (stripper != 0) ++block.integer(sentence.listed);
        entry_ = stripper == 0 ? id : (id - 1) * block.count(Strippers) + stripper;
    }

    // An absent value writes nothing, so the word keeps the missing marker from the layout.
    void set(IntList attribute, const std::optional<Int>& value) const {
        if (value) block.ints(shifted(attribute))[entry_] = *value;
    }
    void set(RealList attribute, const std::optional<double>& value) const {
        if (value) block.reals(shifted(attribute))[entry_] = *value;
    }
    /// Writes the values to successive lists, one to each, from `first` on. Ignores values after the first `room`.
    void set(RealList first, const std::vector<double>& values, std::size_t room) const {
        // Successive values go to successive pointer words, all at the same entry. Two weir
        // heights fill the first two of four lists and leave the others as they are.
        for (std::size_t k = 0; k < std::min(values.size(), room); ++k)
            set(static_cast<RealList>(first + static_cast<Int>(k)), values[k]);
    }
    // Entry 3 stores the length in word 5 and the first word of the values in word 6. `numbers` is
    // a copy, so the caller must start the next section's values behind these.
    void setPanels(IntList pairs, const std::vector<Int>& values, Int numbers) const {
        block.ints(shifted(pairs))[2 * entry_ - 1] = std::ssize(values);
        block.ints(shifted(pairs))[2 * entry_] = numbers;
        for (const Int value : values) block.INT()[numbers++] = value;
    }
    /// Sets the option in any case: with a missing value, a section would update if another one does.
    void setPressureUpdate(IntList attribute, bool updates) const {
        set(attribute, Int{updates});
        // One updating section switches the option on for the whole block, and a later section
        // that doesn't update leaves it on.
        if (!updates) return;
        block.integer(PressureUpdate) = 1;
        constexpr Int pressureOfStageBelow = 2;  // for the vapour that enters a tray, as in hydraulics/loads.h
        block.integer(HydraulicsOption) = pressureOfStageBelow;
    }
    /// Sets the number of separate values for panels to 0.
    void noPanels(IntList pairs) const { block.ints(shifted(pairs))[2 * entry_ - 1] = 0; }

  private:
    template <class Attribute>
    Attribute shifted(Attribute attribute) const {
        // The shift is 0 for the main column. For strippers it works only while their lists keep
        // the same order as the main column's.
        return static_cast<Attribute>(attribute + shift_);
    }

    const BlockInput& block;
    const Int shift_;
    Int entry_;
};

}  // namespace

void addSection(const BlockInput& block, const TraySection& trays, Int numbers) {
    if (!trays.diameter) {
        const NewEntry entry(block, sizedTrays, trays.stripper);
        entry.set(TraySizingStart, trays.from);
        entry.set(TraySizingEnd, trays.to);
        entry.set(TraySizingType, trays.type);
        entry.set(TraySizingPasses, trays.passes);
        entry.set(TraySizingSpacing, trays.spacing.value_or(usual::spacing));
        entry.set(TraySizingApproach, trays.floodApproach.value_or(usual::trayApproach));
        entry.set(TraySizingFoaming, trays.foaming);
        entry.set(TraySizingOverdesign, trays.peakFactor);
        entry.set(TraySizingLeastDiameter, usual::leastDiameter);
        entry.set(TraySizingLeastDowncomerArea, usual::leastDowncomerArea);
        // Bubble caps are sized by slot area, all other types by hole area. Both get the same
        // usual value.
        entry.set(trays.type == TrayType::BubbleCaps ? TraySizingSlotArea : TraySizingHoleArea, usual::openArea);
        return;
    }
    const NewEntry entry(block, ratedTrays, trays.stripper);
    // Has to follow the construction of `entry`, which raises the count that is copied here. For a
    // section of the main column the count is unchanged.
    block.integer(StripperRatedTraySections) = block.integer(StripperTrayRatingItems);
    entry.set(TrayRatingStart, trays.from);
    entry.set(TrayRatingEnd, trays.to);
    entry.set(TrayRatingType, trays.type);
    entry.set(TrayRatingPasses, trays.passes);
    entry.set(TrayRatingSpacing, trays.spacing.value_or(usual::spacing));
    entry.set(TrayRatingDiameter, trays.diameter);
    entry.set(TrayRatingDeckThickness, trays.deckThickness);
    if (trays.flooding) entry.set(TrayRatingFlooding, *trays.flooding);
    entry.setPressureUpdate(TrayRatingPressureUpdate, trays.updatesPressure);
    // All four counts are cleared before setPanels below, which would otherwise lose its count
    // again.
    for (const IntList pairs : {TrayRatingCaps, TrayRatingValves, TrayRatingDowncomerEdges, TrayRatingRows})
        entry.noPanels(pairs);
    entry.set(TrayRatingFoaming, trays.foaming);
    entry.set(TrayRatingOverdesign, trays.peakFactor);
    entry.set(TrayRatingEfficiency, 1.0);
    entry.set(TrayRatingWeirHeight, trays.weirHeights, 4);
    entry.set(TrayRatingClearance, trays.clearances, 3);
    entry.set(TrayRatingTopWidth, trays.topWidths, 3);
    entry.set(TrayRatingBottomWidth, trays.bottomWidths, 3);
    entry.set(TrayRatingValveMaterial, trays.valveMaterial);
    entry.set(TrayRatingValveThickness, trays.valveThickness);
    entry.set(TrayRatingValveLift, trays.valveLift);
    const bool caps = trays.type == TrayType::BubbleCaps;
    if (!trays.capsOrValves.empty())
        entry.setPanels(caps ? TrayRatingCaps : TrayRatingValves, trays.capsOrValves, numbers);
    if (caps) entry.set(TrayRatingSkirtHeight, usual::skirtHeight);
    // The hole values below are for sieve trays only.
    if (trays.type != TrayType::Sieve) return;
    entry.set(TrayRatingHoleArea, usual::openArea);
    entry.set(TrayRatingHoleDiameter, usual::holeDiameter);
}

void addSection(const BlockInput& block, const PackedSection& packing) {
    const bool sized = !packing.diameter;
    const NewEntry entry(block, sized ? sizedPackings : ratedPackings, packing.stripper);
    entry.set(sized ? PackingSizingStart : PackingRatingStart, packing.from);
    entry.set(sized ? PackingSizingEnd : PackingRatingEnd, packing.to);
    // Both tables name the same attributes, so the code below serves sizing and rating alike.
    const PackingWords& words = sized ? sizedPacking : ratedPacking;
    entry.set(words.type, packing.type);
    entry.set(words.vendor, packing.vendor);
    entry.set(words.material, packing.material);
    entry.set(words.size, packing.size);
    entry.set(words.givenHeight, packing.height);
    entry.set(words.hetp, packing.hetp);
    // The main column's list is right for strippers too, because NewEntry shifts it. Passing the
    // stripper's list would shift it twice.
    entry.setPressureUpdate(words.lists[OfMainColumn].pressureUpdate, packing.updatesPressure);
    entry.set(words.foaming, 1.0);
    entry.set(words.overdesign, 1.0);
    if (sized)
        entry.set(PackingSizingApproach, packing.floodApproach.value_or(usual::packingApproach));
    else
        entry.set(PackingRatingDiameter, packing.diameter);
}

}  // namespace devhost
