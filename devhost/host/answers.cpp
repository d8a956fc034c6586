// Host routines that mostly return values from answers.h, including the clock.
#include "devhost/host/answers.h"

#include <algorithm>

#include "devhost/host/calls.h"
#include "devhost/host/text.h"
#include "host/hdb.h"
#include "host/hydraulics/szr.h"
#include "host/input_check.h"
#include "host/ku.h"

using devhost::answers;

void KU_GETEOO(const Int&, Int& out1, Int& out2, Int& equationOption, Int& runFlag, Int& out5, Int& out6,
               Int& out7, Int& out8, Int& out9, Int& out10, Int& out11) {
    out1 = out5 = out6 = out7 = out8 = out9 = out10 = out11 = 0;
    out2 = answers().blockInNames ? 1 : 0;
    equationOption = answers().equationOption;
    runFlag = answers().runFlag;
}

void JBBLK_GET_METH_INFO(const Int&, const char*, Int& out, char* text, std::size_t, std::size_t textLength) {
    out = 0;
    devhost::fillText(answers().ownMainMethod ? "NEWTON" : "", text, textLength);
}

void CHECK_EQXSQSIM_F(Int& equationOrientedRun) {
    equationOrientedRun = answers().equationRun ? 1 : 0;
}

void SZR_TRAYDIMENSION_DEF(const Int&, Int&, Real&, Real& capDiameter, Real*, Real*, Real*, Int*, Int*, Int*,
                           Int*) {
    constexpr Real usual = 0.1;  // m
    // Only a missing diameter is replaced, so one that the caller supplies is kept.
    if (!tower::given(capDiameter)) capDiameter = usual;
}

/// Without a cap diameter, the number of caps is 0.
void SZR_NUMBEROFCAPS(Int& passes, Real&, Int*, Int*, Real*, Real*, Real*, Real*, Real*, Real&, Real& capDiameter,
                      Real&, Real&, Int* capsOfPanels, Int*) {
    // Each pass gets the same count, so the array needs room for as many entries as there are
    // passes.
    std::fill_n(capsOfPanels, passes, tower::given(capDiameter) ? answers().bubbleCaps : 0);
}

Int HDB_PACKINGDB() {
    return 0;
}

void HDB_TIMINT(const Int&, Real& sinceLast, Real& used) {
    sinceLast = answers().secondsPerLook;
    // The time used is stored back into the answers and builds up: with 5 seconds per look and a
    // start at 0, the third query returns 15.
    used = answers().secondsUsed += sinceLast;
}

Int HDB_IAPCBR(const Int&) {
    // With a setting of 3, the first two polls return 0 and the third returns 1. The counter then
    // stays at 0, so later polls return 0 again. The test for a positive value comes first to keep
    // an unset counter from going negative.
    return answers().interruptAtPoll > 0 && --answers().interruptAtPoll == 0 ? 1 : 0;
}
