// The host's report library (OUTW_) and related data: the report's unit and page, report units, the summary
// stream. Use them through report/page.h, host/report/report_units.h and summary/writer.h.
//
// A units label always has 5 words and a value text 8, even if only a part is printed.
#pragma once

#include "host/hdb.h"

namespace tower {

enum class FileUnit { Report = 14 };  // the unit's number is in the low 32 bits of the word
enum class PageWord { LinesUsed = 1, LinesPerPage = 4 };

/// HDB_SUMGLB: the counters continue through all blocks of a run.
enum class SummaryWord { UnitsRecord = 1, CurrentTable = 2, NextSet = 3, NextTable = 4, Block = 5 };

/// HDB_APDYN: 1 requests the densities and molar masses of all phases in the summary.
/// Assumed: the host has this data block and sets the word before a report; the library only reads it.
enum class DynamicsWord { Wanted = 1 };

/// CU_NCRRPT: the subcooled top stage of the section that is being reported, in report units.
enum class SubcooledReal { Temperature = 1, Duty = 2, Enthalpy = 3 };
enum class SubcooledInt { Reactions = 5, WaterAdded = 6 };

/// CU_SBOBJP: the block's words StrippersHaveIds and StripperIds, for the host's writers.
enum class SubObjects { HaveIds = 1, Ids = 2 };

/// HDB_RPTGLB word 12: the contents of the summary stream.
namespace Summary {
enum : Int { None = 0, Ports = 1, Everything = 2, NoProfiles = 3 };
}

constexpr std::size_t unitsLabelWords = 5, valueTextWords = 8;

}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::FileUnit, Int, 14> HDB_FLES;
extern HOST_SYMBOL tower::DataBlock<tower::PageWord, Int, 4> OUTW_RPT;
extern HOST_SYMBOL tower::DataBlock<tower::SummaryWord, Int, 5> HDB_SUMGLB;
extern HOST_SYMBOL tower::DataBlock<tower::DynamicsWord, Int, 1> HDB_APDYN;
extern HOST_SYMBOL tower::MixedBlock<tower::SubcooledInt, tower::SubcooledReal, 6> CU_NCRRPT;
extern HOST_SYMBOL tower::DataBlock<tower::SubObjects, Int, 2> CU_SBOBJP;

/// Reserves this number of lines on one page; `newPage` not 0 starts a new page.
HOST_SYMBOL void OUTW_RPTHDR(const Int& lines, const Int& newPage, const Int& three, const Int& title);

// These routines convert internal units to report units, or values to text; the types are in
// host/physical_types.h. Width and precision determine the text.
HOST_SYMBOL void OUTW_RCONV1(const Int& type, const Real& value, Real& converted, Int* label, const Int& width,
                             const Int& precision, Int* text);
/// Converts a value of a property set, which may have separate units.
HOST_SYMBOL void KPK_UPPCON(const Int& type, const Int* unitsRecord, const Real& value, Real& converted,
                            Int* label, const Int& width, const Int& precision, Int* text);
/// `values` and `converted` may be the same.
HOST_SYMBOL void OUTW_VCONV1(const Int& type, const Int& count, const Real* values, Real* converted, Int* label);
/// Writes a text of 8 words for each value.
HOST_SYMBOL void OUTW_VFMTCV(const Real* values, const Int& count, const Int& width, const Int& precision,
                             const Int& one1, const Int& one2, Int* texts);
HOST_SYMBOL void HDB_FMTCNV(const Real& value, const Int& width, const Int& precision, Int* text);

/// Converts an integer to packed text. Assumed: the text has at most two words.
HOST_SYMBOL void HDB_NUM2CH(const Int& value, const Int& zero, const Int* blanks, Int* text);
/// Copies one character between packed texts; positions count from 1.
HOST_SYMBOL void HDB_MVBYT(const Int* from, const Int& fromPlace, Int* to, const Int& toPlace);

/// Writes one item of the summary stream: n > 0 characters in `data`, n = 0 the integer `data`, n = -1 the real.
HOST_SYMBOL void HDB_SUMOUT(const Int& code, const Int& n, const Int* data, const Real& real);
/// Writes the header of the last declared table. Flag 0: a name of up to three words; flag 1: two names of two
/// words.
HOST_SYMBOL void OUTW_SUMBHD(const Int& block, const Int* name, const Int& flag);
}

namespace tower {

inline Int summaryLevel() {
    return HDB_RPTGLB[ReportInt::SummaryLevel];
}
inline bool phaseDetailsWanted() {
    return HDB_APDYN[DynamicsWord::Wanted] == 1;
}

}  // namespace tower
