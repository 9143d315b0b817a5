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
int successes = 0;  // the successes reported to the screen
void answered(Outcome outcome) { successes += outcome == Outcome::Done; }

void pay(int paid, int free, const std::optional<CoinPurchase>& purchase) {
    coins()->useAddupCoins(paid, free, purchase.value(), answered);
}
void buyCoins(int type) {
    coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(type)), answered);
}
MakeOverItemDTO furniture(int id) { return ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, id); }

struct Deal {
    const char *name, *path;  // of the request that carries it out
    std::function<void()> make;
    bool isOwed = false;  // the deal has to succeed eventually
};
const Deal deals[] = {
    {"TenDraws", "/api/sp", [] { pay(80, 200, game()->getGachaSvc()->drawGacha(6, GachaDraw::Kind::Ten)); }},
    {"Furniture", "/api/sp", [] { pay(0, 3, shop()->purchaseByCoin(furniture(plant))); }},
    {"Room", "/api/sp", [] { pay(50, 0, shop()->purchaseRoom(RoomDTO(*rowById<RoomEntity>(2)))); }},
    {"Dice", "/api/sp", [] { pay(0, 10, shop()->purchaseShopItem(shop()->getShopItemDetailList().at(0))); }},
    {"Sale", "/api/scv", [] { shop()->sell(furniture(bench), answered); }},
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

// A player who has some of everything, with the sample server and a store that delivers again what was not finished.
// All three keep what they know in one folder, so a copy of it is all that a killed game leaves behind.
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
        keepAs("before");

        before = owned();
        GetParam().make();
        settle();
        restart();
        after = owned();
        EXPECT_NE(before, after);
    }
    ~DealsTest() override {
        for (const char* method : {"requestPurchasing", "finishPurchase"}) setJavaStandIn(method, nullptr);
    }

    static void settle() {
        for (int frame = 0; frame < 24; ++frame) step(0);
    }
    static std::string receiptOf(const std::string& order) { return R"({"orderId":")" + order + "\"}"; }
    void deliver(const std::string& order) {
        ServerService::saveReceipt(*readText(store + order), order, receiptOf(order), server::sha256(receiptOf(order)));
    }
    // Restarts the game as the logo scene does.
    void restart() {
        server.control("/prd/packs/ = 404");  // the packs would only slow the test
        start();
        for (const std::string& order : filesIn(store)) deliver(order);
        coins()->finishOpenDeals([](auto) { api()->initUserData(); });
        settle();
    }
    void keepAs(const std::string& name) {
        fs::create_directories(copies);
        std::error_code changing;  // the server's log
        fs::copy(writablePath(), copies / name, fs::copy_options::recursive, changing);
    }
    void goBackTo(const std::string& name) {
        save.reset();
        GameManager::destroy();
        settle();
        fs::remove_all(writablePath());
        fs::copy(copies / name, writablePath(), fs::copy_options::recursive);
        save.emplace();
        successes = 0;
        clearSystemRequests();
    }
    void beginAnew() {
        goBackTo("before");
        start();
        settle();
    }

    // All that a deal changes, on the device and at the server.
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
            {"things", std::ssize(furnishings()->getPlayerFurnitureEntityList())},
            {"waiting", std::ranges::count(game()->_playerGiftBoxList, false, &PlayerGiftBoxEntity::is_received)}};
        for (auto& [id, bg] : game()->_playerBgMap.rows()) all["things"] += bg.count;
        for (auto& [id, poster] : game()->_playerPosterMap.rows()) all["things"] += poster.count;
        const std::set<std::string> counted{"player_room",
                                            "player_gift_box",
                                            "player_gacha_item_history",
                                            "player_purchase_history",
                                            "player_purchase_receipt",
                                            "player_unseen_deal"};
        Transaction together;  // opens the file once
        for (db::Table* table : playerTables())
            if (counted.contains(table->name())) all[table->name()] = table->countAlldata();
        together.commit();
        return all;
    }
    void expectOnceOrNotAtAll() {
        const bool isOwed = successes > 0 || GetParam().isOwed || fileSize(writablePath() + "paid");
        restart();
        if (isOwed || owned() != before) { EXPECT_EQ(owned(), after); }
    }

    SampleServer server;
    const std::string store = writablePath() + "play_store/";
    const fs::path copies = fs::path(writablePath() + "../copies").lexically_normal();
    std::map<std::string, std::int64_t> before, after;
    std::optional<OpenSave> save;
    int orders = 0;
};

INSTANTIATE_TEST_SUITE_P(Each, DealsTest, testing::ValuesIn(deals), [](auto& info) { return info.param.name; });

// Writes within one transaction are alike, so only every 24th is tried.
bool isTried(Disk::Moment moment, int& writes) { return moment != Disk::Write || writes++ % 24 == 0; }

}  // namespace

