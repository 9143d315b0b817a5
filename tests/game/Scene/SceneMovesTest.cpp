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
        replaceScreen(SceneType::Room, "First", /*isHome=*/true);
        replaceScreen(SceneType::Album, "Second", /*isHome=*/false);
        auto now = PWUtils::TimeUtil::getNow();
        game()->_playerEntity->last_launched_at = game()->_playerEntity->last_master_loaded_at = now;
        SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Room));
        enter(SceneType::Room);
        driver.wait(0.1);
        builtScenes.clear();
    }
    void replaceScreen(SceneType type, const std::string& name, bool isHome) {
        auto build = [this, name](const SceneStackInfo&) {
            auto* screen = make<SceneWick>();
            screen->setName(name);
            builtScenes.push_back(name);
            return screen;
        };
        SceneManager::Builder(type, {.isHome = isHome, .mayWait = true}, build);
    }
    static SceneWick* scene() { return dynamic_cast<SceneWick*>(runningScene()); }
    static int countTransitionFrames(float holdTime = 0) {
        RefPtr<SceneWick> next = make<SceneWick>();
        replaceScene(make<TransitionPW>(TransitionPW::Type::White, next.get(), false, holdTime));
        int frames = 0;
        for (; runningScene() != next.get() && frames < 600; ++frames) step(1 / 60.f);
        return frames;
    }
    // "": the server does not answer.
    static void setServerAnswer(const std::string& text) {
        setHttpTransport(
            [text](const HttpRequest&) { return HttpResponse{!text.empty(), 200, {text.begin(), text.end()}, ""}; });
    }
    void delayAnswer(SampleServer& server, double seconds, const std::function<void()>& request) {
        server.holdRequests("/api/nst");
        setStepped(false);
        request();
        driver.wait(seconds);
        server.holdRequests("");
        setStepped(true);
        driver.wait(0.1);
    }

    Driver driver;
    std::vector<std::string> builtScenes;
};

}  // namespace

TEST_F(SceneMovesTest, ACutInStaysClosedForItsHoldTime) {
    const int frames = countTransitionFrames();
    const int framesInHoldTime = 90;
    EXPECT_NEAR(countTransitionFrames(1.5f), frames + framesInHoldTime, 2);
}

// Without the wait, the next screen would appear without its pictures. Without a limit, the game would wait forever for
// a picture that cannot be loaded.
TEST_F(SceneMovesTest, ACutInWaitsForPicturesButNotForLong) {
    const int frames = countTransitionFrames();
    setFrameDrawer([] {});  // with a frame drawer, pictures are decoded in the background
    setStepped(false);
    std::promise<void> otherTaskEnds;
    runInBackground([otherTaskEnds = otherTaskEnds.get_future().share()] { otherTaskEnds.wait(); });
    RefPtr<Texture> waitingPicture = Texture::fromBytes(encodePng({1, 1}, Pixels(4)));
    const int longestDelay = 60;
    EXPECT_NEAR(countTransitionFrames(), frames + longestDelay, 1);
    otherTaskEnds.set_value();
    setStepped(true);
    setFrameDrawer({});
}

TEST_F(SceneMovesTest, OfTwoMovesAtOnceOnlyTheFirstIsMade) {
    std::weak_ptr<void> firstScreen = scene()->lifeToken();
    for (int tap = 0; tap < 2; ++tap) scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second");
    driver.wait(1);
    EXPECT_THAT(builtScenes, ElementsAre("Second"));
    EXPECT_TRUE(firstScreen.expired());
    scene()->moveToBackScene();
    driver.scene("First");
    SceneWick* first = scene();
    first->moveToTitleScene();
    first->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("TitleScene");
}

TEST_F(SceneMovesTest, WithoutTheServersTimeOneAlertIsShownUntilItIsKnown) {
    common()->onGetServerTime(/*isKnown=*/false, 0);
    scene()->setCommunicationAlertVisible();
    scene()->setCommunicationAlertVisible();
    driver.wait(1);
    EXPECT_EQ(findAll(scene(), "Goal_popup_BG").size(), 1u);
    common()->onGetServerTime(/*isKnown=*/true, 0);
    scene()->setCommunicationAlertVisible();
    EXPECT_TRUE(findAll(scene(), "Goal_popup_BG").empty());
}

