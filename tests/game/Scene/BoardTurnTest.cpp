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

// Two neighbouring squares on the valley's upper road, where squares are four tiles apart. Most tests walk from the
// first to the second.
static constexpr IntVec2 behind{43, 16}, ahead{47, 16};

TEST_F(BoardTurnTest, EverySquareEndsTheTurn) {
    const struct {
        Kind kind;
        Properties properties;
        bool hasCutin, countsForAd;
        int yen = 0;
    } squares[] = {
        {Kind::Plain, {}, false, true},
        {Kind::Lucky,
         {{"category", "0"}, {"earnings", "500"}},
         true,
         true,
         500 * game()->getSugorokuParam().lucky_square_factor},
        {Kind::Dice, {}, true, false},
        {Kind::Mystery, onlyEffect(Effect::warp), true, false},
        {Kind::CharaMystery6, {}, false, true},  // no effect: character 6 does not lead the party
        {Kind::Video, {}, false, true},
    };
    for (auto& square : squares) {
        SCOPED_TRACE(static_cast<int>(square.kind));
        putSquare(valley, ahead, square.kind, square.properties);
        game()->getAdSvc()->setDiceCount(1);  // an ad comes after the next throw, except on some squares
        openLand(3, behind, LowerRight);
        const auto yen = player().yen;
        roll(1);
        if (square.hasCutin) {
            driver.see("//comBG_01/Text_01")
                .wait(0.6)
                .picture("board_square_" + std::to_string(int(square.kind)) + ".png");
            EXPECT_EQ(rowById<PlayerEntity>(1)->yen, yen + square.yen) << "money is stored before the cut-in shows it";
            const std::string money = square.yen > 0 ? PWUtils::StringUtil::commaFormat(square.yen) + "円" : "";
            EXPECT_THAT(need<Text>(runningScene(), "//comBG_01/Text_01")->text(), HasSubstr(money));
            driver.wait(0.6).tap(320, 900);
        }
        for (int frame = 0; frame < 600 && !isBetweenTurns(); ++frame) driver.wait(1 / 60.);
        EXPECT_EQ(Driver::placeOf({"//btn_Dise_01"}).has_value(), !square.countsForAd) << "only an ad covers the die";
        EXPECT_EQ(node("//CSPopupInterstitialAd") != nullptr, square.countsForAd);
    }
}

TEST_F(BoardTurnTest, TheHeaderCountsTheMoneyOfASquareOnlyAfterItsCutin) {
    putSquare(valley, ahead, Kind::Lucky, {{"category", "0"}, {"earnings", "500"}});
    openLand(3, behind, LowerRight);
    const std::string yen = need<Text>(runningScene(), "//node_money//Text_01")->text();
    roll(1);
    driver.see("//comBG_01/Text_01").wait(1).see("//node_money//Text_01", yen);
    closeCutin();
    driver.see("//node_money//Text_01", PWUtils::StringUtil::commaFormat(player().yen));
    EXPECT_NE(PWUtils::StringUtil::commaFormat(player().yen), yen);
}

TEST_F(BoardTurnTest, LookingAtTheBoardDoesNotChangeTheNextThrow) {
    openLand(3, behind, LowerRight);
    std::set<std::uint32_t> seeds;
    for (double seconds : {1, 10, 20}) {
        seedRandom(1);
        driver.wait(seconds);
        seeds.insert(randomSeed());
    }
    EXPECT_EQ(seeds.size(), 1);
}

// The party's first square brings money, but a later version of the board may have another one there.
TEST_F(BoardTurnTest, TheTutorialGoesOnAfterASquareWithoutMoney) {
    for (Kind kind : {Kind::Dice, Kind::Mystery}) {
        putSquare(valley, ahead, kind, onlyEffect(Effect::warp));
        player().tutorial_phase = TutorialPhase::Walk;
        sugoroku()->saveCaravanInfo(3, behind, LowerRight);
        open(SceneType::TutorialSugoroku);
        driver.tapUntil("//to_goal", {"//CSTutorial//collision_BG"}).wait(1).tap("//arrow_01").see("//CSSquareCutin");
        closeCutin();
        driver.see("//CSTutorial");
        EXPECT_EQ(player().tutorial_phase, TutorialPhase::GoHome);
    }
}

