// A part of the column whose trays or packing an engineer sizes or rates: one entry of the lists in
// section_lists.h. Input check, equations, costing and reports all read it through this view, and the small host's
// sizing does.
#pragma once

#include <numeric>
#include <string>
#include <string_view>

#include "block/column_block.h"
#include "block/section_lists.h"
#include "block/section_stages.h"

namespace tower {

class SizedSection {
  public:
    SizedSection(const BlockInput& tower, const SectionList& sections, Int which)
        : list(sections),
          entry(which),
          stripper(sections.ofStrippers() ? tower.ints(sections.stripper)[which] : 0),
          tower_(tower) {}

    const BlockInput& block() const { return tower_; }

    const SectionList& list;
    const Int entry;
    const Int stripper;  // 0: main column

    /// Without a starting stage, or without a stripper that exists, an entry holds no section.
    bool given() const {
        return tower::given(start()) &&
               (!list.ofStrippers() || (stripper >= 1 && stripper <= tower_.count(Strippers)));
    }

    Int id() const { return integer(list.id); }
    Int start() const { return integer(list.start); }
    Int end() const { return integer(list.end); }
    /// Of the column section that it is a part of.
    Int stages() const { return enteredStages(tower_, stripper + 1); }
    /// The stages of the tower before those.
    Int offset() const { return stagesOfFirst(stripper); }
    /// Its own stages.
    Int length() const { return end() - start() + 1; }
    bool withinColumn() const { return start() >= 1 && start() <= stages() && end() <= stages(); }

    Int& integer(IntList attribute) const { return tower_.ints(shifted(attribute))[entry]; }
    Real& real(RealList attribute) const { return tower_.reals(shifted(attribute))[entry]; }
    /// Of the list so many words behind the named one.
    Real& real(RealList first, Int behind) const { return real(static_cast<RealList>(first + behind)); }
    /// A result by stage, numbered as start() and end() are. Each entry has room for all stages of the tower.
    List<Real> profile(RealList result) const {
        return tower_.reals(shifted(result))
            .from((entry - 1) * stagesOfFirst(tower_.sectionCount()) + offset() + 1);
    }
    BlockInput::Numbers numbers(IntList pairs) const { return tower_.numbers(shifted(pairs), entry); }
    /// Number of values that a pair list holds for it, one for each panel.
    Int panelValues(IntList pairs) const { return BlockInput::count(tower_.ints(shifted(pairs))[2 * entry - 1]); }
    /// The word of an attribute's list: where the host finds it.
    template <class Attribute>
    Int place(Attribute attribute) const {
        return tower_.INT()[shifted(attribute)];
    }

    /// A stage whose duty the input gives, other than 0, is a condenser or reboiler and has neither trays nor
    /// packing. One whose duty is a result isn't found this way.
    bool startsOnGivenTopDuty() const;
    bool endsOnGivenBottomDuty() const;

    /// Stage pressures follow its pressure drop: it says so, or it says nothing and the block does.
    bool updatesPressure() const {
        const Int own = integer(list.pressureUpdate);
        return own == 1 || (!tower::given(own) && tower_.integer(PressureUpdate) == 1);
    }
    /// The other one has the same first or the same last stage, and doesn't say that it leaves the pressures
    /// alone. Stages that they have in common otherwise don't count.
    bool sharesEndWithUpdating(const SizedSection& other) const;

    /// Main column or stripper, by label (12 characters) or number.
    std::string owner(std::string_view numberedStripper = "STRIPPER-{I1}") const;

  private:
    Int stagesOfFirst(Int sections) const {
        const Int* const counts = tower_.ints(SectionStages).data();
        return std::accumulate(counts, counts + sections, Int{0});
    }
    template <class Attribute>
    Attribute shifted(Attribute attribute) const {
        return list.ofStrippers() ? static_cast<Attribute>(strippersWord(attribute)) : attribute;
    }

    const BlockInput tower_;
};

/// Entries of a list that the checks look at.
inline Int entries(const BlockInput& tower, const SectionList& list) {
    return tower.count(list.rows) > 0 ? tower.count(list.entries) : 0;
}

template <class Check>
void forEachSection(const BlockInput& tower, const SectionList& list, Check&& look) {
    for (Int entry = 1; entry <= entries(tower, list); ++entry)
        if (const SizedSection section(tower, list, entry); section.given()) look(section);
}

}  // namespace tower
