#include "Csb/Common/Shop/CSPopupMenuGift.h"
#include "GameEvents.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Scene/Room/RoomSelectScene.h"
#include "Scene/ShopGame.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/ShopService.h"
#include "engine/scene/Touch.h"

using namespace engine;
namespace store = NativeExt::InAppPurchaseBridge;

namespace {

// A deal whose end comes when its screen has gone, or that nobody hears of at all.
class LateDealsTest : public ShopGame {
protected:
    static constexpr int plant = 2;

    // Confirms a payment, but leaves the screen before the server answers it.
    void payAndLeave(const std::function<void()>& confirm) {
        std::unique_lock slow(server.network, std::defer_lock);
        server.control("/api/nst = ");
        confirm();
        player.wait(0.1);
        setStepped(false);
        slow.lock();
        pass(0.5);
        dispatchEvent(GameEvent::serverOnFailedRequest);  // another request has failed: the covers go
        leave();
        slow.unlock();
        setStepped(true);
        player.wait(2);
    }
    static void pass(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1 / 60.) step(1 / 60.f);
    }
    static void leave() {
        replaceScene(make<SceneWick>());
        pass(1);
    }
    // The server takes the coins, but neither that answer nor the next counts arrive.
    void loseAnswers() { server.control("/api/sp = silent 1\n/api/gtu = refuse 1"); }
    void openRooms() {
        SceneStackInfo entry(SceneType::RoomSelect, TransitionPW::Type::White, RoomSelectScene::Type::Entering);
        replaceScene(SceneManager::getInstance()->getScene(entry));
        player.wait(1.5);
    }
    int freeCoins() const { return server::Players(server.state, "").all().at(0).freeCoins; }
};

}  // namespace

TEST_F(LateDealsTest, ADrawThatNobodySawIsPlayedAtTheNextVisit) {
    openShop();
    loseAnswers();
    pay("//node_btn_gacha_2//btn_next");
    player.wait(2).scene("ShopScene");
    const int left = freeCoins();
    EXPECT_LT(left, 500);
    leave();
    coins()->getCoinAmountFromServer(StageId::CasinoRecovery, {});  // another screen's question settles it
    player.wait(2);
    EXPECT_EQ(find(runningScene(), "//btn_switch"), nullptr);
    leave();
    start();  // also after a restart
    game()->_playerEntity.tutorial_phase = TutorialPhase::Finished;
    openShop();
    player.scene("GachaScene").wait(2).tap("//btn_switch").wait(1).tap("//btn_skip").wait(2);
    player.see("//Text_02", "タンディチケ").mayFail();
    EXPECT_EQ(allRows<PlayerGachaItemHistoryEntity>().size(), 1u);
    openShop();
    player.wait(2).scene("ShopScene");
    EXPECT_EQ(freeCoins(), left);
}
