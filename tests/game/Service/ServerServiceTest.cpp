#include "DataModel/PlayerPurchaseEntity.h"
#include "DataModel/PlayerPurchaseHistoryEntity.h"
#include "DataModel/PlayerPurchaseReceiptEntity.h"
#include "DataModel/PlayerPurchaseSaleEntity.h"
#include "GameFixture.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/CoinService.h"
#include "Service/CommonService.h"
#include "Utils/StringUtil.h"

using namespace engine;
using namespace PWUtils::StringUtil;
using testing::StartsWith;
using LogType = ServerService::LogType;
using StageId = ServerService::StageId;

namespace {

// Known values of the cipher, for the token "tok1".
const std::string token = "a+lUcAHeKXpL4mpJ0jQL6w==", p0 = "5/yI/2aDcWESFVJJ3rDchA==", p1 = "IKAfhsBE63Ls3T5X8A/5BQ==",
                  p3 = "PHymm9UVYbpkkFYTsjrMQw==", p7 = "dGjXnhGcV4pjqem34kF0NQ==", p9 = "v279rCIbhv9Wcr2M/mrNbw==",
                  p30 = "fjHhe39nTaYYjtl8ZYqSxw==", p100 = "Yn8rk9SooIMeNTf9/D1GHA==",
                  p120 = "25EzVFS3MSCLNkZQSUY6Nw==", p800 = "YFgGx62Ne1nmGj1iA8MR7g==",
                  p100005 = "o31ve+DMCbxPQjWugd5DCg==", e2400 = "ISRRVvvrEydwntb/cxJAoA==",
                  eAbc = "6YtQ2v/uDI5Se7p4Weg3Ew==", otherToken = "uX39S29k2Rr8GYSFWhN6Ug==",
                  otherP5 = "V21jIFiDyyQ2SwFM2qCO6w==";

// "sc":0 and these, as text.
std::string reply(const std::map<std::string, std::string>& fields, const std::string& more = "") {
    std::string json = "{\"sc\":0" + more;
    for (const auto& [name, value] : fields) json += ",\"" + name + "\":\"" + value + "\"";
    return json + "}";
}

const std::map<std::string, std::string> player{{"td", "u1"}, {"tn", token}, {"sid", "S0001"}};

class ServerServiceTest : public GameFixture {
protected:
    ServerServiceTest() {
        for (const char* type : {"1", "2", "3", "4", "5", "6"})
            master["virtual_coin"].push_back({{"id", type}, {"type", type}, {"amount", "100"}, {"price", "120"}});
        master["virtual_coin"][4] = {
            {"id", "5"}, {"type", "5"}, {"amount", "500"}, {"bonus", "300"}, {"price", "2400"}};
        master["virtual_coin_sale"] = {
            {{"id", "1"}, {"type", "7"}, {"amount", "120"}, {"price", "60"}, {"purchase_count_limit", "3"}}};
    }

    // A game whose player the server knows.
    ServerService* server(const std::string& userId = "u1") {
        auto* game = startGame();
        PlayerPurchaseEntity credentials;
        credentials.user_id = userId;
        credentials.token = "tok1";
        credentials.sid = "S0001";
        if (!userId.empty()) PlayerDAO<PlayerPurchaseEntity>::getInstance()->addRecord(credentials);
        return game->getServerSvc();
    }

    static PlayerPurchaseEntity stored() {
        PlayerPurchaseEntity credentials;
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->getEntityDataById(1, credentials);
        return credentials;
    }

    static std::vector<std::string> keptReceipts() {
        std::vector<std::string> transactions;
        for (const RowMap& row : PlayerDAO<PlayerPurchaseReceiptEntity>::getInstance()->getAllData())
            transactions.push_back(row.at("transaction_id"));
        return transactions;
    }
};

}  // namespace

