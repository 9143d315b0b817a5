#include "Service/Server/ServerService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "DataModel/Shop/PlayerPurchaseHistoryEntity.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "GameEvents.h"
#include "GameFixture.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"
#include "Service/Shop/CoinService.h"
#include "Settings.h"
#include "Utils/StringUtil.h"
#include "server/Cipher.h"

using namespace engine;
using testing::StartsWith;
using LogType = ServerService::LogType;

namespace {

class ServerServiceTest : public GameFixture {
protected:
    ServerServiceTest() {
        master["furniture"] = {{{"id", "5"}, {"name", "chair"}}};
        master["virtual_coin"] = {{{"id", "1"}, {"type", "1"}, {"amount", "100"}, {"price", "120"}},
                                  {{"id", "5"}, {"type", "5"}, {"amount", "500"}, {"bonus", "300"}, {"price", "2400"}}};
        master["virtual_coin_sale"] = {
            {{"id", "1"}, {"type", "7"}, {"amount", "120"}, {"price", "60"}, {"purchase_count_limit", "3"}}};
        startGame();
        server = api();
        coins = game()->getCoinSvc();
        saveAccount("1001");
    }

    static void saveAccount(const std::string& userId) {
        PlayerPurchaseEntity player;
        player.user_id = userId;
        player.token = "tok1";
        player.sid = "S0001";
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->insertMultipleRecords({player}, /*isDeleteAll=*/true);
    }
    static PlayerPurchaseEntity readAccount() {
        PlayerPurchaseEntity player;
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->getEntityDataById(1, player);
        return player;
    }

    // ---- Fields as the real server encodes them ----
    std::string secret(const std::string& text) const { return cipher.encrypt(text); }
    std::string secret(long number, const std::string& token = "tok1") const {
        return cipher.encryptNumber(number, token);
    }
    std::string inUrl(const std::string& secret) const { return PWUtils::StringUtil::getUrlEncodedText(secret); }
    std::map<std::string, std::string> player(const std::string& id = "1001") const {
        return {{"td", id}, {"tn", secret("tok1")}, {"sid", "S0001"}};
    }
    std::string counts(long paid, long free) const {
        auto fields = player();
        fields.insert({{"cn", secret(paid)}, {"fcn", secret(free)}});
        return reply(fields);
    }

    const server::Cipher cipher{settings().apiAesKey, settings().apiAesIv};
    ServerService* server = nullptr;
    CoinService* coins = nullptr;
};

}  // namespace

