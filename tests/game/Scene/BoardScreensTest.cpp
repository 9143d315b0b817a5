#include "BoardFixture.h"
#include "Csb/SugorokuScene/Goal/CSCharaGoalPanel.h"
#include "Csb/SugorokuScene/Recovery/CSPopupDiceRecoveryByItem.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "Utils/TimeUtil.h"
#include "tests/Finger.h"

using namespace engine;
using BoardScreensTest = BoardFixture;

TEST_F(BoardScreensTest, TheGoalPaysAndTheWheelNamesTheNextTown) {
    player().dest_id = 11;
    player().curr_steps = 600;
    game()->_playerCharaList.back().state = 0;  // a town tells its story only to all six
    const std::string tickets = std::to_string(sugoroku()->getTicketCount());
    openLand(3, {47, 16}, LowerRight);
    driver.picture("goal_town.png");
    roll(6);
    driver.see("//node_Goal_chara//chara").wait(2).tap(320, 1000).wait(3).picture("goal_experience.png");
    driver.see("//Goal_popup_BG/Text_01", tickets);
    driver.drag({320, 1000}, {320, 965}).see("//Text_Lv").wait(1).picture("goal_levels.png");  // an old hand's tap
    driver.drag({320, 800}, {320, 400}).wait(1).see("//Text_Lv");  // scrolling leads nowhere
    driver.tap(320, 600).scene("RouletteScene").wait(2).see("//node_roulette_com_01/comBG1").picture("goal_wheel.png");
    EXPECT_EQ(rowById<PlayerEntity>(1)->curr_steps, 0);
    driver.tap("//collision").wait(2).tap("//collision").wait(7).picture("goal_decided.png");
    driver.see("//node_roulette_com_02//Text_02", sugoroku()->getDestName());
}

TEST_F(BoardScreensTest, AGoalHappensOnceWheneverTheGameEnds) {
    player().dest_id = 11;
    player().curr_steps = 60'000;
    sugoroku()->saveCaravanInfo(3, {47, 16}, LowerRight);
    game()->savePlayerData();
    const int tickets = player().ticket, ofTown = sugoroku()->getTicketCount();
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
    for (const char* moment : {"//CSGoalScene", "//CSPopupGoalExp", "//CSPopupGoalLv", "//StoryScene"}) {
        SCOPED_TRACE(moment);
        const bool isOver = moment == std::string("//StoryScene");
        driver.tapUntil(moment, {"//collision_BG"}).background(3);
        start();
        EXPECT_EQ(player().dice_count, dice);
        EXPECT_EQ(player().curr_steps, isOver ? 0 : steps);
        EXPECT_EQ(player().dest_id, isOver ? 0 : 11);
        EXPECT_EQ(player().goal_count, isOver ? 1 : 0);
        EXPECT_EQ(player().ticket, tickets + (isOver ? ofTown + countTicketsOfLevels() : 0));
        EXPECT_EQ(game()->getPlayerCharaInfo(1).trip_level > 10, isOver);
        EXPECT_EQ(allRows<PlayerPosterEntity>().size(), isOver ? 6u : 0u);
        if (!isOver) open(SceneType::Sugoroku);  // the party has stayed in the town
    }
}

TEST_F(BoardScreensTest, APartyWithAStoryOfItsOwnHearsOfItAfterTheLevels) {
    for (auto& chara : game()->_playerCharaList) chara.state = chara.id == 1;
    openLand(3, {55, 36}, LowerLeft);
    roll(1);
    driver.tapUntil("//CSPopupGoalLv", {"//collision_BG"}).wait(1);
    driver.tap(320, 150).see("//node_Goal_SPeve", "とくべつな おはなし！");  // the window's title takes no taps away
    driver.tapUntil("//StoryScene", {"//collision_BG"}).see("//com_node", "おひとりで？");
}

TEST_F(BoardScreensTest, APinchZoomsAroundTheFingersAndNeverLosesTheBoard) {
    openLand(3, {67, 68}, UpperRight);
    auto* ground = findByType<BoardCamera>();
    ASSERT_TRUE(ground);
    Vec2 middle{300, 700};
    auto pinch = [&](float from, float to) {
        auto fingers = [&](TouchPhase phase, float apart) {
            Finger{0}.touch(phase, middle - Vec2{apart / 2, 0}, 0);
            Finger{1}.touch(phase, middle + Vec2{apart / 2, 0});
        };
        fingers(TouchPhase::Began, from);
        for (int step = 1; step <= 40; ++step) fingers(TouchPhase::Moved, std::lerp(from, to, step / 40.f));
        fingers(TouchPhase::Ended, to);
        driver.wait(1);
    };
    const Vec2 held = ground->fromWorld(middle);
    pinch(100, 400);
    EXPECT_EQ(ground->scale(), 2);
    EXPECT_LT(ground->toWorld(held).distance(middle), 10);
    pinch(400, 60);
    EXPECT_EQ(ground->scale(), 0.5f);

    // In a corner the shrinking board slips past its limit, and is put back.
    for (Vec2 way : {Vec2{250, 0}, {-250, 0}, {0, 250}, {0, -250}, {200, 200}}) {
        pinch(100, 400);
        for (int fling = 0; fling < 20; ++fling) driver.drag({320, 560}, Vec2{320, 560} + way, 0.05f).wait(0.5);
        middle = Vec2{320, 568} + Vec2{way.x, -way.y} * 0.4f;
        pinch(400, 60);
        const Vec2 corner = ground->toWorld({});
        driver.drag({320, 560}, Vec2{320, 560} - way, 1).wait(1);
        EXPECT_GT(ground->toWorld({}).distance(corner), 100) << way.x << " " << way.y;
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

TEST_F(BoardScreensTest, TheBoardStaysUnderTheFinger) {
    openLand(3, {67, 68}, UpperRight);
    auto* ground = findByType<BoardCamera>();
    ASSERT_TRUE(ground);
    const Vec2 home = ground->position();
    for (Vec2 way : {Vec2{250, 0}, {-250, 0}, {0, 250}, {0, -250}, {200, 200}, {-200, -200}}) {
        for (int fling = 0; fling < 12; ++fling) driver.drag({320, 560}, Vec2{320, 560} + way, 0.05f).wait(0.7);
        Vec2 away = ground->position() - Vec2{320, 568};
        EXPECT_NE(ground->position(), home);
        EXPECT_LT(std::abs(away.y) + std::abs(away.x) * 0.6f, ground->size().height / 2);
    }
    driver.tap(320, 560).wait(0.05).tap(320, 560).wait(1);
    EXPECT_LT(ground->position().distance(home), 1);
}

TEST_F(BoardScreensTest, DiceItemsHaveAListOfTheirOwn) {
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

TEST_F(BoardScreensTest, TheBarOfTheHighestLevelIsFullInNoMoreTimeThanOthers) {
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
