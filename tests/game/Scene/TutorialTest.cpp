#include "Csb/Tutorial/CSTutorialPopupShare.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/PlayerVisitCharaEntity.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "DataModel/Story/TutorialEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "Scene/Room/RoomScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerService.h"
#include "Service/Story/TutorialService.h"
#include "engine/platform/RandomPlayer.h"
#include "tests/server/SampleServer.h"

using namespace engine;
using Phase = TutorialService::Phase;

namespace {

class TutorialTest : public SampleGame {
protected:
    TutorialTest() {
        PlayerPurchaseEntity credentials;
        credentials.user_id = "u1";
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->addRecord(credentials);
        game()->_playerEntity->next_login_bonus_earned_at = 0;  // the first one follows the tutorial
        game()->savePlayerData();
    }
    static Phase phase() { return game()->_playerEntity->tutorial_phase; }

    // The app is killed and started again.
    void restart() {
        replaceScene(make<Scene>());
        step(0);
        step(0);
        start();
        enter(SceneType::TutorialTitle);
        player.wait(0.1).tap(320, 500).wait(0.5).tap("//btn_start");
    }
    // Until the guide has nothing more to say in this phase.
    Driver& listen() {
        const Phase now = phase();
        player.see("//comBG_01").wait(0.6);
        while (player && phase() == now && find(runningScene(), "//comBG_01")) player.tap(320, 560).wait(0.8);
        return player.wait(0.5);
    }
    Driver& tapWhereTheHandPoints() {
        const Vec2 finger = need(runningScene(), "//Dice_flick_1")->toWorld({});
        return player.tap(finger.x, viewSize().height - finger.y);
    }
    // What a new player does in the present phase, up to the next one.
    void play() {
        switch (phase()) {
        case Phase::Prologue:
            player.scene("TutorialStoryScene").wait(1);
            EXPECT_FALSE(find(runningScene(), "//btn_camera"));  // the guide's tickets would replace those of a share
            player.tap("//btn_skip").wait(1);
            break;
        case Phase::Roulette: listen().tap(320, 524).wait(2).tap(320, 524).wait(8); break;
        case Phase::CharaSelect:
            listen().tap(114, 644).wait(0.5);                                 // a card that stays where it is
            player.tap(430, 1040).wait(1).scene("TutorialCharaSelectScene");  // refused until the order has changed
            player.drag({526, 850}, {114, 644}, 1).wait(1).tap("//btn_decision").wait(1);
            break;
        case Phase::ThrowDice:
            listen().tap("//btn_Dise_01").wait(1).tap("//btn_cancel").wait(1).see("//Dice_flick_1");
            tapWhereTheHandPoints().wait(1).drag({320, 800}, {330, 500}).see("//comBG_01");
            break;
        case Phase::Walk:
            listen().tap("//to_goal");
            // A tap closes what lay on the square.
            for (int second = 0; phase() == Phase::Walk && second < 15; ++second) player.wait(1).tap(320, 560);
            break;
        case Phase::BuyFurniture:
            // The other things are not for sale, and the way out is locked.
            listen().tap(320, 470).wait(1).tap(42, 102).wait(1).scene("TutorialShopScene");
            tapWhereTheHandPoints().wait(2).tap("//node_btn_Description/btn_buy").wait(1);
            break;
        case Phase::PlaceFurniture:
            listen()
                .see("//hold")
                .picture("tutorial_hold.png")
                .drag({320, 490}, {320, 490}, 1)
                .wait(1)
                .tap("//btn_Return")
                .wait(2);
            break;
        case Phase::MeetVisitor:
            listen().tap(600, 900).tap(600, 900).wait(1);  // the room does not zoom away from the hand
            tapWhereTheHandPoints().wait(1);
            for (int heart = 0; heart < 5; ++heart)
                player.drag({220, 560}, {420, 560}).drag({420, 560}, {220, 560}).wait(0.6);
            player.wait(2);
            break;
        default: listen(); tapWhereTheHandPoints().wait(1);
        }
    }
    void playUntil(Phase wanted) {
        while (player && phase() < wanted) {
            restart();
            play();
        }
    }
    Driver player;
};

// Random players with the first bench in hand; the seed says who.
class RandomNewcomerTest : public SampleGame, public testing::WithParamInterface<std::uint32_t> {
protected:
    SampleServer server;
};

}  // namespace

TEST_F(TutorialTest, WhoeverLeavesInEveryPhaseStillFinishes) {
    for (Phase last = phase(); last < Phase::SeeOff; last = phase()) {
        restart();
        play();
        ASSERT_TRUE(player) << "phase " << int(last) << ": " << player.error();
        ASSERT_GT(phase(), last);
    }
    EXPECT_EQ(furnishings()->getInUsePlayerFurnitureEntityListByRoomId(1).size(), 1u);
}

