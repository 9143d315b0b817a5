#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Shop/PlayerCoinDealEntity.h"
#include "Disk.h"
#include "GameEvents.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "SampleGame.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ShopService.h"
#include "engine/platform/LocalServer.h"
#include "tests/server/SampleServer.h"

using namespace engine;
namespace fs = std::filesystem;
namespace bridge = NativeExt::InAppPurchaseBridge;

namespace {

constexpr int bench = 1, plant = 2, salePack = 7, bonusPack = 6;
int successes = 0;
void onAnswer(Outcome outcome) { successes += outcome == Outcome::Done; }

void pay(int paid, int free, const std::optional<CoinPurchase>& purchase) {
    coins()->useAddupCoins(paid, free, purchase.value(), onAnswer);
}
void buyCoins(int type) {
    coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(type)), onAnswer);
}
MakeOverItemDTO furniture(int id) { return ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, id); }

struct Deal {
    const char* name;
    const char* path;  // of the request to the server; "": none
    std::function<void()> make;
    bool isOwed = false;  // has to succeed eventually
};
const Deal deals[] = {
    {"TenDraws", "/api/sp", [] { pay(80, 200, game()->getGachaSvc()->drawGacha(6, GachaDraw::Kind::Ten)); }},
    {"Furniture", "/api/sp", [] { pay(0, 3, shop()->purchaseByCoin(furniture(plant))); }},
    {"Room", "/api/sp", [] { pay(50, 0, shop()->purchaseRoom(RoomDTO(*rowById<RoomEntity>(2)))); }},
    {"Dice", "/api/sp", [] { pay(0, 10, shop()->purchaseShopItem(shop()->getShopItemDetailList().at(0))); }},
    {"Sale", "/api/scv", [] { shop()->sell(furniture(bench), onAnswer); }},
    {"Gifts", "/api/fc", [] { game()->getGiftBoxSvc()->receiveAllItem(game()->getGiftBoxSvc()->getGiftDTOList(), 0); }},
    {"SalePack", "/api/vd", [] { buyCoins(salePack); }},
    {"PackWithBonus", "/api/vd", [] { buyCoins(bonusPack); }},
    {"Compensation", "/api/upcpt", [] { api()->resume({}); }, true},
    {"Tickets", "", [] { successes += shop()->purchaseByTicket(furniture(plant)); }},
    {"Medals", "",
     [] {
         auto offers = game()->getCasinoSvc()->getExchangeItemList();
         successes += !offers.empty() && game()->getCasinoSvc()->exchangeItem(offers[0]);
     }},
};

// A deal is anything that the player buys, sells or gets as a gift. Each test makes the deal GetParam() while something
// goes wrong, and checks that it happens once or not at all: the player must have what is in `before` or in `after`.
//
// The store delivers an order at every start until the game has finished it. The game, the server and the store keep
// their data in one folder. To kill the game at some moment, the tests copy this folder, and later go on with the copy.
class DealsTest : public SampleGame, public testing::WithParamInterface<Deal> {
protected:
    DealsTest() {
        setJavaStandIn("requestPurchasing", [this](auto& arguments) {
            const std::string product = std::get<std::string>(arguments[0]), order = std::to_string(++orders);
            writeFile(store + order, product);
            writeFile(writablePath() + "paid", product);
            deliver(order);
            bridge::execSuccessWithReceiptCB(order, receiptOf(order), server::sha256(receiptOf(order)));
            return JavaValue();
        });
        setJavaStandIn("finishPurchase", [this](auto& arguments) {
            removeFile(store + std::get<std::string>(arguments[0]));
            return JavaValue();
        });
        makeFolder(store);
        restart();
        game()->getGachaSvc()->updatePlayerGachaHistoryToComfirmed(game()->getGachaSvc()->getActiveGachaList());
        for (int piece = 0; piece < 2; ++piece) shop()->earn(MakeOverItemType::Furniture, bench);
        CommonItemEntity gift;
        gift.item_type = "G";
        gift.param = 100;
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Quiz, gift, "");
        game()->getCasinoSvc()->earnMedal(100'000);
        game()->_playerEntity->ticket = 50;
        game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
        game()->savePlayerData();
        auto player = server::Players(server.state, "").all().at(0);
        player.paidCoins = 200;
        if (GetParam().isOwed) player.compensations.push_back({7, Goods::of("GD").number, 2, "Sorry"});
        server::Players(server.state, "").save(player);
        saveCopy("before");

        before = owned();
        GetParam().make();
        awaitAnswers();
        restart();
        after = owned();
        EXPECT_NE(before, after);
    }
    ~DealsTest() override {
        for (const char* method : {"requestPurchasing", "finishPurchase"}) setJavaStandIn(method, nullptr);
    }

