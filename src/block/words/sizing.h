// The words of trays and packings that are sized or rated, and of the hydraulics of the stages.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord SizingOption{9};         // 1: the host sizes or rates the column
constexpr IntWord PressureUpdate{18};      // 1: stage pressures follow the calculated pressure drop
constexpr IntWord PressureKept{19};        // 2: the bottom pressure doesn't change in the update
constexpr IntWord PackingData{37};         // an option of the host's packing library
constexpr IntWord SizingPrintLevels{303};  // 303 to 326: print levels and options of the sizing library
constexpr IntWord PackingSizings{574};     // sizing and rating sections of the main column
constexpr IntWord PackingRatings{604};
constexpr IntWord TraySizings{661};
constexpr IntWord TrayRatings{708};
constexpr IntWord StripperPackingSizingWidth{870};  // strippers in a row of the sentence's table
constexpr IntWord StripperPackingSizings{902};      // rows of this table; the same for the next three sentences
constexpr IntWord StripperPackingRatingWidth{903};
constexpr IntWord StripperPackingRatings{932};
constexpr IntWord StripperTraySizings{980};
constexpr IntWord StripperTrayRatingWidth{981};
constexpr IntWord StripperTrayRatings{1027};
/// Entries of the lists that the input check creates from the strippers' tables.
constexpr IntWord StripperPackingSizingItems{1208};
constexpr IntWord StripperPackingRatingItems{1237};
constexpr IntWord StripperTraySizingItems{1264};
constexpr IntWord StripperTrayRatingItems{1292};
constexpr IntWord StripperRatedTraySections{1339};  // the same count, for report and model
constexpr IntWord HydraulicsOption{1490};
constexpr IntWord SizingOrder1{1491};
constexpr IntWord FlexiMethodOption{1492};   // 1: the default flooding method of most FLEXI trays is "B960"
constexpr IntWord SizingDensityError{1515};  // 1515 to 1517: errors in sizing and rating
constexpr IntWord SizingLimitError{1516};
constexpr IntWord SizingFailedError{1517};
constexpr IntWord PackingEfficiencyOption{2229};

// Lists of integers.
constexpr IntList PackingSizingId{543};  // main-column sections of this kind: id, first and last stage
constexpr IntList PackingSizingStart{544};
constexpr IntList PackingSizingEnd{545};
constexpr IntList PackingSizingType{546};
constexpr IntList PackingSizingVendor{547};
constexpr IntList PackingSizingMaterial{548};
constexpr IntList PackingSizingSize{549};
constexpr IntList PackingSizingDropMethod{560};  // pressure-drop method, 1 to 22
constexpr IntList PackingSizingMethod{566};
constexpr IntList PackingSizingPressureUpdate{567};  // 1: stage pressures follow the pressure drop of this section
constexpr IntList PackingRatingId{575};
constexpr IntList PackingRatingStart{576};
constexpr IntList PackingRatingEnd{577};
constexpr IntList PackingRatingType{578};
constexpr IntList PackingRatingVendor{579};
constexpr IntList PackingRatingMaterial{580};
constexpr IntList PackingRatingSize{581};
constexpr IntList PackingRatingDropMethod{589};
constexpr IntList PackingRatingMethod{596};
constexpr IntList PackingRatingPressureUpdate{597};
constexpr IntList TraySizingId{635};
constexpr IntList TraySizingStart{636};
constexpr IntList TraySizingEnd{637};
constexpr IntList TraySizingType{638};
constexpr IntList TraySizingPasses{639};
constexpr IntList TraySizingValveType{650};
constexpr IntList TraySizingFlooding{656};
constexpr IntList TrayRatingId{662};
constexpr IntList TrayRatingStart{663};
constexpr IntList TrayRatingEnd{664};
constexpr IntList TrayRatingType{665};
constexpr IntList TrayRatingPasses{666};
constexpr IntList TrayRatingPressureUpdate{687};
constexpr IntList TrayRatingCaps{688};    // pairs, like TrayRatingValves
constexpr IntList TrayRatingValves{693};  // pairs: number of panels with values, start of the values in INT
constexpr IntList TrayRatingValveType{694};
constexpr IntList TrayRatingValveMaterial{696};
constexpr IntList TrayRatingDowncomerEdges{698};  // pairs
constexpr IntList TrayRatingRows{702};            // pairs: rows of caps
constexpr IntList TrayRatingFlooding{704};        // flooding method
// The strippers' sections in the input: the ids of the rows, then a table for each attribute.
constexpr IntList StripperPackingSizingRow{871};
constexpr IntList StripperPackingSizingUpdateTable{895};
constexpr IntList StripperPackingRatingRow{904};
constexpr IntList StripperPackingRatingUpdateTable{926};
constexpr IntList StripperTraySizingRow{955};
constexpr IntList StripperTrayRatingRow{982};
constexpr IntList StripperTrayRatingStart{983};
constexpr IntList StripperTrayRatingEnd{984};
constexpr IntList StripperTrayRatingUpdateTable{1007};
constexpr IntList StripperTrayRatingFloodingTable{1024};
// The lists that the input check creates from the tables: the section's stripper, then the same as for the main
// column.
constexpr IntList StripperPackingSizingNumber{1209};
constexpr IntList StripperPackingSizingId{1210};
constexpr IntList StripperPackingRatingNumber{1238};
constexpr IntList StripperPackingRatingId{1239};
constexpr IntList StripperTraySizingNumber{1265};
constexpr IntList StripperTraySizingId{1266};
constexpr IntList StripperTrayRatingNumber{1293};
constexpr IntList StripperTrayRatingId{1294};