TEST_F(TutorialTest, WhoeverStaysIsLedFromScreenToScreen) {
    change<FurnitureEntity>("ticket = 50", "id = 1");  // more than the guide had in mind
    restart();
    for (Phase last = Phase::NewPlayer; last < Phase::SeeOff; last = phase()) {
        if (last == Phase::CharaSelect) player.tap("//btn_next");
        if (last == Phase::PlaceFurniture) player.tap("//node_btn_Description/btn_tab_premium");
        play();
        ASSERT_TRUE(player) << "phase " << int(last) << ": " << player.error();
        ASSERT_GT(phase(), last);
    }
    listen();
    tapWhereTheHandPoints();
    player.scene("LoginBonusScene");
}

TEST_F(TutorialTest, EveryArrowOfTheFirstWalkLeadsToMoney) {
    playUntil(Phase::Walk);
    for (std::size_t way = 0; way < 2; ++way) {
        game()->_playerEntity->tutorial_phase = Phase::Walk;
        game()->_playerEntity->curr_steps = 6;
        game()->_playerEntity->yen = 0;
        make<TutorialService>()->goToFirstSquare();
        game()->savePlayerData();
        restart();
        listen().see("//Panel/Text_01", "目的地への近道だよ！");
        const auto arrows = findMatching(runningScene(), "arrow_0[1-4]");
        ASSERT_EQ(arrows.size(), 2u);
        const Vec2 arrow = arrows[way]->toWorld({arrows[way]->size().width / 2, arrows[way]->size().height / 2});
        player.tap(arrow.x, viewSize().height - arrow.y);
        for (int second = 0; phase() == Phase::Walk && second < 15; ++second) player.wait(1).tap(320, 560);
        EXPECT_EQ(phase(), Phase::GoHome);
        EXPECT_EQ(game()->_playerEntity->yen, 100 * game()->getSugorokuParam().lucky_square_factor);
        EXPECT_EQ(game()->_playerEntity->curr_steps, 1);
    }
}

// A wallpaper or poster attracts no visitor, so the tutorial ends without one.
TEST_F(TutorialTest, AWallpaperOrAPosterMayBeTheFirstPurchase) {
    for (auto [id, isWallpaper] : {std::pair{2, true}, {7, false}}) {
        change<TutorialEntity>("param_1 = 20, param_2 = " + std::to_string(id), "phase = 11");
        change<FurnitureEntity>("type = 2", "id = " + std::to_string(id));
        game()->_playerEntity->tutorial_phase = Phase::BuyFurniture;
        game()->savePlayerData();
        restart();
        listen();
        tapWhereTheHandPoints().wait(2).tap("//node_btn_Description/btn_buy").wait(1);
        player.tap("//node_btn_Description/btn_tab_premium").scene("TutorialRoomScene");
        listen();
        if (!isWallpaper) player.tap("//btn_Return").wait(1);
        listen().scene("LoginBonusScene");
        EXPECT_EQ(game()->_playerRoomList.find(1)->bg_id, 2);
    }
}

TEST_F(TutorialTest, WhoSavesTheFirstPhotoIsLedTowardsTheAlbum) {
    replaceScene(make<Scene>());
    player.wait(0.1);
    int chara = 0;
    runningScene()->listen(GameEvent::tutorialMoveToAlbum, [&](int id) { chara = id; });
    writeFile(writablePath() + "1000000001.jpg", *readFile("bg_story_001.jpg"));
    openPopup(runningScene(),
              make<CSTutorialPopupShare>(CSPopupShare::Type::Visitor, writablePath() + "1000000001.jpg", 4));
    EXPECT_EQ(phase(), Phase::SeeOff);
    player.wait(1).picture("tutorial_share.png").tap("//btn_Picture").wait(2);
    EXPECT_EQ(phase(), Phase::Album);
    EXPECT_EQ(chara, 4);
}

TEST_F(TutorialTest, TheFirstVisitorWaitsForWhoeverComesBackTheNextDay) {
    playUntil(Phase::MeetVisitor);
    player.clock(24 * 3600);
    restart();
    play();
    EXPECT_EQ(phase(), Phase::SeeOff);
    EXPECT_TRUE(std::ranges::any_of(allRows<PlayerVisitCharaEntity>(), &PlayerVisitCharaEntity::isLoveFilled));
}

