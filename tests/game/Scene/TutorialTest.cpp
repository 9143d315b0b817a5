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

// In each phase, a guide explains the next step, and a hand points at what the player has to tap.
class TutorialTest : public SampleGame {
protected:
    TutorialTest() {
        PlayerPurchaseEntity credentials;
        credentials.user_id = "u1";
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->addRecord(credentials);
        game()->_playerEntity->next_login_bonus_earned_at = 0;  // the tutorial ends with the login bonus
        game()->savePlayerData();
    }
    static Phase phase() { return game()->_playerEntity->tutorial_phase; }

    void restart() {
        replaceScene(make<Scene>());
        step(0);
        step(0);
        start();
        enter(SceneType::TutorialTitle);
        player.wait(0.1).tap(320, 500).wait(0.5).tap("//btn_start");
    }
    Driver& readGuidesLines() {
        const Phase phaseBefore = phase();
        player.see("//comBG_01").wait(0.6);
        while (player && phase() == phaseBefore && find(runningScene(), "//comBG_01")) player.tap(320, 560).wait(0.8);
        return player.wait(0.5);
    }
    Driver& tapWhereTheHandPoints() {
        const Vec2 finger = need(runningScene(), "//Dice_flick_1")->toWorld({});
        return player.tap(finger.x, viewSize().height - finger.y);
    }
    void playPhase() {
        switch (phase()) {
        case Phase::Prologue:
            player.scene("TutorialStoryScene").wait(1);
            EXPECT_FALSE(find(runningScene(), "//btn_camera"))
                << "tickets earned by sharing a picture would be lost when the guide sets their count";
            player.tap("//btn_skip").wait(1);
            break;
        case Phase::Roulette: readGuidesLines().tap(320, 524).wait(2).tap(320, 524).wait(8); break;
        case Phase::CharaSelect:
            readGuidesLines().tap(114, 644).wait(0.5);  // a tap does not move a card
            // This button works only when the party's order has changed.
            player.tap(430, 1040).wait(1).scene("TutorialCharaSelectScene");
            player.drag({526, 850}, {114, 644}, 1).wait(1).tap("//btn_decision").wait(1);
            break;
        case Phase::ThrowDice:
            readGuidesLines().tap("//btn_Dise_01").wait(1).tap("//btn_cancel").wait(1).see("//Dice_flick_1");
            tapWhereTheHandPoints().wait(1).drag({320, 800}, {330, 500}).see("//comBG_01");
            break;
        case Phase::Walk:
            readGuidesLines().tap("//to_goal");
            // The party stops on a square. A tap closes the balloon that tells what the square has given.
            for (int second = 0; phase() == Phase::Walk && second < 15; ++second) player.wait(1).tap(320, 560);
            break;
        case Phase::BuyFurniture:
            // Neither another item nor the return button may work.
            readGuidesLines().tap(320, 470).wait(1).tap(42, 102).wait(1).scene("TutorialShopScene");
            tapWhereTheHandPoints().wait(2).tap("//node_btn_Description/btn_buy").wait(1);
            break;
        case Phase::PlaceFurniture:
            readGuidesLines()
                .see("//hold")
                .picture("tutorial_hold.png")
                .drag({320, 490}, {320, 490}, 1)
                .wait(1)
                .tap("//btn_Return")
                .wait(2);
            break;
        case Phase::MeetVisitor:
            // A double tap must not magnify the room, as the hand would then point at the wrong place.
            readGuidesLines().tap(600, 900).tap(600, 900).wait(1);
            tapWhereTheHandPoints().wait(1);
            for (int heart = 0; heart < 5; ++heart)
                player.drag({220, 560}, {420, 560}).drag({420, 560}, {220, 560}).wait(0.6);
            player.wait(2);
            break;
        default: readGuidesLines(); tapWhereTheHandPoints().wait(1);
        }
    }
    void playUntil(Phase targetPhase) {
        while (player && phase() < targetPhase) {
            restart();
            playPhase();
        }
    }
    Driver player;
};

// Taps at random, with other random numbers in each test. The player is about to place the first bench.
class RandomNewcomerTest : public SampleGame, public testing::WithParamInterface<std::uint32_t> {
protected:
    SampleServer server;
};

}  // namespace

TEST_F(TutorialTest, TheTutorialCanBeFinishedWithARestartInEachPhase) {
    for (Phase current = phase(); current < Phase::SeeOff; current = phase()) {
        restart();
        playPhase();
        ASSERT_TRUE(player) << "phase " << int(current) << ": " << player.error();
        ASSERT_GT(phase(), current);
    }
    EXPECT_EQ(furnishings()->getInUsePlayerFurnitureEntityListByRoomId(1).size(), 1u);
}

