#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Scene/SceneWick.h"
#include "Service/Server/ServerService.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Worker.h"
#include "engine/draw/Image.h"
#include "tests/server/SampleServer.h"
#include <future>

using namespace engine;

namespace {

class SceneMovesTest : public SampleGame {
protected:
    SceneMovesTest() {
        game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        for (auto [type, name] : {std::pair{SceneType::Room, "First"}, {SceneType::Album, "Second"}})
            SceneManager::Builder(type, {.isHome = type == SceneType::Room, .mayWait = true},
                                  [this, name = name](const SceneStackInfo&) {
                                      auto* scene = make<SceneWick>();
                                      scene->setName(name);
                                      built += name + std::string(" ");
                                      return scene;
                                  });
        auto now = PWUtils::TimeUtil::getNow();
        game()->_playerEntity->last_launched_at = game()->_playerEntity->last_master_loaded_at = now;
        SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Room));
        enter(SceneType::Room);
        driver.wait(0.1);
        built.clear();
    }
    static SceneWick* shown() { return dynamic_cast<SceneWick*>(runningScene()); }
    static int framesOfTransition(float holdTime = 0) {
        RefPtr<SceneWick> next = make<SceneWick>();
        replaceScene(make<TransitionPW>(TransitionPW::Type::White, next.get(), false, holdTime));
        int frames = 0;
        for (; runningScene() != next.get() && frames < 600; ++frames) step(1 / 60.f);
        return frames;
    }
    // What the server says to every question; "": nothing.
    static void answer(const std::string& text) {
        setHttpTransport(
            [text](const HttpRequest&) { return HttpResponse{!text.empty(), 200, {text.begin(), text.end()}, ""}; });
    }
    // Does what asks the server, and lets it answer so many seconds later.
    void answerLate(SampleServer& server, double seconds, const std::function<void()>& ask) {
        server.hold("/api/nst");
        setStepped(false);
        ask();
        driver.wait(seconds);
        server.hold("");
        setStepped(true);
        driver.wait(0.1);
    }

    Driver driver;
    std::string built;
};

}  // namespace

TEST_F(SceneMovesTest, ACutInStaysClosedForItsHoldTime) {
    int plain = framesOfTransition();
    EXPECT_NEAR(framesOfTransition(1.5f), plain + 90, 2);
}

TEST_F(SceneMovesTest, ACutInWaitsForPicturesButNotForLong) {
    const int plain = framesOfTransition();
    setFrameDrawer([] {});  // as in a window: pictures are decoded in the background
    setStepped(false);
    std::promise<void> isFree;
    runInBackground([isFree = isFree.get_future().share()] { isFree.wait(); });
    RefPtr<Texture> picture = Texture::fromBytes(encodePng({1, 1}, Pixels(4)));
    EXPECT_NEAR(framesOfTransition(), plain + 18, 1);
    isFree.set_value();
    setStepped(true);
    setFrameDrawer({});
}

TEST_F(SceneMovesTest, ManyWishesMakeOneMoveAndTheWayLeadsBack) {
    std::weak_ptr<void> first = shown()->lifeToken();
    auto* scene = shown();
    scene->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    scene->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second");
    driver.wait(1);
    EXPECT_EQ(built, "Second ");
    EXPECT_TRUE(first.expired());
    shown()->moveToBackScene();
    driver.scene("First");
    scene = shown();
    scene->moveToTitleScene();
    scene->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("TitleScene");
}

TEST_F(SceneMovesTest, WithoutTheServersTimeOneAlertWaitsForIt) {
    common()->onGetServerTime(false, 0);
    shown()->setCommunicationAlertVisible();
    shown()->setCommunicationAlertVisible();
    driver.wait(1);
    EXPECT_EQ(findAll(shown(), "Goal_popup_BG").size(), 1u);
    common()->onGetServerTime(true, 0);
    shown()->setCommunicationAlertVisible();
    EXPECT_TRUE(findAll(shown(), "Goal_popup_BG").empty());
}

TEST_F(SceneMovesTest, AnAlertThatIsTheOnlyWayOnOutlastsOthersAndTheBackground) {
    shown()->setAlertVisible(CSPopupAlert::BtnType::Ok, "first");
    EXPECT_EQ(shown()->setAlertVisible(CSPopupAlert::BtnType::Ok, "dropped"), nullptr);
    bool wentOn = false;
    shown()->queueAlert(CSPopupAlert::BtnType::Ok, "needed")->onTapOkBtn = [&] { wentOn = true; };
    for (const char* text : {"first", "needed"}) {
        dispatchEvent(GameEvent::onResume, false);
        driver.wait(1).see("//aleart_popup", text);
        EXPECT_EQ(findAll(shown(), "Goal_popup_BG").size(), 1u);
        driver.tap("//btn_ok").wait(0.5);
    }
    EXPECT_TRUE(wentOn);
}

TEST_F(SceneMovesTest, AMoveThatMaintenanceRefusedIsMadeWhenItEnds) {
    const struct {
        std::function<void()> move;
        const char* leadsTo;
        SceneType wayBack;
    } moves[] = {
        {[] { shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album)); }, "Second",
         SceneType::Room},
        {[] { shown()->moveToBackScene(); }, "First", SceneType::None},
    };
    for (auto& [move, leadsTo, wayBack] : moves) {
        SceneType from = SceneManager::getInstance()->getCurrentSceneStackInfo().type;
        answer(R"({"mn":1})");
        common()->checkMaintainanceStatus();
        driver.wait(0.1);
        move();
        driver.see("//btn_twitter");
        EXPECT_EQ(SceneManager::getInstance()->getCurrentSceneStackInfo().type, from);
        // What a return from the background tells when it is over.
        answer("");
        common()->onGetServerTime(true, 0);
        dispatchEvent(GameEvent::onGetServerTime, false);
        driver.scene(leadsTo).wait(1);
        EXPECT_EQ(SceneManager::getInstance()->getPrevSceneType(), wayBack);
    }
}

