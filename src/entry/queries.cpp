// The host's queries between runs of a tower: the duty of a heating or cooling utility, and the side stripper or
// pumparound of a stream. They don't change the block. port_queries.cpp has the queries of the equation-oriented
// run.
#include <optional>

#include "block/column_block.h"
#include "block/words/model.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/hdb.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

// Ids have eight characters in two words.

bool sameId(const Int* a, const Int* b) {
    return a[0] == b[0] && a[1] == b[1];
}

void copyId(const Int* from, Int* to) {
    to[0] = from[0];
    to[1] = from[1];
}

const Int* idOf(const BlockInput& tower, IntList ids, Int number) {
    return &tower.ints(ids)[2 * number - 1];
}

/// Returns the id in a stream's record.
const Int* streamId(Int record) {
    return &poolInt(record + StreamRecord::Id);
}

/// The exchangers of the column that may have a heating or cooling utility.
enum UtilityKind : Int { StageHeater = 1, PumparoundCooler, StripperReboiler, ColumnCondenser, ColumnReboiler };

/// The lists of the utilities of one kind.
struct UtilityLists {
    Int kind;
    IntWord count;
    IntList numbers;  // stages, pumparounds or strippers
    IntList ids;      // of these pumparounds or strippers; stages have only numbers
    IntWord variableOffsets;
};
constexpr IntList byNumber{};
constexpr UtilityLists utilityLists[] = {
    {StageHeater, StageHeaterUtilities, HeaterUtilityStage, byNumber, HeaterUtilityOffsets},
    {PumparoundCooler, PumparoundUtilities, PumparoundUtilityNumber, PumparoundIds, PumparoundUtilityOffsets},
    {StripperReboiler, StripperUtilities, StripperUtilityNumber, StripperIds, StripperUtilityOffsets},
};

struct Utility {
    Int place;   // in the list of its kind
    Int number;  // the stage, pumparound or stripper
    IntWord variableOffsets;
};

std::optional<Utility> findUtility(const BlockInput& tower, Int kind, Int stage, const Int* id) {
    for (const UtilityLists& lists : utilityLists) {
        if (lists.kind != kind) continue;
        for (Int j = 1; j <= tower.count(lists.count); ++j) {
            const Int number = tower.ints(lists.numbers)[j];
            if (lists.ids == byNumber ? number == stage : sameId(idOf(tower, lists.ids, number), id))
                return Utility{j, number, lists.variableOffsets};
        }
    }
    return std::nullopt;
}

/// The offsets of a utility's duty variables: the first variable in the host's usual mode and in mode 6, and the
/// second variable.
struct VariableOffsets {
    Int usual, modeSix, second;
};
constexpr VariableOffsets condenserVariables{199, 200, 201}, reboilerVariables{202, 203, 204};

std::optional<VariableOffsets> utilityVariables(const BlockInput& tower, Int kind, Int stage, const Int* id) {
    if (kind == ColumnCondenser) return condenserVariables;
    if (kind == ColumnReboiler) return reboilerVariables;
    const auto utility = findUtility(tower, kind, stage, id);
    if (!utility) return std::nullopt;
    const auto base = tower.INT().from(utility->variableOffsets);
    const Int behind = utility->place - 1;
    return VariableOffsets{base[1] + behind, base[2] + behind, base[3] + behind};
}

struct HeatedStream {
    Real duty, inlet, outlet;  // W, K, K
};

