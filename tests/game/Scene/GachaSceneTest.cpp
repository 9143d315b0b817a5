#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "Scene/ShopGame.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/ShopService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/media/Audio.h"
#include "engine/scene/Touch.h"

using namespace engine;

class GachaSceneTest : public ShopGame {
protected:
    GachaSceneTest() { openShop(); }
    static std::size_t countDrawn() { return allRows<PlayerGachaItemHistoryEntity>().size(); }
    void skipMachineAnimation() {
        player.scene("GachaScene").wait(2).tap("//btn_switch").wait(1).tap("//btn_skip").wait(2);
    }
    void openWithDraw(MakeOverItemType type, const std::vector<int>& ids) {
        gachas()->lastDraw = {GachaDraw::Kind::Single, Furniture, {}, {}};
        for (int id : ids) {
            shop()->earn(type, id);
            gachas()->lastDraw.items.emplace_back(ZutaUtils::DataUtil::getMOItem(type, id)).isNewItem = true;
        }
        enter(SceneType::Gacha);
        player.wait(0.1);
    }
    void showDrawnItems(MakeOverItemType type, const std::vector<int>& ids) {
        openWithDraw(type, ids);
        skipMachineAnimation();
    }
};

TEST_F(GachaSceneTest, TenDrawsAreShownOneByOneAndThenSideBySide) {
    auto scrollPosition = [] { return need<ListView>(runningScene(), "//position_node/ListView")->percent(); };
    scrollTo(Furniture, "//node_btn_gacha2_3");
    const float positionBefore = scrollPosition();
    pay("//node_btn_gacha2_3//btn_next");
    player.scene("GachaScene").wait(2).tap("//btn_switch").wait(6);
    std::size_t count = gachas()->lastDraw.items.size();
    EXPECT_EQ(countDrawn(), count);
    for (std::size_t i = 1; i <= count; ++i)
        player.wait(4.5).see("//Text_count", std::to_string(i) + "/" + std::to_string(count)).tap(320, 1000);
    player.wait(3).see("//Text_02", "10連ガチャのおまけ").tap("//btn_close").wait(1);
    player.tap("//btn_cancel").scene("ShopScene");
    EXPECT_NEAR(scrollPosition(), positionBefore, 1) << "the shop shows the same gacha again";
}

TEST_F(GachaSceneTest, ADrawnItemCanBeSoldOrTakenToARoom) {
    // The last copy of an item cannot be sold, so the player needs others of whatever will be drawn.
    for (auto& item : gachas()->getGachaItemInfoList(Furniture))
        for (int i = 0; i < 2; ++i) shop()->earn(item.type, item.getCommonMakeOverItemEntity().id);
    scrollTo(Furniture, "//balloon");
    player.tap("//btn_Detail").wait(1).tap(90, 300).wait(1);
    pay("//node_btn_gacha_1//btn_next");
    skipMachineAnimation();
    const GachaItemDTO& item = gachas()->lastDraw.items[0];
    const CommonMakeOverItemEntity& thing = item.getCommonMakeOverItemEntity();
    player.see("//comBG_01/Text_01", thing.name).tap("//btn_sell").wait(1).tap("//btn_R//btn").wait(2);
    EXPECT_EQ(game()->getRoomSvc()->getTotalCount(item), 2);
    EXPECT_FALSE(need(runningScene(), "//btn_sell")->isVisible());
    EXPECT_EQ(game()->getCoinSvc()->getGCoinCount(), 470 + thing.earnings);
    player.tap("//btn_tab_premium").scene("RoomSelectScene");
}

TEST_F(GachaSceneTest, NothingIsDrawnIfTheServerRefusesThePayment) {
    server.writeControlFile("/api/sp = 500");
    pay("//node_btn_gacha_2//btn_next");
    player.wait(2).scene("ShopScene");
    EXPECT_EQ(countDrawn(), 0u);
    EXPECT_TRUE(isInputEnabled());
    EXPECT_TRUE(gachas()->canStartDailyGacha(5));
}

TEST_F(GachaSceneTest, OpeningTheCoinShopRepeatsAFailedCountOfTheCoins) {
    coins()->clearCoinCountCache();
    server.writeControlFile("/api/gtu = refuse 1");
    showDrawnItems(MakeOverItemType::Bg, {1});
    player.see("//coin_node/Text_02", "---").tap("//btn_buy").wait(1).see("//coin_node/Text_02", "500");
}

TEST_F(GachaSceneTest, ADrawnWallpaperCanBePutOnTheWallAtOnce) {
    constexpr int bamboo = 6;
    showDrawnItems(MakeOverItemType::Bg, std::vector(15, bamboo));
    Node* panel = need(runningScene(), "//node_card//Panel");
    const Rect visibleArea{0, 0, panel->size().width, panel->size().height};
    for (auto& cell : panel->children()) EXPECT_TRUE(visibleArea.contains(cell->position() + Vec2{0, 50}));
    player.tap("//Panel//collision").wait(1).tap("//Goal_popup_BG//btn_move").scene("RoomScene");
    EXPECT_EQ(game()->_playerRoomList.find(game()->_playerEntity->current_room_id)->bg_id, bamboo);
}

TEST_F(GachaSceneTest, TheCardOfANewItemGlitters) {
    showDrawnItems(MakeOverItemType::Furniture, {15});
    EXPECT_TRUE(need(runningScene(), "//Particle_kirakira2")->isVisible());
    EXPECT_FALSE(find(runningScene(), "//node_bonus//balloon"));
}

TEST_F(GachaSceneTest, TheCapsuleIsHeardToOpenOnceWheneverTheAnimationIsSkipped) {
    std::vector<std::string> playedSounds;
    auto countPlayed = [&](const char* sound) {
        return std::ranges::count_if(playedSounds, [=](auto& file) { return file.ends_with(sound); });
    };
    sounds()->setEffectVolume(1);
    audio::setSoundListener([&](const std::string& file) { playedSounds.push_back(file); });
    constexpr double beforeCapsuleRolls = 1, afterCapsuleOpened = 7;
    for (double skippedAt : {beforeCapsuleRolls, afterCapsuleOpened}) {
        playedSounds.clear();
        openWithDraw(MakeOverItemType::Furniture, {15});
        player.wait(2).tap("//btn_switch").wait(skippedAt).tap("//btn_skip").wait(10);
        EXPECT_EQ(countPlayed(Sound::ballRolls), skippedAt == afterCapsuleOpened);
        EXPECT_EQ(countPlayed(Sound::ballOpens), 1);
        EXPECT_EQ(countPlayed(Sound::prizeShown), 0);
    }
    audio::setSoundListener(nullptr);
}

TEST_F(GachaSceneTest, TheDailyDrawAndEachStepCanBeDrawnOnce) {
    pay("//node_btn_gacha_2//btn_next");
    skipMachineAnimation();
    player.tap("//btn_close").wait(1).tap("//btn_cancel").scene("ShopScene").see("//used_up").wait(1);

    scrollTo(Festival, "//shop_step_BGcom");
    pay("//node_btn_gacha//btn_next");
    skipMachineAnimation();
    EXPECT_EQ(countDrawn(), 1u + 3);
    player.tap("//btn_cancel").scene("ShopScene").wait(2);
    scrollTo(Festival, "//shop_step_arrow");
    player.see("//icon_already");
}
