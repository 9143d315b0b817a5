#include "engine/platform/Java.h"
#include "JavaMachine.h"
#include "engine/base/Frame.h"
#include "engine/platform/System.h"
#include <gtest/gtest.h>

using namespace engine;

TEST_F(JavaMachine, ACallOfAnUnknownMethodReturnsNothingAndDoesNoHarm) {
    const auto version = javaCall<std::string>("getVerString");
    EXPECT_NE(version, "");
    EXPECT_EQ(javaCall<std::string>("getVerString", 1), "") << "the method has no parameter";
    EXPECT_EQ(javaCall<int>("getVerString"), 0) << "the method returns text";
    EXPECT_FALSE(javaCall<bool>("noSuchMethod", "a", 1.5f, std::int64_t{1}));
    EXPECT_EQ(javaCall<std::string>("getVerString"), version) << "failed calls must not disturb later ones";
}

TEST_F(JavaMachine, AnAnswerFromAJavaThreadArrivesInALaterFrameWithAllCharacters) {
    const std::string text = "サイコロ🎲と😀";
    javaCall("showMsg", text);
    step(0);  // begins to show it, on another thread
    EXPECT_TRUE(systemRequests().empty());
    step(0);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests()[0].text, text);
}