TEST_F(TutorialTest, TheTutorialCanBeFinishedWithoutARestart) {
    // The guide must give enough tickets for the bench's new price.
    changeRows<FurnitureEntity>("ticket = 50", "id = 1");
    restart();
    for (Phase current = Phase::NewPlayer; current < Phase::SeeOff; current = phase()) {
        if (current == Phase::CharaSelect) player.tap("//btn_next");
        if (current == Phase::PlaceFurniture) player.tap("//node_btn_Description/btn_tab_premium");
        playPhase();
        ASSERT_TRUE(player) << "phase " << int(current) << ": " << player.error();
        ASSERT_GT(phase(), current);
    }
    readGuidesLines();
    tapWhereTheHandPoints();
    player.scene("LoginBonusScene");
}

TEST_F(TutorialTest, BothDirectionsOfTheFirstWalkLeadToMoney) {
    playUntil(Phase::Walk);
    for (std::size_t direction = 0; direction < 2; ++direction) {
        game()->_playerEntity->tutorial_phase = Phase::Walk;
        game()->_playerEntity->curr_steps = 6;
        game()->_playerEntity->yen = 0;
        make<TutorialService>()->goToFirstSquare();
        game()->savePlayerData();
        restart();
        readGuidesLines().see("//Panel/Text_01", "目的地への近道だよ！");
        const auto arrows = findMatching(runningScene(), "arrow_0[1-4]");
        ASSERT_EQ(arrows.size(), 2u);
        const Node* arrow = arrows[direction];
        const Vec2 middle = arrow->toWorld({arrow->size().width / 2, arrow->size().height / 2});
        player.tap(middle.x, viewSize().height - middle.y);
        for (int second = 0; phase() == Phase::Walk && second < 15; ++second) player.wait(1).tap(320, 560);
        EXPECT_EQ(phase(), Phase::GoHome);
        EXPECT_EQ(game()->_playerEntity->yen, 100 * game()->getSugorokuParam().lucky_square_factor);
        EXPECT_EQ(game()->_playerEntity->curr_steps, 1);
    }
}

// A wallpaper or poster attracts no visitor, so the tutorial ends without one.
TEST_F(TutorialTest, TheTutorialEndsEvenIfTheFirstPurchaseIsAWallpaperOrAPoster) {
    for (auto [id, isWallpaper] : {std::pair{2, true}, {7, false}}) {
        changeRows<TutorialEntity>("param_1 = 20, param_2 = " + std::to_string(id), "phase = 11");
        changeRows<FurnitureEntity>("type = 2", "id = " + std::to_string(id));
        game()->_playerEntity->tutorial_phase = Phase::BuyFurniture;
        game()->savePlayerData();
        restart();
        readGuidesLines();
        tapWhereTheHandPoints().wait(2).tap("//node_btn_Description/btn_buy").wait(1);
        player.tap("//node_btn_Description/btn_tab_premium").scene("TutorialRoomScene");
        readGuidesLines();
        if (!isWallpaper) player.tap("//btn_Return").wait(1);
        readGuidesLines().scene("LoginBonusScene");
        EXPECT_EQ(game()->_playerRoomList.find(1)->bg_id, 2);
    }
}

TEST_F(TutorialTest, SavingTheFirstPhotoLeadsToTheAlbum) {
    replaceScene(make<Scene>());
    player.wait(0.1);
    constexpr int photographedChara = 4;
    int charaOfAlbum = 0;
    runningScene()->listen(GameEvent::tutorialMoveToAlbum, [&](int chara) { charaOfAlbum = chara; });
    const std::string photo = writablePath() + "1000000001.jpg";
    writeFile(photo, *readFile("bg_story_001.jpg"));
    openPopup(runningScene(), make<CSTutorialPopupShare>(CSPopupShare::Type::Visitor, photo, photographedChara));
    EXPECT_EQ(phase(), Phase::SeeOff);
    player.wait(1).picture("tutorial_share.png").tap("//btn_Picture").wait(2);
    EXPECT_EQ(phase(), Phase::Album);
    EXPECT_EQ(charaOfAlbum, photographedChara);
}

TEST_F(TutorialTest, TheFirstVisitorIsStillThereOnTheNextDay) {
    playUntil(Phase::MeetVisitor);
    player.shiftClock(24 * 3600);
    restart();
    playPhase();
    EXPECT_EQ(phase(), Phase::SeeOff);
    EXPECT_TRUE(std::ranges::any_of(allRows<PlayerVisitCharaEntity>(), &PlayerVisitCharaEntity::isLoveFilled));
}

