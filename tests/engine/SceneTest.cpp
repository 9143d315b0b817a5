#include "engine/engine.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Writes down what happens to it.
class Recorded : public Scene {
public:
    Recorded(std::string name, std::vector<std::string>& log) : _log(log) { setName(std::move(name)); }
    ~Recorded() override { note("gone"); }
    void onEnter() override { note("enter"), Scene::onEnter(); }
    void onEnterTransitionDidFinish() override {
        note("entered"), Scene::onEnterTransitionDidFinish();
        post([&log = _log, name = name()] { log.push_back(name + " posted"); });
    }
    void onExitTransitionDidStart() override { note("leaving"), Scene::onExitTransitionDidStart(); }
    void onExit() override { note("exit"), Scene::onExit(); }

private:
    void note(const char* what) { _log.push_back(name() + " " + what); }
    std::vector<std::string>& _log;
};

}  // namespace

TEST(SceneTest, ReplacingRunsTheHooksInOrderAndReleasesTheOldSceneFirst) {
    static std::vector<std::string> log;
    replaceScene(make<Recorded>("a", log));
    step(0);
    step(0);
    log.clear();
    replaceScene(make<Recorded>("b", log));
    replaceScene(make<Recorded>("c", log));
    step(0);
    step(0);
    EXPECT_EQ(
        log, (std::vector<std::string>{"a leaving", "c enter", "a exit", "a gone", "c entered", "b gone", "c posted"}));
}
