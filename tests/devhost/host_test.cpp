// The services of devhost that results depend on: the pool, stored results, streams, flashes and messages.
#include "devhost/host/host.h"

#include <gtest/gtest.h>

#include <numeric>

#include "devhost/host/answers.h"
#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/host/streams.h"
#include "host/cu.h"
#include "host/engine/eqx.h"
#include "host/hdb.h"
#include "host/ku.h"
#include "host/messages.h"
#include "host/pool.h"
#include "host/streams/flash.h"
#include "host/streams/properties.h"
#include "host/streams/xst.h"

using namespace devhost;

namespace {

// GoogleTest builds a new fixture for every test, so each one starts with a reset host and does
// not depend on what an earlier test left in the global arrays.
class Host : public testing::Test {
  protected:
    Host() {
        resetHost();
        // The order gives the component numbers used in the lists below: C3 is 1, water 2, NAPHTHA
        // 3 and GASOIL 4.
        useComponents({lightEnd("C3"), water(), petroleumFraction("NAPHTHA", 390, 0.74),
                       petroleumFraction("GASOIL", 600, 0.87)});
    }
};

TEST_F(Host, PoolBlocksKeepTheirContentsAndComeBack) {
    // Taken before anything is allocated, so that the end of the test can show that each word has
    // been given back.
    const Int blocks = pool::heldBlocks(), words = pool::heldWords();
    std::vector<Int> handles;
    for (Int n = 1; n <= 60; ++n) {
        Int handle, location;
        HDB_ALLOCI(n, handle, location);
        // Each block is filled with its own handle. If two blocks overlapped, the later one would
        // leave its handle in the other, and the loop below would find it.
        tower::poolInts(location, n).fill(n, handle);
        handles.push_back(handle);
        if (n % 3 == 0) {  // makes holes between the remaining blocks
            // Every third round frees the last block but one: round 3 frees the block of 2 words,
            // round 6 that of 5 words. Of the 60 blocks, 40 remain.
            HDB_ATFREE(handles[handles.size() - 2]);
            handles.erase(handles.end() - 2);
        }
    }
    for (const Int handle : handles) {
        const Int length = HDB_LENTHI(handle);
        // The location is asked for again by handle instead of being remembered from the
        // allocation.
        const Int location = HDB_LOCATI(handle);
        for (Int i = 1; i <= length; ++i) ASSERT_EQ(tower::poolInts(location, length)[i], handle);
    }
    for (const Int handle : handles) HDB_ATFREE(handle);
    Int array = EQX_DMALLOC(100);
    EQX_DFREE(array);
    // Freeing also sets the caller's variable to 0.
    EXPECT_EQ(array, 0);
    // Handle 0 stands for no block. Freeing it must not count as a mistake, which the empty error
    // list below confirms.
    HDB_ATFREE(0);
    EXPECT_EQ(pool::heldBlocks(), blocks);
    EXPECT_EQ(pool::heldWords(), words);
    EXPECT_TRUE(pool::errors().empty());
}

TEST_F(Host, PoolShowsMistakesAndSurvivesThem) {
    Int handle, location;
    HDB_ALLOCI(10, handle, location);
    // The mistake is recorded and the block stays, so the proper call with the handle adds no
    // second error.
    HDB_ATFREE(location);  // not the handle
    EXPECT_EQ(pool::errors().size(), 1u);
    HDB_ATFREE(handle);
    // The second error comes from freeing the same handle twice. After that the handle has no
    // location any more.
    HDB_ATFREE(handle);
    EXPECT_EQ(pool::errors().size(), 2u);
    EXPECT_EQ(HDB_LOCATI(handle), 0);

    // The limit itself is still allowed: 6 words are refused by both ways of allocating, with 0 as
    // the answer, and 5 are granted.
    pool::limit(5);
    HDB_ALLOCI(6, handle, location);
    EXPECT_EQ(handle, 0);
    EXPECT_EQ(EQX_IMALLOC(6), 0);
    HDB_ALLOCI(5, handle, location);
    EXPECT_NE(handle, 0);
}

#if defined(__SANITIZE_ADDRESS__)
TEST_F(Host, SanitizerSeesWordsOutsideBlocks) {
    Int first, second, location, next;
    HDB_ALLOCI(4, first, location);
    HDB_ALLOCI(4, second, next);
    // Being volatile keeps the compiler from dropping the reads. EXPECT_DEATH runs them in a child
    // process, so this test goes on after each one.
    volatile Int word = 0;
    // The block covers location to location + 3, so this is the first word behind it. The next
    // reads try the word before a block, a handle mistaken for a location, and a freed block.
    EXPECT_DEATH(word = tower::poolInt(location + 4), "AddressSanitizer");
    EXPECT_DEATH(word = tower::poolInt(next - 1), "AddressSanitizer");
    EXPECT_DEATH(word = tower::poolInt(first), "AddressSanitizer");
    HDB_ATFREE(first);
    EXPECT_DEATH(word = tower::poolInt(location), "AddressSanitizer");
    (void)word;
}
#endif

TEST_F(Host, StoredResultsSpreadAndGatherBack) {
    constexpr Int stages = 3, narrow = 2, wide = 4;
    const Int list[] = {2, 4};
    // The arrays have room for all 4 components from the start because CU_NCPACK spreads the 2
    // stored columns in place.
    std::vector<Real> work(100), X(stages * wide), Y(stages * wide);
    std::iota(X.begin(), X.begin() + stages * narrow, 1);
    std::iota(Y.begin(), Y.begin() + stages * narrow, 11);
    const std::vector<Real> x = X, y = Y;

    // The last argument chooses the direction: 1 spreads the columns to the components in list,
    // and 0 gathers them again.
    CU_NCPACK(stages, narrow, wide, list, work.data(), X.data(), Y.data(), 1);
    // Stages run fastest. The columns 1, 2, 3 and 4, 5, 6 move to components 2 and 4, and the
    // components not in the list get 0.
    EXPECT_EQ(X, (std::vector<Real>{0, 0, 0, 1, 2, 3, 0, 0, 0, 4, 5, 6}));
    CU_NCPACK(stages, narrow, wide, list, work.data(), X.data(), Y.data(), 0);
    EXPECT_TRUE(std::equal(x.begin(), x.begin() + stages * narrow, X.begin()));
    EXPECT_TRUE(std::equal(y.begin(), y.begin() + stages * narrow, Y.begin()));

    std::vector<Real> XT(stages * wide), YT(stages * wide), back(stages * narrow), backY(stages * narrow);
    CU_NCRPAC(stages, narrow, wide, list, XT.data(), YT.data(), X.data(), Y.data(), 1);
    // The same values with components running fastest: stage 1 has the row 0, 1, 0, 4, and stage 2
    // the row 0, 2, 0, 5.
    EXPECT_EQ(XT, (std::vector<Real>{0, 1, 0, 4, 0, 2, 0, 5, 0, 3, 0, 6}));
    CU_NCRPAC(stages, narrow, wide, list, XT.data(), YT.data(), back.data(), backY.data(), 0);
    EXPECT_TRUE(std::equal(back.begin(), back.end(), x.begin()));

    std::vector<Real> draws{1, 2, 3, 4, 0, 0, 0, 0};  // two rows
    CU_NCPAC3(2, narrow, wide, list, work.data(), draws.data(), 1);
    // The rows 1, 2 and 3, 4 each widen to four components. The second row has to move before the
    // first one grows over it, or be kept in work.
    EXPECT_EQ(draws, (std::vector<Real>{0, 1, 0, 2, 0, 3, 0, 4}));
    CU_NCPAC3(2, narrow, wide, list, work.data(), draws.data(), 0);
    EXPECT_EQ(std::vector<Real>(draws.begin(), draws.begin() + 4), (std::vector<Real>{1, 2, 3, 4}));
}

TEST_F(Host, ProfilesAreCompletedWithinTheirSections) {
    const Real m = tower::missingReal();
    const Int sections[] = {5, 2, 1};
    std::vector<Real> profile{m, 10, m, 30, m, m, 7, m}, work(8);
    CU_NCPROF(3, 8, sections, profile.data(), work.data());
    // In the first section the ends take the nearest value, and the gap between 10 and 30 becomes
    // 20. The second section takes its own 7 and nothing from the 30 before it. The third has no
    // value and continues with 7.
    EXPECT_EQ(profile, (std::vector<Real>{10, 10, 20, 30, 30, 7, 7, 7}));
}

TEST_F(Host, FindsConnectionsThatArriveOnAStage) {
    // Streams 1 and 3 take a quarter and three quarters of the liquid drawn from stage 2 and return to stage 1.
    constexpr Int connections = 3, stages = 2;
    // Each array holds four blocks, one behind the other. Only the third is filled here, hence the
    // offsets of 2 * stages and 2 * connections.
    std::vector<Int> counts(4 * stages), starts(4 * stages), lists(4 * connections);
    const Int sources[] = {2, 1, 2};
    const Real flows[] = {1, 9, 3}, liquid[] = {0, 4}, vapour[] = {0, 0};
    // Two connections arrive on stage 1. Their numbers, 1 and 3, begin at position 1 of the
    // block's list.
    counts[2 * stages] = 2;
    starts[2 * stages] = 1;
    lists[2 * connections] = 1;
    lists[2 * connections + 1] = 3;
    Int drawStage, connection;
    Real fraction;
    const auto find = [&](Int occurrence) {
        Int stage = 1;
        CU_GETPA(connections, stages, 3, stage, occurrence, &counts[0], &counts[stages], &counts[2 * stages],
                 &counts[3 * stages], starts.data(), lists.data(), sources, flows, liquid, vapour, drawStage,
                 fraction, connection);
    };
    find(2);
    EXPECT_EQ(connection, 3);
    EXPECT_EQ(drawStage, 2);
    // Connection 3 carries 3 of the 4 that leave stage 2 as liquid, which gives 0.75.
    EXPECT_DOUBLE_EQ(fraction, 0.75);
    // There are just two arrivals. Connection 0 tells a caller that counts upwards that it has
    // passed the last one.
    find(3);
    EXPECT_EQ(connection, 0);
}

/// Handles a feed as the library does: finds it, copies it, and flashes it at the stage's pressure.
TEST_F(Host, StreamFlashesAdiabaticallyToTheSameEnthalpy) {
    const Int feed = streams::material("CRUDE", {0.1, 0, 0.5, 0.4}, 500, 8e5);
    Int descriptor, vector, streamClass, out, scratch, status, components;
    XST_LOCATS(feed, descriptor, vector, streamClass, out);
    // The name takes two words of four characters each and is filled up with blanks.
    EXPECT_EQ(tower::unpackText(&tower::poolInt(descriptor + 5), 2), "CRUDE   ");
    std::vector<Int> list(4);
    XST_SCPACK(1, &feed, components, list.data());
    EXPECT_EQ(components, 3);
    // Water has no flow in this feed and is left out. The unused end of the list stays 0.
    EXPECT_EQ(list, (std::vector<Int>{1, 3, 4, 0}));

    XST_SDUMMY(streamClass, scratch, out);
    // The flash works on this copy so that the feed keeps its own state, which the last check of
    // the test confirms.
    XST_APSCPY(streamClass, vector, scratch);
    const Int options[6] = {};
    VLQ_FLASH(&tower::poolReal(scratch), 1, nullptr, nullptr, options, 1, 2, 1, 30, 1e-4, 1.5e5, 0, 500, 2, 2, 0,
              -1, nullptr, nullptr, status);
    ASSERT_EQ(VLQ_FLSTAT(0, status), 0);

    // Takes no arguments: it reads the phases that the flash left in the host's work arrays, so it
    // has to come after the flash.
    const tower::FlashedPhases phases;
    ASSERT_EQ(phases.components, 3);
    const Real T = HDB_STWKWK[tower::StreamWorkReal::FlashTemperature];
    const Real v = HDB_STWKWK[tower::StreamWorkReal::FlashVapourFraction];
    // No heat is added, so the vapour that forms at the lower pressure takes its heat from the
    // mixture and cools it.
    EXPECT_LT(T, 500);
    EXPECT_GT(v, 0.1);
    Real enthalpies[2], derivative;
    TDX_ENTHL(T, 1.5e5, &phases.liquid[1], 3, &phases.list[1], nullptr, 2, 1, 1, enthalpies[0], derivative,
              status);
    TDX_ENTHV(T, 1.5e5, &phases.vapour[1], 3, &phases.list[1], nullptr, 2, 1, 1, enthalpies[1], derivative,
              status);
    const streams::Material crude = streams::read(feed);
    // Liquid and vapour, weighted by their shares, must have the enthalpy of the feed. The
    // tolerance is a fraction of that enthalpy, so the check needs it to be positive.
    EXPECT_NEAR((1 - v) * enthalpies[0] + v * enthalpies[1], crude.enthalpy, 1e-8 * crude.enthalpy);
    EXPECT_EQ(HDB_STWKWK[tower::StreamWorkReal::FlashVapourEnthalpy], enthalpies[1]);
    EXPECT_EQ(crude.T, 500) << "the feed itself stays as it is";
}

TEST_F(Host, FreeWaterFormsOnlyWhereWaterIsNamed) {
    const Int list[] = {1, 2, 3};
    const Real feed[] = {0.1, 0.5, 0.4};
    Real x[3], y[3], T = 320, vapour, hydrocarbon;
    Int status;
    // With 0 no component is named as water and the liquid stays in one phase, although water is
    // in the feed. With 2 a separate water phase may form.
    for (const Int waterComponent : {0, 2}) {
        VLQ_XFLASH(2, 3, list, feed, x, y, nullptr, nullptr, 30, 1e-4, waterComponent, 2e5, 0, T, vapour,
                   hydrocarbon, 2, status);
        ASSERT_EQ(VLQ_FLSTAT(0, status), 0);
        if (waterComponent == 0) {
            EXPECT_EQ(hydrocarbon, 1);
            continue;
        }
        EXPECT_LT(hydrocarbon, 0.6);
        const Real liquid = 1 - vapour;
        // The water of the feed, 0.5, is found again in three places: the free water, which counts
        // as pure, the hydrocarbon liquid and the vapour.
        EXPECT_NEAR(liquid * (1 - hydrocarbon) + liquid * hydrocarbon * x[1] + vapour * y[1], 0.5, 1e-9);
    }
}

/// Each derivative must match the slope of its property over temperature.
TEST_F(Host, PhasePropertiesFitTheirDerivatives) {
    const Int list[] = {1, 2, 3, 4};
    const Real z[] = {0.2, 0.05, 0.35, 0.4};
    struct Values {
        Real phi[4], h, s, g, v, dPhi[4], dH, dS, dG, dV;
    };
    for (const bool liquid : {true, false}) {
        // Returns the properties and their derivatives at one temperature, for the phase chosen by
        // the loop.
        const auto at = [&](Real T) {
            Values r;
            Int status;
            if (liquid) {
                TDX_LMTHMY(T, 3e5, z, z, 4, list, nullptr, 2, 1, 1, 1, 1, 1, 1, r.phi, r.h, r.s, r.g, r.v, r.dPhi,
                           r.dH, r.dS, r.dG, r.dV, status);
            } else {
                TDX_VMTHRM(T, 3e5, z, 4, list, nullptr, 2, 1, 1, 1, 1, 1, 1, r.phi, r.h, r.s, r.g, r.v, r.dPhi,
                           r.dH, r.dS, r.dG, r.dV, status);
            }
            return r;
        };
        constexpr Real T = 450, step = 0.01;
        const Values below = at(T - step), here = at(T), above = at(T + step);
        const auto expectSlope = [&](Real low, Real high, Real derivative) {
            // A central difference, whose error shrinks with the square of the step. One-sided
            // slopes would be too coarse for the tolerance below.
            const Real slope = (high - low) / (2 * step);
            // The absolute part keeps the check meaningful when the slope is close to 0.
            EXPECT_NEAR(derivative, slope, 1e-6 * std::abs(slope) + 1e-9);
        };
        expectSlope(below.phi[2], above.phi[2], here.dPhi[2]);
        expectSlope(below.h, above.h, here.dH);
        expectSlope(below.s, above.s, here.dS);
        expectSlope(below.g, above.g, here.dG);
        expectSlope(below.v, above.v, here.dV);
    }
}

TEST_F(Host, KeepsMessagesAndStatusForTheUser) {
    static constexpr tower::Message table[] = {{7, tower::Warning, "STAGE {I3}\nDRIES UP"}};
    static constexpr tower::Messages messages("ROUTINE", tower::Messages::Level::Block, table);
    messages.issue(7, {12});
    ASSERT_EQ(devhost::messages::all().size(), 1u);
    const auto& message = devhost::messages::all()[0];
    EXPECT_EQ(message.routine, "ROUTINE");
    EXPECT_EQ(message.number, 7);
    // {I3} sets the number in three places, so 12 brings a blank of its own after the one in the
    // text. The line break divides the message into two lines.
    EXPECT_EQ(message.lines, (std::vector<std::string>{"STAGE  12", "DRIES UP"}));

    // Two texts of 17 words each: the number of words in use, then up to 16 words of text. The 15
    // characters below need 4 words.
    std::vector<Int> texts(2 * 17);
    texts[17] = 4;
    tower::packText("COLUMN DRIES UP", &texts[18], 16);
    const Int codes[] = {1, -2};
    Int out1, out2;
    // The status -2 is the second of the codes, so the second text is shown. Its negative sign
    // makes it a warning, and status 0 below makes the block good again.
    KU_STAT01(-2, texts.data(), codes, 2, 0, out1, out2);
    EXPECT_EQ(blockStatusText(), "WARNING: COLUMN DRIES UP");
    KU_STAT01(0, texts.data(), codes, 2, 0, out1, out2);
    EXPECT_EQ(blockStatus().kind, BlockStatus::Good);
}

TEST_F(Host, NewFeedFlowReachesItsStages) {
    // Feed 2 sends vapour to stage 1 and liquid to stage 3; stage 2 has no feed and so no row of components.
    const Int mark[] = {0, -1, 0}, liquidStage[] = {3, 3}, vapourStage[] = {3, 1};
    const Real vapourFraction[] = {0, 0.25}, hL[] = {10, 20}, hV[] = {0, 100}, x[] = {0.5, 0.5, 0, 1},
               y[] = {0, 0, 1, 0};
    Real total = 12, flow[] = {2, 0, 10}, heat[] = {200, 0, 160}, rows[] = {2, 0, 2, 8}, feeds[] = {4, 8},
         boundary[1];
    // The flow of feed 2 falls from 8 to 4. A quarter of the change, -1, is vapour for stage 1,
    // and -3 is liquid for stage 3. The heat changes by -1 * 100 = -100 and -3 * 20 = -60.
    CU_FFINNC(2, 3, mark, 2, 4, total, flow, heat, rows, liquidStage, vapourStage, vapourFraction, hL, hV, x, y,
              feeds, mark, boundary, 4);
    EXPECT_EQ(total, 8);
    EXPECT_EQ(std::vector<Real>(flow, flow + 3), (std::vector<Real>{1, 0, 7}));
    EXPECT_EQ(std::vector<Real>(heat, heat + 3), (std::vector<Real>{100, 0, 100}));
    EXPECT_EQ(std::vector<Real>(rows, rows + 4), (std::vector<Real>{1, 0, 2, 5}));

    // Without a stage, its vapour joins the stream from the top of the column, its liquid the one from the bottom.
    CU_NTCM10[tower::Ntcm10::Sections] = 1;
    const Int none[] = {0, 0};
    Real passing[] = {1, 0, 1, 50, 0.5, 0.5, 3, 90};  // of each: fractions, flow, enthalpy flow
    // The first call has stored 4 as the flow of feed 2, so 8 means a rise of 4: 1 as vapour and 3
    // as liquid.
    CU_FFINNC(2, 3, mark, 2, 8, total, flow, heat, rows, none, none, vapourFraction, hL, hV, x, y, feeds, mark,
              passing, 4);
    EXPECT_EQ(std::vector<Real>(flow, flow + 3), (std::vector<Real>{1, 0, 7}));
    // The bottom stream grows from 3 to 6. Its first component stays at 0.5 * 3 = 1.5, which is
    // now 0.25 of the whole, and its enthalpy flow rises by 3 * 20 to 150.
    EXPECT_EQ(std::vector<Real>(passing, passing + 8), (std::vector<Real>{1, 0, 2, 150, 0.25, 0.75, 6, 150}));
}

}  // namespace
