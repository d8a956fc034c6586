// The crude unit that examples and tests share: a refinery tower of 28 stages that separates 100 000 barrels a
// day.
//
// A furnace heats the crude into stage 24, steam strips the residue below it, two side strippers with separate
// steam produce kerosene and diesel, two pumparounds remove almost half of the heat, and a total condenser decants
// the water. Variants change members of the data sheet.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "devhost/tower/description.h"

namespace devhost {

HOST_SYMBOL TowerInput defaultCrudeTower();

struct TowerVariant {
    std::string name, description;
    void (*change)(TowerInput&);
};
/// Returns all variants. The first variant is the unchanged tower.
HOST_SYMBOL const std::vector<TowerVariant>& crudeTowerVariants();
/// Returns the tower of this variant. Throws std::invalid_argument for an unknown name.
HOST_SYMBOL TowerInput crudeTower(const std::string& variant);

/// Returns the tower with `times` as many stages in each section. From stage 3 on, feeds, products, pressures,
/// pumparounds and strippers move accordingly; all other entries keep their stages.
HOST_SYMBOL TowerInput taller(TowerInput, int times);

}  // namespace devhost
