// The block status determines the message that the engineer reads at the end of a run.
#include <gtest/gtest.h>

#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "host/hdb.h"
#include "towermod/towermod.h"

namespace {

TEST(BlockStatus, BecomesTheHostsMessage) {
    using Host = devhost::BlockStatus;
    devhost::resetHost();
    const struct {
        Int status, code;  // the block's status, and the code that is passed to the host
        Host::Kind kind;
        std::string text;
    } cases[] = {
        {0, 0, Host::Good, ""},
        {-4, -4, Host::Error, "COLUMN DRIES UP"},
        {-8, -8, Host::Error, "FAILED TO SATISFY DESIGN SPEC;  MANIPULATED VARIABLE(S) AT BOUND"},
        {-10, -10, Host::Error, "COMPONENT MASS BALANCE CALCULATIONS FAILED TO CONVERGE."},
        {-15, -15, Host::Error, "COLUMN FEEDS CONTAIN ONLY ONE COMPONENT."},
        {-16, -16, Host::Warning, "VAP DENSITY GREATER THAN LIQ DENSITY.SZRAT CALCULATIONS SKIPPED."},
        {-27, -27, Host::Error, "THE SOLUTION IS INVALID DUE TO NEGATIVE FLOWS ON SOME STAGES."},
        {-99, -9999, Host::Error, ""},                   // no time left
        {-9999, -tower::missingInt(), Host::Error, ""},  // the run didn't finish
        {-1001, -1, Host::Error, ""},                    // the equation-oriented model's own errors
        {-1099, -99, Host::Error, ""},
        {-1100, -1100, Host::Error, ""},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.status);
        Int status = expected.status, out1 = 0, out2 = 0, flag = 0;
        TOWR_EUDL14(&status, &out1, &out2, &flag);
        EXPECT_EQ(devhost::blockStatus().code, expected.code);
        EXPECT_EQ(devhost::blockStatus().kind, expected.kind);
        if (!expected.text.empty()) {
            EXPECT_EQ(devhost::blockStatus().text, expected.text);
        }
    }
}

}  // namespace
