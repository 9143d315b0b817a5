#include "engine/engine.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class Recorded : public Scene {
public:
    Recorded(std::string name, std::vector<std::string>& log) : _log(log) { setName(std::move(name)); }
    ~Recorded() override { note("gone"); }
    void onEnter() override {
        note("enter");
        Scene::onEnter();
    }
    void onEnterTransitionDidFinish() override {
        note("entered");
        Scene::onEnterTransitionDidFinish();
        post([&log = _log, name = name()] { log.push_back(name + " posted"); });
    }
    void onExitTransitionDidStart() override {
        note("leaving");
        Scene::onExitTransitionDidStart();
    }
    void onExit() override {
        note("exit");
        Scene::onExit();
    }

private:
    void note(const char* what) { _log.push_back(name() + " " + what); }
    std::vector<std::string>& _log;
};

}  // namespace

TEST(SceneTest, TheOldSceneIsDeletedBeforeTheNewOneHasEntered) {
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

TEST(SceneTest, BothScenesRunDuringATransitionAndAnotherSceneMayInterruptIt) {
    static std::vector<std::string> log;
    RefPtr<Scene> from = make<Recorded>("from", log), to = make<Recorded>("to", log);
    replaceScene(from);
    step(0);
    step(0);
    log.clear();

    RefPtr<TransitionScene> transition = make<TransitionScene>(to);
    replaceScene(transition);
    step(0);
    EXPECT_TRUE(from->isRunning() && to->isRunning());
    transition->finish();
    step(0);
    step(0);
    EXPECT_EQ(runningScene(), to.get());
    EXPECT_EQ(log, (std::vector<std::string>{"from leaving", "to enter", "from exit", "to entered", "to posted"}));

    log.clear();
    replaceScene(make<TransitionScene>(from));
    step(0);
    replaceScene(make<Recorded>("third", log));
    step(0);
    step(0);
    EXPECT_EQ(log, (std::vector<std::string>{"to leaving", "from enter", "to exit", "from leaving", "third enter",
                                             "from exit", "third entered", "third posted"}));
}

TEST(SceneTest, ATransitionWithoutAnAnimationIsOverAtOnce) {
    struct Cut : TransitionScene {
        using TransitionScene::TransitionScene;
        void onEnter() override {
            TransitionScene::onEnter();
            finish();
        }
    };
    RefPtr<Scene> to = make<Scene>();
    replaceScene(make<Cut>(to));
    step(0);
    step(0);
    EXPECT_EQ(runningScene(), to.get());
}

TEST(SceneTest, ANodeEntersAndExitsAtOnceWhenAddedToOrRemovedFromARunningScene) {
    static std::vector<std::string> log;
    auto* scene = make<Scene>();
    replaceScene(scene);
    step(0);
    RefPtr<Node> popup = make<Recorded>("popup", log);
    scene->addChild(popup);
    scene->removeChild(popup);
    EXPECT_EQ(log, (std::vector<std::string>{"popup enter", "popup entered", "popup leaving", "popup exit"}));
}
