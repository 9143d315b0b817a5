#include "tests/server/SampleServer.h"
#include "GameFixture.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/CommonService.h"
#include "Service/ServerService.h"
#include "Utils/PWServerTimeUtil.h"
#include "server/Cipher.h"

namespace {

// Client and server share no code: here they have to understand each other.
class SampleServerTest : public GameFixture {
protected:
    SampleServerTest() {
        master["virtual_coin"] = {{{"id", "1"}, {"type", "1"}, {"amount", "100"}, {"bonus", "20"}, {"price", "120"}}};
    }

    std::string state(ServerService* service) {
        std::string coins;
        service->getCoinAmountInfo(ServerService::StageId::Shop, [&](int paid, int free) {
            coins = std::to_string(paid) + "/" + std::to_string(free - 500);
        });
        settle();
        return coins;
    }

    SampleServer server{engine::writablePath()};
};

}  // namespace

TEST_F(SampleServerTest, CoinsFollowThePlayer) {
    ServerService* service = startGame()->getServerSvc();
    service->initUserData();
    settle();
    EXPECT_EQ(state(service), "0/0");

    std::vector<int> counts;
    service->requestEarnFreeCoin(30, "3,5", [&](int free) { counts.push_back(free - 500); });
    settle();
    service->requestConvert({{100005, 1, 70}, {200001, 1, 5}}, [&](int free) { counts.push_back(free - 500); });
    settle();
    service->requestConsumeCoin(0, 5, 9999, 1, {{100005}}, [&](int, int free) { counts.push_back(free - 500); });
    settle();
    EXPECT_THAT(counts, testing::ElementsAre(30, 105, 100));

    server.control("/api/vd = silent 1");
    engine::setJavaStandIn("requestPurchasing", [](auto&) {
        const std::string receipt = R"({"orderId":"17+/花","productId":"app.test.coin.01"})";
        NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB("17", receipt, server::sha256(receipt));
        return "";
    });
    service->execPurchasing(*PurchaseService::getPurchaseInfo("app.test.coin.01"), {}, {});
    settle();
    EXPECT_EQ(messageBoxes(), 1);
    EXPECT_EQ(state(service), "120/100");
    bool isSettled = false;
    service->retryValidatingReceipt([&] { isSettled = true; });
    settle();
    EXPECT_TRUE(isSettled);
    EXPECT_EQ(state(service), "120/100");
}

TEST_F(SampleServerTest, TheServersClockCounts) {
    startGame();
    std::vector<long> differences;
    auto ask = [&](const std::string& control) {
        server.control(control);
        PWServerTimeUtil::getInstance()->getDiffFromServerTime(
            [&](auto status, long difference) { differences.push_back(static_cast<int>(status) * 1000 + difference); },
            5);
        settle();
    };
    engine::holdDeviceTime(1'600'000'000.5);
    for (const char* control : {"", "clock = 10", "maintenance = 1", "/api/nst = cut", "/api/nst = page"}) ask(control);
    EXPECT_THAT(differences, testing::ElementsAre(0, 10, 2000, 1000, 1000));
}
