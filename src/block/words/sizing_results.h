// The results of the host's sizing and rating, one entry for each section of the main column.
// block/sized_section.h finds the strippers' results. Diameters and heights, which costing reads too, are in
// sizing.h.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Packing.
constexpr RealList PackingSizingCapacity{607};  // the highest fraction of the maximum capacity
constexpr RealList PackingSizingDrop{608};      // over the section
constexpr RealList PackingSizingFactor{609};    // the packing factor
constexpr RealList PackingSizingCapacityFactor{612};
constexpr RealList PackingRatingCapacity{615};
constexpr RealList PackingRatingDrop{616};
constexpr RealList PackingRatingFactor{617};
constexpr RealList PackingRatingCapacityFactor{620};
constexpr RealList PackingSizingHoldup{1410};  // of the stage with the largest holdup
constexpr RealList PackingSizingSurface{1411};
constexpr RealList PackingSizingVoids{1412};
constexpr RealList PackingSizingStichlmair{1413};  // 1413 to 1415
constexpr RealList PackingRatingHoldup{1424};
constexpr RealList PackingRatingSurface{1425};
constexpr RealList PackingRatingVoids{1426};
constexpr RealList PackingRatingStichlmair{1427};      // 1427 to 1429
constexpr RealList PackingSizingLiquidVelocity{2239};  // the highest superficial velocity
constexpr RealList PackingRatingLiquidVelocity{2250};

// Packing by stage (SizedSection::profile). Assumed: the meaning of capacity, height and velocity.
constexpr RealList PackingSizingStageCapacity{625};
constexpr RealList PackingSizingStageDrop{626};
constexpr RealList PackingSizingStageHeight{627};
constexpr RealList PackingRatingStageCapacity{631};
constexpr RealList PackingRatingStageDrop{632};
constexpr RealList PackingRatingStageHeight{633};
constexpr RealList PackingSizingStageHoldup{1419};
constexpr RealList PackingSizingStageVelocity{1420};
constexpr RealList PackingRatingStageHoldup{1433};
constexpr RealList PackingRatingStageVelocity{1434};

// Sized trays, on the stage that needs the largest diameter.
constexpr RealList TraySizingDowncomerVelocity{714};
constexpr RealList TraySizingPathLength{717};
constexpr IntList TraySizingWidestStage{722};
constexpr RealList TraySizingDowncomerArea{723};  // fraction of the column's area
constexpr RealList TraySizingSideWidth{2283};     // of downcomers and their weirs
constexpr RealList TraySizingSideWeir{2284};
constexpr RealList TraySizingCentreWidth{2285};
constexpr RealList TraySizingCentreWeir{2286};
constexpr RealList TraySizingOffCentreWidth{2287};
constexpr RealList TraySizingShortWeir{2288};
constexpr RealList TraySizingLongWeir{2289};
constexpr RealList TraySizingOffCentrePlace{2290};  // from the tray's centre to the downcomer's

// Sized trays by stage. Assumed: the meaning of the two areas.
constexpr RealList TraySizingStageDiameter{738};
constexpr RealList TraySizingStageActiveArea{739};
constexpr RealList TraySizingStageDowncomerArea{740};

// Rated trays: the worst values and their places (locateOnTrays in block/tray_panels.h).
constexpr IntList TrayRatingFloodPlace{726};
constexpr IntList TrayRatingBackupPlace{727};
constexpr IntList TrayRatingVelocityPlace{728};
constexpr RealList TrayRatingApproach{729};     // to jet flood
constexpr RealList TrayRatingDrop{730};         // over the section
constexpr RealList TrayRatingBackup{731};       // in the downcomer, like the next three
constexpr RealList TrayRatingBackupShare{732};  // of the tray spacing
constexpr RealList TrayRatingVelocity{733};
constexpr RealList TrayRatingVelocityShare{734};  // of the design velocity
constexpr RealList TrayRatingWallDistance{810};
constexpr IntList TrayRatingWeirPlace{811};
constexpr RealList TrayRatingWeirLoading{812};
constexpr RealList TrayRatingSystemLimit{2325};       // the approach to the system limit
constexpr RealList TrayRatingSystemLimitStage{2326};  // a stage number, stored as a real

// Rated trays by stage: six lists for each panel.
constexpr RealList PanelAProfiles{746};
constexpr RealList PanelBProfiles{757};
constexpr RealList PanelCProfiles{789};
constexpr RealList PanelDProfiles{800};
inline constexpr RealList panelProfiles[] = {PanelAProfiles, PanelBProfiles, PanelCProfiles, PanelDProfiles};

/// The distance from the first of the six lists. Assumed: the meaning of the three lists without units.
namespace PanelProfile {
constexpr Int Approach = 0, Drop = 1, Velocity = 2, VelocityShare = 3, Backup = 4, BackupShare = 5;
}

constexpr RealList panelProfile(Int panel, Int which) {
    return static_cast<RealList>(panelProfiles[panel] + which);
}

}  // namespace tower
