// The host's data blocks, and their state before the first calculation pass of a block.
#include <stdexcept>
#include <string_view>

#include "devhost/engine/structure.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "devhost/host/output_units.h"
#include "devhost/host/parts.h"
#include "devhost/host/pool.h"
#include "devhost/host/strict.h"
#include "devhost/host/text.h"
#include "devhost/report/report.h"
#include "host/cu.h"
#include "host/engine/nmx_solver.h"
#include "host/hdb.h"
#include "host/hydraulics/szr.h"
#include "host/ku.h"
#include "host/pool_records.h"
#include "host/report/heat_curves.h"
#include "host/streams/xst.h"

namespace {
// Clears the words in place, so pointers into a block stay valid across a reset.
void wipe(auto& block) {
    for (auto& word : block.words) word = 0;
}
}  // namespace

// One list defines and clears most data blocks.
// clang-format off
#define ALL_BLOCKS(DO)                                                                                       \
    DO(HDB_GLOBAL) DO(HDB_RGLOB) DO(HDB_RPTGLB) DO(HDB_WORK) DO(HDB_STWKWK) DO(HDB_ERRTWO) DO(HDB_HDB)       \
    DO(HDB_NCOMP) DO(HDB_INITV) DO(HDB_IPOFF1) DO(HDB_IPOFF4) DO(HDB_TINFO)                                  \
    DO(KU_STEXTR) DO(KU_NTCOL6) DO(XST_STWORK) DO(HTC_PASTHC) DO(XPU_FLASHD)                                 \
    DO(CU_NTCM10) DO(CU_NTCM11) DO(CU_NTCM12) DO(CU_NTCM13) DO(CU_NTCM14) DO(CU_NTCM17) DO(CU_NTCM18)        \
    DO(CU_NTCM19) DO(CU_NTCM20) DO(CU_NTCM21) DO(CU_NTCM22) DO(CU_NTCM23) DO(CU_NTCM24) DO(CU_NTCM25)        \
    DO(CU_NTCM26) DO(CU_NTCM27) DO(CU_NTCM28) DO(CU_NTCMIL) DO(CU_NTCMPP) DO(CU_NTCOL1) DO(CU_NTCOL2)        \
    DO(CU_NTCOL3) DO(CU_NTCOL5) DO(CU_NTCOL7) DO(CU_NCSZR) DO(CU_NCQUEN) DO(CU_CRDSTR) DO(CU_NCFMNV)         \
    DO(CU_NCRERR) DO(CU_NCCRDR) DO(CU_LHYDRA) DO(CU_CRUDE2) DO(CU_CRUDEX) DO(CU_CRUDEY)                      \
    DO(SZR_TPERR) DO(SZR_NTCOL4) DO(SZR_ISZRO) DO(SZR_RDUSER) DO(NMX_PPSCLR) DO(NTCL_NTCM16)           \
    DO(NMX_SPOPT2) DO(HDB_MAXWRK)
// clang-format on

#define DEFINE(BLOCK) decltype(BLOCK) BLOCK{};
// The type of each block comes from its declaration in a header through decltype, so definition
// and declaration can't differ. A block added to the list is also cleared by resetHost().
ALL_BLOCKS(DEFINE)
#undef DEFINE

char HDB_ERROUT[800];

