#include "SampleGame.h"
#include "Service/StoryInvokeService.h"
#include "Service/TutorialService.h"

using namespace engine;
using Phase = TutorialService::Phase;

namespace {

class TutorialTest : public SampleGame {
protected:
    TutorialTest() { setStepped(true); }
    int phase() const { return game()->_playerEntity.tutorial_phase; }
    void open(int phase, const SceneStackInfo& screen) {
        game()->_playerEntity.tutorial_phase = phase;
        SceneManager::getInstance()->setCurrentSceneStackInfo(screen);
        replaceScene(SceneManager::getInstance()->getScene(screen));
    }
    // Until the guide has nothing more to say.
    void listen(const std::string& file) {
        player.see("//comBG_01").wait(0.8).picture(file + ".png");
        for (int line = 0; line < 6 && find(runningScene(), "//Clipping/chara_node"); ++line)
            player.tap(320, 560).wait(0.6);
        player.wait(1.2).picture(file + "_hand.png");
    }
    Driver player;
};

}  // namespace

TEST_F(TutorialTest, TheJourneyBeginsWithAStoryAWheelAndAParty) {
    game()->getStoryInvokeSvc()->setStorySceneOriginInfo(
        StorySceneOrigin::StoryType::Prologue, StorySceneOrigin::ParamType::DestinationId, 1, SceneType::Title);
    open(Phase::Prologue, SceneStackInfo(SceneType::TutorialStory));
    player.wait(1).picture("t02.png").tap("//btn_skip");
    listen("t03");
    EXPECT_EQ(phase(), Phase::Roulette);
    player.tap(320, 524).wait(2).tap(320, 524).wait(8).picture("t03_next.png");
    EXPECT_EQ(phase(), Phase::CharaSelect);
    player.tap("//btn_next");
    listen("t04");
    // Without a new order there is no way on.
    player.tap(430, 1084)
        .wait(1)
        .scene("TutorialCharaSelectScene")
        .drag({530, 950}, {110, 680}, 1)
        .wait(1)
        .picture("t04_moved.png");
    player.tap("//btn_decision").wait(3).scene("TutorialSugorokuScene");
    EXPECT_EQ(phase(), Phase::OpenMap);
    EXPECT_TRUE(player) << player.error();
}

TEST_F(TutorialTest, APartyTakesItsFirstStep) {
    open(Phase::OpenMap, SceneStackInfo(SceneType::TutorialSugoroku));
    listen("t05");
    player.tap("//btn_remainingpsd");
    listen("t06");
    EXPECT_EQ(phase(), Phase::Map);
    player.tap("//btn_Return");
    listen("t07");
    EXPECT_EQ(phase(), Phase::ThrowDice);
    player.tap("//btn_Dise_01").wait(1).drag({320, 800}, {330, 500}).wait(4);
    listen("t08");
    player.wait(4).tap(320, 560);  // the money that lay there
    listen("t09");
    EXPECT_EQ(phase(), Phase::GoHome);
    EXPECT_TRUE(player) << player.error();
}

TEST_F(TutorialTest, TheShopSellsTheFirstPieceOfFurniture) {
    open(Phase::BuyFurniture, SceneStackInfo(SceneType::TutorialShop, TransitionPW::Type::White, 1));
    listen("t11");
    player.tap(320, 470)
        .wait(1)
        .tap(105, 470)
        .wait(1.5)
        .picture("t11_buy.png")
        .tap("//node_btn_Description/btn_buy")
        .wait(1.5)
        .picture("t11_bought.png");
    EXPECT_EQ(phase(), Phase::PlaceFurniture);
    EXPECT_TRUE(player) << player.error();
}
