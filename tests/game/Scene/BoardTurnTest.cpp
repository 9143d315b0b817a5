#include "BoardFixture.h"
#include "Csb/Common/Board/BgEffect.h"
#include "Csb/SugorokuScene/Map/CSBgArrow.h"
#include "Csb/SugorokuScene/Map/CSDiceCutin.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "Element/Sugoroku/SGGimmick.h"
#include "GameEvents.h"
#include "Service/Game/DebugService.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "SoundManager.h"
#include "Utils/TimeUtil.h"
#include "engine/platform/Java.h"

using namespace engine;
using Kind = GimmickGID;
using BoardTurnTest = BoardFixture;

// Two squares of the valley's upper road.
static constexpr IntVec2 behind{43, 16}, ahead{47, 16};

TEST_F(BoardTurnTest, EverySquareEndsTheTurn) {
    const struct {
        Kind kind;
        Properties properties;
        bool tells, countsForAd;
        int yen = 0;
    } squares[] = {
        {Kind::Plain, {}, false, true},
        {Kind::Lucky,
         {{"category", "0"}, {"earnings", "500"}},
         true,
         true,
         500 * game()->getSugorokuParam().lucky_square_factor},
        {Kind::Dice, {}, true, false},
        {Kind::Mystery, only("W"), true, false},
        {Kind::CharaMystery6, {}, false, true},  // she does not lead
        {Kind::Video, {}, false, true},
    };
    for (auto& square : squares) {
        SCOPED_TRACE(static_cast<int>(square.kind));
        putSquare(valley, ahead, square.kind, square.properties);
        game()->getAdSvc()->setDiceCount(1);  // the arrival takes that one
        openLand(3, behind, LowerRight);
        const auto yen = player().yen;
        roll(1);
        if (square.tells) {
            driver.see("//comBG_01/Text_01")
                .wait(0.6)
                .picture("board_square_" + std::to_string(int(square.kind)) + ".png");
            EXPECT_EQ(rowById<PlayerEntity>(1)->yen, yen + square.yen);  // stored before it is told
            const std::string money = square.yen > 0 ? PWUtils::StringUtil::commaFormat(square.yen) + "円" : "";
            EXPECT_THAT(need<Text>(runningScene(), "//comBG_01/Text_01")->text(), HasSubstr(money));
            driver.wait(0.6).tap(320, 900);
        }
        for (int frame = 0; frame < 600 && !isBetweenTurns(); ++frame) driver.wait(1 / 60.);
        EXPECT_EQ(Driver::placeOf({"//btn_Dise_01"}).has_value(), !square.countsForAd);  // only an ad is in the way
        EXPECT_EQ(node("//CSPopupInterstitialAd") != nullptr, square.countsForAd);
    }
}

TEST_F(BoardTurnTest, TheHeaderShowsMoneyAfterTheCutinHasToldOfIt) {
    putSquare(valley, ahead, Kind::Lucky, {{"category", "0"}, {"earnings", "500"}});
    openLand(3, behind, LowerRight);
    const std::string yen = need<Text>(runningScene(), "//node_money//Text_01")->text();
    roll(1);
    driver.see("//comBG_01/Text_01").wait(1).see("//node_money//Text_01", yen);
    closeCutin();
    driver.see("//node_money//Text_01", PWUtils::StringUtil::commaFormat(player().yen));
    EXPECT_NE(PWUtils::StringUtil::commaFormat(player().yen), yen);
}

TEST_F(BoardTurnTest, TheSameSeedThrowsTheSameHoweverLongOneLooksOn) {
    openLand(3, behind, LowerRight);
    std::set<std::uint32_t> throws;
    for (double seconds : {1, 10, 20}) {
        seedRandom(1);
        driver.wait(seconds);
        throws.insert(randomSeed());
    }
    EXPECT_EQ(throws.size(), 1);
}

TEST_F(BoardTurnTest, TheTutorialGoesOnFromASquareWithoutMoney) {
    for (Kind kind : {Kind::Dice, Kind::Mystery}) {
        putSquare(valley, ahead, kind, only("W"));
        player().tutorial_phase = TutorialPhase::Walk;
        sugoroku()->saveCaravanInfo(3, behind, LowerRight);
        open(SceneType::TutorialSugoroku);
        driver.tapUntil("//to_goal", {"//CSTutorial//collision_BG"}).wait(1).tap("//arrow_01").see("//CSSquareCutin");
        closeCutin();
        driver.see("//CSTutorial");
        EXPECT_EQ(player().tutorial_phase, TutorialPhase::GoHome);
    }
}