TEST_F(ServerServiceTest, EachRequestSendsItsFieldsInTheServersOrder) {
    auto* server = this->server("a b");
    GameManager::getInstance()->_playerEntity.app_ver = "1.2 b";
    setJavaStandIn("getUserAgent", [](auto&) { return "Phone/1"; });
    auto u = getUrlEncodedText;
    const std::string user = "?gad=1&td=a%20b", paying = user + "&tn=tok1";
    const struct {
        std::function<void()> ask;
        std::string asked;
    } cases[] = {
        {[=] { server->getCoinAmountInfo(StageId::ShopItem, {}); },
         "/api/gtu" + user + "&sgi=13&vsn=1.2 b&ua=Phone%2f1"},
        {[=] { server->requestConsumeCoin(0, 100, 9999, 1, {}, {}); },
         "/api/sp" + paying + "&psp=" + u(p0) + "&fsp=" + u(p100) + "&otd=9999&am=1"},
        {[=] {
             server->requestConsumeCoin(100, 0, 5, 1, {{100005}, {200001, 2}}, {});
         },
         "/api/sp" + paying + "&psp=" + u(p100) + "&fsp=" + u(p0) + "&otd=5&am=1" +
             R"(&odl={"data":[{"am":"1","itd":"100005"},{"am":"2","itd":"200001"}]})"},
        {[=] { server->requestEarnFreeCoin(30, "3,5", {}); },
         "/api/fc" + paying + "&plId=2&ac=" + u(p30) + "&type=3,5"},
        {[=] {
             server->requestConvert({{100005, 1, 30}}, {});
         },
         "/api/scv" + paying + R"(&odl={"data":[{"am":"1","cv":")" + u(p30) + R"(","itd":"100005"}]})"},
        {[=] { server->requestGenerateMigrationId([](auto) {}); }, "/api/v2/migrate/rg" + user + "&plId=2"},
        {[=] { server->requestValidateMigrationId("abc", [](auto) {}); },
         "/api/v2/migrate/vd" + user + "&erd=" + u(eAbc)},
        {[=] { server->requestMigration("S 2", "abc", "u2", [](auto) {}); },
         "/api/v2/migrate/mg?gad=1&erd=" + u(eAbc) + "&td=u2&ipId=S%202&plId=2"},
        {[=] { server->requestConfirmMigrationProgress("abc", [](auto) {}); },
         "/api/v2/migrate/ad" + user + "&erd=" + u(eAbc)},
        {[=] { server->requestGeneralActionLog(LogType::NoUserAfterTutorial); }, "/api/act" + user + "&lid=3003"},
        {[=] { server->requestActionLog(LogType::EventJoined, 7, {3}); }, "/api/act" + user + "&lid=1&sid=S0001&eid=7"},
        {[=] {
             server->requestActionLog(LogType::RankingSeen, 7, {3, 120});
         },
         "/api/act" + user + "&lid=2&sid=S0001&eid=7&rk=3&ic=120"},
        {[=] { server->requestMigrateActionLog(1, 404, "abc"); },
         "/api/act" + user + "&lid=1000&sid=S0001&eid=1&st=404&dl=" + u(eAbc)},
        {[=] { server->requestMigrateFileSizeLog(LogType::MigrationDataUpdated, 12, 3); },
         "/api/act" + user + "&lid=6001&sid=S0001&sz=12&sc=3"},
        {[=] { server->requestExchangeItemLog(4, 2, (1LL << 32) + 5); },
         "/api/act" + user + "&lid=5000&itd=4&avc=2&mc=5"},
        {[=] { server->requestDoubleRestoreLog("t-1"); }, "/api/act" + user + "&lid=3004&tid=t-1"},
    };
    for (auto& [ask, asked] : cases) {
        ask();
        EXPECT_THAT(takeAsked(), ElementsAre(asked));
    }
}

TEST_F(ServerServiceTest, TheLogOfAFailedVideoTellsWhatBothNetworksReported) {
    auto* server = this->server();
    CommonService::video(CommonService::Video::Adstir) = {true, true, false, {{"adstirVideoOnFinished", true}}};
    CommonService::video(CommonService::Video::AdMob) = {false, true, false, {{"admobVideoOnFailedToLoad", true}}};
    server->requestFailedVideoLog();
    EXPECT_THAT(takeAsked(), ElementsAre("/api/act?gad=1&td=u1&lid=4000&sid=S0001&app_ver=&os=Android"
                                         "&advi=1&advf=1&amvi=1&amvf=0"
                                         "&advol=0&advof=0&advos=0&advosf=0&advofi=1&advor=0&advoc=0"
                                         "&amvol=0&amvoo=0&amvos=0&amvoc=0&amvor=0&amvola=0&amvoftl=1"));
}

