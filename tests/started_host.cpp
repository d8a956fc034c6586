// Resets the host before each test, so that a test's result doesn't depend on the tests that ran before it.
#include <gtest/gtest.h>

#include "devhost/host/host.h"

namespace {

struct NewHostForEachTest : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { devhost::resetHost(); }
};

[[maybe_unused]] const bool registered = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new NewHostForEachTest);  // googletest deletes it
    return true;
}();

}  // namespace