// Sometimes the game can only go on when an alert's button is tapped. So a queued alert must not get lost.
TEST_F(SceneMovesTest, AQueuedAlertIsShownAfterTheOneThatIsOpen) {
    scene()->setAlertVisible(CSPopupAlert::BtnType::Ok, "first");
    EXPECT_EQ(scene()->setAlertVisible(CSPopupAlert::BtnType::Ok, "dropped"), nullptr);
    bool isConfirmed = false;
    scene()->queueAlert(CSPopupAlert::BtnType::Ok, "queued")->onTapOkBtn = [&] { isConfirmed = true; };
    for (const char* text : {"first", "queued"}) {
        dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
        driver.wait(1).see("//aleart_popup", text);
        EXPECT_EQ(findAll(scene(), "Goal_popup_BG").size(), 1u);
        driver.tap("//btn_ok").wait(0.5);
    }
    EXPECT_TRUE(isConfirmed);
}

TEST_F(SceneMovesTest, AMoveDuringMaintenanceIsMadeWhenItEnds) {
    const struct {
        std::function<void()> move;
        const char* nextScene;
        SceneType previousScene;  // where the back button will lead from there
    } moves[] = {
        {[] { scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album)); }, "Second",
         SceneType::Room},
        {[] { scene()->moveToBackScene(); }, "First", SceneType::None},
    };
    for (auto& [move, nextScene, previousScene] : moves) {
        const SceneType sceneBefore = SceneManager::getInstance()->getCurrentSceneStackInfo().type;
        setServerAnswer(R"({"mn":1})");
        common()->checkMaintainanceStatus();
        driver.wait(0.1);
        move();
        driver.see("//btn_twitter");
        EXPECT_EQ(SceneManager::getInstance()->getCurrentSceneStackInfo().type, sceneBefore);
        // On a return from the background, the game learns that the maintenance is over.
        setServerAnswer("");
        common()->onGetServerTime(/*isKnown=*/true, 0);
        dispatchEvent(GameEvent::onGetServerTime, /*isMaintenance=*/false);
        driver.scene(nextScene).wait(1);
        EXPECT_EQ(SceneManager::getInstance()->getPrevSceneType(), previousScene);
    }
}

TEST_F(SceneMovesTest, AMoveDuringMaintenanceChecksWhetherItIsOver) {
    setServerAnswer(R"({"mn":1})");
    common()->checkMaintainanceStatus();
    driver.wait(0.1);
    setServerAnswer(R"({"mn":0})");
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second");
}

TEST_F(SceneMovesTest, TheMaintenanceNoticeStaysUntilTheServersTimeIsKnown) {
    setServerAnswer(R"({"mn":1})");
    driver.sendToBackground(3).see("//btn_twitter");
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.wait(2).see("//btn_twitter");
    common()->onGetServerTime(/*isKnown=*/true, 0);
    dispatchEvent(GameEvent::onGetServerTime, /*isMaintenance=*/false);
    driver.scene("Second");
}

// A restarted game has to load new master data, for which it needs a connection.
TEST_F(SceneMovesTest, AGameThatHasRunForADayRestartsWhenTheServerAnswers) {
    game()->_playerEntity->last_launched_at = 0;
    setServerAnswer("");
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second").wait(1);
    SampleServer server;
    scene()->moveToBackScene();  // asks the server for its time; the answer lets the next move restart the game
    driver.scene("First").wait(1);
    server.takeRequests();
    delayAnswer(server, 1.5, [] { scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album)); });
    EXPECT_EQ(std::ranges::count(server.takeRequests(), "GET /api/nst"), 1)
        << "while one request is unanswered, no second one is sent";
    driver.scene("LogoScene");
}

// A collaboration brings new master data, for which the game has to restart.
TEST_F(SceneMovesTest, ACollaborationThatBeginsOfflineRestartsTheGameOnceItIsOnline) {
    goToDay(Day::Collaboration);
    setServerAnswer("");
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.wait(1).tap("//btn_ok").scene("Second").wait(1);
    SampleServer server;
    scene()->moveToBackScene();
    driver.scene("First").wait(1);
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("LogoScene");
}