TEST_F(ServerServiceTest, ANewPlayerGetsCredentialsAndEachGiftOnce) {
    auto* server = this->server("");
    auto gift = [](const std::string& id, const std::string& item, const std::string& amount) {
        return R"({"cmd":")" + id + R"(","itd":")" + item + R"(","am":")" + amount + R"(","ms":"Sorry"})";
    };
    replies["/api/gtu"] = reply(player, ",\"cpt\":[" + gift(p7, p1, p100) + "," + gift(p9, p100005, p3) + "]");
    replies["/api/upcpt"] = "{\"sc\":1}";
    server->initUserData();
    EXPECT_THAT(takeAsked(), ElementsAre(StartsWith("/api/gtu?gad=1&sgi=1&vsn="),
                                         "/api/upcpt?gad=1&td=u1&tn=tok1&data=" + getUrlEncodedText(p7) + "," +
                                             getUrlEncodedText(p9)));
    EXPECT_EQ(stored().user_id, "u1");
    EXPECT_EQ(stored().token, "tok1");
    EXPECT_EQ(stored().sid, "S0001");
    // What was not acknowledged comes again.
    server->resume({});
    EXPECT_EQ(takeAsked().size(), 2u);
    auto gifts = PlayerDAO<PlayerGiftBoxEntity>::getInstance()->getAllData();
    ASSERT_EQ(gifts.size(), 2u);
    EXPECT_EQ(gifts[0]["type"] + gifts[0]["amount"] + gifts[0]["message"], "G100Sorry");
    EXPECT_EQ(gifts[1]["type"] + gifts[1]["param_1"] + gifts[1]["amount"], "F51");
}

TEST_F(ServerServiceTest, ABannedPlayerIsToldAndKeepsTheCredentials) {
    auto* server = this->server();
    int told = 0;
    replies["/api/gtu"] = reply({{"td", "u2"}, {"tn", otherToken}, {"sid", "S2"}}, ",\"bn\":1");
    server->resume([&] { ++told; });
    settle();
    EXPECT_TRUE(server->getIsBanned());
    EXPECT_EQ(told, 1);
    EXPECT_EQ(stored().user_id, "u1");

    replies["/api/gtu"] = reply(player, ",\"bn\":0,\"cpt\":[]");
    server->resume([&] { ++told; });
    settle();
    EXPECT_FALSE(server->getIsBanned());
    EXPECT_EQ(told, 1);
}

TEST_F(ServerServiceTest, AReplyThatIsNotWholeIsAFailedRequestAndChangesNothing) {
    auto* server = this->server("");
    const std::string good = reply(player, ",\"cpt\":[]");
    for (const std::string& bad :
         {std::string(), good.substr(0, good.size() / 2), "[" + good + "]", std::string("<html>"),
          std::string("{\"sc\":1}"), std::string("{\"sc\":\"0\"}"), std::string("{}"), reply(player),
          reply({{"td", ""}, {"tn", token}, {"sid", "S"}}, ",\"cpt\":[]"),
          reply({{"td", "u1"}, {"tn", "tok1"}, {"sid", "S"}}, ",\"cpt\":[]"), reply({{"td", "u1"}}, ",\"cpt\":[]"),
          reply(player, ",\"cpt\":[7]"), reply(player, ",\"cpt\":[{\"cmd\":\"" + otherP5 + "\"}]")}) {
        replies["/api/gtu"] = bad;
        int failures = 0;
        EventListener listener("SERVER_ON_FAILED_REQUEST", [&](void*) { ++failures; });
        setInputEnabled(false);
        server->initUserData();
        settle();
        EXPECT_EQ(messageBoxes(), 1) << bad;
        EXPECT_EQ(failures, 1) << bad;
        EXPECT_TRUE(isInputEnabled()) << bad;
        EXPECT_EQ(PlayerDAO<PlayerPurchaseEntity>::getInstance()->countAlldata(), 0) << bad;
    }
    replies["/api/gtu"] = good + "and more";
    server->initUserData();
    settle();
    EXPECT_EQ(messageBoxes(), 0);
    EXPECT_EQ(stored().user_id, "u1");
}

