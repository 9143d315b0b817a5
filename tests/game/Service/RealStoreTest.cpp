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

// Like the store on a real phone, refuses to sell a pack of coins again until the game has finished the last order for
// it. A player may pay in cash, days after the order.
class RealStoreTest : public SampleGame {
protected:
    RealStoreTest() {
        setJavaStandIn("requestPurchasing", [this](auto& arguments) {
            const std::string product = std::get<std::string>(arguments[0]);
            const bool isOrdered = std::ranges::count(openOrders, product) > 0;
            if (refusesAll || isOrdered) {
                post(bridge::execCancelledCB);
                return JavaValue();
            }
            openOrders.push_back(product);
            if (isPaid)
                completePayment();
            else
                post(bridge::execFailedCB);
            return JavaValue();
        });
        setJavaStandIn("finishPurchase", [this](auto&) {
            if (!isOffline) openOrders.clear();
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
        awaitAnswers();
        restart();
    }
    ~RealStoreTest() override {
        for (const char* method : {"requestPurchasing", "finishPurchase", "execInitPurchase"})
            setJavaStandIn(method, nullptr);
    }

    static void awaitAnswers() {
        for (int frame = 0; frame < 30; ++frame) step(0);
    }
    // Starts the game in the same steps as its first screen.
    void restart() {
        start();
        bridge::initPurhcaseFramework([] { coins()->finishPendingDeals({}); });
        awaitAnswers();
    }
    void buy(int type) {
        coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(type)), {});
        awaitAnswers();
    }
    std::string receipt() const { return R"({"orderId":")" + std::to_string(order) + "\"}"; }
    void deliver() {
        for (const std::string& product : openOrders)
            ServerService::saveReceipt(product, std::to_string(order), receipt(), server::sha256(receipt()));
    }
    void completePayment() {
        ++order;
        post([this] {
            deliver();
            bridge::execSuccessWithReceiptCB(std::to_string(order), receipt(), server::sha256(receipt()));
        });
    }
    long paidCoins() const { return server::Players(server.state, "").all().at(0).paidCoins; }

    SampleServer server;
    std::vector<std::string> openOrders;  // products whose orders the game has not finished
    int order = 0;                        // the last order's number
    bool isPaid = true, isOffline = false, refusesAll = false;
    static constexpr int small = 1, smallCoins = 10, large = 6, largeCoins = 520;  // packs of coins
};

}  // namespace

TEST_F(RealStoreTest, APackCanBeBoughtAgainAlsoWhenTheStoreMissedThatItsOrderWasFinished) {
    isOffline = true;
    buy(small);
    isOffline = false;
    // The store does not know that the first order was finished, and refuses. Then the game reports that again.
    buy(small);
    buy(small);
    EXPECT_EQ(paidCoins(), 2 * smallCoins);
}

TEST_F(RealStoreTest, APackThatWasPaidOutsideTheGameComesWhenThePlayerReturns) {
    isPaid = false;
    buy(small);
    enter(SceneType::Title);
    Driver driver;
    driver.wait(2);
    isPaid = true;
    driver.sendToBackground(600).wait(3);
    EXPECT_EQ(paidCoins(), smallCoins);
}

TEST_F(RealStoreTest, AReturnWithAnUnfinishedOrderShowsOneErrorWhileTheServerIsDown) {
    server.writeControlFile("/api/nst = well\n/api/ = 500");
    buy(small);
    enter(SceneType::Title);
    Driver driver;
    driver.wait(2);
    clearSystemRequests();
    driver.sendToBackground(600).wait(3);
    EXPECT_EQ(systemRequests().size(), 1u);
    server.writeControlFile("");
    driver.sendToBackground(600).wait(3);
    EXPECT_EQ(paidCoins(), smallCoins);
}

TEST_F(RealStoreTest, APackThatIsPaidAfterARestartComesAtOnce) {
    isPaid = false;
    buy(small);
    restart();
    isPaid = true;
    completePayment();
    awaitAnswers();
    EXPECT_EQ(paidCoins(), smallCoins);
}

TEST_F(RealStoreTest, APackHasTheCoinsOfItsFirstOrderAlsoWhenThePlayerOrdersAgain) {
    player().tutorial_phase = TutorialPhase::Finished;  // the tutorial makes no backups
    isPaid = false;
    buy(large);
    changeRows<VirtualCoinEntity>("bonus = 0", "1");
    buy(large);
    damage("player");  // the next start restores a backup: it must know that the pack was first ordered with a bonus
    isPaid = true;
    restart();
    EXPECT_EQ(takeErrors().size(), 1u);
    EXPECT_EQ(paidCoins(), largeCoins);
}

TEST_F(RealStoreTest, APackFromAVoucherHasTodaysCoinsNotThoseOfARefusedOrder) {
    refusesAll = true;
    buy(large);
    changeRows<VirtualCoinEntity>("bonus = bonus + 100", "1");
    openOrders.push_back(PurchaseService::getPurchaseItemId(large));  // a voucher, redeemed in the store's app
    restart();
    EXPECT_EQ(paidCoins(), largeCoins + 100);
}

// Two sisters share their mother's account at the store. One has ordered a pack of coins, and pays later in cash: the
// store delivers it to both phones.
TEST_F(TwoDevices, APackComesToItsBuyerAlsoWhenAnotherPhoneSendsTheReceipt) {
    changeRows<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");  // a campaign with presents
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
        playOn(phone);
        if (packs == 0) ServerService::saveReceipt(product, "17", receipt, server::sha256(receipt));
        coins()->finishPendingDeals({});
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        run(0.5);
        EXPECT_EQ(coins()->getPCoinCount(), packs * 520);
        EXPECT_EQ(game()->_playerGiftBoxList.size(), packs * 2u);
    }
}
