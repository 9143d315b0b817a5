#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/Shop/ShopItemDetailEntity.h"
#include "GameEvents.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Scene/Room/RoomSelectScene.h"
#include "Scene/ShopGame.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/PurchaseService.h"
#include "Service/Shop/ShopService.h"
#include "engine/ui/Button.h"
#include "tests/Run.h"

using namespace engine;

namespace {

// A deal changes the coins at the server: a purchase, a sale or a gift. Here, the answer comes late or never.
class LateDealsTest : public ShopGame {
protected:
    static void leaveScreen() {
        replaceScene(make<SceneWick>());
        run(1);
    }
    void payAndHoldAnswer(const char* path) {
        server.holdRequests(path);
        setStepped(false);
        player.tap("//btn_R//btn");
        server.waitForHeldRequest();
    }
    void sendHeldAnswer() {
        server.holdRequests("");
        setStepped(true);
        player.wait(1);
    }
    void payAndLeave() {
        payAndHoldAnswer("/api/sp");
        leaveScreen();
        sendHeldAnswer();
    }
    // The server takes the coins, but its answer is lost, and the game's next request for their number fails.
    void payAndLoseAnswers() {
        server.writeControlFile("/api/sp = silent 1\n/api/gtu = refuse 1");
        player.tap("//btn_R//btn").wait(2);
        server.writeControlFile("");
    }
    void openRooms() {
        enter(SceneStackInfo(SceneType::RoomSelect, TransitionPW::Type::White, RoomSelectScene::Type::Entering));
        player.wait(1.5);
    }
    void openPaymentForBench() {
        openShop(Tab::Interior);
        player.tap(110, 380).see("//Goal_popup_BG/Text_01", "木のベンチ").wait(0.7).tap("//btn_buy");
        player.wait(0.7).tap("//btn_next").wait(0.7);
    }
    void openPaymentForRoom() {
        openRooms();
        player.tap(320, 300).wait(0.7).tap("//btn_next").wait(0.7).tap("//btn_next").wait(0.7);
    }
    void openPaymentForDraw() {
        openShop();
        player.tap("//node_btn_gacha_2//btn_next").wait(0.7).tap("//node_btn_gacha//btn_next").wait(0.7);
    }
    static void addCoinGifts() {
        for (int amount : {10, 20}) {
            CommonItemEntity coins;
            coins.item_type = "G";
            coins.param = amount;
            game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Quiz, coins, "");
        }
    }
    // Only at the server: the game does not notice.
    void setCoins(long server::Player::* kind, int count) {
        auto account = server::Players(server.state, "").all().at(0);
        account.*kind = count;
        server::Players(server.state, "").save(account);
    }
    void setPaidCoins(int count) { setCoins(&server::Player::paidCoins, count); }
    void countCoins() {
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        player.wait(1);
    }
    void buyGoldenDie() {
        coins()->useAddupCoins(0, 10, {Goods::of("GD").purchaseNumber}, {});
        player.wait(1);
    }
    static int goldenDice() { return game()->getSugorokuSvc()->getDice().gold_dice_count; }
    void buyPack() {
        coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(pack)), {});
        player.wait(1);
        const std::string id = std::to_string(++orders), receipt = R"({"orderId":")" + id + "\"}";
        NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB(id, receipt, server::sha256(receipt));
        player.wait(1);
    }
    // In a campaign, the pack brings gifts, too.
    static void startBuyingBonusPack() {
        changeRows<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");
        coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(bonusPack)), {});
    }
    int freeCoins() const { return server::Players(server.state, "").all().at(0).freeCoins; }
    static bool hasBench() { return furnishings()->getFurnitureDTO(1)->ownedCount == 1; }
    static std::size_t countDrawn() { return allRows<PlayerGachaItemHistoryEntity>().size(); }

    static constexpr int pack = 2, packCoins = 32;  // 30 coins and 2 as a bonus
    static constexpr int bonusPack = 6;
    static constexpr double untilAnnouncementEnds = 80 * 365.0 * 86'400;
    static constexpr double untilLateBooking = 40;  // seconds after which the server carries out a "late" request
    int orders = 0;
};

}  // namespace

TEST_F(LateDealsTest, APaymentThatIsAnsweredAfterItsScreenHasClosedBringsTheGoods) {
    game()->_playerEntity->ticket = 0;
    openPaymentForBench();
    payAndLeave();
    EXPECT_TRUE(hasBench());
    openPaymentForRoom();
    payAndLeave();
    EXPECT_TRUE(game()->_playerRoomList.has(2));
    openPaymentForDraw();
    payAndLeave();
    EXPECT_EQ(countDrawn(), 1u);
    EXPECT_EQ(find(runningScene(), "//btn_switch"), nullptr) << "the draw is shown only when the player opens the shop";
}

