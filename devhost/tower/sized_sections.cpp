#include "devhost/tower/sized_sections.h"

#include "block/words/sizing.h"

namespace devhost {

using namespace tower;

namespace {

/// Strippers have a table of their own: a row for each section, the attributes in the order of the main column's.
struct Sentence {
    IntWord entries;
    IntList id;
    IntWord rows, listed;  // the library lists what the table holds; the host counts it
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

class NewEntry {
  public:
    NewEntry(const BlockInput& vectors, const Sentence& sentence, int stripper)
        : block(vectors), shift_(stripper == 0 ? 0 : sentence.row - sentence.id) {
        const Int id = ++block.integer(stripper == 0 ? sentence.entries : sentence.rows);
        block.ints(stripper == 0 ? sentence.id : sentence.row)[id] = id;
        if (stripper != 0) ++block.integer(sentence.listed);
        entry_ = stripper == 0 ? id : (id - 1) * block.count(Strippers) + stripper;
    }

    void set(IntList attribute, Int value) const { block.ints(shifted(attribute))[entry_] = value; }
    void set(RealList attribute, const std::optional<double>& value) const {
        if (value) block.reals(shifted(attribute))[entry_] = *value;
    }
    /// No panel has a value of its own.
    void noPanels(IntList pairs) const { block.ints(shifted(pairs))[2 * entry_ - 1] = 0; }

  private:
    template <class Attribute>
    Attribute shifted(Attribute attribute) const {
        return static_cast<Attribute>(attribute + shift_);
    }

    const BlockInput& block;
    const Int shift_;
    Int entry_;
};

}  // namespace

void addSection(const BlockInput& block, const TraySection& trays) {
    if (!trays.diameter) {
        const NewEntry entry(block, sizedTrays, trays.stripper);
        entry.set(TraySizingStart, trays.from);
        entry.set(TraySizingEnd, trays.to);
        entry.set(TraySizingType, trays.type);
        entry.set(TraySizingPasses, trays.passes);
        entry.set(TraySizingSpacing, trays.spacing);
        return;
    }
    const NewEntry entry(block, ratedTrays, trays.stripper);
    block.integer(StripperRatedTraySections) = block.integer(StripperTrayRatingItems);
    entry.set(TrayRatingStart, trays.from);
    entry.set(TrayRatingEnd, trays.to);
    entry.set(TrayRatingType, trays.type);
    entry.set(TrayRatingPasses, trays.passes);
    entry.set(TrayRatingSpacing, trays.spacing);
    entry.set(TrayRatingDiameter, trays.diameter);
    entry.set(TrayRatingDeckThickness, trays.deckThickness);
    if (trays.flooding) entry.set(TrayRatingFlooding, *trays.flooding);
    if (trays.updatesPressure) {
        entry.set(TrayRatingPressureUpdate, 1);
        entry.set(TrayRatingOverdesign, 1.0);
        block.integer(PressureUpdate) = 1;
    }
    for (const IntList pairs : {TrayRatingCaps, TrayRatingValves, TrayRatingDowncomerEdges, TrayRatingRows})
        entry.noPanels(pairs);
}

void addSection(const BlockInput& block, const PackedSection& packing) {
    const bool sized = !packing.diameter;
    const NewEntry entry(block, sized ? sizedPackings : ratedPackings, packing.stripper);
    entry.set(sized ? PackingSizingStart : PackingRatingStart, packing.from);
    entry.set(sized ? PackingSizingEnd : PackingRatingEnd, packing.to);
    entry.set(sized ? PackingSizingType : PackingRatingType, packing.type);
    entry.set(sized ? PackingSizingGivenHeight : PackingRatingGivenHeight, packing.height);
    if (!sized) entry.set(PackingRatingDiameter, packing.diameter);
}

}  // namespace devhost