// As on a computer.
TEST_F(TutorialTest, WhoTapsEverythingTwiceHearsTheGuideOutAndMeetsTheVisitor) {
    auto tapTwice = [this](Vec2 place) {
        for (double pause : {0.1, 1.0}) player.tap(place.x, viewSize().height - place.y).wait(pause);
    };
    playUntil(Phase::MeetVisitor);
    restart();
    player.see("//comBG_01").wait(0.6);
    tapTwice({320, 576});
    player.see("//comBG_01", "やさしくなでたると、");
    tapTwice({320, 576});
    tapTwice(need(runningScene(), "//Dice_flick_1")->toWorld({}));
    player.see("//CSPopupRC01");
}

// An older version let the bench hang out of the room, and nobody could reach who sat there.
TEST_F(TutorialTest, WhoseFirstVisitorSatBesideTheRoomStillMeetsHer) {
    playUntil(Phase::MeetVisitor);
    auto placed = furnishings()->getPlayerFurnitureEntityList().begin()->second;
    placed.x = 0;
    placed.y = 8;
    furnishings()->updatePlayerFurnitureEntity(placed);
    PlayerDAO<PlayerVisitCharaEntity>::getInstance()->updateBySentence("position = 1", "position > 0");
    restart();
    listen().tap("//chara/collision").see("//CSPopupRC01");
}

TEST_F(TutorialTest, TheFirstVisitorStaysForTheGuidesLastWords) {
    playUntil(Phase::SeeOff);
    player.see("//comBG_01").clock(24 * 3600);
    rooms()->updateVisitPlan();  // as on the way back into the game
    listen();
    tapWhereTheHandPoints().scene("LoginBonusScene");
}

// The game is killed after a deed has been stored, and before its phase ends.
TEST_F(TutorialTest, WhoseDeedWasStoredWithoutItsStepStillFinishes) {
    playUntil(Phase::Walk);
    restart();
    listen().tap("//to_goal").wait(3);  // the notice of the money is up
    EXPECT_EQ(phase(), Phase::Walk);
    restart();
    EXPECT_EQ(phase(), Phase::GoHome);
    EXPECT_EQ(game()->_playerEntity->yen, 100 * game()->getSugorokuParam().lucky_square_factor);

    playUntil(Phase::PlaceFurniture);
    restart();
    listen().drag({320, 490}, {320, 490}, 1).wait(1).tap("//btn_Return");  // the visitor is on her way
    EXPECT_EQ(phase(), Phase::PlaceFurniture);
    playUntil(Phase::SeeOff);
    restart();  // her close-up was still open
    player.tapUntil("//LoginBonusScene", {"//CSTutorial"});
}

TEST_F(TutorialTest, ADeedWhoseStepCannotBeStoredIsNotStoredEither) {
    const std::map<Phase, std::function<bool()>> isDone{
        {Phase::Roulette, [] { return game()->getSugorokuSvc()->isGoal(SugorokuService::tutorialDestination); }},
        {Phase::BuyFurniture, [] { return furnishings()->hasFurniture(1); }},
        {Phase::MeetVisitor,
         [] { return std::ranges::any_of(allRows<PlayerVisitCharaEntity>(), &PlayerVisitCharaEntity::isLoveFilled); }},
    };
    for (Phase last = phase(); last < Phase::SeeOff; last = phase()) {
        if (isDone.contains(last)) {
            restart();
            Other().run("CREATE TRIGGER full BEFORE UPDATE ON player WHEN NEW.tutorial_phase > OLD.tutorial_phase "
                        "BEGIN SELECT RAISE(ABORT, 'full'); END");
            play();
            EXPECT_THAT(takeErrors(), testing::SizeIs(1)) << int(last);
            Other().run("DROP TRIGGER full");
            replaceScene(make<Scene>());
            player.wait(0.1);
            start();
            EXPECT_EQ(phase(), last);
            EXPECT_FALSE(isDone.at(last)()) << int(last);
        }
        restart();
        play();
        ASSERT_TRUE(player) << "phase " << int(last) << ": " << player.error();
        ASSERT_GT(phase(), last);
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomNewcomerTest, testing::Range(1u, 21u));

TEST_P(RandomNewcomerTest, LeavesTheTutorialWhereverSheHasPutTheBench) {
    api()->initUserData();
    Driver().wait(0.2);
    furnishings()->purchase(1);
    game()->_playerEntity->tutorial_phase = Phase::PlaceFurniture;
    game()->savePlayerData();
    enter(SceneStackInfo(SceneType::TutorialRoom, TransitionPW::Type::Cut, RoomScene::StartType::PlacementWithItem,
                         rooms()->getFurnituireListForRoom().front()));
    Driver().scene("TutorialRoomScene");
    RandomPlayer newcomer(GetParam(), [this](const std::string& fault) { server.control(fault); });
    std::string fault;
    while (fault.empty() && runningScene()->title() == "TutorialRoomScene") fault = newcomer.play(10);
    EXPECT_EQ(fault, "");
}