TEST_F(LateDealsTest, BoughtMoneyIsShownAtOnceOnTheBoardAndInARoom) {
    for (SceneType type : {SceneType::Sugoroku, SceneType::Room}) {
        game()->_playerEntity->yen = 0;
        enter(SceneStackInfo(type, TransitionPW::Type::White, 0));
        player.wait(2);
        coins()->useAddupCoins(0, 10, {Goods::of("M").purchaseNumber, 5000}, {});
        player.wait(1).see("//node_money//Text_01", "5,000");
    }
}

TEST_F(LateDealsTest, AConfirmedPurchaseGoesOnWhileTheAppIsInTheBackground) {
    game()->_playerEntity->ticket = 0;
    openPaymentForBench();
    payAndHoldAnswer("/api/nst");
    player.sendToBackground(3);
    sendHeldAnswer();
    EXPECT_TRUE(hasBench());
}

TEST_F(LateDealsTest, ADrawThatWasPaidForLateIsShownAtTheNextVisitToTheShop) {
    openPaymentForDraw();
    payAndLoseAnswers();
    EXPECT_EQ(countDrawn(), 0u);
    const int coinsAfterDraw = freeCoins();
    leaveScreen();
    countCoins();
    EXPECT_EQ(countDrawn(), 1u);
    start();
    game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
    openShop();
    player.scene("GachaScene").wait(2).tap("//btn_switch").wait(1).tap("//btn_skip").wait(2);
    player.tap("//btn_close").wait(1);  // the list of the draw's bonuses
    openShop();
    player.wait(1).scene("ShopScene");
    EXPECT_EQ(freeCoins(), coinsAfterDraw);
    EXPECT_LT(coinsAfterDraw, 500);
}

TEST_F(LateDealsTest, TwoDrawsThatWerePaidForTogetherAreBothShown) {
    openShop();
    gachas()->drawGacha(Furniture, GachaDraw::Kind::Ten)->grant();
    dispatchEvent(GameEvent::updateCoinCount);
    gachas()->drawGacha(Furniture, GachaDraw::Kind::Single)->grant();
    for (std::size_t items : {10, 1}) {
        player.scene("GachaScene");
        EXPECT_EQ(gachas()->lastDraw.items.size(), items);
        gachas()->markDrawSeen();
        openShop();
    }
    player.scene("ShopScene");
}

// The game waits for half a minute. A slow server may carry out the payment when the player has already made the next
// one.
TEST_F(LateDealsTest, GoodsComeEvenIfTheServerTakesTheCoinsAfterALaterDeal) {
    openPaymentForDraw();
    server.writeControlFile("/api/sp = 500 1");
    player.tap("//btn_R//btn").wait(1);
    EXPECT_EQ(freeCoins(), 500);
    buyGoldenDie();
    leaveScreen();
    EXPECT_EQ(freeCoins(), 490);
    EXPECT_EQ(countDrawn(), 0u);

    const int changeByDraw = allRows<PlayerCoinDealEntity>().at(0).free_change;
    setCoins(&server::Player::freeCoins, freeCoins() + changeByDraw);
    openShop();
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.scene("GachaScene");
    EXPECT_EQ(countDrawn(), 1u);
    EXPECT_TRUE(allRows<PlayerCoinDealEntity>().empty());
}

TEST_F(LateDealsTest, APaymentThatReachesTheServerTwiceIsMadeOnce) {
    // A load balancer repeats the request, or the player pays again because a slow server has not answered.
    const int coinsBefore = freeCoins();
    server.writeControlFile("/api/sp = twice 1");
    buyGoldenDie();
    shiftDeviceTime(untilLateBooking);
    countCoins();
    EXPECT_EQ(freeCoins(), coinsBefore - 10);
    EXPECT_EQ(goldenDice(), 1);

    server.writeControlFile("/api/sp = late 1");
    buyGoldenDie();
    buyGoldenDie();
    shiftDeviceTime(untilLateBooking);
    countCoins();
    EXPECT_EQ(freeCoins(), coinsBefore - 20);
    EXPECT_EQ(goldenDice(), 2);
}

