#include "BoardFixture.h"
#include "Csb/SugorokuScene/Goal/CSCharaGoalPanel.h"
#include "Csb/SugorokuScene/Recovery/CSPopupDiceRecoveryByItem.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "Utils/TimeUtil.h"
#include "tests/Finger.h"

using namespace engine;
using BoardScreensTest = BoardFixture;

TEST_F(BoardScreensTest, TheGoalPaysTicketsAndTheWheelDecidesTheNextTown) {
    player().dest_id = 11;
    player().curr_steps = 600;
    game()->_playerCharaList.back().state = 0;  // a character stays at home, so the town's story is not told
    const std::string tickets = std::to_string(sugoroku()->getTicketCount());
    openLand(3, {47, 16}, LowerRight);
    driver.picture("goal_town.png");
    roll(6);
    driver.see("//node_Goal_chara//chara").wait(2).tap(320, 1000).wait(3).picture("goal_experience.png");
    driver.see("//Goal_popup_BG/Text_01", tickets);
    // A tap may move a little. A longer drag only scrolls.
    driver.drag({320, 1000}, {320, 965}).see("//Text_Lv").wait(1).picture("goal_levels.png");
    driver.drag({320, 800}, {320, 400}).wait(1).see("//Text_Lv");
    driver.tap(320, 600).scene("RouletteScene").wait(2).see("//node_roulette_com_01/comBG1").picture("goal_wheel.png");
    EXPECT_EQ(rowById<PlayerEntity>(1)->curr_steps, 0);
    driver.tap("//collision").wait(2).tap("//collision").wait(7).picture("goal_decided.png");
    driver.see("//node_roulette_com_02//Text_02", sugoroku()->getDestName());
}

// After an arrival, the player taps through several screens. Only the last tap stores the arrival: if the game is
// killed earlier, all screens come again.
TEST_F(BoardScreensTest, AGoalIsPaidExactlyOnceWheneverTheGameIsKilled) {
    player().dest_id = 11;
    player().curr_steps = 60'000;
    sugoroku()->saveCaravanInfo(3, {47, 16}, LowerRight);
    game()->savePlayerData();
    const int tickets = player().ticket, ticketsOfTown = sugoroku()->getTicketCount();
    auto countTicketsOfLevels = [] {
        int count = 0;
        for (const TripRewardEntity& reward : allRows<TripRewardEntity>())
            if (reward.type == TripRewardEntity::Ticket &&
                reward.level <= game()->getPlayerCharaInfo(reward.chara_id).trip_level)
                count += reward.reward_value;
        return count;
    };
    open(SceneType::Sugoroku);
    roll(6);
    const int dice = player().dice_count, steps = player().curr_steps;
    for (const char* lastScreen : {"//CSGoalScene", "//CSPopupGoalExp", "//CSPopupGoalLv", "//StoryScene"}) {
        SCOPED_TRACE(lastScreen);
        const bool isStored = lastScreen == std::string("//StoryScene");
        driver.tapUntil(lastScreen, {"//collision_BG"}).sendToBackground(3);
        start();
        EXPECT_EQ(player().dice_count, dice);
        EXPECT_EQ(player().curr_steps, isStored ? 0 : steps);
        EXPECT_EQ(player().dest_id, isStored ? 0 : 11);
        EXPECT_EQ(player().goal_count, isStored ? 1 : 0);
        EXPECT_EQ(player().ticket, tickets + (isStored ? ticketsOfTown + countTicketsOfLevels() : 0));
        EXPECT_EQ(game()->getPlayerCharaInfo(1).trip_level > 10, isStored);
        EXPECT_EQ(allRows<PlayerPosterEntity>().size(), isStored ? 6u : 0u);
        if (!isStored) open(SceneType::Sugoroku);  // the party is still in the town, and arrives again
    }
}

TEST_F(BoardScreensTest, ALeaderWhoArrivesAloneSeesASpecialStoryAfterTheLevels) {
    constexpr int atHome = 0, inParty = 1;
    for (auto& chara : game()->_playerCharaList) chara.state = chara.id == 1 ? inParty : atHome;
    openLand(3, {55, 36}, LowerLeft);
    roll(1);
    driver.tapUntil("//CSPopupGoalLv", {"//collision_BG"}).wait(1);
    // The player can tap anywhere to go on, even on the popup's title.
    driver.tap(320, 150).see("//node_Goal_SPeve", "とくべつな おはなし！");
    driver.tapUntil("//StoryScene", {"//collision_BG"}).see("//com_node", "おひとりで？");
}

