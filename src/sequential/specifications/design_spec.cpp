/*
 * Ties the number of a design specification to its rows in the solver's tables, and translates
 * streams, section stages and component numbers into global stages, phases and column positions.
 * The tables lie in the block's workspace, so even const methods write to them. Failures differ:
 * globalStage and product return nothing and leave the reaction to the caller, referTo ends with
 * an error code from fault, and positions warns and goes on.
 */
#include "sequential/specifications/design_spec.h"

#include "block/products.h"
#include "block/words/specifications.h"
#include "host/pool.h"
#include "sequential/bypass.h"
#include "sequential/specifications/messages.h"

namespace tower {

namespace {
Table<Int> solverTable(const ColumnBlock& tower, Ntcm11 word) {
    return {tower.iworkAt(CU_NTCM11[word]), tower.count(DesignSpecs)};
}
}  // namespace

DesignSpec::DesignSpec(const ColumnBlock& block, Int specification)
    : tower(block),
      number(specification),
      type(designSpecType(block.ints(SpecType)[specification])),
      components_(solverTable(block, Ntcm11::SpecComponents)),
      streams_(solverTable(block, Ntcm11::SpecStreams)),
      base_(solverTable(block, Ntcm11::SpecBase)) {}

std::optional<Int> DesignSpec::globalStage(IntList stages, IntList strippers) const {
    const Int section = tower.sections().ofStripper(input(strippers));
    const Int stage = input(stages);
    if (!given(stage) || section == 0) return std::nullopt;
    const Int global = tower.sections().global(section, stage);
    if (stage < 1 || global > tower.totalStages) return std::nullopt;
    return global;
}

Int DesignSpec::fault(Int message) const {
    return bypass(setupDMessages, message, {input(SpecId)});
}

std::optional<DesignSpec::Product> DesignSpec::product(Int stream) const {
    // Products are numbered after material feeds and heat inlets: with 3 feeds and 1 heat inlet,
    // stream 6 is product 2.
    const Int product = stream - materialFeedCount() - heatInletCount();
    if (product < 1 || product > materialProductCount()) return std::nullopt;
    const auto place = productPlace(tower, product);
    if (!place) return std::nullopt;
    return Product{tower.sections().global(place->section, place->stage), place->phase};
}

Int DesignSpec::referTo(Int stream, Int& stageEntry, Int& phaseEntry, IntList phases) const {
    const auto leaving = product(stream);
    if (!leaving) return fault(18);
    // Stored before CU_PHSADJ, which may change phaseEntry but not this copy.
    tower.ints(phases)[number] = leaving->phase;
    stageEntry = leaving->stage;
    phaseEntry = leaving->phase;
    CU_PHSADJ(CU_NTCM13[Ntcm13::StageFreeWater], tower.totalStages, stageEntry, tower.ints(WaterDrawItem).data(),
              phaseEntry);
    return 0;
}

// Unknown components are skipped, so the result can be shorter than the list, or empty.
std::vector<Int> DesignSpec::positions(IntList pairs, Int warning) const {
    std::vector<Int> found;
    const auto listed = numbers(pairs);
    for (Int k = 1; k <= listed.count; ++k) {
        if (const Int position = positionIn(tower.componentList(), tower.columnComponents, listed[k]);
            position != 0) {
            found.push_back(position);
            continue;
        }
        // A component that the flowsheet doesn't have is shown by its number, because it has no id.
        const bool known = listed[k] >= 1 && listed[k] <= hostComponentCount();
        // An id takes two words, so that of component 3 starts at word 5 of the table.
        const std::string id = known ? unpackText(&poolInt(HDB_IPOFF4[ComponentNames::Ids] + 2 * listed[k] - 1), 2)
                                     : std::to_string(listed[k]);
        setupDMessages.issue(warning, {input(SpecId), id});
    }
    return found;
}

}  // namespace tower