TEST_F(BoardTurnTest, SquaresThatMakeNoSenseEndItToo) {
    for (Kind kind : {Kind::Lucky, Kind::EventItem, Kind::DungeonLargeBoss}) {
        putSquare(valley, ahead, kind, {{"category", "2"}, {"earnings", "100"}});
        const auto yen = player().yen;
        openLand(3, behind, LowerRight);
        roll(1);
        driver.wait(5);
        EXPECT_TRUE(isBetweenTurns()) << static_cast<int>(kind);
        EXPECT_EQ(player().yen, yen);
    }
    putSquare(fairground, {16, 26}, Kind::EventItem, {{"category", "2"}, {"earnings", "100"}});
    openFestival({16, 22}, LowerLeft);
    roll(1);
    driver.wait(5);
    EXPECT_TRUE(isBetweenTurns());
    EXPECT_EQ(progress().item_count, 0);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("category"), HasSubstr("category")));
}

TEST_F(BoardTurnTest, ASquareThatNobodyTakesOverEndsTheTurn) {
    openLand(3, behind, LowerRight);
    game()->getAdSvc()->setDiceCount(0);
    events()->enterBoard(festival);                                         // which has its picture
    auto* item = SGGimmick::create(Kind::EventItem, {}, BoardType::Event);  // a land's board does not know it
    runningScene()->addChild(item);
    item->startEffect();
    driver.see("//CSPopupInterstitialAd");
}

TEST_F(BoardTurnTest, TheLeadersSquareOnAJunctionFiresOnce) {
    constexpr IntVec2 junction{39, 44};
    putSquare(valley, junction, Kind::CharaMystery1, only("M"));
    openLand(3, {39, 40}, LowerLeft);
    const auto yen = player().yen;
    roll(3);
    driver.see("//comBG_01/Text_01").wait(0.6).picture("board_mystery.png");
    closeCutin();
    driver.see("//node_BG_arrow_count/Text_01", "2").wait(1).picture("board_arrows.png");
    EXPECT_EQ(player().yen, yen + 1000);

    // Nor does it for a throw that begins there.
    openLand(3, junction, LowerLeft);
    roll(2);
    driver.see("//node_BG_arrow_count/Text_01", "2");
    EXPECT_EQ(player().yen, yen + 1000);
}

TEST_F(BoardTurnTest, EveryMysteryOnTheWayLetsTheTurnGoOn) {
    const std::pair<const char*, int> effects[] = {{"A", 1}, {"D", 1}, {"S", 2}, {"W", 3}};  // and who has it
    for (auto [effect, leader] : effects) {
        SCOPED_TRACE(effect);
        game()->findPlayerChara(leader)->pos = -leader;
        putSquare(valley, {39, 44}, Kind(static_cast<int>(Kind::CharaMystery1) + leader - 1), only(effect));
        openLand(3, {39, 40}, LowerLeft);
        roll(3);
        driver.see("//comBG_01/Text_01");
        int squares = 0;
        EventListener walks(GameEvent::updateDistanceToGoal, [&] { ++squares; });
        closeCutin();
        driver.wait(6);
        if (effect == std::string("S"))
            EXPECT_TRUE(isBetweenTurns() && squares == 0);
        else
            EXPECT_TRUE(squares > 0 || node("//node_BG_arrow_count/Text_01"));
    }
}

TEST_F(BoardTurnTest, AMysterysMoneyIsThereWheneverTheGameEndsAfterItWasTold) {
    putSquare(valley, ahead, Kind::Mystery, only("M"));
    for (const bool isClosed : {false, true}) {
        const auto yen = player().yen;
        const int steps = player().curr_steps;
        openLand(3, behind, LowerRight);
        roll(1);
        driver.see("//comBG_01/Text_01").wait(0.6);
        const std::string told = need<Text>(runningScene(), "//comBG_01/Text_01")->text();
        if (isClosed) closeCutin();
        start();
        EXPECT_THAT(told, HasSubstr(PWUtils::StringUtil::commaFormat(player().yen - yen) + "円"));
        EXPECT_EQ(player().curr_steps, steps + 1);
        EXPECT_EQ(sugoroku()->getCaravanPos(), ahead);
    }
}