TEST_F(BoardScreensTest, APinchZoomsAroundTheFingersAndKeepsTheBoardInView) {
    openLand(3, {67, 68}, UpperRight);
    auto* ground = findByType<BoardCamera>();
    ASSERT_TRUE(ground);
    Vec2 middle{300, 700};
    auto pinch = [&](float firstDistance, float lastDistance) {
        auto touch = [&](TouchPhase phase, float distance) {
            Finger{0}.touch(phase, middle - Vec2{distance / 2, 0}, 0);
            Finger{1}.touch(phase, middle + Vec2{distance / 2, 0});
        };
        touch(TouchPhase::Began, firstDistance);
        for (int step = 1; step <= 40; ++step)
            touch(TouchPhase::Moved, std::lerp(firstDistance, lastDistance, step / 40.f));
        touch(TouchPhase::Ended, lastDistance);
        driver.wait(1);
    };
    auto zoomIn = [&] { pinch(100, 400); };
    auto zoomOut = [&] { pinch(400, 60); };

    const Vec2 pointBetweenFingers = ground->fromWorld(middle);
    zoomIn();
    EXPECT_EQ(ground->scale(), 2);
    EXPECT_LT(ground->toWorld(pointBetweenFingers).distance(middle), 10);
    zoomOut();
    EXPECT_EQ(ground->scale(), 0.5f);

    // Zooming out in a corner would show what is outside of the board. So the board moves back, and can still be
    // dragged then.
    for (Vec2 swipe : {Vec2{250, 0}, {-250, 0}, {0, 250}, {0, -250}, {200, 200}}) {
        zoomIn();
        for (int fling = 0; fling < 20; ++fling) driver.drag({320, 560}, Vec2{320, 560} + swipe, 0.05f).wait(0.5);
        middle = Vec2{320, 568} + Vec2{swipe.x, -swipe.y} * 0.4f;
        zoomOut();
        const Vec2 corner = ground->toWorld({});
        driver.drag({320, 560}, Vec2{320, 560} - swipe, 1).wait(1);
        EXPECT_GT(ground->toWorld({}).distance(corner), 100) << swipe.x << " " << swipe.y;
    }
}

TEST_F(BoardScreensTest, EveryLandHasItsMap) {
    const std::pair<int, IntVec2> lands[] = {{1, {79, 35}}, {2, {39, 39}}, {3, {67, 68}}, {10, {23, 29}}};
    for (auto [area, at] : lands) {
        openLand(area, at, LowerLeft);
        driver.picture("land_" + std::to_string(area) + ".png").tap("//btn_remainingpsd");
        driver.see("//header/Text_01", sugoroku()->getAreaName(area))
            .wait(2)
            .picture("map_" + std::to_string(area) + ".png");
    }
    driver.tap("//btn_map").wait(1).picture("map_world.png");
}

TEST_F(BoardScreensTest, TheMapMarksTheTunnelThatLeadsToTheGoal) {
    player().dest_id = 7;
    openLand(1, {47, 23}, UpperRight);
    driver.tap("//btn_remainingpsd").see("//to_goal").picture("map_tunnel.png");
}

TEST_F(BoardScreensTest, TheBoardCannotBeFlungOutOfViewAndADoubleTapBringsThePartyBack) {
    openLand(3, {67, 68}, UpperRight);
    auto* ground = findByType<BoardCamera>();
    ASSERT_TRUE(ground);
    const Vec2 home = ground->position();
    for (Vec2 swipe : {Vec2{250, 0}, {-250, 0}, {0, 250}, {0, -250}, {200, 200}, {-200, -200}}) {
        for (int fling = 0; fling < 12; ++fling) driver.drag({320, 560}, Vec2{320, 560} + swipe, 0.05f).wait(0.7);
        const Vec2 distance = ground->position() - Vec2{320, 568};  // from the middle of the screen
        EXPECT_NE(ground->position(), home);
        constexpr float slope = 0.6f;  // the board is a rhombus
        EXPECT_LT(std::abs(distance.y) + std::abs(distance.x) * slope, ground->size().height / 2);
    }
    driver.tap(320, 560).wait(0.05).tap(320, 560).wait(1);
    EXPECT_LT(ground->position().distance(home), 1);
}

TEST_F(BoardScreensTest, AGoldenDieFromTheListOfDiceItemsRestoresAllDice) {
    player().dice_count = 1;
    player().dice_count_fully_recovered_at = PWUtils::TimeUtil::getNow() + 100'000;
    sugoroku()->earnGoldDice(2);
    open(SceneType::Sugoroku);
    openPopup(board(), make<CSPopupDiceRecoveryByItem>());
    driver.wait(1).see("//line_1/Text_02", "×2").see("//line_2/Text_02", "×0").picture("dice_items.png");
    driver.tap("//node_btn_gacha_1//btn_next").wait(1).tap("//btn_R//btn").wait(3);
    EXPECT_FALSE(node("//line_1"));
    EXPECT_TRUE(sugoroku()->isMaxDiceCount());
}

TEST_F(BoardScreensTest, TheExperienceBarIsFullInTimeWhenTheHighestLevelIsReached) {
    CharaDTO& leader = *game()->findPlayerChara(CharaType::First);
    leader.trip_level = leader.maxLevel - 1;
    leader.nextLevelExp = game()->getExpForNextLevel(leader);
    leader.trip_exp = leader.nextLevelExp - 41;
    openLand(3, {47, 16}, LowerRight);
    auto* panel = make<CSCharaGoalPanel>(0, leader);
    runningScene()->addChild(panel);
    panel->updateExpBar(sugoroku()->updateCharaExp(CharaType::First, 41));
    driver.wait(1.6);
    EXPECT_EQ(leader.trip_level, leader.maxLevel);
    EXPECT_EQ(need(panel, "//bar_color")->scaleX(), 1);
}
