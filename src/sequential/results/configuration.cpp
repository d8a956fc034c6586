#include "sequential/results/configuration.h"

#include "host/cu.h"
#include "sequential/products.h"

namespace tower {
namespace {

struct VaryCopy {
    IntList stored;
    IntList separate;  // varies of their own ...
    IntList withSpec;  // ... or carried by the design specifications
};
constexpr VaryCopy varyCopies[] = {
    {StoredVaryCode, VaryCode, SpecVaryCode},
    {StoredVaryStripper, VaryStripper, SpecVaryStripper},
    {StoredVaryStage, VaryStage, SpecVaryStage},
    {StoredVaryPumparound, VaryPumparound, SpecVaryPumparound},
};

constexpr IntList connectionCopies[][2] = {
    {StoredFromSection, FromSection},
    {StoredFromStage, FromStage},
    {StoredToSection, ToSection},
    {StoredToStage, ToStage},
    {StoredConnectionPhase, ConnectionPhase},
};

void storeVaries(const ColumnBlock& tower) {
    const bool separate = tower.count(Varies) > 0;
    const Int varies = separate ? tower.count(Varies) : tower.count(DesignSpecs);
    tower.integer(StoredVaries) = varies;
    for (const auto& list : varyCopies)
        copy(tower.ints(separate ? list.separate : list.withSpec), tower.ints(list.stored), varies);
}

void storeInlets(const ColumnBlock& tower) {
    for (Int i = 1; i <= tower.host.inlets; ++i) {
        const Int stage = tower.ints(FeedStage)[i];
        tower.ints(InletStage)[i] = stage;
        if (given(stage)) tower.ints(InletSection)[i] = 1;
        for (Int s = 1; !given(stage) && s <= tower.count(Strippers); ++s) {
            if (tower.ints(StripperSteamInlet)[s] != i) continue;
            tower.ints(InletSection)[i] = s + 1;
            tower.ints(InletStage)[i] = tower.sections().stages(s + 1);
        }
    }
}

void storeOutlets(const ColumnBlock& tower) {
    for (Int o = 1; o <= tower.host.outlets; ++o) {
        const auto place = productPlace(tower, o);
        tower.ints(OutletStage)[o] = place ? place->stage : missingInt();
        if (!place) continue;
        tower.ints(OutletSection)[o] = place->section;
        tower.ints(OutletPhase)[o] = place->phase;
    }
}

}  // namespace

void storeConfiguration(const SolvedColumn& column) {
    const ColumnBlock& tower = column.tower;
    const Int connections = CU_NTCM10[Ntcm10::Connections];
    tower.integer(StoredSections) = column.sections.count();
    tower.integer(StoredStages) = column.stages;
    tower.integer(StoredConnections) = connections;
    tower.integer(StoredInlets) = tower.host.inlets;
    tower.integer(StoredHeatInlets) = tower.host.heatInlets;
    tower.integer(StoredProducts) = tower.materialProducts();
    tower.integer(StoredHeatOutlets) = tower.host.heatOutlets;
    tower.integer(StoredAlgorithm) = tower.integer(Algorithm);
    copy(column.sections.list(), tower.ints(StoredSectionStages), column.sections.count());
    for (const auto& list : connectionCopies) copy(tower.ints(list[1]), tower.ints(list[0]), connections);
    storeVaries(tower);
    storeInlets(tower);
    storeOutlets(tower);
}

}  // namespace tower
