// The few recorded host routines (recorded.cpp) whose arguments are checked, here or by a test.
#include <algorithm>
#include <cmath>
#include <cstdarg>
#include <cstdint>
#include <string_view>

#include "devhost/host/calls.h"
#include "devhost/host/strict.h"
#include "host/cu.h"
#include "host/hdb.h"
#include "host/input_check.h"
#include "host/ku.h"
#include "host/streams/xst.h"

using devhost::calls::record;
using devhost::strict::require;

/// Records the duties.
void HDB_MSTAS1(const Int&, const Int&, const Int&, const Int&, const Int& dutyCount, const Real* duties) {
    devhost::calls::add({"HDB_MSTAS1", {duties, duties + dutyCount}});
}

/// Records the block and the run flag for KU_USER3RT, the only routine that the library calls through this one.
void HDB_DOCALL(void (*routine)(), ...) {
    std::va_list arguments;
    va_start(arguments, routine);
    const Int block = *va_arg(arguments, const Int*), flag = *va_arg(arguments, const Int*);
    va_end(arguments);
    record("HDB_DOCALL", block, flag);
}

/// Records the code, then each outlet with its phase.
void QSU_PEQST1(const Int& code, const Int&, const Int* phases, const Int&, Int& status, const Int& count,
                const Int* outlets) {
    devhost::calls::Call call{"QSU_PEQST1", {static_cast<Real>(code)}};
    for (Int o = 0; o < count; ++o) {
        call.arguments.push_back(static_cast<Real>(outlets[o]));
        call.arguments.push_back(static_cast<Real>(phases[o]));
    }
    devhost::calls::add(std::move(call));
    for (auto o = static_cast<std::size_t>(count); code == 7 && o < tower::outletGroupWords; ++o)
        require(!tower::given(phases[o]) && !tower::given(outlets[o]),
                "QSU_PEQST1: no missing marker after a group");
    status = 0;
}

/// Records the outlet, its state, and the molar masses and enthalpies of liquid and vapour.
void QSU_PEQPT4(const Int& outlet, const Real& temperature, const Real& pressure, const Real& vapourFraction,
                const Real* liquid, const Real* vapour, const Real* enthalpies, const Real*, const Real*,
                const Real* molarMasses, const Real* mixed) {
    record("QSU_PEQPT4", outlet, temperature, pressure, vapourFraction, molarMasses[0], molarMasses[1],
           enthalpies[0], enthalpies[1]);
    const Int place = HDB_STWKWK[tower::StreamWorkInt::Reals] + XST_STWORK[tower::StreamWork::MixedComposition];
    require(static_cast<const void*>(mixed) == HDB_PLEX + place - 1, "QSU_PEQPT4: the mixture isn't in its place");
    require(std::abs(vapourFraction * *vapour + (1 - vapourFraction) * *liquid - *mixed) < 1e-12,
            "QSU_PEQPT4: the phases don't make the mixture");
}

void KU_GFLSKD(const Int& outlet, const Int& flashKind, const Int& phaseCode, const Int&, const Real&, Int*) {
    record("KU_GFLSKD", outlet, flashKind, phaseCode);
}

void OPX_SETOPTFIL(const Int& used, const char* prefix, std::size_t length) {
    record("OPX_SETOPTFIL", used, length);
    require(length == 80 && std::string_view(prefix, length).find(' ') == static_cast<std::size_t>(used),
            "OPX_SETOPTFIL: the lengths don't match the text");
}

/// Overwrites the words of HDB_ERRTWO that a message buffer uses, which the library must restore. Counts its calls
/// in word 8, which isn't one of them.
void HDB_MBUFX() {
    record("HDB_MBUFX");
    for (const Int word : tower::messageBufferWords) HDB_ERRTWO[tower::ErrorWord(word)] = -1;
    ++HDB_ERRTWO[tower::ErrorWord(8)];
}

/// Records the curve's kind, list length, section or pumparound, and stages, then the other items, and last the
/// address of the option. Then overwrites its arguments, as a host may.
void VCK_ZUHCRV(Int& word1, Int& word2, Real& word3, Int& word4, Int& listLength, const Real*, Int& word7,
                Int& word8, Int& word9, Int& word10, Int& two, Int& curveKind, const Int& option, const Int*,
                const Int&, Int& item, Int& stages) {
    record("VCK_ZUHCRV", curveKind, listLength, item, stages, word1, word2, word3, word4, word7, word8, word9,
           word10, reinterpret_cast<std::uintptr_t>(&option));
    word1 = word2 = word4 = listLength = word7 = word8 = word9 = word10 = two = curveKind = item = stages = -1;
    word3 = -1;
}

/// Records the packing's codes, found through their offsets, then its methods and dimensions, and last the targets
/// of a sizing.
void CU_CHKPACK(const Int&, const Int& entry, const Int&, const char*, const char*, const Int* INT, const Real*,
                const Int& typeOffset, const Int& materialOffset, const Int& vendorOffset, const Int& sizeOffset,
                const Int& approachOffset, const Int&, const Int&, const Int&, const Int&, const Int& method,
                const Int& capacityMethod, const Real& pressureDrop, const Real&, const Real& sheetThickness,
                const Real& packedHeight, const Real& hetp, const Real& overdesign, const Real&, const Real&,
                const Real&, const Real&, const Real&, const Real&, const Real& diameter, const Int&, std::size_t,
                std::size_t) {
    const auto code = [&](Int offset) { return INT[offset + entry - 1]; };
    record("CU_CHKPACK", code(typeOffset), code(materialOffset), code(vendorOffset), code(sizeOffset), method,
           capacityMethod, sheetThickness, packedHeight, hetp, overdesign, diameter, approachOffset, pressureDrop);
}