TEST_F(BoardTurnTest, AThrowCountsOnceItsQuestionIsSeenOrItsSlipIsDrawn) {
    for (Kind kind : {Kind::Quize, Kind::Goal}) {
        putSquare(valley, ahead, kind, {{"dest_id", "1"}});
        for (const bool counts : {false, true}) {
            sugoroku()->saveCaravanInfo(3, behind, LowerRight);
            game()->savePlayerData();
            const auto yen = player().yen;
            open(SceneType::Sugoroku);
            roll(1);
            driver.scene(kind == Kind::Quize ? "QuizeScene" : "OmikujiScene").wait(1);
            driver.tap(320, 300).wait(1).tap(320, 300).wait(1);
            if (counts) driver.tap(kind == Kind::Quize ? "//btn_01" : "//btn_omikuji").wait(1);
            start();
            EXPECT_EQ(sugoroku()->getCaravanPos(), counts ? ahead : behind);
            EXPECT_EQ(player().yen > yen, counts && kind == Kind::Goal);
        }
    }
}

TEST_F(BoardTurnTest, AChoiceStandsWhereItBelongsAndLeadsBackToTheParty) {
    putSquare(valley, {39, 44}, Kind::Plain);
    openLand(3, {39, 40}, LowerLeft);
    auto* camera = dynamic_cast<BoardCamera*>(board()->getWrapNode()->children()[1].get());
    ASSERT_TRUE(camera);
    camera->setScale(0.6f);
    roll(3);
    driver.see("//node_BG_arrow_count/Text_01").wait(1);
    EXPECT_LT(node("//node_BG_arrow_count")->toWorld({}).distance({320, 960}), 1);
    for (const char* back : {"//btn_Dise_01", "//to_goal"}) {
        camera->setPosition(camera->position() - Vec2{0, 330});
        ASSERT_TRUE(camera->isCaravanOutOfScreen());
        EXPECT_LT(findByType<CSBgArrow>()->getCsb()->children()[0]->toWorld({}).length(), 1);  // all stays dim
        driver.tap(back).wait(2);
        EXPECT_FALSE(camera->isCaravanOutOfScreen()) << back;
    }
}

TEST_F(BoardTurnTest, AGlideEndsWithTheChoiceOfAWay) {
    putSquare(valley, {39, 44}, Kind::Plain);
    openLand(3, {39, 40}, LowerLeft);
    roll(3);
    driver.see("//node_BG_arrow_count/Text_01").wait(1);
    driver.drag({320, 800}, {320, 730}, 0.05f).tap("//to_goal").wait(0.1);
    auto* camera = findByType<BoardCamera>();
    const Vec2 party = camera->getCaravanOnScreen();
    driver.wait(1);
    EXPECT_LT(camera->getCaravanOnScreen().distance(party), 5);
}

// The player cannot scroll while the party walks, so the party is put out of view here.
TEST_F(BoardTurnTest, APartyThatIsSentOnIsFoundFirst) {
    putSquare(valley, ahead, Kind::CharaMystery1, only("A"));
    player().dest_id = 10;
    openLand(3, behind, LowerRight);
    roll(2);
    driver.see("//comBG_01/Text_01");
    auto* camera = dynamic_cast<BoardCamera*>(board()->getWrapNode()->children()[1].get());
    ASSERT_TRUE(camera);
    camera->setPosition(camera->position() + Vec2{600, 0});
    ASSERT_TRUE(camera->isCaravanOutOfScreen());
    closeCutin();
    driver.wait(2);
    EXPECT_FALSE(camera->isCaravanOutOfScreen());
    EXPECT_GT(sugoroku()->getCaravanPos().x, ahead.x + Road::squareDistance);
}

