#include "Csb/Common/Game/OutlineSimpleCsb.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameFixture.h"
#include "Module/UI/PWVideoPlayer.h"
#include "PackServer.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "Service/Story/StoryInvokeService.h"

using namespace engine;

namespace {

class TitleTest : public GameFixture {
protected:
    TitleTest() {
        master["common_param"] = {{{"id", "1"}, {"move_to_title_interval", "9999"}, {"master_load_interval", "9999"}}};
        master["word_param"] = {{{"id", "1"},
                                 {"policy_url", "https://host/terms"},
                                 {"start_resource_download", "Download"},
                                 {"resource_download_error", "Failed"},
                                 {"cache_clear_confirm", "Clear?"},
                                 {"cache_clear_complete", "Cleared"}}};
        master["destination"] = {{{"id", "13"}}};
        game = startGame();
        game->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        game->getCommonSvc()->onGetServerTime(/*isKnown=*/true, 0);
        replaceScreen(SceneType::Roulette, "Roulette");
        replaceScreen(SceneType::Sugoroku, "Board");
    }
    // An empty screen needs no master data.
    static void replaceScreen(SceneType type, const std::string& name) {
        SceneManager::Builder(type, SceneManager::traitsOf(type), [name](const SceneStackInfo&) {
            auto* scene = make<SceneWick>();
            scene->setName(name);
            return scene;
        });
    }

    ~TitleTest() override {
        replaceScene(make<Scene>());
        SceneManager::destroy();
    }

    // Skips the opening film by a tap.
    void showTitle() {
        game->getResourceDownloadSvc()->init();
        enter(SceneType::Title);
        driver.wait(0.1).tap(320, 500).wait(0.1);
    }
    void tapStart() { driver.tap("//btn_start"); }

    GameManager* game;
    PackServer server;
    Driver driver;
};

}  // namespace

// The outline consists of copies of the figure, which must all show the same frame.
TEST_F(TitleTest, AFiguresOutlineFollowsItsAnimationEvenOnASlowPhone) {
    auto* figure = make<OutlineSimpleCsb>("service_chara.csb");
    auto* scene = make<Scene>();
    scene->addChild(figure);
    replaceScene(scene);
    step(0);
    figure->playAnimation("in", false, [=] { figure->playAnimation("wait", true); });
    for (int frame = 0; frame < 10; ++frame) step(0.1f);
    for (auto& copy : figure->children()) EXPECT_FLOAT_EQ(need(copy.get(), "//all")->scale(), 1);
}

TEST_F(TitleTest, ANewPlayerCanReadTheTermsAndNeedsTheServerToStart) {
    game->_playerEntity->tutorial_phase = TutorialPhase::NewPlayer;
    enter(SceneType::Initial);
    driver.wait(1).tap("//btn_terms").wait(0.6);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests()[0].text, "https://host/terms");
    driver.tap("//btn_start").scene("TutorialTitleScene");
    PlayerEntity stored;
    PlayerDAO<PlayerEntity>::getInstance()->getEntityDataById(1, stored);
    EXPECT_EQ(stored.tutorial_phase, TutorialPhase::Title);
    // A new player needs an id from the server, which does not answer here.
    driver.wait(0.5).tap(320, 500).tap("//btn_start").see("//aleart_popup");
}

TEST_F(TitleTest, TheStartButtonAppearsAfterTheOpeningOrATap) {
    enter(SceneType::Title);
    driver.wait(0.5).tap(320, 500);
    EXPECT_EQ(need(runningScene(), "//btn_node")->position().y, 0);
    driver.tap("//btn_start").scene("Board");
    enter(SceneType::Title);
    driver.wait(3).tap("//btn_start").scene("Board");
}

TEST_F(TitleTest, ACollaborationsOpeningCanBeSkippedOnlyAfterItsStoryWasSeen) {
    master["collabo_base"] = {{{"id", "1"}}};
    GameManager::destroy();
    game = startGame();
    common()->onGetServerTime(/*isKnown=*/true, 0);
    player().tutorial_phase = TutorialPhase::SeeOff;
    for (bool isStorySeen : {false, true}) {
        enter(SceneType::Title);
        driver.wait(0.2);
        if (isStorySeen)
            game->getCollaborationSvc()->moveToCollaboStoryIfNeed(
                SceneType::Sugoroku, [] { stories()->getSceneOriginInfo().callback(); }, [] {});
        driver.tap(320, 500);
        EXPECT_EQ(need(runningScene(), "//btn_node")->position().y == 0, isStorySeen);
        driver.wait(0.5);
    }
}

