// The part of a tower's data sheet (description.h) that selects the contents of its report. By default, the report
// has the input, the results, and all profiles of the significant stages, but neither targeting nor the hydraulic
// analysis.
#pragma once

#include <string>
#include <vector>

#include "block/heat_curves.h"
#include "block/words/report.h"

namespace devhost {

/// Stages of the main column, or of the stripper with this number. `to` is optional.
struct StageRange {
    int from = 0, to = 0;
    int stripper = 0;
};

/// Stages with separate property options. devhost has only one property model, for every option set.
struct PropertySection {
    StageRange stages;
    std::string optionSet;  // up to 8 characters
};

/// Properties of a stage's liquid, vapour or both together:
///   TEMP MOLEFLOW MW RHO MU    temperature, flow, molar mass, density, viscosity
///   MOLEFRAC                   of each of the set's components
///   TBPT D86T                  the temperature at which `percent` of its oil has boiled
struct PropertySet {
    enum Phase { Vapour = 1, Liquid = 2, Total = 5 };
    struct Property {
        std::string name;
        Phase phase = Total;
        double percent = 0;
    };
    std::vector<Property> properties;
    std::vector<std::string> components = {};
};

/// One form of tables for the stages of all sections.
struct ProfileEntry {
    Int stages = tower::StageChoice::Significant;  // or Listed, All
    Int form = tower::ProfileLayout::Tables;       // or ByStage, Both
    bool fromBottom = false;                       // stages are numbered from the bottom
    std::vector<PropertySet> properties = {};
    bool recorded = true;  // the summary has these properties at the level Summary::Ports, too
};

/// Temperature and vapour fraction along an exchanger.
struct HeatingCurve {
    tower::Exchanger at;  // Condenser, Reboiler, Pumparound or StripperReboiler
    int of = 0;           // which pumparound or stripper, from 1
    int points = 5;
};

struct ReportSheet {
    std::string description = {};
    bool componentBalance = false;
    bool input = true, results = true;
    bool stageProfiles = true, compositions = true, enthalpies = true, massFlows = true, volumeFlows = true;
    bool plots = false;
    bool targeting = false, hydraulicAnalysis = false;
    bool extendedHydraulics = true;  // of a tower with trays or packing

    bool allStages = false;  // used only without profile entries
    std::vector<ProfileEntry> profiles = {};
    std::vector<StageRange> listedStages = {};  // for all entries that show listed stages
    std::vector<HeatingCurve> curves = {};
};

}  // namespace devhost