TEST_F(SceneMovesTest, AMaintenanceThatIsOverHoldsNoMoveBack) {
    answer(R"({"mn":1})");
    common()->checkMaintainanceStatus();
    driver.wait(0.1);
    answer(R"({"mn":0})");
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second");
}

TEST_F(SceneMovesTest, NothingLeadsAwayFromAMaintenanceThatCameWithAReturn) {
    answer(R"({"mn":1})");
    driver.background(3).see("//btn_twitter");
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.wait(2).see("//btn_twitter");
    common()->onGetServerTime(true, 0);
    dispatchEvent(GameEvent::onGetServerTime, false);
    driver.scene("Second");
}

TEST_F(SceneMovesTest, AGameThatHasRunForADayBeginsAnewWhereItsServerAnswers) {
    game()->_playerEntity->last_launched_at = 0;
    answer("");
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second").wait(1);
    SampleServer server;
    shown()->moveToBackScene();  // with this move, the game hears of the server again
    driver.scene("First").wait(1);
    server.requests();
    answerLate(server, 1.5, [] { shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album)); });
    EXPECT_EQ(std::ranges::count(server.requests(), "GET /api/nst"), 1) << "a slow line has no room for a second one";
    driver.scene("LogoScene");
}

TEST_F(SceneMovesTest, ACollaborationThatBeginsWithoutAConnectionComesWithTheNextOne) {
    goToDay(Day::Collaboration);
    answer("");
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.wait(1).tap("//btn_ok").scene("Second").wait(1);
    SampleServer server;
    shown()->moveToBackScene();
    driver.scene("First").wait(1);
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("LogoScene");
}

TEST_F(SceneMovesTest, AnAnswerThatComesTooLateForOneMoveLetsTheNextWaitForItsOwn) {
    game()->_playerEntity->last_launched_at = 0;
    SampleServer server;
    for (const char* leadsTo : {"Second", "LogoScene"}) {
        answerLate(server, 20, [] { shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album)); });
        driver.scene(leadsTo);
    }
}

TEST_F(SceneMovesTest, WhoseConnectionHasJustGonePlaysOn) {
    game()->_playerEntity->last_launched_at = 0;
    SampleServer server;
    struct Case {
        const char* fault;
        double lastAnswer, silence;
        SceneType type;
        const char* leadsTo;
    };
    for (const Case& now : {Case{"", 0, 3, SceneType::Album, "Second"},
                            {"", 4, 11, SceneType::Room, "First"},
                            {"/api/nst = 404", 9, 3, SceneType::Album, "Second"}}) {
        // As with a move to the casino, which waits for nothing.
        server.control(now.fault);
        answerLate(server, now.lastAnswer, [] { common()->checkMaintainanceStatus(); });
        server.control("");
        answerLate(server, now.silence, [&] { shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(now.type)); });
        driver.scene(now.leadsTo).wait(1);
    }
}

TEST_F(SceneMovesTest, AReturnDuringAChangeOfScreenIsHeardAfterIt) {
    for (auto [said, shows] : {std::pair{R"({"mn":1})", "//btn_twitter"}, {"", "//aleart_popup"}}) {
        shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
        driver.wait(0.2);
        answer(said);
        driver.background(3).scene("Second").see(shows);
        common()->onGetServerTime(true, 0);
        dispatchEvent(GameEvent::onGetServerTime, false);
        driver.wait(1);
    }
}

TEST_F(SceneMovesTest, ABanIsHeardOnTheNextScreenAndLeavesOnlyTheTitle) {
    SampleServer server;
    game()->_playerEntity->tutorial_phase = TutorialPhase::NewPlayer;
    api()->initUserData();
    driver.wait(0.1);
    game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
    const std::string folder = server.state + "players/", file = folder + filesIn(folder).at(0);
    writeFile(file, *readText(file) + "banned = 1\n");

    dispatchEvent(GameEvent::onResume, false);
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second");
    game()->setIsPreventingSave(true);  // as during a turn on the board
    driver.wait(3);
    EXPECT_FALSE(find(runningScene(), "//aleart_popup"));
    game()->setIsPreventingSave(false);
    driver.see("//aleart_popup").wait(0.6).tap("//btn_ok");
    driver.scene("SettingScene").wait(1).tap("//btn_Return").scene("TitleScene");
}

// It opens on the way back to where it was open, and then no more.
TEST_F(SceneMovesTest, AMenuThatWasClosedStaysClosed) {
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album), true);
    driver.scene("Second").wait(1);
    shown()->moveToBackScene();
    driver.scene("First").wait(1);
    EXPECT_TRUE(scenes()->isMenuOpen());
    for (auto wayBack : {&SceneWick::moveToGlobalMenuScene, &SceneWick::moveToHomeScene}) {
        shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
        driver.scene("Second").wait(1);
        (shown()->*wayBack)();
        driver.scene("First").wait(1);
        EXPECT_FALSE(scenes()->isMenuOpen());
    }
}

TEST_F(SceneMovesTest, TheTitleLeadsBackToNoEarlierScreen) {
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second").wait(1);
    shown()->moveToTitleScene();
    driver.scene("TitleScene").wait(1);
    shown()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Setting));
    driver.scene("SettingScene").wait(1);
    shown()->moveToBackScene();
    driver.scene("TitleScene");
    EXPECT_EQ(scenes()->getPrevSceneType(), SceneType::None);
}
