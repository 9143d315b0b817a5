#pragma once
#include "engine/platform/JavaExport.h"
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>

// Runs the game's real activity in a Java VM. The activity loads libgame.so, with which the test is linked, too. So the
// test can call the activity through the same C++ functions as the game.
class JavaMachine : public testing::Test {
protected:
    static void SetUpTestSuite() {
        setenv("LC_ALL", "C.UTF-8", 1);  // else Java misreads Japanese names of folders
        std::string build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
        std::string lines[] = {"-Djava.class.path=" + build + "/java/classes",
                               "-Dgame=" + build + "/Classes/libgame.so", "-Xrs", "-XX:+DisableAttachMechanism",
                               "-XX:-UsePerfData"};
        std::vector<JavaVMOption> options;
        for (auto& line : lines) options.push_back({line.data(), nullptr});
        JavaVMInitArgs arguments{JNI_VERSION_1_8, static_cast<jint>(options.size()), options.data(), JNI_FALSE};
        JavaVM* machine = nullptr;
        void* env = nullptr;
        ASSERT_EQ(JNI_CreateJavaVM(&machine, &env, &arguments), JNI_OK);
        ASSERT_TRUE(static_cast<JNIEnv*>(env)->FindClass(ACTIVITY_PATH));
    }
};