namespace devhost {

namespace {

constexpr Int missingInteger = 2147483647;
constexpr Real missingReal = 1e35;
constexpr Real zeroTolerance = 1e-10;  // kmol/s and fractions
constexpr Int historyUnit = 8;
constexpr Int diagnosticLevel = 4;  // errors, warnings and information

// The model is built on first use, so it doesn't depend on the order in which static objects are
// initialized. Code outside gets it only as const, through model().
PropertyModel& currentModel() {
    static PropertyModel instance;
    return instance;
}

/// Creates the host's global record, which refers to the record with the run's name and to the property scalers.
void layOutGlobalRecord() {
    using namespace tower::GlobalRecord;
    constexpr Int globalWords = 200, nameOffset = tower::RunNameRecord::NameOffset, nameWords = 64;
    constexpr std::string_view runName = "DEVHOST";
    // Only this allocation passes a handle. The other two records are found through the handles
    // that are stored in this one.
    const pool::Block global = pool::allocate(globalWords, handle);
    const pool::Block name = pool::allocate(nameOffset + 1 + nameWords);
    // The offset is added to the record's location and 1 is subtracted: location 101 and offset 5
    // give index 105.
    HDB_PLEX[global.location + RunName - 1] = name.handle;
    HDB_PLEX[global.location + PropertyScalers - 1] = pool::allocate(1).handle;
    // This word holds the offset of the text, which starts in the very next word. By the same
    // index rule, offset nameOffset + 1 is the place where packText() writes.
    HDB_PLEX[name.location + nameOffset - 1] = nameOffset + 1;
    packText(runName, HDB_PLEX + name.location + nameOffset, nameWords);
    // The length counts words of four characters, rounded up: the 7 characters of DEVHOST take (7
    // + 3) / 4 = 2 words.
    HDB_TINFO[tower::RunTexts::RunName] = (static_cast<Int>(runName.size()) + 3) / 4;
}

}  // namespace

Answers& answers() {
    static Answers instance;
    return instance;
}

const PropertyModel& model() {
    return currentModel();
}

// Returns a number from 1, as the host counts components. An unknown id throws, so no caller has
// to test for a special value.
Int componentNumber(const std::string& id) {
    for (int c = 0; c < model().size(); ++c)
        if (model()[c].id == id) return c + 1;
    throw std::invalid_argument("the tower has no component " + id);
}

// Brings all host state back to its start. The order matters: the pool is emptied before the
// global record is allocated in it, and the blocks are wiped before any of their words are set.
// The model is empty afterwards, so useComponents() has to follow, not precede, a reset.
void resetHost() {
    pool::clear();
    messages::reset();
    calls::clear();
    strict::reset();
    structure::reset();
    clearUnits();
    answers() = Answers{};
    currentModel() = PropertyModel{};

#define WIPE(BLOCK) wipe(BLOCK);
    ALL_BLOCKS(WIPE)
#undef WIPE
    std::ranges::fill(HDB_ERROUT, ' ');

    using namespace tower;
    // The words from here on need values other than 0, so they have to be set after the wipe. A
    // new default for a block belongs below this point too.
    HDB_GLOBAL[Global::HistoryUnit] = historyUnit;
    HDB_GLOBAL[Global::MessageLevel] = diagnosticLevel;
    HDB_GLOBAL[Global::MissingInteger] = missingInteger;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::Full;
    HDB_GLOBAL[Global::PrintLevel] = diagnosticLevel;
    HDB_GLOBAL[Global::WordsPerReal] = 1;
    HDB_HDB[MachineWord::WordsPerInteger] = 1;
    HDB_RGLOB[GlobalReal::MissingReal] = ::devhost::missingReal;
    HDB_RGLOB[GlobalReal::ZeroTolerance] = ::devhost::zeroTolerance;
    HDB_RGLOB[GlobalReal::TimeAvailable] = 1e6;
    HDB_RPTGLB[ReportReal::ReportFactor] = 1;
    HDB_INITV[InitialInt::Integer] = missingInteger;
    HDB_INITV[InitialReal::Real] = ::devhost::missingReal;
    XPU_FLASHD[FlashDefault::Tolerance] = 1e-4;
    HDB_ERRTWO[ErrorWord::InputCheckPass] = 1;
    packText("\"", &HDB_ERRTWO[ErrorWord::QuoteCharacter], 1);
    // This also writes a word of HDB_TINFO, which the wipe above would set back to 0 if it came
    // later.
    layOutGlobalRecord();
    report::reset();
}

void useComponents(std::vector<Component> components) {
    // The new model is put in place first, because the layout routines take no arguments and can
    // only find the components through shared state.
    currentModel() = PropertyModel(std::move(components));
    layOutComponents();
    layOutScratchStreams();
}

}  // namespace devhost