TEST_P(DealsTest, HappensOnceOrNotAtAllWhateverTheServerDoes) {
    if (!*GetParam().path) return;
    for (std::string fault : {"silent", "cut", "late", "refuse"})
        for (bool staysAway : {false, true}) {
            SCOPED_TRACE(fault + (staysAway ? ", and no counts" : ""));
            beginAnew();
            coins()->getCoinAmountFromServer(StageId::Shop, {});
            settle();
            const bool isCarriedOut = fault != "refuse";
            server.control(GetParam().path + (" = " + fault) +
                           (staysAway && !GetParam().isOwed ? "\n/api/gtu = 500" : ""));
            GetParam().make();
            settle();
            EXPECT_LE(systemRequests().size(), 1u);
            EXPECT_TRUE(!systemRequests().empty() || owned() == after) << "nobody was told";
            shiftDeviceTime(40);
            expectOnceOrNotAtAll();
            if (isCarriedOut) { EXPECT_EQ(owned(), after); }
        }
}

// The network has ways of its own to carry a payment out twice.
TEST_P(DealsTest, HappensOnceOrNotAtAllOverTheRealNetwork) {
    if (!*GetParam().path) return;
    ASSERT_TRUE(startLocalServer(server::buildFolder() + "server/server", {server.state, "1"}));
    setCertificateAuthority(server::buildFolder() + "assets/server/authority.pem");
    setHttpTransport(nullptr);
    for (std::string fault : {"refuse", "page", "500", "empty", "cut", "silent"})
        for (const char* times : {" 1", ""}) {
            SCOPED_TRACE(fault + times);
            beginAnew();
            coins()->getCoinAmountFromServer(StageId::Shop, {});
            settle();
            server.control(GetParam().path + (" = " + fault) + times);
            GetParam().make();
            settle();
            expectOnceOrNotAtAll();
        }
    stopLocalServer();
}

TEST_P(DealsTest, HappensOnceForWhoTriesAgainAfterALostAnswer) {
    if (!*GetParam().path || GetParam().name == std::string("PackWithBonus")) return;  // it may be bought twice
    beginAnew();
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    settle();
    server.control(GetParam().path + std::string(" = silent 1\n/api/gtu = 500 1"));
    for (int tries = 0; tries < 2; ++tries) {
        GetParam().make();
        settle();
    }
    restart();
    EXPECT_EQ(owned(), after);
}

TEST_P(DealsTest, HappensOnceWhenItsAnswerComesDuringAWalkAlsoIfThatIsCutShort) {
    if (!*GetParam().path) return;
    for (bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled);
        beginAnew();
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        settle();
        GetParam().make();
        game()->setIsPreventingSave(true);
        settle();
        EXPECT_TRUE(systemRequests().empty()) << "a success is told as a failure";
        if (!isKilled) {
            game()->setIsPreventingSave(false);
            game()->savePlayerData();
        }
        restart();
        EXPECT_EQ(owned(), after);
    }
}

TEST_P(DealsTest, HappensAlsoWhenEveryPieceIsPlacedBeforeItIsSettled) {
    if (GetParam().name != std::string("Sale")) return;
    beginAnew();
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    settle();
    server.control("/api/scv = silent\n/api/gtu = 500");
    GetParam().make();
    settle();
    while (auto piece = furnishings()->getUnusedPlayerFurnitureEntity(bench)) {
        piece->room_id = 1;
        rooms()->putFurniture(*piece);
    }
    restart();
    EXPECT_EQ(owned()["things"], after["things"]);
}

TEST_P(DealsTest, HappensOnceOrNotAtAllWhicheverWriteFails) {
    for (int failing = 0;; ++failing) {
        SCOPED_TRACE(failing);
        beginAnew();
        int popups = 0, writes = 0, left = failing;
        EventListener screen(GameEvent::showErrorPopup, [&] { ++popups; });
        {
            Disk disk(
                [&](auto moment) { return moment == Disk::Committed || !isTried(moment, writes) || left-- != 0; });
            GetParam().make();
            settle();
        }
        if (left >= 0) {
            EXPECT_GT(failing, 1);
            return;
        }
        EXPECT_EQ(takeErrors().size(), 1u);
        EXPECT_EQ(popups, 1);
        // The disk has room again, and the game would go on saving.
        game()->savePlayerData();
        game()->savePlayerGiftBoxData();
        expectOnceOrNotAtAll();
    }
}

TEST_P(DealsTest, HappensOnceOrNotAtAllWheneverTheGameIsKilled) {
    beginAnew();
    int writes = 0, kills = 0;
    {
        Disk disk([&](auto moment) {
            if (isTried(moment, writes)) keepAs(std::to_string(kills++));
            return true;
        });
        GetParam().make();
        settle();
    }
    EXPECT_GT(kills, 2);
    for (int kill = 0; kill < kills; ++kill) {
        SCOPED_TRACE(kill);
        goBackTo(std::to_string(kill));
        expectOnceOrNotAtAll();
    }
}
