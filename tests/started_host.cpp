// The host runs before the first test, so that a test reads the same missing markers alone as behind others.
#include <gtest/gtest.h>

#include "devhost/host/host.h"

namespace {

struct StartedHost : testing::Environment {
    void SetUp() override { devhost::resetHost(); }
};

[[maybe_unused]] const auto* const registered = testing::AddGlobalTestEnvironment(new StartedHost);

}  // namespace
