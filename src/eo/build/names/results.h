// The host refers to a result by two keywords and up to three ids: "PROFILE", "TEMP", stage 5. In an
// equation-oriented run it needs the name of the result's variable: TR_5_V_TEMP.
//
// These names are made from the input, without a model. results.cpp has the keywords; result_bases.cpp finds the
// objects that the ids refer to.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "block/column_block.h"

namespace tower {

namespace NameForm {
enum : Int {
    None = 0,
    AfterStreams = 1,  // TOWER.BLK., and the ids of streams, pumparounds and strippers
    Plain = 2,
    PlainWithPhase = 3,  // the result FURNACE-RES PRES also names its phase: FURNACE_6_V_PRES
};
}

/// The parts of result names before the last piece. A function returns nothing if it looks for an object that the
/// tower doesn't have. Ids that only become a part of the name, such as stage numbers, aren't checked.
class ResultBases {
  public:
    using Base = std::optional<std::string>;

    /// `record` is the location of the block's record; ids have two words.
    ResultBases(Int nameForm, Int record, const std::array<const Int*, 3>& ids);

    const Int form;
    /// Returns an id without trailing blanks; the numbers start at 1.
    const std::string& id(std::size_t number) const { return texts_[number - 1]; }

    // Bases in the main column. The first id is a stage, a product or a rated section.
    Base column() const { return ""; }
    Base topStage() const;
    Base topInterval() const;
    Base bottomStage() const;
    Base stage() const;
    Base stageState() const;
    Base efficiency() const;
    Base componentEfficiency() const;
    Base product() const;
    Base bottoms() const;
    Base furnaceOutlet() const;
    Base ratedTray() const;
    Base ratedSection() const;

    // Bases of pumparounds. The first id is a pumparound.
    Base pumparound() const;
    Base pumparoundDraw() const;
    Base pumparoundOutlet() const;

    // Bases in the strippers. The first id is a stripper, the second its stage, unless stated otherwise.
    Base stripper() const;
    Base stripperTopInterval() const;
    Base stripperBottomStage() const;
    Base stripperStage() const;
    Base stripperStageState() const;
    Base stripperEfficiency() const;
    Base stripperComponentEfficiency() const;
    Base stripperProduct() const;
    Base stripperDraw() const;
    Base stripperFeed() const;  // the second id is the stage from which the feed is drawn
    Base stripperRatedTray() const;
    Base stripperTrayOfSection() const;  // the second id is the section, the third the stage
    Base stripperRatedSection() const;   // the second id is the section

  private:
    Int numberOfFirstId(IntWord count, IntWord haveIds, IntList ids) const;
    /// Returns the number of the stripper that the first id names; 0 when there is none.
    Int EONNUM() const;
    /// Returns the phase whose temperature and pressure count as the stage's.
    std::string EONPHASE(Int stripper, Int stage) const;
    std::string efficiencyKind() const;
    std::string outletId(Int outlet) const;
    Base ofPumparound(const std::string& stem, const std::string& behindId) const;
    Base inStripper(const std::string& rest) const;

    const Int record_;
    const BlockInput tower;
    const Int* const firstId_;
    std::array<std::string, 3> texts_;
};

struct ResultName {
    /// The name after the block's prefix; empty if the result has no variable.
    std::string tail;
    /// Whether the variable is heat removed, but the result heat added.
    bool negated = false;
};
ResultName resultName(std::string_view form, std::string_view variable, const ResultBases& bases);

/// Returns the number, from 1, of a result that belongs to a utility; 0 for other results.
Int utilityResult(std::string_view form, std::string_view variable);

}  // namespace tower