    static void awaitAnswers() {
        for (int frame = 0; frame < 24; ++frame) step(0);
    }
    static std::string receiptOf(const std::string& order) { return R"({"orderId":")" + order + "\"}"; }
    void deliver(const std::string& order) {
        ServerService::saveReceipt(*readText(store + order), order, receiptOf(order), server::sha256(receiptOf(order)));
    }
    // Starts the game, and then does what its first screen does.
    void restart() {
        server.writeControlFile("/prd/packs/ = 404");  // saves the time to download resource packs
        start();
        for (const std::string& order : filesIn(store)) deliver(order);
        coins()->finishPendingDeals([](auto) { api()->initUserData(); });
        awaitAnswers();
    }
    void saveCopy(const std::string& name) { server.copyBetweenRequests(writablePath(), copies / name); }
    void restoreCopy(const std::string& name) {
        save.reset();
        GameManager::destroy();
        awaitAnswers();
        fs::remove_all(writablePath());
        fs::copy(copies / name, writablePath(), fs::copy_options::recursive);
        save.emplace();
        successes = 0;
        clearSystemRequests();
    }
    void startAgain() {
        restoreCopy("before");
        start();
        awaitAnswers();
    }

    // These counts show whether an interrupted deal has happened once, not at all, or only in part.
    std::map<std::string, std::int64_t> owned() const {
        const auto player = server::Players(server.state, "").all().at(0);
        std::map<std::string, std::int64_t> all{
            {"paid", player.paidCoins},
            {"free", player.freeCoins},
            {"compensations", std::ssize(player.compensations)},
            {"orders", std::ssize(filesIn(store))},
            {"tickets", game()->_playerEntity->ticket},
            {"medals", game()->getCasinoSvc()->playerCasino.medal_count},
            {"dice", game()->getSugorokuSvc()->getDice().gold_dice_count},
            {"sale", PurchaseService::getPurchaseSaleCount(salePack)},
            {"items", std::ssize(furnishings()->getPlayerFurnitureEntityList())},
            {"gifts in the box",
             std::ranges::count(game()->_playerGiftBoxList, false, &PlayerGiftBoxEntity::is_received)}};
        for (auto& [id, bg] : game()->_playerBgMap.rows()) all["items"] += bg.count;
        for (auto& [id, poster] : game()->_playerPosterMap.rows()) all["items"] += poster.count;
        const std::set<std::string> counted{"player_room",
                                            "player_gift_box",
                                            "player_gacha_item_history",
                                            "player_purchase_history",
                                            "player_purchase_receipt",
                                            "player_unseen_deal"};
        Transaction transaction;  // saves time: opens the file only once
        for (db::Table* table : playerTables())
            if (counted.contains(table->name())) all[table->name()] = table->countAlldata();
        transaction.commit();
        return all;
    }
    // After a reported success or a payment, the whole deal must have happened; else all or nothing.
    void expectOnceOrNotAtAll() {
        const bool mustHaveHappened = successes > 0 || GetParam().isOwed || fileSize(writablePath() + "paid");
        restart();
        if (mustHaveHappened || owned() != before) { EXPECT_EQ(owned(), after); }
    }

    SampleServer server;
    const std::string store = writablePath() + "play_store/";
    const fs::path copies = fs::path(writablePath() + "../copies").lexically_normal();
    std::map<std::string, std::int64_t> before, after;
    std::optional<OpenSave> save;
    int orders = 0;
};

INSTANTIATE_TEST_SUITE_P(Each, DealsTest, testing::ValuesIn(deals), [](auto& info) { return info.param.name; });

// The game is interrupted at each commit, but only at every 24th write: which of a transaction's many writes it is
// makes no difference.
bool isTried(Disk::Moment moment, int& writes) {
    if (moment != Disk::Write) return true;
    ++writes;
    return writes % 24 == 1;
}

}  // namespace

TEST_P(DealsTest, HappensOnceOrNotAtAllWhateverTheServerDoes) {
    if (!*GetParam().path) return;
    for (std::string fault : {"silent", "cut", "late", "refuse"})
        // If the request for the number of coins (/api/gtu) fails, too, the game cannot see whether the deal was made.
        for (bool areCountsMissing : {false, true}) {
            SCOPED_TRACE(fault + (areCountsMissing ? ", and no counts" : ""));
            startAgain();
            coins()->getCoinAmountFromServer(StageId::Shop, {});
            awaitAnswers();
            const bool isCarriedOut = fault != "refuse";
            server.writeControlFile(GetParam().path + (" = " + fault) +
                                    (areCountsMissing && !GetParam().isOwed ? "\n/api/gtu = 500" : ""));
            GetParam().make();
            awaitAnswers();
            EXPECT_LE(systemRequests().size(), 1u);
            EXPECT_TRUE(!systemRequests().empty() || owned() == after) << "the player saw no message";
            shiftDeviceTime(40);
            expectOnceOrNotAtAll();
            if (isCarriedOut) { EXPECT_EQ(owned(), after); }
        }
}