// One of several servers may not know the last payments yet, and tell an old number of coins. By this number, a pending
// deal would seem to be refused or carried out.
TEST_F(LateDealsTest, AnOutdatedCountNeitherGrantsNorTakesGoods) {
    enum OutdatedCount { BetweenPayments, AfterPayments, AfterRestart };
    auto buyDie = [this](const std::string& fault) {
        server.writeControlFile(fault);
        buyGoldenDie();
    };
    auto fetchOutdatedCount = [&](int outdatedCount) {
        const int currentCount = freeCoins();
        setCoins(&server::Player::freeCoins, outdatedCount);
        countCoins();
        setCoins(&server::Player::freeCoins, currentCount);
    };
    int expectedCoins = freeCoins(), expectedDice = 0;
    for (const std::string fault : {"refuse", "silent", "500"})
        for (OutdatedCount outdated : {BetweenPayments, AfterPayments, AfterRestart}) {
            buyDie("");
            if (outdated == BetweenPayments) fetchOutdatedCount(expectedCoins);
            buyDie("/api/sp = " + fault + " 1\n/api/gtu = 500 1");
            if (outdated == AfterRestart) start();
            if (outdated != BetweenPayments) fetchOutdatedCount(expectedCoins);
            // "silent": the server takes the coins, but does not answer.
            const int paymentsMade = fault == "silent" ? 2 : 1;
            expectedCoins -= 10 * paymentsMade;
            expectedDice += paymentsMade;
            countCoins();
            EXPECT_EQ(coins()->getGCoinCount(), expectedCoins) << fault << outdated;
            EXPECT_EQ(goldenDice(), expectedDice) << fault << outdated;
        }
}

// The server does not answer a payment, and carries it out only later. Meanwhile, the player buys a pack of coins. The
// game has to see from the number of coins that both have happened, even if the answer about the pack was lost, too.
TEST_F(LateDealsTest, GoodsComeEvenIfAPackWasBoughtBeforeTheServerTookTheCoins) {
    int expectedCoins = 100, expectedDice = 0;
    setPaidCoins(expectedCoins);
    for (auto [isPaidBeforePack, receiptFault] : {std::pair{true, ""}, {false, ""}, {false, "\n/api/vd = silent 1"}}) {
        server.writeControlFile(std::string("/api/sp = late 1") + receiptFault);
        coins()->useAddupCoins(20, 0, {Goods::of("GD").purchaseNumber}, {});
        player.wait(1);
        if (isPaidBeforePack) shiftDeviceTime(untilLateBooking);
        buyPack();
        if (!isPaidBeforePack) shiftDeviceTime(untilLateBooking);
        countCoins();
        ++expectedDice;
        expectedCoins += packCoins - 20;
        EXPECT_EQ(goldenDice(), expectedDice);
        EXPECT_EQ(coins()->getPCoinCount(), expectedCoins);
    }
}

// If the store refunds coins that are already spent, the player owes them, and the next pack pays the debt.
TEST_F(LateDealsTest, ALatePaymentIsFoundEvenIfAPackHasPaidOffADebt) {
    constexpr int debt = 20;
    setCoins(&server::Player::paidCoins, -debt);
    server.writeControlFile("/api/sp = late 1\n/api/vd = silent 1");
    buyGoldenDie();
    buyPack();
    shiftDeviceTime(untilLateBooking);
    for (int count = 0; count < 2; ++count) {
        countCoins();
        EXPECT_EQ(goldenDice(), 1);
        EXPECT_EQ(coins()->getPCoinCount(), packCoins - debt);
        coins()->finishPendingDeals({});  // sends the receipt again
        player.wait(1);
    }
}

// The popup offers to pay with free coins. Before the player confirms, the server carries out an earlier payment, which
// takes them.
TEST_F(LateDealsTest, APaymentIsOfferedAgainInPaidCoinsIfTheFreeOnesAreGone) {
    setPaidCoins(100);
    openShop(Tab::Items);
    player.wait(1);
    server.writeControlFile("/api/sp = late 1");
    coins()->useAddupCoins(0, 500, {Goods::of("GD").purchaseNumber}, {});
    player.wait(1);
    clearSystemRequests();
    player.tap("//CSShopItem", "6").wait(0.7).tap("//Goal_popup_BG/btn_buy").wait(0.7).tap("//btn_next").wait(0.7);
    shiftDeviceTime(untilLateBooking);
    player.tap("//btn_R//btn").wait(2).see("//Goal_popup_BG/Text_01", "プラチナタンディコイン");
    EXPECT_TRUE(systemRequests().empty());
    player.tap("//CSPopupCoinUse//btn_next").wait(0.7).tap("//btn_R//btn").wait(2);
    EXPECT_EQ(coins()->getPCoinCount(), 94);
}