// Some players double-click everything, as on a computer.
TEST_F(TutorialTest, DoubleTapsNeitherSkipTheGuidesLinesNorMissTheVisitor) {
    auto tapTwice = [this](Vec2 position) {
        for (double pause : {0.1, 1.0}) player.tap(position.x, viewSize().height - position.y).wait(pause);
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

// In older versions, a part of the bench could be outside of the room, where nobody could tap the visitor.
TEST_F(TutorialTest, AFirstVisitorOutsideTheRoomIsMovedIntoIt) {
    playUntil(Phase::MeetVisitor);
    auto placed = furnishings()->getPlayerFurnitureEntityList().begin()->second;
    placed.x = 0;
    placed.y = 8;
    furnishings()->updatePlayerFurnitureEntity(placed);
    PlayerDAO<PlayerVisitCharaEntity>::getInstance()->updateBySentence("position = 1", "position > 0");
    restart();
    readGuidesLines().tap("//chara/collision").see("//CSPopupRC01");
}

// In the last phase, the player has to tap the visitor.
TEST_F(TutorialTest, TheFirstVisitorStaysUntilTheTutorialEnds) {
    playUntil(Phase::SeeOff);
    player.see("//comBG_01").shiftClock(24 * 3600);
    rooms()->updateVisitPlan();  // as on a return to the app
    readGuidesLines();
    tapWhereTheHandPoints().scene("LoginBonusScene");
}

// What the player does in a phase is stored before its end.
TEST_F(TutorialTest, TheTutorialGoesOnIfTheGameIsKilledJustBeforeAPhaseEnds) {
    playUntil(Phase::Walk);
    restart();
    // The party walks to a square, where a balloon tells how much money this brings. The money is stored at once, but
    // the phase only ends when the player closes the balloon.
    readGuidesLines().tap("//to_goal").wait(3);
    EXPECT_EQ(phase(), Phase::Walk);
    restart();
    EXPECT_EQ(phase(), Phase::GoHome);
    EXPECT_EQ(game()->_playerEntity->yen, 100 * game()->getSugorokuParam().lucky_square_factor);

    playUntil(Phase::PlaceFurniture);
    restart();
    readGuidesLines()
        .drag({320, 490}, {320, 490}, 1)
        .wait(1)
        .tap("//btn_Return");  // the bench is placed, and its visitor about to appear
    EXPECT_EQ(phase(), Phase::PlaceFurniture);
    playUntil(Phase::SeeOff);
    // In this phase, the player has to close the visitor's popup. After a restart, it is not open any more, and the
    // tutorial has to end without it.
    restart();
    player.tapUntil("//LoginBonusScene", {"//CSTutorial"});
}

// Some phases have an action that is possible only once. Stored without the end of its phase, it would have to be
// repeated after a restart, and could not.
TEST_F(TutorialTest, IfTheEndOfAPhaseCannotBeStoredItsActionIsNotStoredEither) {
    const std::map<Phase, std::function<bool()>> isActionStored{
        {Phase::Roulette, [] { return game()->getSugorokuSvc()->isGoal(SugorokuService::tutorialDestination); }},
        {Phase::BuyFurniture, [] { return furnishings()->hasFurniture(1); }},
        {Phase::MeetVisitor,
         [] { return std::ranges::any_of(allRows<PlayerVisitCharaEntity>(), &PlayerVisitCharaEntity::isLoveFilled); }},
    };
    for (Phase current = phase(); current < Phase::SeeOff; current = phase()) {
        if (isActionStored.contains(current)) {
            restart();
            OtherProgram().run(
                "CREATE TRIGGER full BEFORE UPDATE ON player WHEN NEW.tutorial_phase > OLD.tutorial_phase "
                "BEGIN SELECT RAISE(ABORT, 'full'); END");
            playPhase();
            EXPECT_THAT(takeErrors(), testing::SizeIs(1)) << int(current);
            OtherProgram().run("DROP TRIGGER full");
            replaceScene(make<Scene>());
            player.wait(0.1);
            start();
            EXPECT_EQ(phase(), current);
            EXPECT_FALSE(isActionStored.at(current)()) << int(current);
        }
        restart();
        playPhase();
        ASSERT_TRUE(player) << "phase " << int(current) << ": " << player.error();
        ASSERT_GT(phase(), current);
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomNewcomerTest, testing::Range(1u, 21u));

TEST_P(RandomNewcomerTest, TheTutorialEndsWhereverTheBenchIsPlaced) {
    api()->initUserData();
    Driver().wait(0.2);
    furnishings()->purchase(1);
    game()->_playerEntity->tutorial_phase = Phase::PlaceFurniture;
    game()->savePlayerData();
    enter(SceneStackInfo(SceneType::TutorialRoom, TransitionPW::Type::Cut, RoomScene::StartType::PlacementWithItem,
                         rooms()->getFurnituireListForRoom().front()));
    Driver().scene("TutorialRoomScene");
    RandomPlayer newcomer(GetParam(), [this](const std::string& fault) { server.writeControlFile(fault); });
    std::string fault;
    while (fault.empty() && runningScene()->title() == "TutorialRoomScene") fault = newcomer.play(10);
    EXPECT_EQ(fault, "");
}
