#include "Service/Shop/Balance.h"
#include "GameEvents.h"
#include "tests/Run.h"
#include <gtest/gtest.h>
#include <optional>

TEST(BalanceTest, ChangesOfAFrameSendOneEventWhichWaitsWhileCountsAreFrozen) {
    int coins = 1, events = 0;
    engine::EventListener screen(GameEvent::ownedChanged, [&] { ++events; });
    changeBalance(coins, 2);
    changeBalance(coins, -5);
    EXPECT_EQ(coins, 0);
    EXPECT_EQ(events, 0);
    run(0.1);
    EXPECT_EQ(events, 1);

    std::optional<FrozenCounts> cutin(std::in_place);
    changeBalance(coins, 10);
    run(0.1);
    EXPECT_EQ(events, 1);
    cutin.reset();
    run(0.1);
    EXPECT_EQ(events, 2);
}