TEST_F(LateDealsTest, ALateDrawIsShownWithoutATap) {
    openPaymentForDraw();
    server.writeControlFile("/api/sp = late 1");
    player.tap("//btn_R//btn").wait(30);
    shiftDeviceTime(untilLateBooking);
    player.wait(32).scene("GachaScene");
}

TEST_F(LateDealsTest, ALateDrawIsShownAtTheReturnToTheApp) {
    openPaymentForDraw();
    server.writeControlFile("/api/sp = late 1");
    player.tap("//btn_R//btn").wait(30);
    shiftDeviceTime(untilLateBooking);
    coins()->finishPendingDeals(/*done=*/{});  // the store calls this at each return
    player.wait(5).scene("GachaScene");
}

TEST_F(LateDealsTest, NoErrorIsShownWhenTheGamesOwnCountsFail) {
    openPaymentForDraw();
    payAndLoseAnswers();
    leaveScreen();
    server.writeControlFile("/api/gtu = 500");
    int errors = 0;
    runningScene()->listen(GameEvent::serverOnFailedRequest, [&errors] { ++errors; });
    player.wait(70);  // a pending deal makes the game count the coins each minute
    EXPECT_EQ(errors, 0);
    server.writeControlFile("");
    countCoins();
    EXPECT_EQ(countDrawn(), 1u);
}

TEST_F(LateDealsTest, ADealStaysPendingUntilTheServerRefusesItOrADayHasPassed) {
    constexpr double day = 86'400;
    auto countPendingDeals = [this] {
        countCoins();
        return allRows<PlayerCoinDealEntity>().size();
    };
    for (auto [fault, pendingDeals] : {std::pair{"refuse", 0u}, {"500", 1u}}) {
        server.writeControlFile(std::string("/api/sp = ") + fault);
        buyGoldenDie();
        EXPECT_EQ(countPendingDeals(), pendingDeals) << fault;
    }
    shiftDeviceTime(day);
    EXPECT_EQ(countPendingDeals(), 0u);
}

TEST_F(LateDealsTest, GoodsWhosePaymentIsConfirmedLaterAreNotOfferedAgain) {
    game()->_playerEntity->ticket = 0;
    openPaymentForRoom();
    payAndLoseAnswers();
    openRooms();  // counts the coins, which shows that the room was paid for
    EXPECT_TRUE(game()->_playerRoomList.has(2));
    player.tap(320, 300).scene("RoomScene");

    openPaymentForBench();
    payAndLoseAnswers();
    const int coinsAfterPurchase = freeCoins();
    countCoins();
    player.see("//btn_tab_premium");  // the button "place in a room", which has replaced "buy"
    EXPECT_TRUE(hasBench());
    EXPECT_EQ(freeCoins(), coinsAfterPurchase);
}

TEST_F(LateDealsTest, FurnitureWhoseSaleIsConfirmedLaterDisappearsFromTheList) {
    furnishings()->purchase({1, 1});
    enter(SceneStackInfo(SceneType::FurnitureList));
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1.5)
        .see("//node_interior_Text/Text_01", "2")
        .tap("//CSMakeOverItem")
        .wait(1)
        .tap("//btn_sell")
        .wait(0.7);
    server.writeControlFile("/api/scv = silent 1\n/api/gtu = refuse 1");
    player.tap("//btn_R//btn").wait(2);
    server.writeControlFile("");
    EXPECT_EQ(furnishings()->getFurnitureDTO(1)->ownedCount, 2);
    countCoins();
    EXPECT_FALSE(need(runningScene(), "//btn_sell")->isVisible());
    player.tap("//btn_close").wait(1).see("//node_interior_Text/Text_01", "1");
}

TEST_F(LateDealsTest, ASecondPaymentForTheSameRoomIsPaidBack) {
    constexpr int price = 50;
    const auto room = shop()->purchaseRoom(RoomDTO(*rowById<RoomEntity>(2))).value();
    for (const char* fault : {"/api/sp = 500 1", ""}) {
        server.writeControlFile(fault);
        coins()->useAddupCoins(0, price, room, {});
        player.wait(1);
    }
    EXPECT_TRUE(game()->_playerRoomList.has(2));
    setCoins(&server::Player::freeCoins, freeCoins() - price);  // the first payment, which seemed to have failed
    countCoins();
    EXPECT_EQ(freeCoins(), 500 - 2 * price);
    const auto gifts = game()->getGiftBoxSvc()->getGiftDTOList();
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_TRUE(gifts[0].isGCoin());
    EXPECT_EQ(gifts[0].amount, price);
}