TEST_F(TitleTest, WithoutATownToTravelToTheWheelComesFirst) {
    constexpr int none = 0, removedFromMasterData = 99;
    for (int town : {none, removedFromMasterData}) {
        game->_playerEntity->dest_id = town;
        showTitle();
        tapStart();
        driver.scene("Roulette");
    }
}

TEST_F(TitleTest, TheStartButtonDownloadsNewPacksWithAProgressBar) {
    server.files = {{"csb/dice", 2}, {"tmx", 1}};
    showTitle();
    tapStart();
    driver.see("//aleart_popup//Text_01", "Download").see("//aleart_popup//Text_01", "約1MB").wait(0.5);
    driver.tap("//btn_ok").see("//downloading_node/Text_01", "0%");
    // The progress bar never moves backwards, and shows 100 % only at the end.
    for (auto [progress, text] : {std::pair{45.f, "45%"}, {40.f, "45%"}, {99.9f, "99%"}}) {
        dispatchEvent(GameEvent::updateDownloadProgression, progress);
        driver.see("//downloading_node/Text_01", text);
    }
    driver.see("//downloading_node/Text_01", "100%").scene("Board");
    EXPECT_TRUE(fileExists(writablePath() + "resources_v3/tmx/0"));
}

// The phone shows the film in front of the game, whose own progress bar is hidden then.
TEST_F(TitleTest, DuringTheFilmTheJavaSideShowsTheDownloadsProgress) {
    static bool isJavaBarShown;  // static, because the screen hides the bar after this function
    isJavaBarShown = false;
    float progress = 0;
    answerJavaCall("showDownloadingUI", [&](auto&) {
        isJavaBarShown = true;
        return true;
    });
    answerJavaCall("hideDownloadingUI", [&](auto&) {
        isJavaBarShown = false;
        return false;
    });
    answerJavaCall("updateDownloadProgression", [&](auto& arguments) {
        progress = std::get<float>(arguments[0]);
        return progress;
    });
    server.files = {{"tmx", 500}};
    showTitle();
    game->_playerEntity->tutorial_phase = TutorialPhase::Title;
    tapStart();
    driver.wait(0.5).tap("//btn_ok").wait(2);
    auto* bar = need(runningScene(), "//downloading_node");
    EXPECT_TRUE(isJavaBarShown && !bar->isVisible());
    EXPECT_EQ(progress, need<LoadingBar>(bar, "LoadingBar")->percent());
    EXPECT_GT(progress, 0);
    driver.tap(320, 500).wait(1.1);  // ends the film
    EXPECT_TRUE(!isJavaBarShown && bar->isVisible());
}

TEST_F(TitleTest, AfterAFailedDownloadTheGameRestarts) {
    server.files = {{"tmx", 1}};
    server.failures = {{"tmx", 5}};
    showTitle();
    tapStart();
    driver.wait(0.5).tap("//btn_ok").see("//aleart_popup//Text_01", "Failed").wait(0.5).tap("//btn_ok");
    driver.scene("LogoScene");
}

TEST_F(TitleTest, ClearingTheCacheDownloadsThePacksAgainAndKeepsThePlayer) {
    server.files = {{"tmx", 1}};
    showTitle();
    driver.tap("//btn_cache")
        .see("//Goal_popup_BG/Text_01", "Clear?")
        .wait(0.5)
        .tap("//btn_yes")
        .see("//aleart_popup//Text_01", "Cleared")
        .wait(0.5);
    driver.tap("//btn_ok").wait(1).scene("TitleScene");
    EXPECT_FALSE(game->getResourceDownloadSvc()->shouldUpdate());
    tapStart();
    driver.scene("Board");
}

TEST_F(TitleTest, AButtonPlaysTheIntroductoryFilmAgain) {
    showTitle();
    auto countFilms = [] {
        auto& nodes = dynamic_cast<SceneWick&>(*runningScene()).getWrapNode()->children();
        return std::ranges::count_if(nodes, [](auto& node) { return dynamic_cast<PWVideoPlayer*>(node.get()); });
    };
    driver.tap("//btn_prologue").wait(2);
    EXPECT_EQ(countFilms(), 1);
    driver.tap(320, 500).wait(2);
    EXPECT_EQ(countFilms(), 0);
}
