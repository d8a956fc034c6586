// The engine's routines for checking and configuring a model. Tests can set some of their results (answers.h).
#include <algorithm>
#include <numeric>

#include "devhost/host/answers.h"
#include "devhost/host/text.h"
#include "devhost/vectors/model_layout.h"
#include "host/engine/model_options.h"
#include "host/engine/model_setup.h"
#include "host/hdb.h"

using devhost::answers;
using namespace tower;

void EQX_GENCFG(char* text1, char* text2, char* text3, Int* options, Int&, std::size_t length1,
                std::size_t length2, std::size_t length3) {
    devhost::fillText("", text1, length1);
    devhost::fillText("", text2, length2);
    devhost::fillText("", text3, length3);
    // All options are cleared first, so this must come before the single option is set.
    // ModelOption counts from 1, hence the subtraction.
    std::fill_n(options, devhost::modelOptionWords, 0);
    options[ModelOption::WaterFugacity - 1] = answers().waterFugacity ? 1 : 0;
}

void OPX_COLSORT(Int* list, const Int& count) {
    std::sort(list, list + count);
}

// Sorts positions instead of the values, which stay as they are. Positions count from 1: the
// values 5, 2, 9 give the order 2, 1, 3. Equal values may come in either order, since std::sort
// isn't stable.
void OPX_ANLZRSRT(const Real* values, Int* order, const Int& count) {
    std::iota(order, order + count, Int{1});
    std::sort(order, order + count, [&](Int a, Int b) { return values[a - 1] < values[b - 1]; });
}

void KNFBLK_CHK_STDVOL(const Int&, const Int*, Int& available) {
    available = logical(answers().standardVolumes);
}

// KNFBLK_CHK_NZC accepts only block + 1, which is the result for outlet 1: block 7 gives 8.
void KNFBLK_INQ_SOUT(const Int& block, const Int& outlet, Int& info) {
    info = block + outlet;
}

// Adds at most 1 to the caller's error count, however many components are out of range, and never
// resets it. An empty list passes the component check.
void KNFBLK_CHK_NZC(const Int& block, const Int& info, const Int&, const Int&, const Int&, const Int&, const Int&,
                    const Int& components, const Int* list, const Int&, Int& errors) {
    const auto known = [](Int c) { return c >= 1 && c <= hostComponentCount(); };
    if (info != block + 1 || !std::all_of(list, list + components, known)) ++errors;
}

void KNFBLK_INQ_DEPCMP1(const Int&, Int& first, Int& last) {
    first = answers().dependentComponents.first;
    last = answers().dependentComponents.last;
}

void KNFBLK_INQ_KEYCOMPS(const Int&, Int& first, Int& last) {
    first = answers().keyComponents.first;
    last = answers().keyComponents.last;
}

void KNFBLK_INQ_PERTURB(const Int&, Int& setting) {
    setting = answers().perturbation;
}