TEST_F(BoardTurnTest, ASquareThatItsBoardDoesNotSupportEndsTheTurn) {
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

TEST_F(BoardTurnTest, AnEffectThatTheBoardDoesNotKnowEndsTheTurn) {
    openLand(3, behind, LowerRight);
    game()->getAdSvc()->setDiceCount(0);
    events()->enterBoard(festival);  // the square's picture is one of this event's files
    auto* squareOfEvents = SGGimmick::create(Kind::EventItem, {}, BoardType::Event);
    runningScene()->addChild(squareOfEvents);
    squareOfEvents->startEffect();
    driver.see("//CSPopupInterstitialAd");  // comes at the end of a turn
}

TEST_F(BoardTurnTest, AMysterySquareOnAJunctionHasItsEffectOnce) {
    constexpr IntVec2 junction{39, 44};
    putSquare(valley, junction, Kind::CharaMystery1, onlyEffect(Effect::money));
    openLand(3, {39, 40}, LowerLeft);
    const auto yen = player().yen;
    roll(3);
    driver.see("//comBG_01/Text_01").wait(0.6).picture("board_mystery.png");
    closeCutin();
    driver.see("//node_BG_arrow_count/Text_01", "2").wait(1).picture("board_arrows.png");
    EXPECT_EQ(player().yen, yen + 1000);

    // When the party leaves the square, its effect does not happen again.
    openLand(3, junction, LowerLeft);
    roll(2);
    driver.see("//node_BG_arrow_count/Text_01", "2");
    EXPECT_EQ(player().yen, yen + 1000);
}

TEST_F(BoardTurnTest, OnlyTheMysteryThatStopsThePartyEndsItsWalk) {
    // Each effect, and a character whose mystery squares can have it.
    const std::pair<std::string, int> effects[] = {
        {Effect::walk, 1}, {Effect::chance, 1}, {Effect::stop, 2}, {Effect::warp, 3}};
    for (auto [effect, leader] : effects) {
        SCOPED_TRACE(effect);
        game()->findPlayerChara(leader)->pos = -leader;
        putSquare(valley, {39, 44}, Kind(static_cast<int>(Kind::CharaMystery1) + leader - 1), onlyEffect(effect));
        openLand(3, {39, 40}, LowerLeft);
        roll(3);
        driver.see("//comBG_01/Text_01");
        int squaresWalked = 0;
        EventListener steps(GameEvent::updateDistanceToGoal, [&] { ++squaresWalked; });
        closeCutin();
        driver.wait(6);
        const bool mayChooseDirection = node("//node_BG_arrow_count/Text_01") != nullptr;
        if (effect == Effect::stop)
            EXPECT_TRUE(isBetweenTurns() && squaresWalked == 0);
        else
            EXPECT_TRUE(squaresWalked > 0 || mayChooseDirection);
    }
}

TEST_F(BoardTurnTest, MoneyThatACutinHasShownIsKeptWhenTheGameIsKilled) {
    putSquare(valley, ahead, Kind::Mystery, onlyEffect(Effect::money));
    for (const bool isClosed : {false, true}) {
        const auto yen = player().yen;
        const int steps = player().curr_steps;
        openLand(3, behind, LowerRight);
        roll(1);
        driver.see("//comBG_01/Text_01").wait(0.6);
        const std::string message = need<Text>(runningScene(), "//comBG_01/Text_01")->text();
        if (isClosed) closeCutin();
        start();
        EXPECT_THAT(message, HasSubstr(PWUtils::StringUtil::commaFormat(player().yen - yen) + "円"));
        EXPECT_EQ(player().curr_steps, steps + 1);
        EXPECT_EQ(sugoroku()->getCaravanPos(), ahead);
    }
}

// Killed before the player has seen the question or drawn the slip, the game gives the die back for another throw.
TEST_F(BoardTurnTest, AThrowIsStoredWhenItsQuizIsSeenOrItsFortuneSlipDrawn) {
    for (Kind kind : {Kind::Quize, Kind::Goal}) {
        putSquare(valley, ahead, kind, {{"dest_id", "1"}});
        for (const bool isStored : {false, true}) {
            sugoroku()->saveCaravanInfo(3, behind, LowerRight);
            game()->savePlayerData();
            const auto yen = player().yen;
            open(SceneType::Sugoroku);
            roll(1);
            driver.scene(kind == Kind::Quize ? "QuizeScene" : "OmikujiScene").wait(1);
            driver.tap(320, 300).wait(1).tap(320, 300).wait(1);
            if (isStored) driver.tap(kind == Kind::Quize ? "//btn_01" : "//btn_omikuji").wait(1);
            start();
            EXPECT_EQ(sugoroku()->getCaravanPos(), isStored ? ahead : behind);
            EXPECT_EQ(player().yen > yen, isStored && kind == Kind::Goal);
        }
    }
}

TEST_F(BoardTurnTest, WhileADirectionIsChosenButtonsLeadBackToAPartyOutOfView) {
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
        const Vec2 cornerOfShade = findByType<CSBgArrow>()->getCsb()->children()[0]->toWorld({});
        EXPECT_LT(cornerOfShade.length(), 1) << "the shade covers the whole screen, wherever the board is";
        driver.tap(back).wait(2);
        EXPECT_FALSE(camera->isCaravanOutOfScreen()) << back;
    }
}

