#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/PlayerGachaItemHistoryEntity.h"
#include "SampleGame.h"
#include "Service/GachaService.h"
#include "Service/RoomService.h"
#include "Service/ShopService.h"
#include "engine/scene/Touch.h"
#include "tests/server/SampleServer.h"

using namespace engine;

namespace {

// A player who knows the game, with 500 free coins on the sample server.
class GachaSceneTest : public SampleGame {
protected:
    GachaSceneTest() {
        setStepped(true);
        game()->getServerSvc()->initUserData();
        player.wait(0.5);
        game()->_playerEntity.tutorial_phase = 18;
        replaceScene(
            SceneManager::getInstance()->getScene(SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, 0)));
        player.wait(1.5);
    }
    ~GachaSceneTest() override { EXPECT_TRUE(player) << player.error(); }

    void pay(const std::string& button) {
        player.tap(button).wait(0.7).tap("//btn_next").wait(0.7).tap("//btn_R//btn");
    }
    static std::size_t countDrawn() {
        std::vector<PlayerGachaItemHistoryEntity> drawn;
        PlayerDAO<PlayerGachaItemHistoryEntity>::getInstance()->getAllEntityDataList(drawn);
        return drawn.size();
    }
    static GachaService* gachas() { return game()->getGachaSvc(); }

    SampleServer server;
    Driver player;
};

}  // namespace

TEST_F(GachaSceneTest, TenDrawsAreShownOneByOneAndThenSideBySide) {
    player.drag({320, 950}, {320, 350}, 1).wait(1);
    pay("//node_btn_gacha2_3//btn_next");
    player.scene("GachaScene").wait(2).tap("//btn_switch").wait(6);
    std::size_t count = gachas()->lastDraw.items.size();
    EXPECT_EQ(countDrawn(), count);
    for (std::size_t i = 1; i <= count; ++i)
        player.wait(3.5).see("//Text_count", std::to_string(i) + "/" + std::to_string(count)).tap(320, 1000);
    player.wait(3).tap("//btn_close").wait(1).tap("//btn_cancel").scene("ShopScene");
}

// From the odds in the shop over one of the things to the draw for it; what the player had already is sold, and the
// other one goes to a room.
TEST_F(GachaSceneTest, ADrawThatIsSkippedEndsAtItsCard) {
    for (auto& item : gachas()->getGachaItemInfoList(6))
        game()->getShopSvc()->earn(item.type, item.getCommonMakeOverItemEntity().id);
    player.drag({320, 950}, {320, 350}, 1).wait(1).tap("//btn_Detail").wait(1);
    player.tap(90, 300).wait(1);
    pay("//node_btn_gacha_1//btn_next");
    player.scene("GachaScene").wait(2).tap("//btn_switch").wait(1).tap("//btn_skip").wait(1);
    const GachaItemDTO& item = gachas()->lastDraw.items[0];
    const CommonMakeOverItemEntity& thing = item.getCommonMakeOverItemEntity();
    player.see("//comBG_01/Text_01", thing.name).tap("//btn_sell").wait(1).tap("//btn_R//btn").wait(1);
    EXPECT_EQ(game()->getRoomSvc()->getTotalCount(item), 1);
    EXPECT_EQ(game()->getCoinSvc()->getGCoinCount(), 470 + thing.earnings);
    player.tap("//btn_tab_premium").scene("RoomSelectScene");
}

TEST_F(GachaSceneTest, WithoutTheServersYesNothingIsDrawn) {
    server.control("/api/sp = 500");
    pay("//node_btn_gacha_2//btn_next");
    player.wait(2).scene("ShopScene");
    EXPECT_EQ(countDrawn(), 0u);
    EXPECT_TRUE(isInputEnabled());
    EXPECT_TRUE(gachas()->canStartDailyGacha(5));
}
