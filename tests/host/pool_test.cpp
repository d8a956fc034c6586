// What the library borrows from the host's pool goes back, however often it changes its mind and whichever way it
// leaves.
#include "host/pool.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "devhost/host/host.h"
#include "devhost/host/pool.h"

namespace {

TEST(PoolMemory, GoesBackWithItsScope) {
    devhost::resetHost();
    const Int held = devhost::pool::heldBlocks();
    const auto leaveHalfway = [&] {
        tower::PoolInts words(5);
        words[5] = 7;
        words.allocate(9);
        EXPECT_EQ(devhost::pool::heldBlocks(), held + 1);
        EXPECT_EQ(words[5], 0);
        throw std::runtime_error("no way on");
    };
    EXPECT_THROW(leaveHalfway(), std::runtime_error);
    EXPECT_EQ(devhost::pool::heldBlocks(), held);
}

}  // namespace
