// A refinery crude tower: furnace, steam, two side strippers, two pumparounds, water decant. devhost/tower/
// crude_tower.cpp describes it. A word after the command names a variant of it; an unknown one lists them.
#include "devhost/tower/crude_tower.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "devhost/tower/print.h"

using namespace devhost;

namespace {

TowerInput chosen(const char* variant) {
    try {
        return crudeTower(variant);
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s; there are\n", error.what());
        for (const TowerVariant& known : crudeTowerVariants())
            std::fprintf(stderr, "  %-14s %s\n", known.name.c_str(), known.description.c_str());
        std::exit(1);
    }
}

}  // namespace

int main(int argc, char** argv) {
    const CommandLine asked(argc, argv);
    return runAndPrint(asked.variant.empty() ? defaultCrudeTower() : chosen(asked.variant.c_str()), asked);
}
