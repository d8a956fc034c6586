// The host's data management: the data pool, its look-ups and allocators, the messages, switches and missing
// markers.
#pragma once

#include "host/types.h"

namespace tower {

/// HDB_GLOBAL: the run's switches.
enum class Global {
    HistoryUnit = 5,
    MessageLevel = 6,    // diagnostic level of the input checks
    MissingInteger = 8,  // integers at or above this value are missing
    PairWord1 = 9,       // compared with the block's copy, CheckedPair1 and 2
    PairWord2 = 10,
    BlockId1 = 27,
    BlockId2 = 28,
    CalculationMode = 33,  // see Calculation
    CostingWanted = 34,
    TerminalFollowsHistory = 44,  // 1: the terminal shows the same as the history file
    PrintLevel = 46,
    WordsPerReal = 53,  // divides an array size of the column solver; 1 if all words have 8 bytes
    UtilitiesOff = 61,
};

/// HDB_GLOBAL word 33.
namespace Calculation {
enum : Int { Nothing = 0, Full = 1, ResultsOnly = 2, FullWithEntropy = 3 };
}

enum class GlobalReal { MissingReal = 1, ZeroTolerance = 2, TimeAvailable = 9 };

/// HDB_RPTGLB mixes integers and reals.
enum class ReportInt { ReportPass = 1, PageTitle = 2, SummaryLevel = 12 /* see Summary in host/report/outw.h */ };
enum class ReportReal { ReportFactor = 13 };

enum class WorkStart { Reals = 1, Integers = 2 };

/// HDB_STWKWK: the starts of the two stream work areas (host/streams/flash.h), and the results of the last flash.
enum class StreamWorkInt { Reals = 1, Integers = 2, FlashComponents = 3 };
enum class StreamWorkReal {
    FlashTemperature = 19,
    FlashPressure = 20,  // Assumed: its meaning
    FlashVapourFraction = 21,
    // Assumed: the meaning of these five.
    FlashHydrocarbonShare = 23,  // of the liquid; the rest is free water
    FlashLiquidEnthalpy = 47,    // molar enthalpies; missing if the phase doesn't exist
    FlashVapourEnthalpy = 48,
    FlashHydrocarbonEnthalpy = 49,
    FlashWaterEnthalpy = 50,
};

/// HDB_ERRTWO: the state of the host's messages.
enum class ErrorWord {
    QuoteCharacter = 16,
    Keyword = 23,         // 23 to 26: the input keyword that the host's messages quote; 0: none
    InputCheckPass = 49,  // 1: all checks; in other passes, the input check mainly completes the input
};
/// The words of HDB_ERRTWO that a block's message buffer uses.
inline constexpr Int messageBufferWords[] = {1, 2, 3, 4, 5, 6, 7, 54, 55};

enum class MachineWord { WordsPerInteger = 2 };
enum class ComponentCount { Components = 1, NonConventional = 2 };

/// HDB_INITV: default values for unused arguments.
enum class InitialInt { Integer = 2 };
enum class InitialReal { Real = 1 };

/// HDB_IPOFF1: pool offsets of component property tables; component c is at offset + c.
enum class ComponentTable { MolarMass = 306, VolumeMark = 361, BoilingTemperature = 414, StandardVolume = 457 };

/// HDB_IPOFF4: pool offsets of component names, three words each, and ids, two words each: the id of component c
/// is at offset + 2c - 1.
enum class ComponentNames { Names = 1, Ids = 2 };

enum class RunTexts { RunName = 266 };

/// The message buffer HDB_ERROUT: its lines, their length, and the blanks before a text.
constexpr std::size_t messageLines = 10, messageLineLength = 80, messageIndent = 6;

}  // namespace tower

