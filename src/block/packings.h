// Sized and rated packing have nearly the same attributes and results, but in different words. This table pairs
// the words, so that one routine works for both.
#pragma once

#include "block/sized_section.h"
#include "block/words/sizing.h"
#include "block/words/sizing_results.h"

namespace tower {

// The braces of a constant set only `mode`; the initialisers below then choose every other member
// from it. Members are initialised in the order of their declaration, so `mode` must stay first. A
// new attribute needs one line with the sized word before the rated one. Swapped words of the same
// type would still compile, and each kind of packing would then use the other's data.
struct PackingWords {
    enum : Int { Sized = 1, Rated = 2 };  // codes of the host's packing library
    Int mode;

    constexpr bool sized() const { return mode == Sized; }
    // Not a template, because clang 14 would instantiate it too late for the constants below.
    constexpr IntList of(IntList whenSized, IntList whenRated) const { return sized() ? whenSized : whenRated; }
    // The overload follows the type of the two words, so integer and real attributes are written
    // in the same way.
    constexpr RealList of(RealList whenSized, RealList whenRated) const { return sized() ? whenSized : whenRated; }

    // A bare pointer carries no length, so a loop over these lists must get its end from
    // elsewhere. The tables must be static constants, because the objects below are constexpr.
    const SectionList* lists = sized() ? packingsSized : packingsRated;
    IntList type = of(PackingSizingType, PackingRatingType);
    IntList vendor = of(PackingSizingVendor, PackingRatingVendor);
    IntList material = of(PackingSizingMaterial, PackingRatingMaterial);
    IntList size = of(PackingSizingSize, PackingRatingSize);
    IntList dropMethod = of(PackingSizingDropMethod, PackingRatingDropMethod);
    IntList method = of(PackingSizingMethod, PackingRatingMethod);
    RealList characteristic = of(PackingSizingCharacteristic, PackingRatingCharacteristic);
    RealList parameter = of(PackingSizingParameter, PackingRatingParameter);
    RealList foaming = of(PackingSizingFoaming, PackingRatingFoaming);
    RealList overdesign = of(PackingSizingOverdesign, PackingRatingOverdesign);
    // The height from the input. The `height` below is a separate word among the results.
    RealList givenHeight = of(PackingSizingGivenHeight, PackingRatingGivenHeight);
    RealList hetp = of(PackingSizingHetp, PackingRatingHetp);
    RealList capacityLimit = of(PackingSizingCapacityLimit, PackingRatingCapacityLimit);
    RealList channelAngle = of(PackingSizingChannelAngle, PackingRatingChannelAngle);
    RealList equivalentDiameter = of(PackingSizingEquivalentDiameter, PackingRatingEquivalentDiameter);
    RealList dropParameter = of(PackingSizingDropParameter, PackingRatingDropParameter);
    RealList sheetThickness = of(PackingSizingSheetThickness, PackingRatingSheetThickness);
    // Results; the diameter of a rated section is input.
    RealList diameter = of(PackingSizingDiameter, PackingRatingDiameter);
    RealList height = of(PackingSizingHeight, PackingRatingHeight);
    RealList capacity = of(PackingSizingCapacity, PackingRatingCapacity);
    RealList capacityFactor = of(PackingSizingCapacityFactor, PackingRatingCapacityFactor);
    RealList drop = of(PackingSizingDrop, PackingRatingDrop);
    RealList holdup = of(PackingSizingHoldup, PackingRatingHoldup);
    RealList liquidVelocity = of(PackingSizingLiquidVelocity, PackingRatingLiquidVelocity);
    RealList factor = of(PackingSizingFactor, PackingRatingFactor);
    RealList surface = of(PackingSizingSurface, PackingRatingSurface);
    RealList voids = of(PackingSizingVoids, PackingRatingVoids);
    RealList stichlmair = of(PackingSizingStichlmair, PackingRatingStichlmair);
    // Results by stage.
    RealList stageCapacity = of(PackingSizingStageCapacity, PackingRatingStageCapacity);
    RealList stageDrop = of(PackingSizingStageDrop, PackingRatingStageDrop);
    RealList stageHeight = of(PackingSizingStageHeight, PackingRatingStageHeight);
    RealList stageHoldup = of(PackingSizingStageHoldup, PackingRatingStageHoldup);
    RealList stageVelocity = of(PackingSizingStageVelocity, PackingRatingStageVelocity);
};

// Complete at compile time, and shared by all source files that include the header. For
// ratedPacking, sized() is false, so `type` is PackingRatingType and `lists` is packingsRated. A
// routine that takes a PackingWords can use such members without testing the mode itself.
inline constexpr PackingWords sizedPacking{PackingWords::Sized}, ratedPacking{PackingWords::Rated};

}  // namespace tower
