// Host routines from which the tower expects nothing back, but whose arguments tell whether the tower got it
// right.
#include <algorithm>

#include "devhost/host/calls.h"
#include "host/cu.h"
#include "host/hdb.h"
#include "host/input_check.h"
#include "host/ku.h"
#include "host/szr.h"
#include "host/xst.h"

using devhost::calls::record;

// Like most routines here, it only records its name and the arguments worth checking, in the order
// in which they are passed to record(). Tests that read them by position depend on that order.
void HDB_SIMBEAD(const Int& persistent) {
    record("HDB_SIMBEAD", persistent);
}
void HDB_BNDOPT(const Int& option) {
    record("HDB_BNDOPT", option);
}
void HDB_BLKEXT(const Int& exitWord) {
    record("HDB_BLKEXT", exitWord);
}
// Built by hand because the number of duties varies. The block, message index and exit word come
// first and the duties after them, so two duties make five arguments and a count of 0 leaves
// three.
void HDB_MSTAS1(const Int& block, const Int&, const Int& messageIndex, const Int& exitWord, const Int& dutyCount,
                const Real* duties) {
    devhost::calls::Call call{
        "HDB_MSTAS1", {static_cast<Real>(block), static_cast<Real>(messageIndex), static_cast<Real>(exitWord)}};
    call.arguments.insert(call.arguments.end(), duties, duties + dutyCount);
    devhost::calls::add(std::move(call));
}

// Records how many inlets and outlets there are, but not which. The array that isn't const is left
// unchanged.
void KU_BALMAS(const Int& block, const Int& inlets, const Int*, const Int& outlets, const Int*, const Int&, Int*,
               const Int& mode) {
    record("KU_BALMAS", block, inlets, outlets, mode);
}
void KNFBLK_CHK_BALMAS(const Int& block, const Int&) {
    record("KNFBLK_CHK_BALMAS", block);
}
// The last argument could take a result, but nothing is written to it.
void KU_GFLSKD(const Int& outlet, const Int& flashKind, const Int& phaseCode, const Int&, const Real&, Real*) {
    record("KU_GFLSKD", outlet, flashKind, phaseCode);
}

// Only the outlet and its three scalar conditions are kept; the arrays are neither read nor
// recorded.
void QSU_PEQPT4(const Int& outlet, const Real& temperature, const Real& pressure, const Real& vapourFraction,
                const Real*, const Real*, const Real*, const Real*, const Real*, const Real*, const Real*) {
    record("QSU_PEQPT4", outlet, temperature, pressure, vapourFraction);
}
void QSU_PEQNEQ(const Int&, const Int& outlet, const Int&, const Int&) {
    record("QSU_PEQNEQ", outlet);
}

/// The arguments are the code, then each outlet with its phase.
void QSU_PEQST1(const Int& code, const Int&, const Int* phases, const Int&, Int& status, const Int& count,
                const Int* outlets) {
    devhost::calls::Call call{"QSU_PEQST1", {static_cast<Real>(code)}};
    // Outlet and phase alternate, so code 4 with outlets 3, 5 and phases 1, 2 is recorded as 4, 3,
    // 1, 5, 2. Both arrays must have count elements.
    for (Int o = 0; o < count; ++o) {
        call.arguments.push_back(static_cast<Real>(outlets[o]));
        call.arguments.push_back(static_cast<Real>(phases[o]));
    }
    devhost::calls::add(std::move(call));
    // The status is an output, so it must be set even though nothing is calculated here.
    status = 0;
}

// This and the next three routines keep only the number that identifies the printout. The text and
// the values are dropped, so a record shows that something was printed but not what.
void CU_LPRINT(const char*, const Int*, const Int&, const Int& number, std::size_t) {
    record("CU_LPRINT", number);
}
void CU_IPRINT(const char*, const Int*, const Int&, const Int& number, std::size_t) {
    record("CU_IPRINT", number);
}
void CU_VPRINT(const char*, const Real*, const Int&, const Int& number, std::size_t) {
    record("CU_VPRINT", number);
}
void CU_ASFPRT(const char*, const Real*, const Int&, const Int&, const Int& number, std::size_t) {
    record("CU_ASFPRT", number);
}

// There is nothing to record but the name, which still shows that the tower asked. The answer is
// always 0.
Int HDB_PACKINGDB() {
    record("HDB_PACKINGDB");
    return 0;
}
void SZR_DBVER(const Int& one, const Int& database) {
    record("SZR_DBVER", one, database);
}
/// Nothing went wrong in any section.
void SZR_SZRER(const Int& section, Int* errorRecord) {
    // The caller's record must have room for six words. All of them are cleared, so that no
    // earlier contents can pass for an error.
    constexpr Int words = 6;
    record("SZR_SZRER", section);
    std::fill_n(errorRecord, words, 0);
}

// The recorded order differs from that of the parameters: the curve kind comes before the list
// length.
void VCK_ZUHCRV(const Int&, const Int&, const Real&, const Int&, const Int& listLength, const Real*, const Int&,
                const Int&, const Int&, const Int&, const Int&, const Int& curveKind, const Int&, const Int*,
                const Int&, const Int& item, const Int& stages) {
    record("VCK_ZUHCRV", curveKind, listLength, item, stages);
}
// Only the length of the integer array is recorded, not its contents.
void VCK_ZUPLOT(const Int*, const Int& intLength, const Int&, const Int&, const Int&, const Int&, const Int&,
                const Int*, const Int&, const Int&) {
    record("VCK_ZUPLOT", intLength);
}
// Records nine of the many arguments, and not in the order of the parameters. Counted from 0, the
// diameter is number 6, the approach offset 7 and the pressure drop 8. Nothing is returned to the
// tower.
void CU_CHKPACK(const Int& mode, const Int& entry, const Int& section, const char*, const char*, const Int*,
                const Real*, const Int&, const Int&, const Int&, const Int&, const Int& approachOffset, const Int&,
                const Int& updatesPressure, const Int& topHasDuty, const Int& bottomHasDuty, const Int&,
                const Int&, const Real& pressureDrop, const Real&, const Real&, const Real&, const Real&,
                const Real&, const Real&, const Real&, const Real&, const Real&, const Real&, const Real&,
                const Real& diameter, const Int&, std::size_t, std::size_t) {
    record("CU_CHKPACK", mode, entry, section, updatesPressure, topHasDuty, bottomHasDuty, diameter,
           approachOffset, pressureDrop);
}