TEST_F(BoardTurnTest, AFlungBoardStopsMovingWhenADirectionIsChosen) {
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

// During a walk, dragging does not scroll the board. So the test itself moves the camera away from the party.
TEST_F(BoardTurnTest, TheBoardReturnsToThePartyBeforeAMysteryMakesItWalkOn) {
    putSquare(valley, ahead, Kind::CharaMystery1, onlyEffect(Effect::walk));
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

// Usually the square's animation plays the sound, but slow phones show none.
TEST_F(BoardTurnTest, ALuckySquareIsHeardOnSlowPhones) {
    player().quality = Quality::Low;
    const std::string coinSound = "e66c478d";  // the start of its file's name
    int coinSounds = 0;
    sounds()->setEffectVolume(1);
    audio::setSoundListener([&](const std::string& file) { coinSounds += file.find(coinSound) != file.npos; });
    putSquare(valley, ahead, Kind::Lucky, {{"category", "1"}});
    openLand(3, behind, LowerRight);
    driver.picture("board_low.png");
    roll(1);
    closeCutin();
    audio::setSoundListener(nullptr);
    EXPECT_EQ(coinSounds, 1);
}

TEST_F(BoardTurnTest, EachStepOfAWalkMakesASound) {
    const std::string stepSound = "7b268d35";  // the start of its file's name
    int stepSounds = 0;
    sounds()->setEffectVolume(1);
    audio::setSoundListener([&](const std::string& file) { stepSounds += file.find(stepSound) != file.npos; });
    openLand(3, {39, 20}, UpperRight);
    roll(3);  // round the corner
    driver.wait(8);
    audio::setSoundListener(nullptr);
    EXPECT_EQ(sugoroku()->getCaravanPos(), ahead);
    EXPECT_EQ(stepSounds, 3);
}

// Each number of the die has a character who cheers for it.
TEST_F(BoardTurnTest, TheLeaderCheersForACharacterWhoHasStayedAtHome) {
    constexpr int atHome = 0;
    game()->findPlayerChara(3)->state = atHome;
    openLand(3, behind, LowerRight);
    for (auto [number, layout] : {std::pair{3, "Dice_chara_01.csb"}, {2, "Dice_chara_02.csb"}})
        EXPECT_EQ(findByType<OutlineSimpleCsb>(make<CSDiceCutin>(number))->getCsbName(), layout);
}

TEST_F(BoardTurnTest, NoOtherButtonWorksWhileTheDieWaitsToBeThrown) {
    openLand(3, behind, LowerRight);
    const int dice = player().dice_count;
    driver.tap("//btn_Dise_01").wait(1).picture("board_throw.png");
    driver.tap(574, 1020).wait(1).tap(66, 1018).wait(2);  // where the buttons for the menu and the room are
    ASSERT_TRUE(board());
    driver.tap("//node_btn_cancel//btn_cancel");
    throwDie();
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

// On the first step to a new town, the party can also walk back. So it must not matter which way it looks.
TEST_F(BoardTurnTest, BeforeTheFirstStepTheDistanceIsThatOfTheShortestWay) {
    const int earlierTown = 5, nextTown = 7;
    player().dest_id = earlierTown;
    openLand(1, {47, 23}, UpperRight);
    player().dest_id = nextTown;
    for (CaravanDirection direction : {UpperRight, LowerLeft}) {
        player().curr_steps = 0;
        openLand(1, {47, 23}, direction);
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

TEST_F(BoardTurnTest, ATunnelOnAnEventsBoardLeadsToItsOtherEnd) {
    player().area_id = 3;
    putSquare(fairground, {16, 26}, Kind::Tunnel, {{"tunnel_id", "1"}, {"direction", "左下"}});
    putSquare(fairground, {28, 18}, Kind::Tunnel, {{"tunnel_id", "1"}, {"direction", "左上"}});
    openFestival({16, 26}, LowerLeft);
    driver.wait(6);
    EXPECT_TRUE(isBetweenTurns());
    EXPECT_EQ(progress().curr_pos, "32,18");
    EXPECT_EQ(player().area_id, 3);
}

TEST_F(BoardTurnTest, AnEventsBoardHasTownsAndAnnouncesGuestsInTheRooms) {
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

TEST_F(BoardTurnTest, APartyArrivesWhenANewMapPutsItsTownUnderIt) {
    putSquare(valley, {67, 68}, Kind::Goal, {{"dest_id", "13"}});
    openLand(3, {67, 68}, UpperRight);
    driver.tapUntil("//CSPopupGoalExp", {"//collision_BG"});
    EXPECT_TRUE(game()->getIsPreventingSave()) << "the goal is stored as a whole, at the last tap";
}

TEST_F(BoardTurnTest, ThePartyLeavesALandWhoseBoardIsDamaged) {
    writeBoard("area02.tmx", "damaged");
    openLand(2, {47, 23}, UpperRight);
    EXPECT_EQ(player().area_id, 1);
    roll(1);  // into the tunnel to the damaged land
    driver.tap("//arrow_04");
    closeCutin();  // the party is back before the tunnel, on a square with an effect
    EXPECT_EQ(sugoroku()->getCaravanPos(), (IntVec2{47, 23}));
    EXPECT_EQ(rowById<PlayerEntity>(1)->area_id, 1);
    EXPECT_TRUE(isBetweenTurns());
    EXPECT_THAT(takeErrors(), testing::Contains(HasSubstr("area02.tmx")));
}

TEST_F(BoardTurnTest, AnEventWhoseBoardIsDamagedLeadsBackToTheLand) {
    writeBoard(fairground, "damaged");
    openFestival({16, 22}, LowerLeft);
    driver.picture("board_missing.png").tap("//btn_ok").scene("SugorokuScene");
    EXPECT_FALSE(player().is_in_event_sugoroku);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr(fairground)));
}

// ---- On arrival, and on leaving ----

TEST_F(BoardTurnTest, OpeningABoardShowsEachNoticeOnceAndTheDiceTimerAtOnce) {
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

TEST_F(BoardTurnTest, LeavingTheBoardStopsItsAd) {
    int stops = 0;
    setJavaStandIn("stopAdstirInterstitial", [&](auto&) { return ++stops; });
    game()->getAdSvc()->setDiceCount(0);
    open(SceneType::Sugoroku);
    open(SceneType::Album);
    setJavaStandIn("stopAdstirInterstitial", nullptr);
    EXPECT_GT(stops, 0);
}

// The phone's ads are in front of the game: they would hide the alert, and take its taps.
TEST_F(BoardTurnTest, AdsMakeRoomForAnAlert) {
    bool isAdVisible = false, isLargeAdReleased = false;
    setJavaStandIn("startAdstirInterstitial", [&](auto&) { return isAdVisible = true; });
    setJavaStandIn("stopAdstirInterstitial", [&](auto&) { return isAdVisible = false; });
    game()->getAdSvc()->setDiceCount(0);
    openLand(3, {55, 76}, LowerLeft);
    driver.see("//CSPopupInterstitialAd").wait(1);
    EXPECT_TRUE(isAdVisible);

    setJavaStandIn("releaseAdstirRectangle", [&](auto&) { return isLargeAdReleased = true; });
    driver.sendToBackground(30).see("//btn_ok").wait(1);  // the player has tapped the ad, and comes back offline
    EXPECT_FALSE(isAdVisible);
    EXPECT_TRUE(isLargeAdReleased) << "the shop's ad, which also lies in front of alerts";

    common()->onGetServerTime(/*isKnown=*/true, 0);
    dispatchEvent(GameEvent::onGetServerTime, /*isMaintenance=*/false);  // closes the alert that the phone is offline
    driver.wait(1);
    EXPECT_TRUE(isAdVisible);
    driver.tap("//CSPopupInterstitialAd//btn_close").wait(1);
    EXPECT_FALSE(isAdVisible);
    for (const char* method : {"startAdstirInterstitial", "stopAdstirInterstitial", "releaseAdstirRectangle"})
        setJavaStandIn(method, {});
}

TEST_F(BoardTurnTest, AQuizStartsWhenTheServersMaintenanceIsOver) {
    auto setMaintenance = [this](const std::string& status) {
        setHttpTransport(
            [status](const HttpRequest&) { return HttpResponse{true, 200, {status.begin(), status.end()}, ""}; });
        common()->checkMaintainanceStatus();
        driver.wait(0.1);
    };
    putSquare(valley, ahead, Kind::Quize);
    openLand(3, behind, LowerRight);
    setMaintenance(R"({"mn":1})");
    roll(1);
    driver.see("//btn_twitter");
    setMaintenance(R"({"mn":0})");
    dispatchEvent(GameEvent::onGetServerTime, /*isMaintenance=*/false);
    driver.scene("QuizeScene");
}

TEST_F(BoardTurnTest, AQuizWaitsUntilAnOpenPhotoOrLoginBonusIsClosed) {
    putSquare(valley, ahead, Kind::Quize);
    openLand(3, {39, 20}, UpperRight);
    roll(3);
    driver.tap("//btn_camera").wait(6).tap("//btn_close").scene("QuizeScene");

    openLand(3, {39, 20}, UpperRight);
    roll(3);
    PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
    dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
    driver.wait(6).tap("//btn_skip").wait(1).tap("//btm_next//btn_next").scene("QuizeScene");
}

TEST_F(BoardTurnTest, AThrowDuringWhichTheRankingClosesIsTakenBack) {
    // The game notices the maintenance when the player returns to the app, or else when the party reaches the start
    // square.
    for (const bool returnsToApp : {true, false}) {
        setRankingMaintenance(false);
        openFestival({16, 22}, LowerLeft);
        game()->savePlayerData();
        roll(2);
        const int dice = player().dice_count;
        driver.wait(0.5);
        setRankingMaintenance(true);
        PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
        if (returnsToApp) dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
        driver.scene("EventMaintenanceScene").wait(3);
        EXPECT_TRUE(allRows<PlayerExtraLoginBonusEntity>().empty()) << "a bonus would have been given without a word";
        EXPECT_EQ(progress().curr_pos, "16,22");
        start();
        EXPECT_EQ(player().dice_count, dice + 1);
        EXPECT_EQ(progress().curr_pos, "16,22");
        EXPECT_EQ(progress().round_count, 0);
    }
}

TEST_F(BoardTurnTest, ThePartyWalksItsLastStepsAfterAStoryThatItEarnedOnTheWay) {
    openFestival({16, 26}, LowerLeft);
    progress().item_count = 750;
    progress().earned_item_reward_id = progress().last_shown_earned_item_reward_id = 4;
    roll(3);  // past the start square, where a finished lap earns event items
    closeCutin();
    driver.wait(3).tap("//btn_play").scene("StoryScene").wait(2).tap("//btn_skip").scene("EventSugorokuScene").wait(5);
    EXPECT_EQ(progress().curr_pos, "16,38");
}

// A finished lap is stored at once, although the party has steps left.
TEST_F(BoardTurnTest, TheStepsAfterALapAreWalkedAfterAnInterruption) {
    enum class Interruption { KilledDuringCutin, KilledWhileWalking, Maintenance };
    setRankingMaintenance(false);
    int rounds = 0;
    for (auto interruption :
         {Interruption::KilledDuringCutin, Interruption::KilledWhileWalking, Interruption::Maintenance}) {
        SCOPED_TRACE(static_cast<int>(interruption));
        // With all rewards for items earned, none interrupts the walk.
        constexpr int lastReward = 99;
        progress().earned_item_reward_id = progress().last_shown_earned_item_reward_id = lastReward;
        openFestival({16, 26}, LowerLeft);
        game()->savePlayerData();
        roll(3);
        driver.see("//comBG_01/Text_01").wait(0.6);
        if (interruption != Interruption::KilledDuringCutin) driver.tap(320, 900).wait(0.7);
        ASSERT_FALSE(isBetweenTurns());
        const int dice = player().dice_count;
        if (interruption == Interruption::Maintenance) {
            setRankingMaintenance(true);
            dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
            driver.scene("EventMaintenanceScene").wait(3);
            setRankingMaintenance(false);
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

// The visit is planned when the player leaves the app, and the phone announces it.
TEST_F(BoardTurnTest, AnAnnouncedGuestComesEvenIfTheGameIsKilled) {
    changeRows<RoomParamEntity>("sub_chara_visit_rate = 100", "id = 1");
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
    setJavaStandIn("onRegisterNotificationOnce", [&](auto&) {
        ++announced;
        return JavaValue();
    });
    putSquare(valley, ahead, Kind::Plain);
    openLand(3, behind, LowerRight);

    roll(1);
    driver.wait(1);
    game()->increaseYen(100, /*replanVisits=*/true);  // as a square on the way may do
    driver.sendToBackground(3);
    EXPECT_EQ(announced, 0) << "during a throw the plan cannot be stored: after a kill, the guest would not come";

    for (int frame = 0; frame < 600 && !isBetweenTurns(); ++frame) driver.wait(1 / 60.);
    // On the return to the app, no server answered. An answer now closes the alert about this.
    common()->onGetServerTime(/*isKnown=*/true, 0);
    dispatchEvent(GameEvent::onGetServerTime, /*isMaintenance=*/false);
    driver.wait(1);
    roll(1);
    driver.wait(1).sendToBackground(3);
    EXPECT_EQ(announced, 1);
    start();
    EXPECT_EQ(rooms()->getLocalPushSubCharaInfo(PWUtils::TimeUtil::getNow()).size(), 1);
    setJavaStandIn("onRegisterNotificationOnce", nullptr);
}

TEST_F(BoardTurnTest, ALapAndItsPrizeCountExactlyOnceWheneverTheGameIsKilled) {
    openFestival({16, 26}, LowerLeft);
    progress().item_count = 9'999;  // the lap earns the last prize
    progress().earned_item_reward_id = progress().last_shown_earned_item_reward_id = 10;
    game()->savePlayerData();
    roll(3);
    const std::size_t gifts = game()->_playerGiftBoxList.size();
    constexpr int itemsForLap = 100;
    for (const char* lastScreen : {"//CSSquareCutin", "//CSEventItemReward", "//btn_Dise_01"}) {
        SCOPED_TRACE(lastScreen);
        driver.see(lastScreen).sendToBackground(3);
        start();
        EXPECT_EQ(progress().round_count, 1);
        EXPECT_EQ(progress().item_count, 9'999 + itemsForLap);
        EXPECT_EQ(game()->_playerGiftBoxList.size(), gifts + 1);
        open(SceneType::EventSugoroku);
    }
    driver.wait(5);
    EXPECT_EQ(progress().curr_pos, "16,38");
}

TEST_F(BoardTurnTest, TheDebugMenuMovesThePartyWithoutADie) {
    setenv("GAME_DEBUG", "1", 1);
    DebugService::setEnabled(DebugService::Switch::SugorokuMenu, true);
    DebugService::setSugorokuDebugSteps(1);
    openLand(3, behind, LowerRight);
    const int steps = player().curr_steps, dice = player().dice_count;
    driver.tap("//開閉");
    const Vec2 moveBySteps = node("//1マス動かす")->toWorld({20, 20});
    // The second tap comes during the walk, and must not start another.
    for (int tap = 0; tap < 2; ++tap) driver.tap(moveBySteps.x, viewSize().height - moveBySteps.y);
    driver.wait(3);
    EXPECT_EQ(player().curr_steps, steps + 1);
    EXPECT_EQ(player().dice_count, dice);
    EXPECT_NE(player().caravan_pos, PWUtils::StringUtil::getStrFromIntPos(behind));

    DebugService::setEnabled(DebugService::Switch::SugorokuMenu, false);
    open(SceneType::Sugoroku);
    EXPECT_FALSE(node("//1マス動かす"));
    unsetenv("GAME_DEBUG");
}
