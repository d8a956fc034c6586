// The parts of the column whose trays or packing an engineer sizes or rates.
//
// The input holds eight lists of them: packings and trays, sized and rated, of the main column and of all side
// strippers (the input check makes the latter). The pointers to the attributes and results of a strippers' list
// stand in INT in the same order as those of the main column's list, a fixed number of words later. So they are
// named by the main column's words throughout.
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
    IntWord reported = entries;  // the report counts the strippers' rated trays by a word of its own

    bool ofStrippers() const { return stripper != IntList{}; }
};

/// Each pair is the main column's list and that of the strippers.
enum Kind { OfMainColumn, OfStrippers };
extern const SectionList packingsSized[2], packingsRated[2], traysSized[2], traysRated[2];

/// The strippers' counterpart of a pointer word of the main column's sections.
Int strippersWord(Int ofMainColumn);

class SizedSection {
  public:
    SizedSection(const BlockInput& tower, const SectionList& list, Int entry);

    const BlockInput& block() const { return tower_; }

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
    /// The stages of the tower before those.
    Int offset() const { return tower_.sections().offset(stripper + 1); }
    /// Its own stages.
    Int length() const { return end() - start() + 1; }
    bool withinColumn() const { return start() >= 1 && start() <= stages() && end() <= stages(); }

    Int& integer(IntList attribute) const { return tower_.ints(shifted(attribute))[entry]; }
    Real& real(RealList attribute) const { return tower_.reals(shifted(attribute))[entry]; }
    /// Of the list so many words behind the named one.
    Real& real(RealList first, Int behind) const { return real(static_cast<RealList>(first + behind)); }
    /// A result by stage, numbered as start() and end() are. Each entry has room for all stages of the tower.
    List<Real> profile(RealList result) const {
        return tower_.reals(shifted(result)).from((entry - 1) * tower_.sections().total() + offset() + 1);
    }
    BlockInput::Numbers numbers(IntList pairs) const { return tower_.numbers(shifted(pairs), entry); }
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
        return list.ofStrippers() ? static_cast<Attribute>(strippersWord(attribute)) : attribute;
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