TEST_F(ServerServiceTest, EachRequestSendsItsFieldsInTheExpectedOrder) {
    saveAccount("a b");
    game()->_playerEntity->app_ver = "1.2 b";
    answerJavaCall("getUserAgent", [](auto&) { return "Phone/1"; });
    const std::string user = "?gad=1&td=a%20b", paying = user + "&tn=tok1";
    const std::string none = inUrl(secret(0)), hundred = inUrl(secret(100)), thirty = inUrl(secret(30)),
                      abc = inUrl(secret("abc"));
    const struct {
        std::function<void()> send;
        std::string request;
    } cases[] = {
        {[&] { server->getCoinAmountInfo(StageId::ShopItem, {}); },
         "/api/gtu" + user + "&sgi=13&vsn=1.2 b&ua=Phone%2f1"},
        {[&] { server->requestConsumeCoin(0, 100, 9999, 1, {}, {}); },
         "/api/sp" + paying + "&psp=" + none + "&fsp=" + hundred + "&otd=9999&am=1"},
        {[&] { server->requestConsumeCoin(100, 0, 5, 1, {{100005}, {200001, 2}}, {}); },
         "/api/sp" + paying + "&psp=" + hundred + "&fsp=" + none + "&otd=5&am=1" +
             R"(&odl={"data":[{"am":"1","itd":"100005"},{"am":"2","itd":"200001"}]})"},
        {[&] { server->requestEarnFreeCoin(30, "3,5", {}); },
         "/api/fc" + paying + "&plId=2&ac=" + thirty + "&type=3,5"},
        {[&] { server->requestConvert({{100005, 1, 30}}, {}); },
         "/api/scv" + paying + R"(&odl={"data":[{"am":"1","cv":")" + thirty + R"(","itd":"100005"}]})"},
        {[&] { server->requestGenerateMigrationId([](auto) {}); }, "/api/v2/migrate/rg" + user + "&plId=2"},
        {[&] { server->requestValidateMigrationId("abc", [](auto) {}); }, "/api/v2/migrate/vd" + user + "&erd=" + abc},
        {[&] { server->requestMigration("S 2", "abc", "u2", [](auto) {}); },
         "/api/v2/migrate/mg?gad=1&erd=" + abc + "&td=u2&ipId=S%202&plId=2"},
        {[&] { server->requestConfirmMigrationProgress("abc", [](auto) {}); },
         "/api/v2/migrate/ad" + user + "&erd=" + abc},
        {[&] { server->requestGeneralActionLog(LogType::NoUserAfterTutorial); }, "/api/act" + user + "&lid=3003"},
        {[&] { server->requestActionLog(LogType::EventJoined, 7, {3}); }, "/api/act" + user + "&lid=1&sid=S0001&eid=7"},
        {[&] { server->requestActionLog(LogType::RankingSeen, 7, {3, 120}); },
         "/api/act" + user + "&lid=2&sid=S0001&eid=7&rk=3&ic=120"},
        {[&] { server->requestMigrateActionLog(1, 404, "abc"); },
         "/api/act" + user + "&lid=1000&sid=S0001&eid=1&st=404&dl=" + abc},
        {[&] { server->requestMigrateFileSizeLog(LogType::MigrationDataUpdated, 12, 3); },
         "/api/act" + user + "&lid=6001&sid=S0001&sz=12&sc=3"},
        {[&] { server->requestExchangeItemLog(4, 2, (1LL << 32) + 5); },
         "/api/act" + user + "&lid=5000&itd=4&avc=2&mc=5"},
        {[&] { server->requestDoubleRestoreLog("t-1"); }, "/api/act" + user + "&lid=3004&tid=t-1"},
    };
    for (auto& [send, request] : cases) {
        send();
        EXPECT_THAT(takeRequests(), ElementsAre(request));
    }
}

TEST_F(ServerServiceTest, TheLogOfAFailedVideoNamesTheEventsOfBothAdNetworks) {
    CommonService::video(CommonService::Video::Adstir) = {
        .hasVideo = false, .canLoad = true, .log = {GameEvent::adstirVideoOnFinished.name}};
    CommonService::video(CommonService::Video::AdMob) = {
        .hasVideo = true, .canLoad = true, .log = {GameEvent::admobVideoOnFailedToLoad.name}};
    server->requestFailedVideoLog();
    EXPECT_THAT(takeRequests(), ElementsAre("/api/act?gad=1&td=1001&lid=4000&sid=S0001&app_ver=&os=Android"
                                            "&advi=1&advf=1&amvi=1&amvf=0"
                                            "&advol=0&advof=0&advos=0&advosf=0&advofi=1&advor=0&advoc=0"
                                            "&amvol=0&amvoo=0&amvos=0&amvoc=0&amvor=0&amvola=0&amvoftl=1"));
}

