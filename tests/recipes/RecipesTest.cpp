// Tests the square, the item and the counter that the recipes of docs/recipes.md add to the game. The recipe for a
// screen contains a test itself.
#include "Scene/BoardFixture.h"
#include "Service/Shop/Goods.h"
#include <gtest/gtest.h>

using RecipesTest = BoardFixture;

TEST_F(RecipesTest, TheNewSquareGivesADieToAPartyThatStopsThereOrWalksPast) {
    constexpr IntVec2 behind{43, 16}, tea{47, 16}, beyond{51, 16};
    putSquare(valley, tea, GimmickGID::Tea);
    putSquare(valley, beyond, GimmickGID::Plain);
    for (auto [steps, endOfWalk] : {std::pair{1, tea}, {2, beyond}}) {
        openLand(3, behind, LowerRight);
        const int dice = sugoroku()->getDice().gold_dice_count;
        roll(steps);
        driver.wait(8);
        EXPECT_TRUE(isBetweenTurns());
        EXPECT_EQ(sugoroku()->getDice().gold_dice_count, dice + 1);
        EXPECT_EQ(sugoroku()->getCaravanPos(), endOfWalk);
    }
}

TEST_F(RecipesTest, TheNewItemCanBeGivenAndBought) {
    const Goods& tea = Goods::of("TEA");
    tea.grant(0, 2);
    EXPECT_EQ(tea.getOwnedCount(), 2);
    EXPECT_EQ(Goods::ofShopItem(ShopItemType(8)), &tea);
    EXPECT_TRUE(engine::loadPicture(tea.image));
}

TEST_F(RecipesTest, TheNewCounterShowsHowManyItemsThePlayerHas) {
    openLand(3, {43, 16}, LowerRight);
    driver.see("//tea_count", "0");
    Goods::of("TEA").grant(0, 12);
    driver.wait(1).see("//tea_count", "12").picture("tea_count.png");
}
