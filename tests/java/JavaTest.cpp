#include "engine/platform/Java.h"
#include "engine/base/Frame.h"
#include "engine/platform/JavaExport.h"
#include "engine/platform/System.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

// The real activity in a real Java machine, which loads the real library: the one that this test is linked to.
class JavaTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        std::string lines[] = {"-Djava.class.path=" JAVA_CLASSES, "-Dgame=" GAME_LIBRARY, "-Xrs"};
        std::vector<JavaVMOption> options;
        for (auto& line : lines) options.push_back({line.data(), nullptr});
        JavaVMInitArgs arguments{JNI_VERSION_1_8, static_cast<jint>(options.size()), options.data(), JNI_FALSE};
        JavaVM* machine = nullptr;
        void* env = nullptr;
        ASSERT_EQ(JNI_CreateJavaVM(&machine, &env, &arguments), JNI_OK);
        ASSERT_TRUE(static_cast<JNIEnv*>(env)->FindClass(ACTIVITY_PATH));
    }
};

}  // namespace

TEST_F(JavaTest, CallsFindTheirMethodByNameAndTypes) {
    EXPECT_EQ(javaCall<std::string>("getVerString"), "1.0.0");
    EXPECT_EQ(javaCall<std::string>("getVerString", 1), "");
    EXPECT_EQ(javaCall<int>("getVerString"), 0);
    EXPECT_FALSE(javaCall<bool>("noSuchMethod", "a", 1.5f, std::int64_t{1}));
    EXPECT_EQ(javaCall<std::string>("getVerString"), "1.0.0");  // nothing is left of the failures
}

TEST_F(JavaTest, AnAnswerFromAnotherThreadArrivesOnTheMainThreadWithEveryCharacter) {
    const std::string text = "サイコロ🎲と😀";
    javaCall("showMsg", text);
    step(0);  // the activity's thread sets to work
    EXPECT_TRUE(systemRequests().empty());
    step(0);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests()[0].text, text);
}
