#include "BoardFixture.h"
#include "Csb/SugorokuScene/Recovery/CSPopupDiceRecoveryByItem.h"
#include "Utils/TimeUtil.h"

using namespace engine;
using BoardScreensTest = BoardFixture;

TEST_F(BoardScreensTest, TheGoalPaysAndTheWheelNamesTheNextTown) {
    player().dest_id = 11;
    player().curr_steps = 600;
    game()->_playerCharaList.back().state = 0;  // a town tells its story only to all six
    const int tickets = player().ticket + sugoroku()->getTicketCount();
    openLand(3, {47, 16}, LowerRight);
    driver.picture("goal_town.png");
    roll(6);
    driver.see("//node_Goal_chara//chara").wait(2).tap(320, 1000).wait(3).picture("goal_experience.png");
    EXPECT_EQ(player().ticket, tickets);
    driver.tap(320, 1000).see("//Text_Lv").wait(1).picture("goal_levels.png");
    driver.drag({320, 800}, {320, 400}).wait(1).see("//Text_Lv");  // scrolling leads nowhere
    driver.tap(320, 600).scene("RouletteScene").wait(2).see("//node_roulette_com_01/comBG1").picture("goal_wheel.png");
    EXPECT_EQ(rowById<PlayerEntity>(1)->curr_steps, 0);
    driver.tap("//collision").wait(2).tap("//collision").wait(7).picture("goal_decided.png");
    driver.see("//node_roulette_com_02//Text_02", sugoroku()->getDestName());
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

TEST_F(BoardScreensTest, TheBoardStaysUnderTheFinger) {
    openLand(3, {67, 68}, UpperRight);
    auto* ground = dynamic_cast<BoardCamera*>(board()->getWrapNode()->children()[1].get());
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