TEST_F(ServerServiceTest, OnlyTheServersYesToAPaymentGivesTheGoods) {
    server();
    auto* coins = GameManager::getInstance()->getCoinSvc();
    std::string told;
    EventListener listener("EVENT_CUSTOM_UPDATE_COIN_COUNT", [&](void*) { told += "event "; });
    CoinPurchase dice{800001, 2, {{800001, 2}}, [&] {
                          told += "goods ";
                          EXPECT_EQ(coins->getGCoinCount(), 800);
                      }};
    auto done = [&](int paid, int free) { told += std::to_string(paid) + "," + std::to_string(free) + " "; };

    replies["/api/sp"] = "{\"sc\":1}";
    coins->useAddupCoins(0, 30, dice, done);
    settle();
    EXPECT_EQ(told, "");
    EXPECT_FALSE(coins->isCoinCountCached());
    EXPECT_EQ(messageBoxes(), 1);

    // A log that fails meanwhile, as for want of a reply, takes nothing away.
    replies["/api/sp"] = reply({{"tn", token}, {"cn", p120}, {"fcn", p800}});
    coins->useAddupCoins(0, 30, dice, done);
    GameManager::getInstance()->getServerSvc()->requestGeneralActionLog(LogType::EventRebuilt);
    settle();
    EXPECT_EQ(told, "goods 120,800 event ");
    EXPECT_EQ(messageBoxes(), 0);
}

TEST_F(ServerServiceTest, CountsFollowEachReplyWithTheTokenThatItBrings) {
    server();
    auto* coins = GameManager::getInstance()->getCoinSvc();
    std::vector<int> counts;
    auto add = [&](int free) { counts.push_back(free); };
    replies["/api/fc"] = reply({{"fcn", p120}});
    coins->earnGCoin(1, "3", add);
    coins->earnGCoin(2, "3", add);  // the first is still on its way
    EXPECT_EQ(takeAsked().size(), 1u);
    EXPECT_FALSE(coins->isCoinCountCached());  // of the paid ones nothing is known
    replies["/api/fc"] = reply({{"tn", otherToken}, {"fcn", otherP5}});
    coins->earnGCoin(2, "3", add);
    settle();
    EXPECT_EQ(stored().token, "tok2");
    replies["/api/scv"] = reply({{"fcn", p120}});  // made for a token that holds no more
    coins->sellForGCoin({{100005, 1, 30}}, add);
    settle();
    EXPECT_THAT(counts, ElementsAre(120, 5));
    EXPECT_EQ(coins->getGCoinCount(), 5);
    EXPECT_EQ(messageBoxes(), 1);
}

TEST_F(ServerServiceTest, LateAnswersFindNobodyAfterARestart) {
    auto* server = this->server();
    bool isAnswered = false;
    replies["/api/sp"] = reply({{"cn", p120}, {"fcn", p800}});
    server->requestConsumeCoin(1, 0, 5, 1, {}, [&](int, int) { isAnswered = true; });
    server->requestGenerateMigrationId([&](auto) { isAnswered = true; });
    GameManager::destroy();
    settle();
    EXPECT_FALSE(isAnswered);
    EXPECT_EQ(messageBoxes(), 0);
}

// ---- Purchases ----