TEST_F(BoardTurnTest, SlowDevicesStillHearTheirLuck) {
    player().quality = Quality::Low;
    int coins = 0;
    sounds()->setEffectVolume(1);
    audio::setSoundListener([&](const std::string& file) { coins += file.find("e66c478d") != file.npos; });
    putSquare(valley, ahead, Kind::Lucky, {{"category", "1"}});
    openLand(3, behind, LowerRight);
    driver.picture("board_low.png");
    roll(1);
    closeCutin();
    audio::setSoundListener(nullptr);
    EXPECT_EQ(coins, 1);
}

TEST_F(BoardTurnTest, EachSquareOfAWalkIsHeard) {
    int steps = 0;
    sounds()->setEffectVolume(1);
    audio::setSoundListener([&](const std::string& file) { steps += file.find("7b268d35") != file.npos; });
    openLand(3, {39, 20}, UpperRight);
    roll(3);  // round the corner
    driver.wait(8);
    audio::setSoundListener(nullptr);
    EXPECT_EQ(sugoroku()->getCaravanPos(), ahead);
    EXPECT_EQ(steps, 3);
}

TEST_F(BoardTurnTest, TheLeaderCheersForTheNumberOfWhoRests) {
    game()->findPlayerChara(3)->state = 0;
    openLand(3, behind, LowerRight);
    for (auto [number, cheering] : {std::pair{3, "Dice_chara_01.csb"}, {2, "Dice_chara_02.csb"}})
        EXPECT_EQ(findByType<OutlineSimpleCsb>(make<CSDiceCutin>(number))->getCsbName(), cheering);
}

TEST_F(BoardTurnTest, AThrowThatWaitsKeepsTheBoardToItself) {
    openLand(3, behind, LowerRight);
    const int dice = player().dice_count;
    driver.tap("//btn_Dise_01").wait(1).picture("board_throw.png");
    driver.tap(574, 1020).wait(1).tap(66, 1018).wait(2);  // the menu, and home
    ASSERT_TRUE(board());
    driver.tap("//node_btn_cancel//btn_cancel");
    flick();
    driver.wait(8);
    EXPECT_EQ(player().dice_count, dice);
    EXPECT_TRUE(isBetweenTurns());
    driver.tap("//btn_home").wait(3);
    EXPECT_FALSE(board());
}

// ---- Tunnels ----

TEST_F(BoardTurnTest, ATunnelLeadsToTheNextLand) {
    player().dest_id = 7;
    openLand(1, {47, 23}, UpperRight);
    driver.see("//btn_remainingpsd/Text_03", "13").picture("board_coast.png");
    roll(1);
    driver.see("//to_goal").tap("//arrow_04").wait(10).see("//btn_remainingpsd/Text_03", "12");
    EXPECT_TRUE(isBetweenTurns());
    EXPECT_EQ(rowById<PlayerEntity>(1)->area_id, 2);
    auto* weather = dynamic_cast<SimpleCsb*>(findByType<BgEffect>()->children().back().get());
    EXPECT_EQ(weather->getCsbName(), "bg_snow.csb");
}

// It does so whichever way the party looks.
TEST_F(BoardTurnTest, BeforeItLeavesATownThePartyIsToldTheShortestWay) {
    player().dest_id = 5;
    openLand(1, {47, 23}, UpperRight);  // the trip before this one
    player().dest_id = 7;
    for (CaravanDirection looks : {UpperRight, LowerLeft}) {
        player().curr_steps = 0;
        openLand(1, {47, 23}, looks);
        driver.see("//btn_remainingpsd/Text_03", "13").tap("//btn_remainingpsd").see("//to_goal");
        driver.tap("//btn_map")
            .see("//map_BG2/Text_03", "13")
            .wait(1)
            .tap("//btn_close")
            .wait(1)
            .tap("//btn_Return")
            .wait(3);
        roll(3);
        driver.see("//to_goal").see("//btn_remainingpsd/Text_03", "13");
    }
}

TEST_F(BoardTurnTest, OnAnEventsBoardItLeadsToItsOtherEnd) {
    player().area_id = 3;
    putSquare(fairground, {16, 26}, Kind::Tunnel, {{"tunnel_id", "1"}, {"direction", "左下"}});
    putSquare(fairground, {28, 18}, Kind::Tunnel, {{"tunnel_id", "1"}, {"direction", "左上"}});
    openFestival({16, 26}, LowerLeft);
    driver.wait(6);
    EXPECT_TRUE(isBetweenTurns());
    EXPECT_EQ(progress().curr_pos, "32,18");
    EXPECT_EQ(player().area_id, 3);
}

