// The parts of the column whose trays or packing an engineer sizes or rates.
//
// The input holds eight lists of them: packings and trays, sized and rated, of the main column and of all side
// strippers (the input check makes the latter). The pointers to the attributes of a strippers' list stand in
// INT in the same order as those of the main column's list, `shift` words later. So attributes are named by the
// main column's words throughout.
#pragma once

#include <string>
#include <string_view>

#include "block/column_block.h"

namespace tower {

struct SectionList {
    std::string_view sentence;
    IntWord rows;  // without any the list doesn't count
    IntWord entries;
    IntList stripper;  // whose the section is; none in the lists of the main column
    IntList id, start, end;
    IntList pressureUpdate;
    Int shift;                // from the main column's words to those of this list
    RealList parameter = {};  // the first of three packing parameters; these don't follow the shift
};

/// Each pair is the main column's list and that of the strippers.
enum Kind { OfMainColumn, OfStrippers };
extern const SectionList packingsSized[2], packingsRated[2], traysSized[2], traysRated[2];

class SizedSection {
  public:
    SizedSection(const BlockInput& tower, const SectionList& list, Int entry);

    const SectionList& list;
    const Int entry;
    const Int stripper;  // 0: main column

    /// Without a starting stage, or without a stripper that exists, an entry holds no section.
    bool given() const;

    Int id() const { return integer(list.id); }
    Int start() const { return integer(list.start); }
    Int end() const { return integer(list.end); }
    /// Of the column section that it is a part of.
    Int stages() const { return tower_.ints(SectionStages)[stripper + 1]; }

    Int& integer(IntList attribute) const { return tower_.ints(shifted(attribute))[entry]; }
    Real& real(RealList attribute) const { return tower_.reals(shifted(attribute))[entry]; }
    /// Number of values that a pair list holds for it, one for each panel.
    Int panelValues(IntList pairs) const { return BlockInput::count(tower_.ints(shifted(pairs))[2 * entry - 1]); }
    /// The word of an attribute's list: where the host finds it.
    template <class Attribute>
    Int place(Attribute attribute) const {
        return tower_.INT()[shifted(attribute)];
    }

    /// The stage with the condenser or reboiler has neither trays nor packing.
    bool holdsCondenser() const;
    bool holdsReboiler() const;

    /// Stage pressures follow its pressure drop: it says so, or it says nothing and the block does.
    bool updatesPressure() const;
    /// Both update the pressure of an end stage that they share.
    bool overlaps(const SizedSection& other) const;

    /// Main column or stripper, by label (12 characters) or number.
    std::string owner(std::string_view numberedStripper = "STRIPPER-{I1}") const;

  private:
    template <class Attribute>
    Attribute shifted(Attribute attribute) const {
        return static_cast<Attribute>(attribute + list.shift);
    }

    const BlockInput tower_;
};

/// Entries of a list that the checks look at.
Int entries(const BlockInput& tower, const SectionList& list);

template <class Check>
void forEachSection(const BlockInput& tower, const SectionList& list, Check&& look) {
    for (Int entry = 1; entry <= entries(tower, list); ++entry)
        if (const SizedSection section(tower, list, entry); section.given()) look(section);
}

}  // namespace tower