TEST_F(ServerServiceTest, APurchaseIsPostedOnceAndItsReceiptKeptUntilTheServerTakesIt) {
    server();
    auto* coins = GameManager::getInstance()->getCoinSvc();
    std::string bought, result, tracked;
    setJavaStandIn("requestPurchasing", [&](auto& arguments) {
        bought = std::get<std::string>(arguments[0]);
        return JavaValue();
    });
    setJavaStandIn("trackInAppPurchasing", [&](auto& arguments) {
        tracked += std::get<std::string>(arguments[0]) + " ";
        return JavaValue();
    });
    auto pack = *PurchaseService::getPurchaseInfo("app.test.coin.05");
    auto buy = [&] {
        coins->earnPCoin(
            pack, [&] { result += "failed "; },
            [&](int paid, bool hasCount) { result += std::to_string(paid) + (hasCount ? " " : "? "); });
    };
    buy();
    EXPECT_EQ(bought, "app.test.coin.05");
    NativeExt::InAppPurchaseBridge::execFailedCB();
    EXPECT_EQ(result, "failed ");

    // The server does not answer: the receipt stays, and the next purchase begins with it.
    buy();
    ServerService::saveReceipt("app.test.coin.05", "t1", "receipt 1", "s=1");
    NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB("t1", "receipt 1", "s=1");
    const std::string posted = "/api/vd?gad=1&td=u1&tn=tok1&plId=2&tr=\"\"&appleReceipt=\"\"&googleData=receipt%201"
                               "&googleSignature=s%3d1&ac=" +
                               getUrlEncodedText(p800) + "&aj=" + getUrlEncodedText(e2400);
    EXPECT_THAT(takeAsked(), ElementsAre(posted));
    EXPECT_EQ(messageBoxes(), 1);
    EXPECT_THAT(keptReceipts(), ElementsAre("t1"));
    bought = "";
    buy();
    EXPECT_THAT(takeAsked(), ElementsAre(posted));
    EXPECT_EQ(bought, "");
    EXPECT_EQ(result, "failed ");

    replies["/api/vd"] = reply({{"cn", p120}});
    buy();
    settle();
    EXPECT_THAT(keptReceipts(), IsEmpty());
    EXPECT_EQ(bought, "app.test.coin.05");
    // This time the store hands over nothing before it answers, and the server tells no count.
    replies["/api/vd"] = "{\"sc\":0}";
    NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB("t2", "r", "s");
    settle();
    EXPECT_THAT(keptReceipts(), IsEmpty());
    EXPECT_EQ(result, "failed 0? ");
    EXPECT_EQ(tracked, "purchasePCoin-2400 purchasePCoin-2400 ");
    EXPECT_EQ(PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->countAlldata(), 2);
}

TEST_F(ServerServiceTest, ReceiptsAreValidatedInOrderAndARefusedOneHoldsUpTheRest) {
    auto* server = this->server();
    PurchaseService::initPurchaseSaleItemCount();
    EXPECT_EQ(PurchaseService::getPurchaseSaleCount(7), 3);
    bool isDone = false;
    auto retry = [&] { server->retryValidatingReceipt([&] { isDone = true; }); };
    retry();
    EXPECT_TRUE(std::exchange(isDone, false));

    ServerService::saveReceipt("app.test.coin.unknown", "t0", "0", "");
    ServerService::saveReceipt("app.test.coin.sale.01", "t1", "1", "");
    ServerService::saveReceipt("app.test.coin.01", "t2", "2", "");
    ServerService::saveReceipt("app.test.coin.01", "t2", "2", "");
    EXPECT_THAT(takeAsked(), ElementsAre(HasSubstr("lid=3004&tid=t2")));

    replies["/api/vd"] = "{\"sc\":1}";
    retry();
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("app.test.coin.unknown")));
    EXPECT_THAT(takeAsked(), ElementsAre(HasSubstr("googleData=1&")));
    EXPECT_FALSE(isDone);
    EXPECT_THAT(keptReceipts(), ElementsAre("t0", "t1", "t2"));

    replies["/api/vd"] = reply({{"cn", p120}});
    retry();
    EXPECT_THAT(takeAsked(), ElementsAre(HasSubstr("googleData=1&"), HasSubstr("googleData=2&")));
    EXPECT_TRUE(isDone);
    EXPECT_THAT(keptReceipts(), ElementsAre("t0"));  // nobody knows yet what it is worth
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("app.test.coin.unknown")));
    EXPECT_EQ(PurchaseService::getPurchaseSaleCount(7), 2);
}

TEST_F(ServerServiceTest, ASaleCountsItsOwnPurchasesOnly) {
    server();
    auto sale = PurchaseService::getVirtualCoinSaleEntity(7);
    for (int bought = 0; bought < 3; ++bought) {
        EXPECT_TRUE(PurchaseService::canPurchaseSaleItem(sale));
        PurchaseService::addPurchaseSaleItemCount(sale);
    }
    EXPECT_FALSE(PurchaseService::canPurchaseSaleItem(sale));
    ++sale.sale_term_version;
    EXPECT_TRUE(PurchaseService::canPurchaseSaleItem(sale));
    PurchaseService::addPurchaseSaleItemCount(sale);
    auto counts = PlayerDAO<PlayerPurchaseSaleEntity>::getInstance()->getAllData();
    ASSERT_EQ(counts.size(), 1u);
    EXPECT_EQ(counts[0]["purchase_count"], "1");
}