extern "C" {
// The data pool; word k of the pool is HDB_PLEX[k - 1]. Read it through host/pool.h.
extern HOST_SYMBOL Int HDB_PLEX[];

extern HOST_SYMBOL tower::DataBlock<tower::Global, Int, 61> HDB_GLOBAL;
extern HOST_SYMBOL tower::DataBlock<tower::GlobalReal, Real, 9> HDB_RGLOB;
extern HOST_SYMBOL tower::MixedBlock<tower::ReportInt, tower::ReportReal, 13> HDB_RPTGLB;
extern HOST_SYMBOL tower::DataBlock<tower::WorkStart, Int, 2> HDB_WORK;
extern HOST_SYMBOL tower::MixedBlock<tower::StreamWorkInt, tower::StreamWorkReal, 50> HDB_STWKWK;
extern HOST_SYMBOL tower::DataBlock<tower::ErrorWord, Int, 55> HDB_ERRTWO;
extern HOST_SYMBOL tower::DataBlock<tower::MachineWord, Int, 2> HDB_HDB;
extern HOST_SYMBOL tower::DataBlock<tower::ComponentCount, Int, 2> HDB_NCOMP;
extern HOST_SYMBOL tower::MixedBlock<tower::InitialInt, tower::InitialReal, 2> HDB_INITV;
extern HOST_SYMBOL tower::DataBlock<tower::ComponentTable, Int, 457> HDB_IPOFF1;
extern HOST_SYMBOL tower::DataBlock<tower::ComponentNames, Int, 2> HDB_IPOFF4;
extern HOST_SYMBOL tower::DataBlock<tower::RunTexts, Int, 266> HDB_TINFO;
extern HOST_SYMBOL char HDB_ERROUT[tower::messageLines * tower::messageLineLength];

// Pool blocks. A handle identifies a block permanently, a location is the pool word of its first element.
HOST_SYMBOL void HDB_ALLOCI(const Int& words, Int& handle, Int& location);
HOST_SYMBOL void HDB_ALLOCM(const Int& words, const Int& zero, Int& handle, Int& location, Int& out1, Int& out2);
HOST_SYMBOL void HDB_ATFREE(const Int& handle);
HOST_SYMBOL Int HDB_LOCATI(const Int& handle);
HOST_SYMBOL Int HDB_LOCATR(const Int& handle);
HOST_SYMBOL void HDB_LOCATM(const Int& handle, Int& location, Int& out1, Int& out2);
HOST_SYMBOL Int HDB_LENTHI(const Int& handle);
HOST_SYMBOL void HDB_SIMBEAD(const Int& persistent);

// Messages: HDB_IRRCHK returns whether a text is to be printed; HDB_ERRPRT prints lines of HDB_ERROUT. See
// host/messages.h.
HOST_SYMBOL Int HDB_IRRCHK(const char* routine, const Int& severity, const Int& number, const Int& level,
                           const Int& missing, const Int& zero1, const Int& zero2, const Int& two,
                           std::size_t routineLength);
HOST_SYMBOL void HDB_ERRPRT(const Int& lines);
/// Opens a block's message buffer. Assumed: its only argument is the location of the block's record.
HOST_SYMBOL void HDB_MBUFL(const Int& location);
HOST_SYMBOL void HDB_MBUFR(const Int& handle);
/// Assumed: no arguments.
HOST_SYMBOL void HDB_MBUFX();
HOST_SYMBOL void HDB_MSTAU(const Int& block);

// Block entry and exit, block status, property-call brackets.
/// Assumed: no arguments.
HOST_SYMBOL void HDB_BLKENT();
HOST_SYMBOL void HDB_BLKEXT(const Int& exitWord);
/// Writes the block's line in the run's summary. Assumed: the duties are one array.
HOST_SYMBOL void HDB_MSTAS1(const Int& block, const Int& one, const Int& messageIndex, const Int& exitWord,
                            const Int& dutyCount, const Real* duties);
HOST_SYMBOL void HDB_PPENT();
HOST_SYMBOL void HDB_PPEXT();
/// Opens the tray and packing data. SZR_DBVER takes the result.
/// Assumed: a function without arguments and with an integer result.
HOST_SYMBOL Int HDB_PACKINGDB();
HOST_SYMBOL void HDB_BNDOPT(const Int& option);

// Texts and calls by address.
HOST_SYMBOL void HDB_INT2CS(const Int& words, const Int* packed, Int& length, char* text, std::size_t textLength);
HOST_SYMBOL void HDB_DOCALL(void (*routine)(), ...);

// Sorting, time and interrupts.
/// Sorts reals in place, their numbers with them; order -1: largest first.
HOST_SYMBOL void HDB_RSORT(const Int& order, const Int& count, Real* values, Int* numbers);
/// Returns the seconds that the run has used so far.
/// Assumed: the second argument is a real output, the seconds since the last call.
HOST_SYMBOL void HDB_TIMINT(const Int& one, Real& sinceLast, Real& used);
/// Returns 1 if the user has stopped the run.
HOST_SYMBOL Int HDB_IAPCBR(const Int& option);
}

namespace tower {

/// The host's missing markers are large numbers: a value is given if it is below its marker.
/// Assumed: the equation-oriented engine has the same markers in EXQ_USER, which the library doesn't read.
inline Int missingInt() {
    return HDB_GLOBAL[Global::MissingInteger];
}
inline Real missingReal() {
    return HDB_RGLOB[GlobalReal::MissingReal];
}
inline bool given(Int value) {
    return value < missingInt();
}
inline bool given(Real value) {
    return value < missingReal();
}
inline Int orZero(Int value) {
    return given(value) ? value : 0;
}
inline Real orZero(Real value) {
    return given(value) ? value : 0;
}
/// All components of the simulation. A column has a separate list, see ColumnBlock::componentList.
inline Int hostComponentCount() {
    return HDB_NCOMP[ComponentCount::Components];
}
inline Real zeroTolerance() {
    return HDB_RGLOB[GlobalReal::ZeroTolerance];
}

}  // namespace tower