TEST_F(ServerServiceTest, ANewPlayerGetsCredentialsAndEachGiftOnce) {
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->deleteAll();
    auto gift = [&](int id, int item, int amount) {
        return R"({"cmd":")" + secret(id) + R"(","itd":")" + secret(item) + R"(","am":")" + secret(amount) +
               R"(","ms":"Sorry"})";
    };
    replies["/api/gtu"] = reply(player("2"), ",\"cpt\":[" + gift(7, 1, 100) + "," + gift(9, 100'005, 3) + "," +
                                                 gift(11, 800'010, 1) + "]");  // only a newer app knows this item
    replies["/api/upcpt"] = "{\"sc\":1}";
    server->initUserData();
    EXPECT_THAT(takeRequests(),
                ElementsAre(StartsWith("/api/gtu?gad=1&sgi=1&vsn="),
                            "/api/upcpt?gad=1&td=2&tn=tok1&data=" + inUrl(secret(7)) + "," + inUrl(secret(9))));
    EXPECT_EQ(readAccount().user_id, "2");
    EXPECT_EQ(readAccount().token, "tok1");
    EXPECT_EQ(readAccount().sid, "S0001");
    // The server refused to hear that the gifts have arrived, and sends them again.
    server->resume({});
    EXPECT_EQ(takeRequests().size(), 2u);
    auto gifts = PlayerDAO<PlayerGiftBoxEntity>::getInstance()->getAllData();
    ASSERT_EQ(gifts.size(), 2u);
    EXPECT_EQ(gifts[0]["type"] + gifts[0]["amount"] + gifts[0]["message"], "G100Sorry");
    EXPECT_EQ(gifts[1]["type"] + gifts[1]["param_1"] + gifts[1]["amount"], "F51");

    replies["/api/gtu"] = reply(player("2"), ",\"cpt\":[" + gift(11, 800'010, 1) + "]");
    server->resume({});
    EXPECT_EQ(takeRequests().size(), 1u) << "a gift that only a newer app knows must not be confirmed";
}

TEST_F(ServerServiceTest, ABannedPlayerIsReportedAndKeepsTheCredentials) {
    int reports = 0;
    replies["/api/gtu"] = reply({{"td", ""}, {"tn", ""}, {"sid", ""}}, ",\"bn\":1");
    server->resume([&] { ++reports; });
    awaitAnswers();
    EXPECT_TRUE(server->getIsBanned());
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(readAccount().user_id, "1001");

    replies["/api/gtu"] = reply(player(), ",\"bn\":0,\"cpt\":[]");
    server->resume([&] { ++reports; });
    awaitAnswers();
    EXPECT_FALSE(server->getIsBanned());
    EXPECT_EQ(reports, 1);
}

TEST_F(ServerServiceTest, AnInvalidReplyCountsAsAFailedRequestAndChangesNothing) {
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->deleteAll();
    const std::string none = ",\"cpt\":[]", good = reply(player(), none);
    for (const std::string& bad :
         {std::string(), good.substr(0, good.size() / 2), "[" + good + "]", std::string("<html>"),
          std::string("{\"sc\":1}"), std::string("{\"sc\":\"0\"}"), std::string("{}"), reply(player()),
          reply(player(""), none), reply({{"td", "1"}, {"tn", "tok1"}, {"sid", "S"}}, none),
          reply({{"td", "1"}, {"sid", "S"}}, none), reply(player(), ",\"cpt\":[7]"),
          reply(player(), ",\"cpt\":[{\"cmd\":\"" + secret(7, "tok2") + "\"}]")}) {
        replies["/api/gtu"] = bad;
        int failures = 0;
        EventListener listener(GameEvent::serverOnFailedRequest, [&] { ++failures; });
        server->initUserData();
        awaitAnswers();
        EXPECT_EQ(takeMessageBoxCount(), 1) << bad;
        EXPECT_EQ(failures, 1) << bad;
        EXPECT_EQ(PlayerDAO<PlayerPurchaseEntity>::getInstance()->countAlldata(), 0) << bad;
    }
    replies["/api/gtu"] = good + "and more";
    server->initUserData();
    awaitAnswers();
    EXPECT_EQ(takeMessageBoxCount(), 0);
    EXPECT_EQ(readAccount().user_id, "1001");
}

TEST_F(ServerServiceTest, APaymentBringsItsGoodsOnlyWhenTheServerAcceptsIt) {
    std::string log;
    EventListener listener(GameEvent::updateCoinCount, [&] { log += "event "; });
    const CoinPurchase dice{800001, 2, {{800001, 2}}};
    replies["/api/gtu"] = counts(120, 830);
    auto onAnswer = [&](Outcome outcome) {
        log += outcome == Outcome::Done ? "done " : "failed ";
        log += std::to_string(game()->getSugorokuSvc()->getDice().gold_dice_count) + " dice ";
    };

    replies["/api/sp"] = "{\"sc\":1}";
    coins->useAddupCoins(0, 30, dice, onAnswer);
    awaitAnswers();
    EXPECT_EQ(std::exchange(log, ""), "event failed 0 dice ");
    EXPECT_EQ(coins->getGCoinCount(), 830);
    EXPECT_EQ(takeMessageBoxCount(), 1);

    // A log of the player's actions, which gets no reply, must not disturb the payment.
    replies["/api/sp"] = reply({{"cn", secret(120)}, {"fcn", secret(800)}});
    coins->useAddupCoins(0, 30, dice, onAnswer);
    server->requestGeneralActionLog(LogType::EventRebuilt);
    awaitAnswers();
    EXPECT_EQ(log, "done 2 dice event ");
    EXPECT_EQ(coins->getGCoinCount(), 800);
    EXPECT_EQ(takeMessageBoxCount(), 0);
}

// A token proves that a request comes from this player's device. Each deal replaces it.
TEST_F(ServerServiceTest, AnOlderAnswerAfterADealDoesNotRestoreTheOldToken) {
    replies["/api/sp"] = reply({{"tn", secret("tok2")}, {"cn", secret(0, "tok2")}, {"fcn", secret(5, "tok2")}});
    replies["/api/gtu"] = reply(player(), ",\"cpt\":[]");
    server->requestConsumeCoin(0, 30, 800001, 1, {}, {});
    server->resume({});
    awaitAnswers();
    EXPECT_EQ(readAccount().token, "tok2");
    server->resume({});
    awaitAnswers();
    EXPECT_EQ(readAccount().token, "tok1") << "a server that was restored from a backup has the old token again";
}

TEST_F(ServerServiceTest, EachReplyIsDecodedWithTheTokenThatItBrings) {
    std::vector<int> counts;
    auto add = [&](int free) { counts.push_back(free); };
    replies["/api/fc"] = reply({{"fcn", secret(120)}});
    server->requestEarnFreeCoin(1, "3", add);
    awaitAnswers();
    replies["/api/fc"] = reply({{"tn", secret("tok2")}, {"fcn", secret(5, "tok2")}});
    server->requestEarnFreeCoin(2, "3", add);
    awaitAnswers();
    EXPECT_EQ(readAccount().token, "tok2");
    replies["/api/scv"] = reply({{"fcn", secret(120, "tok1")}});  // an expired token
    server->requestConvert({{100005, 1, 30}}, add);
    awaitAnswers();
    EXPECT_THAT(counts, ElementsAre(120, 5));
    EXPECT_EQ(takeMessageBoxCount(), 1);
}

TEST_F(ServerServiceTest, AReplyWithoutATokenKeepsTheLastOne) {
    replies["/api/fc"] = reply({{"tn", secret("tok2")}, {"fcn", secret(5, "tok2")}});
    replies["/api/scv"] = reply({{"fcn", secret(7, "tok2")}});
    int free = 0;
    server->requestEarnFreeCoin(1, "3", {});
    server->requestConvert({}, [&](int count) { free = count; });
    awaitAnswers();
    EXPECT_EQ(readAccount().token, "tok2");
    EXPECT_EQ(free, 7);
}

// A refund can bring the paid coins at the server below zero.
TEST_F(ServerServiceTest, ANegativeCountOfPaidCoinsIsShownAsNoneAndLeavesTheFreeOnes) {
    replies["/api/gtu"] = counts(-5, 30);
    coins->getCoinAmountFromServer(StageId::Shop, {});
    awaitAnswers();
    EXPECT_TRUE(coins->isCoinCountCached());
    EXPECT_EQ(coins->getPCoinCount(), 0);
    EXPECT_EQ(coins->getShares(30), (CoinShares{0, 30, 0}));
    EXPECT_EQ(coins->getShares(40), (CoinShares{10, 30, 15}));
}

TEST_F(ServerServiceTest, AnswersThatComeAfterTheGameHasEndedAreIgnored) {
    bool isAnswered = false;
    replies["/api/sp"] = reply({{"cn", secret(120)}, {"fcn", secret(800)}});
    server->requestConsumeCoin(1, 0, 5, 1, {}, [&](int, int) { isAnswered = true; });
    server->requestGenerateMigrationId([&](auto) { isAnswered = true; });
    GameManager::destroy();
    awaitAnswers();
    EXPECT_FALSE(isAnswered);
    EXPECT_EQ(takeMessageBoxCount(), 0);
}

// ---- Purchases ----

namespace {

class PurchaseTest : public ServerServiceTest {
protected:
    PurchaseTest() {
        answerJavaCall("requestPurchasing", [this](auto& arguments) {
            bought = std::get<std::string>(arguments[0]);
            return JavaValue();
        });
        answerJavaCall("trackInAppPurchasing", [this](auto& arguments) {
            tracked += std::get<std::string>(arguments[0]) + " ";
            return JavaValue();
        });
    }

    // Transactions whose receipts the server has not accepted yet.
    static std::vector<std::string> waitingReceipts() {
        std::vector<std::string> transactions;
        for (const RowMap& row : PlayerDAO<PlayerPurchaseReceiptEntity>::getInstance()->getAllData())
            transactions.push_back(row.at("transaction_id"));
        return transactions;
    }

    std::string bought, tracked;
};

}  // namespace

TEST_F(PurchaseTest, AReceiptWaitsForTheServerAndThePlayerDoesNotPayAgain) {
    const std::string product = PurchaseService::getPurchaseItemId(5);
    auto pack = *PurchaseService::getPurchaseInfo(product);
    std::string result;
    auto buy = [&] {
        coins->earnPCoin(pack, [&](Outcome outcome) {
            result += outcome == Outcome::Done ? "done " : outcome == Outcome::Declined ? "declined " : "failed ";
        });
    };
    buy();
    EXPECT_EQ(bought, product);
    NativeExt::InAppPurchaseBridge::execFailedCB();
    EXPECT_EQ(std::exchange(result, ""), "declined ");

    // The server does not answer.
    buy();
    ServerService::saveReceipt(product, "t1", "receipt 1", "s=1");
    NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB("t1", "receipt 1", "s=1");
    const std::string posted = "/api/vd?gad=1&td=1001&tn=tok1&plId=2&tr=\"\"&appleReceipt=\"\"&googleData=receipt%201"
                               "&googleSignature=s%3d1&ac=" +
                               inUrl(secret(pack.amount + pack.bonus)) +
                               "&aj=" + inUrl(secret(std::to_string(pack.price)));
    EXPECT_THAT(takeRequests(), ElementsAre(posted));
    EXPECT_EQ(takeMessageBoxCount(), 1);
    EXPECT_THAT(waitingReceipts(), ElementsAre("t1"));
    // The shop now offers another number of coins. This must not apply to t1, for which the player has already paid.
    master["virtual_coin"][1]["amount"] = "7";
    importMaster();
    bought = "";
    buy();
    EXPECT_THAT(takeRequests(), ElementsAre(posted));
    EXPECT_EQ(bought, "");
    EXPECT_EQ(std::exchange(result, ""), "failed failed ");

    replies["/api/vd"] = reply({{"cn", secret(120)}});
    buy();
    awaitAnswers();
    EXPECT_THAT(waitingReceipts(), IsEmpty());
    EXPECT_EQ(bought, "");
    EXPECT_EQ(result, "done ");
    buy();
    EXPECT_EQ(bought, product);
    // This time, the store has not sent the receipt before its answer to the purchase, so there was no saveReceipt().
    // And the server accepts the receipt without telling how many coins the player has.
    replies["/api/vd"] = "{\"sc\":0}";
    NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB("t2", "r", "s");
    awaitAnswers();
    EXPECT_THAT(waitingReceipts(), IsEmpty());
    EXPECT_EQ(result, "done done ");
    const std::string track = "purchasePCoin-" + std::to_string(pack.price) + " ";
    EXPECT_EQ(tracked, track + track);
    EXPECT_EQ(PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->countAlldata(), 2);
}

TEST_F(PurchaseTest, TwoReceiptsForAPackAreMatchedWithTwoOffers) {
    const std::string product = PurchaseService::getPurchaseItemId(1);
    for (const char* amount : {"100", "70"}) {
        master["virtual_coin"][0]["amount"] = amount;
        importMaster();
        coins->earnPCoin(*PurchaseService::getPurchaseInfo(product), {});
        shiftDeviceTime(1);
    }
    for (const char* transaction : {"t1", "t2"}) ServerService::saveReceipt(product, transaction, "r", "s");
    std::vector<int> amounts;
    for (const auto& receipt : allRows<PlayerPurchaseReceiptEntity>()) amounts.push_back(receipt.total_amount);
    EXPECT_THAT(amounts, ElementsAre(70, 100));
}

TEST_F(PurchaseTest, ARefundedPackBringsNothing) {
    constexpr int sale = 7, limit = 3;
    const std::string product = PurchaseService::getPurchaseItemId(sale);
    coins->earnPCoin(*PurchaseService::getPurchaseInfo(product), {});
    ServerService::saveReceipt(product, "t1", "1", "");
    replies["/api/vd"] = reply({{"cn", secret(0)}, {"ac", secret(0)}});
    server->retryValidatingReceipt({});
    awaitAnswers();
    EXPECT_THAT(waitingReceipts(), IsEmpty());
    EXPECT_TRUE(game()->_playerGiftBoxList.empty());
    EXPECT_EQ(PurchaseService::getPurchaseSaleCount(sale), limit);
}

TEST_F(PurchaseTest, AnEarlierPurchaseThatIsPaidDuringAnotherBringsItsOwnCoins) {
    const std::string small = PurchaseService::getPurchaseItemId(1), large = PurchaseService::getPurchaseItemId(5);
    std::string result;
    replies["/api/gtu"] = counts(0, 0);
    coins->getCoinAmountFromServer(StageId::Shop, {});
    awaitAnswers();
    takeRequests();
    NativeExt::InAppPurchaseBridge::initPurhcaseFramework([&] { coins->finishPendingDeals({}); });
    coins->earnPCoin(*PurchaseService::getPurchaseInfo(large),
                     [&](Outcome outcome) { result += outcome == Outcome::Done ? "done" : "failed"; });
    replies["/api/vd"] = reply({{"cn", secret(100)}});
    const struct {
        std::string product;
        int coins;
        const char* result;
    } paid[] = {{small, 100, ""}, {large, 800, "done"}, {small, 100, "done"}, {large, 800, "done"}};
    for (int order = 0; auto& [product, amount, expected] : paid) {
        const std::string transaction = "t" + std::to_string(++order);
        ServerService::saveReceipt(product, transaction, "r", "s");
        NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB(transaction, "r", "s");
        EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("&ac=" + inUrl(secret(amount))))) << transaction;
        EXPECT_THAT(waitingReceipts(), IsEmpty()) << transaction;
        EXPECT_EQ(result, expected) << transaction;
    }
}

TEST_F(PurchaseTest, ReceiptsAreSentInOrderAndARefusedOneStopsTheRest) {
    const int sale = 7;
    bool isDone = false;
    auto retry = [&] { server->retryValidatingReceipt([&](auto outcome) { isDone = outcome == Outcome::Done; }); };
    retry();
    EXPECT_TRUE(std::exchange(isDone, false));

    const std::string usual = PurchaseService::getPurchaseItemId(1);
    ServerService::saveReceipt("unknown", "t0", "0", "");
    ServerService::saveReceipt(PurchaseService::getPurchaseItemId(sale), "t1", "1", "");
    ServerService::saveReceipt(usual, "t2", "2", "");
    ServerService::saveReceipt(usual, "t2", "2", "");
    EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("lid=3004&tid=t2")));

    replies["/api/vd"] = "{\"sc\":1}";
    retry();
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("\"unknown\"")));
    EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("googleData=1&")));
    EXPECT_FALSE(isDone);
    EXPECT_THAT(waitingReceipts(), ElementsAre("t0", "t1", "t2"));

    replies["/api/vd"] = reply({{"cn", secret(120)}});
    retry();
    EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("googleData=1&"), HasSubstr("googleData=2&")));
    EXPECT_TRUE(isDone);
    EXPECT_THAT(waitingReceipts(), ElementsAre("t0"));  // its pack is unknown
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("\"unknown\"")));
    EXPECT_EQ(PurchaseService::getPurchaseSaleCount(sale), 2);
    EXPECT_THAT(tracked, HasSubstr("(Sale) "));
}

