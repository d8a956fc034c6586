// The block entry. Every calculation, report pass and equation-oriented request for a tower starts here. It stores
// the host's requests, and usually calls the driver (driver.cpp).
#include <cstddef>
#include <string>
#include <utility>

#include "block/column_block.h"
#include "block/requests.h"
#include "block/status.h"
#include "block/words/model.h"
#include "host/guard.h"
#include "host/hdb.h"
#include "host/ku.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

constexpr Int firstRequest = static_cast<Int>(Request::Configure);
constexpr Int requests = 9;

/// Copies the block's request flags to the words that the host's utilities and the driver read.
void EQXREQF(const BlockInput& tower) {
    const bool on = tower.integer(EquationMode) != 0;
    KU_STEXTR[Request::EquationMode] = KU_STEXTR[Request::EquationModeCopy] = logical(on);
    for (Int k = 0; k < requests; ++k) {
        const bool asked = tower.INT()[EquationRequests + k] != 0;
        KU_STEXTR[Request(firstRequest + k)] = logical(on && asked);
    }
}

/// Returns the name that the host uses for the files of this run.
std::string runName() {
    const Int record = HDB_LOCATI(globalRecordWord(GlobalRecord::RunName));
    std::string name(256, ' ');
    Int length = 0;
    HDB_INT2CS(HDB_TINFO[RunTexts::RunName], &poolInt(record + poolInt(record + RunNameRecord::NameOffset)),
               length, name.data(), name.size());
    name.resize(length < 0 ? 0 : std::min(static_cast<std::size_t>(length), name.size()));
    return name;
}

/// Continues a converged tower in the host's equation-oriented run.
void handOver(const Int& block, const Int* id, Int runFlag) {
    const std::string run = runName();
    std::string name(8, ' ');
    Q3I2S(2, id, name.data(), name.size());
    if (runFlag != 1) {
        std::string method(80, ' ');
        Int found = 0;
        constexpr std::string_view main = "MAIN";
        JBBLK_GET_METH_INFO(block, main.data(), found, method.data(), main.size(), method.size());
        if (method.find_first_not_of(' ') != std::string::npos) runFlag = -1;
    }
    Q3_INITKFP();

    // The host's routine has 73 more arguments. They have no meaning for a tower and share one word.
    Int unused = 0;
    [&]<std::size_t... argument>(std::index_sequence<argument...>) {
        HDB_DOCALL(&KU_USER3RT, &block, &runFlag, &HDB_GLOBAL[Global::HistoryUnit], name.data(), run.data(),
                   (static_cast<void>(argument), &unused)..., name.size(), run.size());
    }
    (std::make_index_sequence<73>{});
}

}  // namespace
}  // namespace tower

using namespace tower;

void TOWR_UDL14I(Int* block, Int* blockWord, Int* status, Int* blockCount, Int* id, Int* reportWord6,
                 Int* propertyOptions, Int* reportWord8, Int* locations, Int* intLength, Int* ints,
                 Int* realLength, Real* reals, Int* inlets, Int* inletList, Int* outlets, Int* outletList,
                 Int* heatInlets, Int* heatOutlets, Int* reportWord20, Int* options, Int* resultsLength,
                 Real* results) {
    const BlockInput tower(ints, reals, *intLength, *realLength);
    EQXREQF(tower);

    Int equationOption = 0, runFlag = 0, other[9] = {};
    KU_GETEOO(*block, other[0], other[1], equationOption, runFlag, other[2], other[3], other[4], other[5],
              other[6], other[7], other[8]);

    if (equationOption == 1 && !equationMode()) {
        if (reporting()) {
            // The report pass reads these requests, but copies no solution back: the host must request that first.
            KU_STEXTR[Request::EquationMode] = KU_STEXTR[Request::CopyBack] = True;
        } else if (tower.integer(HandOverMark) == HandOver::Due) {
            tower.integer(HandOverMark) = HandOver::Done;
            Int& shown = status[static_cast<Int>(StatusWord::Status) - 1];
            guarded(
                "UDL14I", [&] { handOver(*block, id, runFlag); }, [&] { shown = BlockStatus::NotInitialised; });
            return;
        }
    }

    TOWR_UD14II(block, blockWord, status, blockCount, id, reportWord6, propertyOptions, reportWord8, locations,
                intLength, ints, realLength, reals, inlets, inletList, outlets, outletList, heatInlets,
                heatOutlets, reportWord20, options, resultsLength, results,
                &poolInt(HDB_WORK[WorkStart::Integers] + 1), &poolReal(HDB_WORK[WorkStart::Reals] + 1),
                &poolInt(HDB_STWKWK[StreamWorkInt::Integers] + 1),
                &poolReal(HDB_STWKWK[StreamWorkInt::Reals] + 1));
}
