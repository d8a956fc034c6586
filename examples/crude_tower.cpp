// A refinery crude tower: furnace, steam, two side strippers, two pumparounds, water decant.
// devhost/tower/crude_tower.cpp describes it. An argument selects a variant; an unknown one prints the list.
#include "devhost/tower/crude_tower.h"

#include "devhost/tower/print.h"

using namespace devhost;

int main(int argc, char** argv) {
    const CommandLine asked(argc, argv, crudeTowerVariants());
    return runAndPrint(asked.variant.empty() ? defaultCrudeTower() : crudeTower(asked.variant), asked);
}