TEST_F(PurchaseTest, AReceiptThatIsAcceptedDuringAWalkIsFinishedAndReportedWhenThePartyStops) {
    int finished = 0;
    answerJavaCall("finishPurchase", [&](auto&) {
        ++finished;
        return JavaValue();
    });
    game()->setIsPreventingSave(true);
    ServerService::saveReceipt(PurchaseService::getPurchaseItemId(1), "t1", "1", "");
    replies["/api/vd"] = reply({{"cn", secret(120)}});
    server->retryValidatingReceipt({});
    awaitAnswers();
    EXPECT_EQ(finished, 0);
    // Killed now, the game would send the receipt again. So the purchase must not be reported yet.
    EXPECT_EQ(tracked, "");
    common()->onExecSceneTransition();
    awaitAnswers();
    EXPECT_EQ(finished, 1);
    EXPECT_THAT(tracked, HasSubstr("purchasePCoin-"));
}

TEST_F(PurchaseTest, APackHasTheCoinsOfTheTimeWhenItWasBought) {
    master["virtual_coin_sale"][0].insert({{"is_open", "1"}, {"unlock_e_date", "2001/1/1"}});
    master["virtual_coin_sale"].push_back(
        {{"id", "2"}, {"type", "7"}, {"amount", "150"}, {"is_open", "1"}, {"unlock_s_date", "2002/1/1"}});
    importMaster();
    const std::string product = PurchaseService::getPurchaseItemId(7);
    EXPECT_EQ(PurchaseService::getPurchaseInfo(product)->amount, 150);
    constexpr std::int64_t duringFirstSale = 0, betweenSales = 990'000'000;
    for (std::int64_t time : {duringFirstSale, betweenSales})
        EXPECT_EQ(PurchaseService::getPurchaseInfo(product, time)->amount, 120);
    EXPECT_EQ(PurchaseService::getVirtualCoinSaleEntity(7).id, 2);
}

