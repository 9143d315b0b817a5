// What the recipes of docs/recipes.md add has to work in the game. The screen brings its own test.
#include "Scene/BoardFixture.h"
#include "Service/Shop/Goods.h"
#include <gtest/gtest.h>

using RecipesTest = BoardFixture;

TEST_F(RecipesTest, TheNewSquareGivesADieAndEndsTheTurn) {
    constexpr IntVec2 behind{43, 16}, ahead{47, 16};
    putSquare(valley, ahead, GimmickGID::Tea);
    openLand(3, behind, LowerRight);
    roll(1);  // of five dice
    driver.wait(5);
    EXPECT_TRUE(isAtRest());
    EXPECT_EQ(player().dice_count, 5);
}

TEST_F(RecipesTest, TheNewItemCanBeGivenAndIsForSale) {
    const Goods& tea = Goods::of("TEA");
    tea.grant(0, 2);
    EXPECT_EQ(tea.getOwnedCount(), 2);
    EXPECT_EQ(Goods::ofShopItem(ShopItemType(8)), &tea);
    EXPECT_TRUE(engine::loadPicture(tea.image));
}
