// The library refuses requests for a model that is out of date. It must accept all requests in the orders that are
// usual for a host.
#include <gtest/gtest.h>

#include <algorithm>

#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "tests/common.h"
#include "tests/eo/towers.h"
#include "tests/whole_system/watched_tower.h"

namespace whole_system {
namespace {

using enum Call;

TEST(UsualOrder, NothingIsRefused) {
    // Each name selects a case with other parts of the model, and every case goes through the same
    // three sequences on one tower.
    for (const char* name : {"plain", "narrow key components", "runback by a duty", "furnace with bypass",
                             "stripper with a further feed", "rated stripper", "thermal vapour", "purity"}) {
        SCOPED_TRACE(name);
        const tower::test::ModelCase& c = tower::test::modelCase(name);
        WatchedTower t(c.input());
        c.answer(devhost::answers());
        const auto take = [&](std::initializer_list<Call> calls) {
            for (const Call call : calls) {
                const Answer answer = t.take(call);
                // Counts whole lines equal to the word that a refused request adds, so the same
                // word inside a message doesn't matter.
                EXPECT_EQ(std::ranges::count(answer, "refused"), 0) << nameOf(call);
                EXPECT_TRUE(solved(t)) << nameOf(call);
                if (call != Report && call != ReportOfModel) continue;
                const auto ofResults = [](const std::string& line) { return line.find("RESULTS") != line.npos; };
                EXPECT_TRUE(std::ranges::any_of(answer, ofResults)) << nameOf(call);
            }
        };
        take({Check, Calculate, CheckForEquations, Configure, Build, Configure, Build2});
        // Every take clears the recorded calls when it starts, so this count covers Build2 alone.
        EXPECT_EQ(devhost::calls::count("OPX_GROUP"), 0) << "the kept model serves";
        // An input check between Residuals and Jacobian must not make the model out of date, and
        // neither must copying back.
        take({Initialise, Residuals, Check, Configure, Jacobian, CopyBack, Configure, Jacobian});
        take({ResultsOnly, ReportOfModel, Report, SequentialSolve, Check, Build, Residuals});
        // Compared once at the end, as the faults of all calls stay in the list.
        EXPECT_EQ(t.faults, Faults{});
    }
}

}  // namespace
}  // namespace whole_system
