#include "engine/engine.h"
#include "tests/PowerCut.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(StoreTest, EveryKindOfValueIsReadBackAsItWasStored) {
    Bytes large(3 << 20, 7);
    large[5] = 0;
    store::set("on", true);
    store::set("count", -12);
    store::set("time", 1700000000.123456);
    store::set("sid", "S0001\n日本");
    store::set("../odd key/é", "odd");
    store::set("nbk", large);

    EXPECT_TRUE(store::getBool("on"));
    EXPECT_EQ(store::getInt("count"), -12);
    EXPECT_EQ(store::getDouble("time"), 1700000000.123456);
    EXPECT_EQ(store::getText("sid"), "S0001\n日本");
    EXPECT_EQ(store::getText("../odd key/é"), "odd");
    EXPECT_EQ(store::getBytes("nbk"), large);
    EXPECT_FALSE(fileExists(writablePath() + "odd key/é"));
}

// Values are stored whenever the player leaves the app. Syncing unchanged ones, too, would make the player wait for the
// disk.
TEST(StoreTest, AnUnchangedValueIsNotSyncedToTheDisk) {
    store::set("sid", "S0001");
    const auto countSyncs = [](const char* value) {
        return powerCutsDuring(writablePath(), [value] { store::set("sid", value); }).size() - 1;
    };
    EXPECT_EQ(countSyncs("S0001"), 0u);
    EXPECT_EQ(countSyncs("S0002"), 2u);
    EXPECT_EQ(store::getText("sid"), "S0002");
}

TEST(StoreTest, AnAbsentValueReadsAsTheDefault) {
    store::set("gone", true);
    store::remove("gone");
    EXPECT_FALSE(store::getBool("gone"));
    EXPECT_TRUE(store::getBool("gone", true));
    EXPECT_EQ(store::getInt("gone", 5), 5);
    EXPECT_EQ(store::getDouble("gone"), 0);
    EXPECT_EQ(store::getText("gone"), "");
    EXPECT_TRUE(store::getBytes("gone").empty());
}

// The phone may kill the app while it writes a large value.
TEST(StoreTest, AKilledProcessesTemporaryFileIsDeletedWhenTheValueIsStoredAgain) {
    store::set("nbk.old", 1);
    const std::string part = writablePath() + "store/nbk.Ab12Cd";
    ASSERT_TRUE(writeFile(part, "half a va"));
    store::set("nbk", 2);
    EXPECT_FALSE(fileExists(part));
    EXPECT_EQ(store::getInt("nbk.old"), 1);
}

TEST(StoreTest, AValueThatCannotBeStoredIsReported) {
    removeFolder(writablePath() + "store");
    EXPECT_TRUE(writeFile(writablePath() + "store", "a file in the way"));
    expectError("on could not be stored");
    EXPECT_FALSE(store::set("on", true));
    removeFile(writablePath() + "store");
}