TEST_F(BoardTurnTest, AnEventsBoardHasTownsAndHearsOfGuests) {
    putSquare(fairground, {16, 26}, Kind::Goal, {{"dest_id", "1"}});
    openFestival({16, 22}, LowerLeft);
    auto* home = node("//node_btn_home");
    for (bool isWaiting : {true, false}) {
        dispatchEvent(GameEvent::charaCameToRoom, isWaiting);
        driver.wait(0.2);
        EXPECT_EQ(need(home, "btn_home")->position().y > 0, isWaiting);
    }
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::EventSugoroku));
    roll(1);
    driver.scene("OmikujiScene")
        .tapUntil("//EventSugorokuScene", {"//btn_omikuji", "//collision_BG", "//OmikujiScene"});
}

// ---- Boards that have changed, or are missing ----

TEST_F(BoardTurnTest, AWaitingPartyHasArrivedWhenItsTownMovesThere) {
    putSquare(valley, {67, 68}, Kind::Goal, {{"dest_id", "13"}});
    openLand(3, {67, 68}, UpperRight);
    driver.tapUntil("//CSPopupGoalExp", {"//collision_BG"});
    EXPECT_TRUE(game()->getIsPreventingSave());  // until all that the goal brings is stored together
}

TEST_F(BoardTurnTest, ThePartyNeverStaysInALandWithoutABoard) {
    writeBoard("area02.tmx", "torn");
    openLand(2, {47, 23}, UpperRight);
    EXPECT_EQ(player().area_id, 1);
    roll(1);  // into the tunnel that leads there
    driver.tap("//arrow_04");
    closeCutin();  // of the square that it came from
    EXPECT_EQ(sugoroku()->getCaravanPos(), (IntVec2{47, 23}));
    EXPECT_EQ(rowById<PlayerEntity>(1)->area_id, 1);
    EXPECT_TRUE(isBetweenTurns());
    EXPECT_THAT(takeErrors(), testing::Contains(HasSubstr("area02.tmx")));
}

TEST_F(BoardTurnTest, AnEventWithoutABoardSaysSoAndLeadsToTheLand) {
    writeBoard(fairground, "torn");
    openFestival({16, 22}, LowerLeft);
    driver.picture("board_missing.png").tap("//btn_ok").scene("SugorokuScene");
    EXPECT_FALSE(player().is_in_event_sugoroku);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr(fairground)));
}

// ---- On arrival, and on leaving ----

TEST_F(BoardTurnTest, NoticesComeOnceAndTheClockIsRightAtOnce) {
    player().dice_count = 3;
    player().dice_count_fully_recovered_at = PWUtils::TimeUtil::getNow() - 8 * 3600;
    game()->getEventSvc()->dolls.wereDollsRecounted = game()->getEventSvc()->dolls.wereTicketsRestored = true;
    enter(SceneType::Sugoroku);
    step(0);
    EXPECT_EQ(need<Text>(runningScene(), "//btn_Dise_01/Text_02")->text(), "00");
    for (auto& notice :
         {game()->getWordParam().doll_count_reset_text, game()->getWordParam().doll_ticket_count_recovery_text}) {
        driver.see("//Goal_popup_BG", inOneLine(notice)).tap("//btn_ok").wait(1);
        open(SceneType::Sugoroku);
    }
    EXPECT_FALSE(node("//btn_ok"));
}

TEST_F(BoardTurnTest, AnAdEndsWithTheBoard) {
    int stops = 0;
    setJavaStandIn("stopAdstirInterstitial", [&](auto&) { return ++stops; });
    game()->getAdSvc()->setDiceCount(0);
    open(SceneType::Sugoroku);
    open(SceneType::Album);
    setJavaStandIn("stopAdstirInterstitial", nullptr);
    EXPECT_GT(stops, 0);
}