// The network library might repeat a payment by itself. The other tests here do not use it, and call the server's
// functions directly. So this one starts the server as a program of its own, and sends it real requests.
TEST_P(DealsTest, HappensOnceOrNotAtAllOverTheRealNetwork) {
    if (!*GetParam().path) return;
    ASSERT_TRUE(startLocalServer(server::buildFolder() + "server/server", {server.state, "1"}));
    setCertificateAuthority(server::buildFolder() + "assets/server/authority.pem");
    setHttpTransport(nullptr);
    for (std::string fault : {"refuse", "page", "500", "empty", "cut", "silent"})
        for (const char* times : {" 1", ""}) {
            SCOPED_TRACE(fault + times);
            startAgain();
            coins()->getCoinAmountFromServer(StageId::Shop, {});
            awaitAnswers();
            server.writeControlFile(GetParam().path + (" = " + fault) + times);
            GetParam().make();
            awaitAnswers();
            expectOnceOrNotAtAll();
        }
    stopLocalServer();
}

TEST_P(DealsTest, HappensOnceWhenThePlayerTriesAgainAfterALostAnswer) {
    const bool canBeBoughtTwice = GetParam().name == std::string("PackWithBonus");
    if (!*GetParam().path || canBeBoughtTwice) return;
    startAgain();
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    awaitAnswers();
    server.writeControlFile(GetParam().path + std::string(" = silent 1\n/api/gtu = 500 1"));
    for (int tries = 0; tries < 2; ++tries) {
        GetParam().make();
        awaitAnswers();
    }
    restart();
    EXPECT_EQ(owned(), after);
}

TEST_P(DealsTest, HappensOnceWhenItsAnswerComesDuringAWalkAlsoIfTheGameIsKilledThen) {
    if (!*GetParam().path) return;
    for (bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled);
        startAgain();
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        awaitAnswers();
        GetParam().make();
        game()->setIsPreventingSave(true);
        awaitAnswers();
        EXPECT_TRUE(systemRequests().empty()) << "the player saw an error, although the deal has succeeded";
        if (!isKilled) {
            game()->setIsPreventingSave(false);
            game()->savePlayerData();
        }
        restart();
        EXPECT_EQ(owned(), after);
    }
}

// The server has paid for a bench, but its answer was lost. Meanwhile the player puts all benches into rooms.
TEST_P(DealsTest, ASaleAlsoTakesFurnitureThatWasPlacedBeforeItsAnswerCame) {
    if (GetParam().name != std::string("Sale")) return;
    startAgain();
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    awaitAnswers();
    server.writeControlFile("/api/scv = silent\n/api/gtu = 500");
    GetParam().make();
    awaitAnswers();
    while (auto piece = furnishings()->getUnusedPlayerFurnitureEntity(bench)) {
        piece->room_id = 1;
        rooms()->putFurniture(*piece);
    }
    restart();
    EXPECT_EQ(owned()["items"], after["items"]);
}

TEST_P(DealsTest, HappensOnceOrNotAtAllWhicheverWriteFails) {
    // Each time, a later write fails, until the deal has no more writes.
    for (int failingWrite = 0;; ++failingWrite) {
        SCOPED_TRACE(failingWrite);
        startAgain();
        int popups = 0, writes = 0, triedWrites = 0;
        EventListener screen(GameEvent::showErrorPopup, [&] { ++popups; });
        {
            Disk disk([&](auto moment) {
                if (moment == Disk::Committed || !isTried(moment, writes)) return true;
                ++triedWrites;
                return triedWrites != failingWrite + 1;
            });
            GetParam().make();
            awaitAnswers();
        }
        const bool hasFailed = triedWrites > failingWrite;
        if (!hasFailed) {
            EXPECT_GT(failingWrite, 1);
            return;
        }
        EXPECT_EQ(takeErrors().size(), 1u);
        EXPECT_EQ(popups, 1);
        // The disk has room again, but these calls must save nothing. The failed write was undone in the file, but not
        // in the game's memory, so they would store only a part of the deal.
        game()->savePlayerData();
        game()->savePlayerGiftBoxData();
        expectOnceOrNotAtAll();
    }
}

TEST_P(DealsTest, HappensOnceOrNotAtAllWheneverTheGameIsKilled) {
    startAgain();
    int writes = 0, kills = 0;
    {
        // Each copy has the files as they would be if the game were killed at this moment.
        Disk disk([&](auto moment) {
            if (isTried(moment, writes)) saveCopy(std::to_string(kills++));
            return true;
        });
        GetParam().make();
        awaitAnswers();
    }
    EXPECT_GT(kills, 2);
    for (int kill = 0; kill < kills; ++kill) {
        SCOPED_TRACE(kill);
        restoreCopy(std::to_string(kill));
        expectOnceOrNotAtAll();
    }
}