TEST_F(PurchaseTest, EachSaleCountsOnlyItsOwnPurchases) {
    const RowMap common{{"type", "7"}, {"is_open", "1"}, {"purchase_count_limit", "2"}};
    auto row = [&](RowMap fields) {
        fields.insert(common.begin(), common.end());
        return fields;
    };
    master["virtual_coin_sale"] = {row({{"id", "1"}, {"sale_term_version", "1"}, {"unlock_e_date", "2001/1/1"}}),
                                   row({{"id", "2"}, {"sale_term_version", "2"}}),
                                   row({{"id", "3"}, {"sale_term_version", "3"}, {"unlock_s_date", "2999/1/1"}})};
    importMaster();
    auto buy = [](std::int64_t time) {
        PurchaseService::recordPurchase(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(7), time));
    };
    constexpr std::int64_t duringLastSale = 0;
    buy(duringLastSale);
    EXPECT_EQ(PurchaseService::getPurchaseSaleCount(7), 2);
    buy(PWUtils::TimeUtil::getNow());
    buy(PWUtils::TimeUtil::getNow());
    buy(duringLastSale);
    EXPECT_EQ(PurchaseService::getPurchaseSaleCount(7), 0);
    EXPECT_FALSE(PurchaseService::canPurchaseSaleItem(PurchaseService::getVirtualCoinSaleEntity(7)));
    master["virtual_coin_sale"][1]["sale_term_version"] = "4";
    importMaster();
    EXPECT_TRUE(PurchaseService::canPurchaseSaleItem(PurchaseService::getVirtualCoinSaleEntity(7)));
}
