// A part of the column whose trays or packing are sized or rated: one entry of the lists in section_lists.h. Input
// check, equations, costing and reports read it through this view, and so does devhost's sizing.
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

    /// Whether the entry has a section: a starting stage and, for strippers, an existing stripper.
    bool given() const {
        return tower::given(start()) &&
               (!list.ofStrippers() || (stripper >= 1 && stripper <= tower_.count(Strippers)));
    }

    Int id() const { return integer(list.id); }
    Int start() const { return integer(list.start); }
    Int end() const { return integer(list.end); }
    /// The number of stages in the column section to which this section belongs.
    Int stages() const { return enteredStages(tower_, stripper + 1); }
    /// The number of stages in the preceding column sections.
    Int offset() const { return stagesOfFirst(stripper); }
    /// The number of stages in this section.
    Int length() const { return end() - start() + 1; }
    bool withinColumn() const { return start() >= 1 && start() <= stages() && end() <= stages(); }

    Int& integer(IntList attribute) const { return tower_.ints(shifted(attribute))[entry]; }
    Real& real(RealList attribute) const { return tower_.reals(shifted(attribute))[entry]; }
    /// An attribute whose word is `behind` words after the word of `first`.
    Real& real(RealList first, Int behind) const { return real(static_cast<RealList>(first + behind)); }
    /// A result by stage, numbered like start() and end(). Each entry has space for all stages of the tower.
    List<Real> profile(RealList result) const {
        return tower_.reals(shifted(result))
            .from((entry - 1) * stagesOfFirst(tower_.sectionCount()) + offset() + 1);
    }
    BlockInput::Numbers numbers(IntList pairs) const { return tower_.numbers(shifted(pairs), entry); }
    /// The number of values in a pair list, one for each panel.
    Int panelValues(IntList pairs) const { return BlockInput::count(tower_.ints(shifted(pairs))[2 * entry - 1]); }
    /// The start of an attribute's list, for the host.
    template <class Attribute>
    Int place(Attribute attribute) const {
        return tower_.INT()[shifted(attribute)];
    }

    /// Whether the section includes the condenser or reboiler, which have neither trays nor packing: an end stage
    /// for which the input has a duty other than 0. Calculated duties don't count.
    bool startsOnGivenTopDuty() const;
    bool endsOnGivenBottomDuty() const;

    /// Whether stage pressures follow its pressure drop. The block's option applies if the section has none.
    bool updatesPressure() const {
        const Int own = integer(list.pressureUpdate);
        return own == 1 || (!tower::given(own) && tower_.integer(PressureUpdate) == 1);
    }
    /// Whether the other section has the same first or last stage and doesn't exclude pressure updates. Other
    /// common stages don't count.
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

/// The number of entries in a list, or 0 if the list is ignored.
inline Int entries(const BlockInput& tower, const SectionList& list) {
    return tower.count(list.rows) > 0 ? tower.count(list.entries) : 0;
}

template <class Check>
void forEachSection(const BlockInput& tower, const SectionList& list, Check&& look) {
    for (Int entry = 1; entry <= entries(tower, list); ++entry)
        if (const SizedSection section(tower, list, entry); section.given()) look(section);
}

}  // namespace tower
