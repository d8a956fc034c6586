// The few recorded host routines (recorded.cpp) whose arguments tell whether the tower got it right.
#include "devhost/host/calls.h"
#include "host/cu.h"
#include "host/input_check.h"
#include "host/ku.h"
#include "host/xst.h"

using devhost::calls::record;

/// The arguments are the code, then each outlet with its phase.
void QSU_PEQST1(const Int& code, const Int&, const Int* phases, const Int&, Int& status, const Int& count,
                const Int* outlets) {
    devhost::calls::Call call{"QSU_PEQST1", {static_cast<Real>(code)}};
    for (Int o = 0; o < count; ++o) {
        call.arguments.push_back(static_cast<Real>(outlets[o]));
        call.arguments.push_back(static_cast<Real>(phases[o]));
    }
    devhost::calls::add(std::move(call));
    status = 0;
}

void VCK_ZUHCRV(const Int&, const Int&, const Real&, const Int&, const Int& listLength, const Real*, const Int&,
                const Int&, const Int&, const Int&, const Int&, const Int& curveKind, const Int&, const Int*,
                const Int&, const Int& item, const Int& stages) {
    record("VCK_ZUHCRV", curveKind, listLength, item, stages);
}
void CU_CHKPACK(const Int&, const Int&, const Int&, const char*, const char*, const Int*, const Real*, const Int&,
                const Int&, const Int&, const Int&, const Int& approachOffset, const Int&, const Int&, const Int&,
                const Int&, const Int&, const Int&, const Real& pressureDrop, const Real&, const Real&,
                const Real&, const Real&, const Real&, const Real&, const Real&, const Real&, const Real&,
                const Real&, const Real&, const Real&, const Int&, std::size_t, std::size_t) {
    record("CU_CHKPACK", approachOffset, pressureDrop);
}