TEST_F(LateDealsTest, OneCopyIsLeftEvenIfTheServerPaysForTwoSales) {
    furnishings()->purchase({1, 1});
    const auto bench = ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, 1);
    for (const char* fault : {"/api/scv = 500 1", ""}) {
        server.writeControlFile(fault);
        shop()->sell(bench, {});
        player.wait(1);
    }
    EXPECT_TRUE(hasBench());
    // The server carries out the first sale, which seemed to have failed.
    setCoins(&server::Player::freeCoins, freeCoins() + bench.furniture.earnings);
    countCoins();
    EXPECT_TRUE(hasBench());
    EXPECT_EQ(freeCoins(), 500 + 2 * bench.furniture.earnings);
}

// The player sells one of two copies of a wallpaper, but puts both on walls before the server confirms it.
TEST_F(LateDealsTest, AWallpaperThatWasSoldLateIsTakenOffOneWall) {
    constexpr int stars = 2;
    game()->addPlayerRoomInfoList(2);
    for (int copy = 0; copy < 2; ++copy) shop()->earn(MakeOverItemType::Bg, stars);
    const auto wallpaper = ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Bg, stars);
    rooms()->changeBg(1, stars);
    server.writeControlFile("/api/scv = late 1");
    shop()->sell(wallpaper, {});
    player.wait(1);
    rooms()->changeBg(2, stars);
    EXPECT_EQ(rooms()->getInUseCount(wallpaper), 2);
    shiftDeviceTime(untilLateBooking);
    countCoins();
    EXPECT_EQ(rooms()->getTotalCount(wallpaper), 1);
    EXPECT_EQ(rooms()->getInUseCount(wallpaper), 1);
}

// After a lost answer, buying the same item is a second try, and no second purchase.
TEST_F(LateDealsTest, AnotherItemAtTheSamePriceIsBoughtAsWell) {
    constexpr int bench = 1, plant = 2;
    countCoins();
    server.writeControlFile("/api/sp = silent 1\n/api/gtu = refuse 1");
    for (int furniture : {bench, plant}) {
        const auto item = ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, furniture);
        coins()->useAddupCoins(0, 3, shop()->purchaseByCoin(item).value(), {});
        player.wait(1);
    }
    EXPECT_TRUE(hasBench());
    EXPECT_TRUE(furnishings()->hasFurniture(plant));
    EXPECT_EQ(freeCoins(), 500 - 2 * 3);
}

TEST_F(LateDealsTest, TheGiftsOfAPackAreShownUntilThePlayerHasClosedThem) {
    startBuyingBonusPack();
    leaveScreen();
    shiftDeviceTime(untilAnnouncementEnds);
    const std::string receipt = R"({"orderId":"1"})";
    NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB("1", receipt, server::sha256(receipt));
    player.wait(1).see("//aleart_popup//btn_ok");
    leaveScreen();  // without closing the popup: the next screen shows it again
    player.wait(1).tap("//aleart_popup//btn_ok").wait(1);
    leaveScreen();
    player.wait(1);
    EXPECT_EQ(find(runningScene(), "//aleart_popup"), nullptr);
}

// The phone may kill the game while the store's window is open. Some players pay days later.
TEST_F(LateDealsTest, TheGiftsOfAPackComeEvenIfTheGameIsKilledBeforeThePayment) {
    startBuyingBonusPack();
    start();
    shiftDeviceTime(untilAnnouncementEnds);
    const std::string receipt = R"({"orderId":"1"})";
    ServerService::saveReceipt(PurchaseService::getPurchaseItemId(bonusPack), "1", receipt, server::sha256(receipt));
    api()->retryValidatingReceipt({});
    player.wait(1);
    EXPECT_EQ(game()->getGiftBoxSvc()->getGiftDTOList().size(), 2u);
}

// The store has sold a pack, but the server has not accepted its receipt. When the player asks for the pack again, the
// receipt is sent again instead.
TEST_F(LateDealsTest, APackThatIsAlreadyPaidForIsNotSoldAgain) {
    int salesInStore = 0;
    setJavaStandIn("requestPurchasing", [&](auto&) {
        ++salesInStore;
        return JavaValue();
    });
    openShop();
    server.writeControlFile("/api/vd = refuse 1");
    buyPack();
    const auto requestPackAgain = [&] {
        coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(pack)), {});
        player.wait(1);
    };
    requestPackAgain();
    EXPECT_EQ(salesInStore, 1);
    player.see("//coin_node/Text_01", std::to_string(packCoins));
    requestPackAgain();
    EXPECT_EQ(salesInStore, 2) << "a second pack can be bought after the first has arrived";
    setJavaStandIn("requestPurchasing", nullptr);
}

