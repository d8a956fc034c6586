// Finds the stage, stream, pumparound or stripper that the ids of a result reference refer to, and from it the
// first part of the variable's name (results.h).
#include <algorithm>
#include <cstdlib>

#include "block/names.h"
#include "block/products.h"
#include "block/words/efficiencies.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "eo/build/name_pieces.h"
#include "eo/build/names/results.h"
#include "eo/records.h"
#include "host/engine/model_names.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "host/report/outw.h"

namespace tower {
namespace {

using Base = ResultBases::Base;

// Closes a base with an underscore, so that the last piece of the name can be appended directly.
std::string words(const std::string& stem) {
    return stem + "_";
}
/// Returns "TR_5_" for the stem TR and 5.
template <class... More>
std::string words(const std::string& stem, const std::string& next, const More&... more) {
    // Folds one part into the stem per call until the overload for a single stem adds the last
    // underscore: words("TR", "5", "V") becomes words("TR_5", "V"), then words("TR_5_V"), which
    // returns "TR_5_V_".
    return words(words(stem) + next, more...);
}
std::string text(Int number) {
    return std::to_string(number);
}

/// Returns the number at the start of an id, from its first four characters, or 0.
Int EONINTC(const std::string& id) {
    // atoi skips leading blanks and stops at the first character that isn't a digit, so "12AB"
    // gives 12, and "12345" is cut to 1234. An empty id gives 0.
    return std::atoi(id.substr(0, 4).c_str());
}

/// Returns the start of the name of a stripper's efficiency for a single stage. If any stripper has efficiencies
/// for ranges of stages, the names for single stages also have a first and a last stage.
std::string efficiencyStage(const BlockInput& tower, IntWord rangeEntries, const std::string& stage) {
    // With range entries, stage 5 is named as the range from 5 to 5: "TR_5_5_" instead of "TR_5_".
    return tower.count(rangeEntries) > 0 ? words(Stem::Stage, stage, stage) : words(Stem::Stage, stage);
}

/// Returns the stage of the furnace's feed, or of the last feed if the furnace has none.
Int EONSTRM(const BlockInput& tower) {
    Int stage = 0;
    for (Int i = 1; i <= tower.count(InletEntries); ++i) {
        // The stage is overwritten until a feed into the furnace ends the loop. Feeds to stages 3,
        // 6 and 9 give 6 if the second goes into the furnace, and 9 if none does. Without feeds
        // the result stays 0.
        stage = tower.ints(FeedStage)[i];
        if (tower.ints(FeedConvention)[i] == FeedEntry::IntoFurnace) break;
    }
    return stage;
}

}  // namespace

// The integers' offset counts from the start of the record, so the record's location is added to
// it. firstId_ keeps the caller's pointer, because ids are compared in packed form later; those
// words must outlive this object.
ResultBases::ResultBases(Int nameForm, Int record, const std::array<const Int*, 3>& ids)
    : form(nameForm),
      record_(record),
      tower(&poolInt(record + poolInt(record + BlockRecord::IntegersOffset)), nullptr),
      firstId_(ids[0]) {
    // An id whose first word is blank keeps an empty text, by which stripperFeed recognizes that
    // no stage was given.
    for (std::size_t i = 0; i < ids.size(); ++i)
        if (ids[i][0] != packWord("")) texts_[i] = usedText(unpackText(ids[i], 2));
}

/// Returns the number of the pumparound or stripper with the first id, or 0. Without ids, their numbers are the
/// ids.
Int ResultBases::numberOfFirstId(IntWord count, IntWord haveIds, IntList ids) const {
    // Ids are compared as two packed words. The lists start at 1, so number 3 has the entries 5
    // and 6. Without ids in the input, n itself is turned into text in two such words. If an id
    // occurs twice, the lower number wins.
    const auto blanks = packed<2>("");
    for (Int n = 1; n <= tower.count(count); ++n) {
        auto own = blanks;
        if (tower.count(haveIds) > 0)
            own = {tower.ints(ids)[2 * n - 1], tower.ints(ids)[2 * n]};
        else
            HDB_NUM2CH(n, 0, blanks.data(), own.data());
        if (std::equal(own.begin(), own.end(), firstId_)) return n;
    }
    return 0;
}

Int ResultBases::EONNUM() const {
    return numberOfFirstId(Strippers, StrippersHaveIds, StripperIds);
}

/// A stage's temperature and pressure are taken from the phase without a thermal efficiency.
std::string ResultBases::EONPHASE(Int stripper, Int stage) const {
    const bool main = stripper == 0;
    // The type for the whole tower holds unless a range contains the stage. Both ends belong to a
    // range, and the first range that fits wins.
    Int heldBack = tower.integer(ThermalEfficiencyType);
    for (Int e = 1; e <= tower.count(main ? ThermalSectionEntries : StripperThermalSectionEntries); ++e) {
        // The strippers' ranges are stored row by row with one column per stripper: at a width of
        // 4, range 2 of stripper 3 is entry 7.
        const Int at = main ? e : (e - 1) * tower.integer(StripperThermalSectionWidth) + stripper;
        if (stage < tower.ints(main ? ThermalSectionFrom : StripperThermalSectionFrom)[at] ||
            stage > tower.ints(main ? ThermalSectionTo : StripperThermalSectionTo)[at])
            continue;
        heldBack = tower.ints(main ? ThermalSectionType : StripperThermalSectionType)[at];
        break;
    }
    return heldBack == ThermalCode::Vapour ? "L" : "V";
}

std::string ResultBases::efficiencyKind() const {
    return tower.integer(EfficiencyKind) != 0 ? Piece::Murphree : Piece::Vaporization;
}

std::string ResultBases::outletId(Int outlet) const {
    // Outlets are numbered from 1, but the list's offset points to the first one, hence the - 1.
    return usedText(streamName(poolInt(record_ + poolInt(record_ + BlockRecord::OutletsOffset) + outlet - 1)));
}

// The main column.

Base ResultBases::topStage() const {
    return words(Stem::Stage, "1");
}
Base ResultBases::topInterval() const {
    return words(Stem::Stage, "1", "2");
}
Base ResultBases::bottomStage() const {
    return words(Stem::Stage, text(tower.integer(Stages)));
}
Base ResultBases::stage() const {
    return words(Stem::Stage, id(1));
}
Base ResultBases::stageState() const {
    // The id goes into the name as text; its number serves just to find the phase.
    return words(Stem::Stage, id(1), EONPHASE(0, EONINTC(id(1))));
}
Base ResultBases::efficiency() const {
    return words(Stem::Stage, id(1), efficiencyKind());
}
Base ResultBases::componentEfficiency() const {
    return words(Stem::Stage, id(1), id(2), efficiencyKind());
}

Base ResultBases::product() const {
    if (form == NameForm::AfterStreams) return words(id(1));
    // The plain forms name a product after its phase and the stage it leaves, so its outlet has to
    // be found first. An outlet without a stage ends the search with no name.
    for (Int j = 1; j <= tower.count(OutletEntries); ++j) {
        if (outletId(j) != id(1)) continue;
        const Int phase = plainPhase(tower, j), drawnFrom = tower.ints(ProductStage)[j];
        if (!given(drawnFrom)) break;
        if (phase == Phase::Liquid) return words(Stem::LiquidDraw, text(drawnFrom));
        if (phase == Phase::Vapour) return words(Stem::VapourDraw, text(drawnFrom));
        if (phase == Phase::FreeWater) return words(Stem::WaterDraw, text(drawnFrom));
    }
    return {};
}

Base ResultBases::bottoms() const {
    const Int bottom = tower.integer(Stages);
    if (form != NameForm::AfterStreams) return words(Stem::LiquidDraw, text(bottom));
    // Heat outlets are counted among the outlets but aren't products: with 5 outlets, 2 of them
    // for heat, the loop looks at the first 3.
    const Int products =
        poolInt(record_ + BlockRecord::OutletCount) - poolInt(record_ + BlockRecord::HeatOutletCount);
    for (Int j = 1; j <= products; ++j)
        if (tower.ints(ProductStage)[j] == bottom) return words(outletId(j));
    return {};
}

Base ResultBases::furnaceOutlet() const {
    return words(Stem::Furnace, form == NameForm::AfterStreams ? Stem::Outlet : text(EONSTRM(tower)));
}

Base ResultBases::ratedTray() const {
    return words(Stem::RatedTray, id(1));
}

Base ResultBases::ratedSection() const {
    // Searching from the end makes the last entry count if several have the same id. The name has
    // the section's first and last tray, as in nameStages.
    for (Int e = tower.count(TrayRatings); e >= 1; --e)
        if (tower.ints(TrayRatingId)[e] == EONINTC(id(1)))
            return words(Stem::RatedTray, text(tower.ints(TrayRatingStart)[e]),
                         text(tower.ints(TrayRatingEnd)[e]));
    return {};
}

// Pumparounds.

Base ResultBases::ofPumparound(const std::string& stem, const std::string& behindId) const {
    // The pumparound is looked up even if the name will consist of its id, so that an unknown id
    // gives no name. behindId is needed only in that case, where the id replaces the stem that
    // tells draw and outlet apart.
    const Int p = numberOfFirstId(Pumparounds, PumparoundsHaveIds, PumparoundIds);
    if (p == 0) return {};
    if (form == NameForm::AfterStreams && tower.count(PumparoundsHaveIds) > 0) return words(id(1)) + behindId;
    return words(stem, text(tower.ints(PumparoundDrawStage)[p]), text(tower.ints(PumparoundReturnStage)[p]));
}
Base ResultBases::pumparound() const {
    return ofPumparound(Stem::Pumparound, "");
}
Base ResultBases::pumparoundDraw() const {
    return ofPumparound(Stem::PumparoundDraw, words(Stem::Draw));
}
Base ResultBases::pumparoundOutlet() const {
    return ofPumparound(Stem::PumparoundOutlet, words(Stem::Outlet));
}

// Strippers.

Base ResultBases::inStripper(const std::string& rest) const {
    // Puts the stripper in front of the rest of a name: its id if the input has ids, otherwise the
    // stem followed directly by its number. This check for an unknown stripper also serves the
    // callers that don't look up the number themselves.
    const Int s = EONNUM();
    if (s == 0) return {};
    return words(tower.count(StrippersHaveIds) > 0 ? id(1) : Stem::Stripper + text(s)) + rest;
}
Base ResultBases::stripper() const {
    return inStripper("");
}
Base ResultBases::stripperTopInterval() const {
    return inStripper(*topInterval());
}
Base ResultBases::stripperBottomStage() const {
    // Checked before inStripper does it, because the argument already reads entry s of a list that
    // starts at 1.
    const Int s = EONNUM();
    return s == 0 ? Base{} : inStripper(words(Stem::Stage, text(tower.ints(StripperStages)[s])));
}
Base ResultBases::stripperStage() const {
    return inStripper(words(Stem::Stage, id(2)));
}
Base ResultBases::stripperStageState() const {
    // For an unknown stripper EONPHASE gets 0 and looks at the main column, but inStripper then
    // discards the result.
    return inStripper(words(Stem::Stage, id(2), EONPHASE(EONNUM(), EONINTC(id(2)))));
}
Base ResultBases::stripperEfficiency() const {
    return inStripper(efficiencyStage(tower, StripperSectionEfficiencyEntries, id(2)) + words(efficiencyKind()));
}
Base ResultBases::stripperComponentEfficiency() const {
    return inStripper(efficiencyStage(tower, StripperSectionComponentEfficiencyEntries, id(2)) +
                      words(id(3), efficiencyKind()));
}

Base ResultBases::stripperProduct() const {
    const Int s = EONNUM();
    if (s == 0) return {};
    if (form != NameForm::AfterStreams)
        return inStripper(words(Stem::LiquidDraw, text(tower.ints(StripperStages)[s])));
    // After streams, the name ends in the id of the outlet for the bottoms; 0 means that there is
    // no such outlet, and so no name.
    const Int outlet = BlockInput::count(tower.ints(StripperBottomsOutlet)[s]);
    return outlet == 0 ? Base{} : inStripper(words(outletId(outlet)));
}

Base ResultBases::stripperDraw() const {
    const Int s = EONNUM();
    if (s == 0) return {};
    if (form == NameForm::AfterStreams && tower.count(StrippersHaveIds) > 0) return inStripper(words(Stem::Draw));
    return words(Stem::StripperDraw, text(tower.ints(StripperDrawStage)[s]),
                 text(tower.ints(StripperReturnStage)[s]));
}

/// The second id is the stage that the feed is drawn from. Without it, stripper s gets entry s in the list of
/// further feeds.
Base ResultBases::stripperFeed() const {
    if (form == NameForm::AfterStreams) return inStripper(words(Stem::Draw, id(2)));
    const Int s = EONNUM();
    // The list of feeds can be shorter than the list of strippers, so s is checked before entry s
    // is read. With a second id the list isn't used.
    if (s == 0 || (id(2).empty() && s > tower.count(StripperFeedItems))) return {};
    const Int drawnFrom = id(2).empty() ? tower.ints(StripperFeedStage)[s] : EONINTC(id(2));
    return words(Stem::StripperDraw, text(drawnFrom), text(tower.ints(StripperReturnStage)[s]));
}

Base ResultBases::stripperRatedTray() const {
    return inStripper(words(Stem::RatedTray, id(2)));
}
Base ResultBases::stripperTrayOfSection() const {
    return inStripper(words(Stem::RatedTray, id(3)));
}

Base ResultBases::stripperRatedSection() const {
    const Int s = EONNUM();
    // Later entries win, as in ratedSection. An entry for the right section may have no first tray
    // for this stripper; the search then goes on to earlier entries.
    for (Int e = tower.count(StripperTrayRatings); e >= 1 && s != 0; --e) {
        if (tower.ints(StripperTrayRatingRow)[e] != EONINTC(id(2))) continue;
        const Int first = tower.stripperGrid(StripperTrayRatingStart)(s, e);
        if (given(first))
            return inStripper(
                words(Stem::RatedTray, text(first), text(tower.stripperGrid(StripperTrayRatingEnd)(s, e))));
    }
    return {};
}

}  // namespace tower
