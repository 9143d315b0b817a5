#include "DataModel/News/AnnounceEntity.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "SampleGame.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/CoinService.h"
#include "TwoDevices.h"
#include "tests/server/SampleServer.h"

using namespace engine;
namespace bridge = NativeExt::InAppPurchaseBridge;

namespace {

// A store as on a phone: it sells nothing again that the game has not finished, and takes cash days later.
class RealStoreTest : public SampleGame {
protected:
    RealStoreTest() {
        setJavaStandIn("requestPurchasing", [this](auto& arguments) {
            const std::string product = std::get<std::string>(arguments[0]);
            if (isStuck || std::ranges::count(open, product) > 0)
                post(bridge::execCancelledCB);
            else if (open.push_back(product); isPaid)
                pay();
            else
                post(bridge::execFailedCB);
            return JavaValue();
        });
        setJavaStandIn("finishPurchase", [this](auto&) {
            if (!isOffline) open.clear();
            return JavaValue();
        });
        setJavaStandIn("execInitPurchase", [this](auto&) {
            post([this] {
                if (isPaid) deliver();
                bridge::execRetryValidatingReceipt();
            });
            return JavaValue();
        });
        api()->initUserData();
        settle();
        beginAnew();
    }
    ~RealStoreTest() override {
        for (const char* method : {"requestPurchasing", "finishPurchase", "execInitPurchase"})
            setJavaStandIn(method, nullptr);
    }

    static void settle() {
        for (int frame = 0; frame < 30; ++frame) step(0);
    }
    void beginAnew() {  // as the logo does
        start();
        bridge::initPurhcaseFramework([] { coins()->finishOpenDeals({}); });
        settle();
    }
    void buy(int type) {
        coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(type)), {});
        settle();
    }
    std::string receipt() const { return R"({"orderId":")" + std::to_string(order) + "\"}"; }
    void deliver() {
        for (const std::string& product : open)
            ServerService::saveReceipt(product, std::to_string(order), receipt(), server::sha256(receipt()));
    }
    void pay() {
        ++order;
        post([this] {
            deliver();
            bridge::execSuccessWithReceiptCB(std::to_string(order), receipt(), server::sha256(receipt()));
        });
    }
    long paidCoins() const { return server::Players(server.state, "").all().at(0).paidCoins; }

    SampleServer server;
    std::vector<std::string> open;  // the products that were bought and not finished
    int order = 0;
    bool isPaid = true, isOffline = false, isStuck = false;
    static constexpr int small = 1, smallCoins = 10, large = 6, largeCoins = 520;
};

}  // namespace

TEST_F(RealStoreTest, APackCanBeBoughtAgainThoughTheStoreDidNotHearThatItWasFinished) {
    isOffline = true;
    buy(small);
    isOffline = false;
    buy(small);  // the store refuses, and hears it now
    buy(small);
    EXPECT_EQ(paidCoins(), 2 * smallCoins);
}

TEST_F(RealStoreTest, WhatWasPaidOutsideTheGameComesWhenThePlayerIsBack) {
    isPaid = false;
    buy(small);
    enter(SceneType::Title);
    Driver driver;
    driver.wait(2);
    isPaid = true;
    driver.background(600).wait(3);
    EXPECT_EQ(paidCoins(), smallCoins);
}

TEST_F(RealStoreTest, APackThatIsSoldAfterTheGameHasStartedOverComesAtOnce) {
    isPaid = false;
    buy(small);
    beginAnew();
    isPaid = true;
    pay();
    settle();
    EXPECT_EQ(paidCoins(), smallCoins);
}

TEST_F(RealStoreTest, APackHoldsWhatItDidWhenItWasOrderedAlsoIfThePlayerAsksForItAgain) {
    player().tutorial_phase = TutorialPhase::Finished;  // no backup is made before
    isPaid = false;
    buy(large);
    change<VirtualCoinEntity>("bonus = 0", "1");
    buy(large);
    damage("player");  // the backup must not bring the second offer back
    isPaid = true;
    beginAnew();
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(paidCoins(), largeCoins);
}

TEST_F(RealStoreTest, WhatThePlayerDidNotBuyHasNoPartInALaterVoucher) {
    isStuck = true;
    buy(large);
    change<VirtualCoinEntity>("bonus = bonus + 100", "1");
    open.push_back(PurchaseService::getPurchaseItemId(large));
    beginAnew();
    EXPECT_EQ(paidCoins(), largeCoins + 100);
}

// The store's account is their mother's, so it delivers on both phones what one of them has paid for in cash.
TEST_F(TwoDevices, APackComesToTheChildWhoBoughtItThoughTheSistersPhoneSendsTheReceipt) {
    change<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");  // a campaign with gifts
    std::string buyer;
    setJavaStandIn("registerUserIdentifier", [&](auto& arguments) {
        buyer = text(arguments[0]);
        return JavaValue();
    });
    const std::string product = PurchaseService::getPurchaseItemId(6);
    coins()->earnPCoin(*PurchaseService::getPurchaseInfo(product), {});
    run(0.5);
    setJavaStandIn("registerUserIdentifier", nullptr);
    ASSERT_EQ(buyer, game()->getSID());

    const std::string receipt = R"({"orderId":"17","productId":")" + product + R"(","player":")" + buyer + "\"}";
    for (auto& [phone, packs] : {std::pair{second, 0}, {first, 1}}) {
        use(phone);
        if (packs == 0) ServerService::saveReceipt(product, "17", receipt, server::sha256(receipt));
        coins()->finishOpenDeals({});
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        run(0.5);
        EXPECT_EQ(coins()->getPCoinCount(), packs * 520);
        EXPECT_EQ(game()->_playerGiftBoxList.size(), packs * 2u);
    }
}