TEST_F(LateDealsTest, AllGiftsCanBeReceivedWhileOneIsStillUnconfirmed) {
    addCoinGifts();
    auto* box = game()->getGiftBoxSvc();
    server.writeControlFile("/api/fc = silent 1\n/api/gtu = refuse 1");
    box->receiveItem(box->getGiftDTOList().front(), 0);
    player.wait(1);
    clearSystemRequests();
    box->receiveAllItem(box->getGiftDTOList(), 0);
    player.wait(1);
    EXPECT_TRUE(box->isAllReceived());
    EXPECT_EQ(freeCoins(), 530);
    EXPECT_TRUE(systemRequests().empty()) << "no error appears";
}

TEST_F(LateDealsTest, RequestsThatAreMadeDuringADealAreAllAnswered) {
    int answers = 0;
    addCoinGifts();
    EventListener received(GameEvent::updateGiftboxUi, [&] { ++answers; });
    for (const GiftDTO& gift : game()->getGiftBoxSvc()->getGiftDTOList()) game()->getGiftBoxSvc()->receiveItem(gift, 0);
    coins()->getCoinAmountFromServer(StageId::Shop, [&](Outcome) { ++answers; });
    player.wait(1);
    EXPECT_EQ(answers, 3);
}

TEST_F(LateDealsTest, AFailedCountIsRepeatedOnReturnToTheAppOrAMinuteLater) {
    auto canBuy = [] { return need<Button>(runningScene(), "//btn_buy")->isEnabled(); };
    for (bool leavesTheApp : {true, false}) {
        coins()->clearCoinCountCache();  // as each change of screens does
        server.writeControlFile("/api/gtu = refuse 1");
        openShop();
        player.wait(1);
        EXPECT_FALSE(canBuy());
        if (leavesTheApp)
            player.sendToBackground(3).wait(1);
        else
            player.wait(61);
        EXPECT_TRUE(canBuy());
    }
}

TEST_F(LateDealsTest, AnItemWhoseSaleHasEndedCannotBeBoughtFromAnOpenPopup) {
    openShop(Tab::Items);
    player.tap("//CSShopItem", "6").wait(0.7).tap("//Goal_popup_BG/btn_buy").wait(0.7).tap("//btn_next").wait(0.7);
    changeRows<ShopItemDetailEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    player.tap("//btn_R//btn").see("//Goal_popup_BG/Text_01", "販売は終了しました。");
    EXPECT_EQ(freeCoins(), 500);
    player.wait(0.7).tap("//btn_ok").wait(1).tap("//btn_close").wait(1);
    player.tap("//CSShopItem", "6").see("//Goal_popup_BG/Text_01", "販売は終了しました。");
}

// The store refunds a pack of as many coins as the purchase costs.
TEST_F(LateDealsTest, ARefundIsNotTakenForThePaymentOfAPurchaseWithoutAnswer) {
    changeRows<AnnounceEntity>("unlock_dow = '', unlock_s_date = '', unlock_e_date = '2099/1/1'", "id = 5");
    int refunds = 0;
    auto buyAndRefund = [&](const std::string& fault) {
        setPaidCoins(30);
        countCoins();
        server.writeControlFile("/api/sp = " + fault + " 1\n/api/gtu = refuse 1");
        coins()->useAddupCoins(10, 0, {Goods::of("GD").purchaseNumber}, {});
        player.wait(1);
        auto account = server::Players(server.state, "").all().at(0);
        account.paidCoins -= 10;
        account.purchases.push_back("refund-" + std::to_string(++refunds) + " -10 2020-09-13 12:26:40 " +
                                    PurchaseService::getPurchaseItemId(bonusPack));
        server::Players(server.state, "").save(account);
        shiftDeviceTime(600);
        countCoins();
    };
    buyAndRefund("silent");
    EXPECT_EQ(goldenDice(), 1) << "the server has taken the coins, but its answer was lost";
    buyAndRefund("404");
    EXPECT_EQ(goldenDice(), 1) << "the server has not taken the coins";
    EXPECT_TRUE(game()->_playerGiftBoxList.empty()) << "a refund brings no presents, as a pack would";
}