TEST_F(BoardTurnTest, AQuizWaitsForTheEndOfMaintenance) {
    auto tell = [this](const std::string& status) {
        setHttpTransport(
            [status](const HttpRequest&) { return HttpResponse{true, 200, {status.begin(), status.end()}, ""}; });
        common()->checkMaintainanceStatus();
        driver.wait(0.1);
    };
    putSquare(valley, ahead, Kind::Quize);
    openLand(3, behind, LowerRight);
    tell(R"({"mn":1})");
    roll(1);
    driver.see("//btn_twitter");
    tell(R"({"mn":0})");
    dispatchEvent(GameEvent::onGetServerTime, false);
    driver.scene("QuizeScene");
}

TEST_F(BoardTurnTest, TheNextScreenWaitsForAPictureAndForLoginBonusesThatCameOnTheWay) {
    putSquare(valley, ahead, Kind::Quize);
    openLand(3, {39, 20}, UpperRight);
    roll(3);
    driver.tap("//btn_camera").wait(6).tap("//btn_close").scene("QuizeScene");

    openLand(3, {39, 20}, UpperRight);
    roll(3);
    PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
    dispatchEvent(GameEvent::onResume, false);
    driver.wait(6).tap("//btn_skip").wait(1).tap("//btm_next//btn_next").scene("QuizeScene");
}

TEST_F(BoardTurnTest, AThrowThatTheRankingsMaintenanceCutsShortIsTakenBack) {
    for (const bool comesBack : {true, false}) {  // on the way, or the party reaches the start
        change<EventMaintenanceEntity>("unlock_dow = '日', unlock_s_time = '4:00', unlock_e_time = '5:00'", "id > 0");
        openFestival({16, 22}, LowerLeft);
        game()->savePlayerData();
        roll(2);
        const int dice = player().dice_count;
        driver.wait(0.5);
        change<EventMaintenanceEntity>("unlock_dow = '', unlock_s_time = '', unlock_e_time = ''", "id > 0");
        PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
        if (comesBack) dispatchEvent(GameEvent::onResume, false);
        driver.scene("EventMaintenanceScene").wait(3);
        EXPECT_TRUE(allRows<PlayerExtraLoginBonusEntity>().empty()) << "nobody would have seen them";
        EXPECT_EQ(progress().curr_pos, "16,22");
        start();
        EXPECT_EQ(player().dice_count, dice + 1);
        EXPECT_EQ(progress().curr_pos, "16,22");
        EXPECT_EQ(progress().round_count, 0);
    }
}

TEST_F(BoardTurnTest, AfterAStoryThatAWalkHasEarnedThePartyWalksOn) {
    openFestival({16, 26}, LowerLeft);
    progress().item_count = 750;
    progress().earned_item_reward_id = progress().last_shown_earned_item_reward_id = 4;
    roll(3);  // past the start, where the lap brings items
    closeCutin();
    driver.wait(3).tap("//btn_play").scene("StoryScene").wait(2).tap("//btn_skip").scene("EventSugorokuScene").wait(5);
    EXPECT_EQ(progress().curr_pos, "16,38");
}

TEST_F(BoardTurnTest, TheStepsAfterALapOutlastAnInterruption) {
    enum class Way { KilledWhileTheLapIsTold, KilledOnTheWay, Maintenance };
    auto maintain = [](bool isOn) {
        change<EventMaintenanceEntity>(isOn ? "unlock_dow = '', unlock_s_time = '', unlock_e_time = ''"
                                            : "unlock_dow = '日', unlock_s_time = '4:00', unlock_e_time = '5:00'",
                                       "id > 0");
    };
    maintain(false);
    int rounds = 0;
    for (Way way : {Way::KilledWhileTheLapIsTold, Way::KilledOnTheWay, Way::Maintenance}) {
        SCOPED_TRACE(static_cast<int>(way));
        progress().earned_item_reward_id = progress().last_shown_earned_item_reward_id = 99;  // no more to come
        openFestival({16, 26}, LowerLeft);
        game()->savePlayerData();
        roll(3);
        driver.see("//comBG_01/Text_01").wait(0.6);
        if (way != Way::KilledWhileTheLapIsTold) driver.tap(320, 900).wait(0.7);
        ASSERT_FALSE(isBetweenTurns());
        const int dice = player().dice_count;
        if (way == Way::Maintenance) {
            maintain(true);
            dispatchEvent(GameEvent::onResume, false);
            driver.scene("EventMaintenanceScene").wait(3);
            maintain(false);
        }
        start();
        EXPECT_EQ(player().dice_count, dice);
        for (int visit = 0; visit < 2; ++visit) {
            open(SceneType::EventSugoroku);
            driver.wait(5);
            EXPECT_EQ(progress().curr_pos, "16,38");
        }
        EXPECT_EQ(progress().round_count, ++rounds);
    }
}

