#include "engine/engine.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(StoreTest, KeepsEveryKindOfValue) {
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
    EXPECT_EQ(filesIn(writablePath()), std::vector<std::string>{});
}

TEST(StoreTest, AnAbsentValueReadsAsTheDefault) {
    store::set("on", true);
    store::remove("on");
    EXPECT_FALSE(store::getBool("on"));
    EXPECT_TRUE(store::getBool("on", true));
    EXPECT_EQ(store::getInt("count", 5), 5);
    EXPECT_EQ(store::getDouble("time"), 0);
    EXPECT_EQ(store::getText("sid"), "");
    EXPECT_TRUE(store::getBytes("nbk").empty());
}

TEST(StoreTest, AValueThatCannotBeStoredIsReported) {
    int errors = 0;
    setLogListener([&](LogLevel level, const std::string&) { errors += level == LogLevel::Error; });
    EXPECT_TRUE(writeFile(writablePath() + "store", "a file in the way"));
    EXPECT_FALSE(store::set("on", true));
    setLogListener({});
    EXPECT_EQ(errors, 1);
}