std::optional<HeatedStream> heatedStream(const BlockInput& tower, Int kind, Int stage, const Int* id) {
    const Int bottom = tower.integer(Stages);
    const auto onStage = [&](Int s) {
        return s >= 1 && s <= bottom ? tower.reals(ColumnTemperature)[s] : missingReal();
    };

    if (kind == StageHeater) {
        // The host may request any stage, with or without a utility.
        if (stage < 1 || stage > bottom) return std::nullopt;
        return HeatedStream{tower.reals(ColumnDuty)[stage], onStage(stage), onStage(stage)};
    }
    if (kind == ColumnCondenser) return HeatedStream{tower.reals(CondenserDuty)[1], onStage(2), onStage(1)};
    if (kind == ColumnReboiler)
        return HeatedStream{tower.reals(ReboilerDuty)[1], onStage(bottom - 1), onStage(bottom)};

    const auto utility = findUtility(tower, kind, stage, id);
    if (!utility) return std::nullopt;
    const Int number = utility->number;
    if (kind == PumparoundCooler)
        return HeatedStream{tower.reals(ConnectionDutyResult)[number],
                            onStage(tower.ints(PumparoundDrawStage)[number]),
                            tower.reals(ConnectionReturnTemperature)[number]};

    const Sections sections = tower.sections();
    const Int section = number + 1, last = sections.last(section);
    const auto temperature = tower.reals(StageTemperature);
    return HeatedStream{tower.reals(StripperDuty)[number],
                        sections.stages(section) > 1 ? temperature[last - 1] : missingReal(), temperature[last]};
}

}  // namespace
}  // namespace tower

using namespace tower;

void TOWRUTL_UTL_OFFSETS(Int* kind, Int* stage, Int* id, Int* /*unused4*/, Int* first, Int* second, Int* mode,
                         Int* /*unused8*/, Int* ints) {
    const auto variables = utilityVariables(BlockInput(ints, nullptr), *kind, *stage, id);
    if (!variables) return;
    *first = *mode == 6 ? variables->modeSix : variables->usual;
    *second = variables->second;
}

void TOWRUTL_UTL_DUTITO(Int* /*unused1*/, Int* kind, Int* stage, Int* id, Int* /*unused5*/, Int* /*unused6*/,
                        Int* ints, Int* /*unused8*/, Real* reals, Real* duty, Real* inletTemperature,
                        Real* outletTemperature, Int* /*unused13*/, Int* /*unused14*/, Int* /*unused15*/,
                        Int* /*unused16*/, Int* out, Int* status) {
    *inletTemperature = *outletTemperature = missingReal();
    if (const auto heated = heatedStream(BlockInput(ints, reals), *kind, *stage, id)) {
        *duty = heated->duty;
        *inletTemperature = heated->inlet;
        *outletTemperature = heated->outlet;
    }
    Int unused = 0, flag = 0;
    TOWR_EUDL14(status, &unused, out, &flag);
}

void TOWR_GET_HEAT_STRIP(Int* ints, Int* streams, Int* stream, Int* stripper) {
    const BlockInput tower(ints, nullptr);
    stripper[0] = packWord("");
    for (Int m = 1; m <= tower.count(Strippers); ++m) {
        const Int position = tower.ints(StripperHeatOutlet)[m];
        if (position == 0 || !given(position)) continue;
        if (!sameId(streamId(HDB_LOCATI(streams[position - 1])), stream)) continue;
        copyId(idOf(tower, StripperIds, m), stripper);
        return;
    }
}

void TOWR_GET_ST_PUMP(Int* ints, Int* streams, Int* stream, Int* pumparound, Int* drawStage, Int* returnStage,
                      Int* code) {
    const BlockInput tower(ints, nullptr);
    pumparound[0] = packWord("");
    for (Int k = 1; k <= tower.count(PumparoundStreams); ++k) {
        const Int position = tower.ints(PumparoundStreamOutlet)[k];
        if (position == 0 || !given(position)) continue;
        if (!sameId(streamId(recordOf(streams[position - 1])), stream)) continue;
        const Int number = tower.ints(PumparoundStreamNumber)[k];
        copyId(idOf(tower, PumparoundIds, number), pumparound);
        *drawStage = tower.ints(PumparoundDrawStage)[number];
        *returnStage = tower.ints(PumparoundReturnStage)[number];
        *code = tower.ints(PumparoundStreamCode)[k];
        return;
    }
}