TEST_F(BoardTurnTest, WhoIsAnnouncedOnLeavingComesAlsoWhenTheGameEnds) {
    change<RoomParamEntity>("sub_chara_visit_rate = 100", "id = 1");
    player().yen = 100'000;
    player().enable_noti_dice = false;
    game()->savePlayerData();
    start();
    constexpr int bench = 1;
    furnishings()->purchase(bench);
    PlayerFurnitureEntity piece = *furnishings()->getUnusedPlayerFurnitureEntity(bench);
    piece.room_id = 1;
    rooms()->putFurniture(piece);
    int announced = 0;
    setJavaStandIn("onRegisterNotificationOnce", [&](auto&) -> JavaValue { return ++announced, JavaValue(); });
    putSquare(valley, ahead, Kind::Plain);
    openLand(3, behind, LowerRight);

    roll(1);
    driver.wait(1);
    game()->increaseYen(100, true);  // as a square does that the party passes
    driver.background(3);
    EXPECT_EQ(announced, 0) << "the plan would be forgotten with the walk";

    for (int frame = 0; frame < 600 && !isBetweenTurns(); ++frame) driver.wait(1 / 60.);
    common()->onGetServerTime(true, 0);  // no server has answered
    dispatchEvent(GameEvent::onGetServerTime, false);
    driver.wait(1);
    roll(1);
    driver.wait(1).background(3);
    EXPECT_EQ(announced, 1);
    start();
    EXPECT_EQ(rooms()->getLocalPushSubCharaInfo(PWUtils::TimeUtil::getNow()).size(), 1);
    setJavaStandIn("onRegisterNotificationOnce", nullptr);
}

TEST_F(BoardTurnTest, ALapAndTheEventsGoalCountOnceWheneverTheGameEnds) {
    openFestival({16, 26}, LowerLeft);
    progress().item_count = 9'999;  // the lap earns the last prize
    progress().earned_item_reward_id = progress().last_shown_earned_item_reward_id = 10;
    game()->savePlayerData();
    roll(3);
    const std::size_t gifts = game()->_playerGiftBoxList.size();
    constexpr int lap = 100;  // items
    for (const char* moment : {"//CSSquareCutin", "//CSEventItemReward", "//btn_Dise_01"}) {
        SCOPED_TRACE(moment);
        driver.see(moment).background(3);
        start();
        EXPECT_EQ(progress().round_count, 1);
        EXPECT_EQ(progress().item_count, 9'999 + lap);
        EXPECT_EQ(game()->_playerGiftBoxList.size(), gifts + 1);
        open(SceneType::EventSugoroku);
    }
    driver.wait(5);
    EXPECT_EQ(progress().curr_pos, "16,38");
}

TEST_F(BoardTurnTest, ADeveloperMovesThePartyWithoutAThrow) {
    setenv("GAME_DEBUG", "1", 1);
    DebugService::setEnabled(DebugService::Switch::SugorokuMenu, true);
    DebugService::setSugorokuDebugSteps(1);
    openLand(3, behind, LowerRight);
    const int steps = player().curr_steps, dice = player().dice_count;
    driver.tap("//開閉");
    const Vec2 entry = node("//1マス動かす")->toWorld({20, 20});
    for (int tap = 0; tap < 2; ++tap) driver.tap(entry.x, 1136 - entry.y);  // the second comes during the walk
    driver.wait(3);
    EXPECT_EQ(player().curr_steps, steps + 1);
    EXPECT_EQ(player().dice_count, dice);
    EXPECT_NE(player().caravan_pos, PWUtils::StringUtil::getStrFromIntPos(behind));

    DebugService::setEnabled(DebugService::Switch::SugorokuMenu, false);
    open(SceneType::Sugoroku);
    EXPECT_FALSE(node("//1マス動かす"));
    unsetenv("GAME_DEBUG");
}