// A game that has run for a day restarts on the next change of screens, if the server answers in time: in two seconds
// at first, later in more, as the game knows how slow the server is.
TEST_F(SceneMovesTest, AfterALateAnswerTheNextMoveWaitsLonger) {
    game()->_playerEntity->last_launched_at = 0;
    SampleServer server;
    for (const char* nextScene : {"Second", "LogoScene"}) {
        delayAnswer(server, 20, [] { scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album)); });
        driver.scene(nextScene);
    }
}

// A change of screens waits for the server at least two seconds, and up to twice as long as its last answer took.
TEST_F(SceneMovesTest, WithoutAnAnswerInTimeTheGameGoesOnInsteadOfRestarting) {
    game()->_playerEntity->last_launched_at = 0;
    SampleServer server;
    const struct {
        const char* fault;
        double secondsOfLastAnswer, secondsOfThisAnswer;
        SceneType type;
        const char* nextScene;
    } cases[] = {{"", 0, 3, SceneType::Album, "Second"},
                 {"", 4, 11, SceneType::Room, "First"},
                 {"/api/nst = 404", 9, 3, SceneType::Album, "Second"}};
    for (const auto& each : cases) {
        server.writeControlFile(each.fault);
        delayAnswer(server, each.secondsOfLastAnswer, [] { common()->checkMaintainanceStatus(); });
        server.writeControlFile("");
        delayAnswer(server, each.secondsOfThisAnswer,
                    [&] { scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(each.type)); });
        driver.scene(each.nextScene).wait(1);
    }
}

// During the change, the old screen can no longer show an alert.
TEST_F(SceneMovesTest, AnAlertForAReturnDuringAChangeOfScreenIsShownOnTheNextScreen) {
    for (auto [serverAnswer, alert] : {std::pair{R"({"mn":1})", "//btn_twitter"}, {"", "//aleart_popup"}}) {
        scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
        driver.wait(0.2);
        setServerAnswer(serverAnswer);
        driver.sendToBackground(3).scene("Second").see(alert);
        common()->onGetServerTime(/*isKnown=*/true, 0);
        dispatchEvent(GameEvent::onGetServerTime, /*isMaintenance=*/false);
        driver.wait(1);
    }
}

TEST_F(SceneMovesTest, ABannedPlayerIsToldAfterTheTurnAndCanOnlyReachTheTitle) {
    SampleServer server;
    game()->_playerEntity->tutorial_phase = TutorialPhase::NewPlayer;
    api()->initUserData();
    driver.wait(0.1);
    game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
    const std::string folder = server.state + "players/", file = folder + filesIn(folder).at(0);
    writeFile(file, *readText(file) + "banned = 1\n");

    dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second");
    game()->setIsPreventingSave(true);  // as during a turn on the board
    driver.wait(3);
    EXPECT_FALSE(find(runningScene(), "//aleart_popup"));
    game()->setIsPreventingSave(false);
    driver.see("//aleart_popup").wait(0.6).tap("//btn_ok");
    driver.scene("SettingScene").wait(1).tap("//btn_Return").scene("TitleScene");
}

TEST_F(SceneMovesTest, TheMenuIsOpenOnReturnOnlyIfItWasOpenBefore) {
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album), true);
    driver.scene("Second").wait(1);
    scene()->moveToBackScene();
    driver.scene("First").wait(1);
    EXPECT_TRUE(scenes()->isMenuOpen());
    for (auto returnToFirst : {&SceneWick::moveToGlobalMenuScene, &SceneWick::moveToHomeScene}) {
        scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
        driver.scene("Second").wait(1);
        (scene()->*returnToFirst)();
        driver.scene("First").wait(1);
        EXPECT_FALSE(scenes()->isMenuOpen());
    }
}

TEST_F(SceneMovesTest, AfterTheTitleTheBackButtonLeadsToNoEarlierScreen) {
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Album));
    driver.scene("Second").wait(1);
    scene()->moveToTitleScene();
    driver.scene("TitleScene").wait(1);
    scene()->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Setting));
    driver.scene("SettingScene").wait(1);
    scene()->moveToBackScene();
    driver.scene("TitleScene");
    EXPECT_EQ(scenes()->getPrevSceneType(), SceneType::None);
}