// Lists of reals.
constexpr RealList StageHydraulics{473};              // 473 to 485: thirteen hydraulic results by stage
constexpr RealList PackingSizingCharacteristic{550};  // 550 to 552
constexpr RealList PackingSizingFoaming{553};
constexpr RealList PackingSizingOverdesign{554};
constexpr RealList PackingSizingGivenHeight{555};
constexpr RealList PackingSizingHetp{556};
constexpr RealList PackingSizingApproach{557};  // to the maximum capacity
constexpr RealList PackingSizingPressureDrop{558};
constexpr RealList PackingSizingPressureDropPerHeight{559};
constexpr RealList PackingSizingChannelAngle{561};  // degrees
constexpr RealList PackingSizingEquivalentDiameter{562};
constexpr RealList PackingSizingDropParameter{563};  // of the pressure-drop correlation
/// Capacity factors in the input: the maximum and the design value.
constexpr RealList PackingSizingCapacityLimit{564};
constexpr RealList PackingSizingDesignCapacity{565};
constexpr RealList PackingSizingSheetThickness{568};
constexpr RealList PackingSizingParameter{569};       // 569 to 571
constexpr RealList PackingRatingCharacteristic{582};  // 582 to 584
constexpr RealList PackingRatingFoaming{585};
constexpr RealList PackingRatingOverdesign{586};
constexpr RealList PackingRatingGivenHeight{587};
constexpr RealList PackingRatingHetp{588};
constexpr RealList PackingRatingDiameter{590};
constexpr RealList PackingRatingCapacityLimit{591};
constexpr RealList PackingRatingChannelAngle{593};
constexpr RealList PackingRatingEquivalentDiameter{594};
constexpr RealList PackingRatingDropParameter{595};
constexpr RealList PackingRatingSheetThickness{598};
constexpr RealList PackingRatingParameter{599};  // 599 to 601
constexpr RealList PackingSizingDiameter{606};
constexpr RealList PackingSizingHeight{610};
constexpr RealList PackingRatingHeight{618};
constexpr RealList TraySizingSpacing{640};
constexpr RealList TraySizingApproach{641};  // to flood
constexpr RealList TraySizingFoaming{642};
constexpr RealList TraySizingLeastDiameter{643};
constexpr RealList TraySizingLeastDowncomerArea{644};  // fraction of the column's area
constexpr RealList TraySizingOverdesign{645};
constexpr RealList TraySizingHoleArea{654};  // fraction of the active area, like the next list
constexpr RealList TraySizingSlotArea{655};
constexpr RealList TrayRatingSpacing{667};
constexpr RealList TrayRatingDiameter{668};
constexpr RealList TrayRatingFoaming{669};
constexpr RealList TrayRatingOverdesign{670};
constexpr RealList TrayRatingWeirHeight{671};  // 671 to 674: of panels A to D
constexpr RealList TrayRatingClearance{675};   // of side, centre and off-centre downcomers, like the next three
constexpr RealList TrayRatingTopWidth{678};
constexpr RealList TrayRatingBottomWidth{681};
constexpr RealList TrayRatingDowncomerHeight{684};
constexpr RealList TrayRatingCapSpacing{689};
constexpr RealList TrayRatingCapDiameter{690};
constexpr RealList TrayRatingHoleDiameter{691};
constexpr RealList TrayRatingHoleArea{692};  // fraction of the active area
constexpr RealList TrayRatingValveThickness{695};
constexpr RealList TrayRatingValveLift{699};
constexpr RealList TrayRatingEfficiency{700};
constexpr RealList TrayRatingValveDensity{701};
constexpr RealList TrayRatingSkirtHeight{703};
constexpr RealList TrayRatingOffCentreToWall{705};
constexpr RealList TrayRatingDeckThickness{706};
constexpr RealList TraySizingDiameter{710};
constexpr RealList StripperPackingRatingHeight{937};
constexpr RealList StripperTraySizingDiameter{1029};
constexpr RealList StripperHydraulics{1376};  // 1376 to 1388: the hydraulic results as stripper grids
constexpr RealList StripperPackingSizingParameter{1438};
constexpr RealList StripperPackingRatingParameter{1446};
constexpr RealList StripperPackingSizingDiameter{1454};

// Additional options of rated trays: an aeration for each rated section, and two values for the sections whose ids
// are listed.
constexpr IntWord TrayOptionEntries{2118};
constexpr RealList TrayAeration{2111};
constexpr IntWord StripperTrayOptionEntries{2142};
constexpr IntWord StripperTrayOptionRows{2131};  // one row for each stripper
constexpr RealList StripperTrayAeration{2135};
constexpr IntList TrayOptionId{2108};  // of the entry's section
constexpr IntList StripperTrayOptionId{2132};
constexpr RealList TrayOptionValue1{2109};  // the rating library defines these two values
constexpr RealList TrayOptionValue2{2110};
constexpr RealList StripperTrayOptionValue1{2133};  // stripper grids
constexpr RealList StripperTrayOptionValue2{2134};

/// The type of the trays in a sized or rated section.
namespace TrayType {
enum : Int { BubbleCaps = 1, Sieve = 2, Ballast = 3, Flexi = 4, FloatValve = 5 };
}

/// Flooding methods that the checks distinguish. User is the engineer's own method; B960 and B960-1 are for Flexi
/// trays.
namespace Flooding {
enum : Int { Glitsch = 4, User = 5, B960 = 6, B960_1 = 7 };
}

}  // namespace tower
