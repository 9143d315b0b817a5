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

// Deals whose end comes when their screen has gone, or that nobody hears of at all.
class LateDealsTest : public ShopGame {
protected:
    static void leave() {
        replaceScene(make<SceneWick>());
        run(1);
    }
    // The server keeps the game waiting for this answer, until it is let go.
    void sayYesAndWaitFor(const char* path) {
        server.hold(path);
        setStepped(false);
        player.tap("//btn_R//btn");
        server.awaitHeld();
    }
    void letGo() {
        server.hold("");
        setStepped(true);
        player.wait(1);
    }
    // Leaves the screen before the server answers the payment.
    void sayYesAndLeave() {
        sayYesAndWaitFor("/api/sp");
        leave();
        letGo();
    }
    // The server takes the coins, but neither its answer nor the next counts arrive.
    void sayYesAndLoseTheAnswers() {
        server.control("/api/sp = silent 1\n/api/gtu = refuse 1");
        player.tap("//btn_R//btn").wait(2);
        server.control("");
    }
    void openRooms() {
        enter(SceneStackInfo(SceneType::RoomSelect, TransitionPW::Type::White, RoomSelectScene::Type::Entering));
        player.wait(1.5);
    }
    void chooseBench() {
        openShop(Tab::Interior);
        player.tap(110, 380).see("//Goal_popup_BG/Text_01", "木のベンチ").wait(0.7).tap("//btn_buy");
        player.wait(0.7).tap("//btn_next").wait(0.7);
    }
    void chooseRoom() {
        openRooms();
        player.tap(320, 300).wait(0.7).tap("//btn_next").wait(0.7).tap("//btn_next").wait(0.7);
    }
    void chooseDraw() {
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
    void setCoins(long server::Player::* kind, int count) {
        auto account = server::Players(server.state, "").all().at(0);
        account.*kind = count;
        server::Players(server.state, "").save(account);
    }
    void givePaidCoins(int count) { setCoins(&server::Player::paidCoins, count); }
    void buyPack() {
        coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(pack)), {});
        player.wait(1);
        const std::string id = std::to_string(++orders), receipt = R"({"orderId":")" + id + "\"}";
        NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB(id, receipt, server::sha256(receipt));
        player.wait(1);
    }
    static void askForGifts() {
        change<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");  // they come with a pack
        coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(bonusPack)), {});
    }
    int freeCoins() const { return server::Players(server.state, "").all().at(0).freeCoins; }
    static bool hasBench() { return furnishings()->getFurnitureDTO(1)->ownedCount == 1; }
    static std::size_t countDrawn() { return allRows<PlayerGachaItemHistoryEntity>().size(); }

    static constexpr int pack = 2, packCoins = 32;  // two of them on top
    static constexpr int bonusPack = 6;
    static constexpr double untilTheirEnd = 80 * 365.0 * 86'400;
    int orders = 0;
};

}  // namespace

TEST_F(LateDealsTest, AnAnswerTouchesNoScreenThatHasGone) {
    game()->_playerEntity->ticket = 0;
    chooseBench();
    sayYesAndLeave();
    EXPECT_TRUE(hasBench());
    chooseRoom();
    sayYesAndLeave();
    EXPECT_TRUE(game()->_playerRoomList.has(2));
    chooseDraw();
    sayYesAndLeave();
    EXPECT_EQ(countDrawn(), 1u);
    EXPECT_EQ(find(runningScene(), "//btn_switch"), nullptr) << "the machine came without being asked for";
}

TEST_F(LateDealsTest, MoneyThatComesOnTheBoardOrInARoomIsShown) {
    for (SceneType type : {SceneType::Sugoroku, SceneType::Room}) {
        game()->_playerEntity->yen = 0;
        enter(SceneStackInfo(type, TransitionPW::Type::White, 0));
        player.wait(2);
        coins()->useAddupCoins(0, 10, {Goods::of("M").saleNumber, 5000}, {});
        player.wait(1).see("//node_money//Text_01", "5,000");
    }
}

TEST_F(LateDealsTest, AYesCountsAlsoWhenTheAppIsLeftWithIt) {
    game()->_playerEntity->ticket = 0;
    chooseBench();
    sayYesAndWaitFor("/api/nst");
    player.background(3);
    letGo();
    EXPECT_TRUE(hasBench());
}

TEST_F(LateDealsTest, ADrawThatNobodySawIsPlayedAtTheNextVisitAlsoAfterARestart) {
    chooseDraw();
    sayYesAndLoseTheAnswers();
    EXPECT_EQ(countDrawn(), 0u);
    const int left = freeCoins();
    leave();
    coins()->getCoinAmountFromServer(StageId::CasinoRecovery, {});
    player.wait(1);
    EXPECT_EQ(countDrawn(), 1u);
    start();
    game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
    openShop();
    player.scene("GachaScene").wait(2).tap("//btn_switch").wait(1).tap("//btn_skip").wait(2);
    player.tap("//btn_close").wait(1);  // of its bonuses
    openShop();
    player.wait(1).scene("ShopScene");
    EXPECT_EQ(freeCoins(), left);
    EXPECT_LT(left, 500);
}

TEST_F(LateDealsTest, TwoDrawsThatComeTogetherAreBothPlayed) {
    openShop();
    gachas()->drawGacha(Furniture, GachaDraw::Kind::Ten)->grant();
    dispatchEvent(GameEvent::updateCoinCount);
    gachas()->drawGacha(Furniture, GachaDraw::Kind::Single)->grant();
    for (std::size_t items : {10, 1}) {
        player.scene("GachaScene");
        EXPECT_EQ(gachas()->lastDraw.items.size(), items);
        gachas()->setDrawSeen();
        openShop();
    }
    player.scene("ShopScene");
}

// The game gives a payment up after half a minute. This server books it later than the next one.
TEST_F(LateDealsTest, GoodsThatTheServerBooksLateComeAlsoAfterOtherDeals) {
    chooseDraw();
    server.control("/api/sp = 500 1");
    player.tap("//btn_R//btn").wait(1);
    EXPECT_EQ(freeCoins(), 500);
    coins()->useAddupCoins(0, 10, {Goods::of("GD").saleNumber}, {});
    player.wait(1);
    leave();
    EXPECT_EQ(freeCoins(), 490);
    EXPECT_EQ(countDrawn(), 0u);

    setCoins(&server::Player::freeCoins, freeCoins() + allRows<PlayerCoinDealEntity>().at(0).free_change);
    openShop();
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.scene("GachaScene");
    EXPECT_EQ(countDrawn(), 1u);
    EXPECT_TRUE(allRows<PlayerCoinDealEntity>().empty());
}

// A balancer sends it again, or the player does so before a slow server has found the first one.
TEST_F(LateDealsTest, APaymentThatReachesTheServerTwiceIsMadeOnce) {
    int free = freeCoins(), dice = 0;
    for (const char* fault : {"twice", "late"}) {
        server.control(std::string("/api/sp = ") + fault + " 1");
        for (int tries = 0; tries < (fault == std::string("late") ? 2 : 1); ++tries) {
            coins()->useAddupCoins(0, 10, {Goods::of("GD").saleNumber}, {});
            player.wait(1);
        }
        shiftDeviceTime(40);
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        player.wait(1);
        EXPECT_EQ(freeCoins(), free -= 10) << fault;
        EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, ++dice) << fault;
    }
}

// Two payments, of which the second is not answered, and a count that knows of neither: before the second, right after
// it, or at the next start.
TEST_F(LateDealsTest, ACountFromAServerThatIsBehindNeitherTakesGoodsNorGivesThem) {
    enum When { Between, After, AfterRestart };
    auto count = [this] {
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        player.wait(1);
        return coins()->getGCoinCount();
    };
    auto buyDie = [this](const std::string& fault) {
        server.control(fault);
        coins()->useAddupCoins(0, 10, {Goods::of("GD").saleNumber}, {});
        player.wait(1);
    };
    auto countFromBehind = [&](int old) {
        const int now = freeCoins();
        setCoins(&server::Player::freeCoins, old);
        count();
        setCoins(&server::Player::freeCoins, now);
    };
    int free = freeCoins(), dice = 0;
    for (const std::string fault : {"refuse", "silent", "500"})
        for (When when : {Between, After, AfterRestart}) {
            buyDie("");
            if (when == Between) countFromBehind(free);
            buyDie("/api/sp = " + fault + " 1\n/api/gtu = 500 1");
            if (when == AfterRestart) start();
            if (when != Between) countFromBehind(free);
            const int carriedOut = fault == "silent" ? 2 : 1;
            free -= 10 * carriedOut;
            dice += carriedOut;
            EXPECT_EQ(count(), free) << fault << when;
            EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, dice) << fault << when;
        }
}

// Each count tells of the pack, too, whether its receipt was answered or not.
TEST_F(LateDealsTest, GoodsThatTheServerBooksLateComeAlsoAfterAPack) {
    int paid = 100, dice = 0;
    givePaidCoins(paid);
    for (auto [isBookedBefore, receipt] : {std::pair{true, ""}, {false, ""}, {false, "\n/api/vd = silent 1"}}) {
        server.control(std::string("/api/sp = late 1") + receipt);
        coins()->useAddupCoins(20, 0, {Goods::of("GD").saleNumber}, {});
        player.wait(1);
        if (isBookedBefore) shiftDeviceTime(40);
        buyPack();
        if (!isBookedBefore) shiftDeviceTime(40);
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        player.wait(1);
        EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, ++dice);
        EXPECT_EQ(coins()->getPCoinCount(), paid += packCoins - 20);
    }
}

TEST_F(LateDealsTest, ThePackThatPaysADebtOffHidesNoLatePayment) {
    constexpr int debt = 20;
    setCoins(&server::Player::paidCoins, -debt);
    server.control("/api/sp = late 1\n/api/vd = silent 1");
    coins()->useAddupCoins(0, 10, {Goods::of("GD").saleNumber}, {});
    player.wait(1);
    buyPack();
    shiftDeviceTime(40);
    for (int count = 0; count < 2; ++count) {
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        player.wait(1);
        EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, 1);
        EXPECT_EQ(coins()->getPCoinCount(), packCoins - debt);
        coins()->finishOpenDeals({});  // sends the receipt again
        player.wait(1);
    }
}

TEST_F(LateDealsTest, WhoseFreeCoinsALatePaymentHasTakenIsAskedAnewAndToldOfNoFailure) {
    givePaidCoins(100);
    openShop(Tab::Items);
    player.wait(1);
    server.control("/api/sp = late 1");
    coins()->useAddupCoins(0, 500, {Goods::of("GD").saleNumber}, {});
    player.wait(1);
    clearSystemRequests();
    player.tap("//CSShopItem", "6").wait(0.7).tap("//Goal_popup_BG/btn_buy").wait(0.7).tap("//btn_next").wait(0.7);
    shiftDeviceTime(40);
    player.tap("//btn_R//btn").wait(2).see("//Goal_popup_BG/Text_01", "プラチナタンディコイン");
    EXPECT_TRUE(systemRequests().empty());
    player.tap("//CSPopupCoinUse//btn_next").wait(0.7).tap("//btn_R//btn").wait(2);
    EXPECT_EQ(coins()->getPCoinCount(), 94);
}

TEST_F(LateDealsTest, ALateDrawIsPlayedWithoutThePlayersDoing) {
    chooseDraw();
    server.control("/api/sp = late 1");
    player.tap("//btn_R//btn").wait(30);
    shiftDeviceTime(40);
    player.wait(32).scene("GachaScene");
}

TEST_F(LateDealsTest, NobodyIsToldOfACountThatTheGameMakesByItself) {
    chooseDraw();
    sayYesAndLoseTheAnswers();
    leave();
    server.control("/api/gtu = 500");
    int told = 0;
    runningScene()->listen(GameEvent::serverOnFailedRequest, [&told] { ++told; });
    player.wait(70);
    EXPECT_EQ(told, 0);
    server.control("");
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1);
    EXPECT_EQ(countDrawn(), 1u);
}

TEST_F(LateDealsTest, ADealIsOpenUntilTheServerRefusesItOrADayHasPassed) {
    constexpr double day = 86'400;
    auto countOpen = [this] {
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        player.wait(1);
        return allRows<PlayerCoinDealEntity>().size();
    };
    for (auto [fault, open] : {std::pair{"refuse", 0u}, {"500", 1u}}) {
        server.control(std::string("/api/sp = ") + fault);
        coins()->useAddupCoins(0, 10, {Goods::of("GD").saleNumber}, {});
        player.wait(1);
        EXPECT_EQ(countOpen(), open) << fault;
    }
    shiftDeviceTime(day);
    EXPECT_EQ(countOpen(), 0u);
}

TEST_F(LateDealsTest, NothingIsSoldAgainThatWasSettledMeanwhile) {
    game()->_playerEntity->ticket = 0;
    chooseRoom();
    sayYesAndLoseTheAnswers();
    openRooms();  // counts the coins, which settles the deal
    EXPECT_TRUE(game()->_playerRoomList.has(2));
    player.tap(320, 300).scene("RoomScene");  // its door leads in

    chooseBench();
    sayYesAndLoseTheAnswers();
    const int left = freeCoins();
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1).see("//btn_tab_premium");  // the open description leads to the room now
    EXPECT_TRUE(hasBench());
    EXPECT_EQ(freeCoins(), left);
}

TEST_F(LateDealsTest, ACopyWhoseSaleEndsLateGoesFromTheListAndItsWindow) {
    furnishings()->purchase({1, 1});
    enter(SceneStackInfo(SceneType::FurnitureList));
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1.5)
        .see("//node_interior_Text/Text_01", "2")
        .tap("//CSMakeOverItem")
        .wait(1)
        .tap("//btn_sell")
        .wait(0.7);
    server.control("/api/scv = silent 1\n/api/gtu = refuse 1");
    player.tap("//btn_R//btn").wait(2);
    server.control("");
    EXPECT_EQ(furnishings()->getFurnitureDTO(1)->ownedCount, 2);
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1);
    EXPECT_FALSE(need(runningScene(), "//btn_sell")->isVisible());
    player.tap("//btn_close").wait(1).see("//node_interior_Text/Text_01", "1");
}

TEST_F(LateDealsTest, ARoomThatWasPaidTwiceIsPaidBackOnce) {
    constexpr int price = 50;
    const auto room = shop()->purchaseRoom(RoomDTO(*rowById<RoomEntity>(2))).value();
    for (const char* fault : {"/api/sp = 500 1", ""}) {
        server.control(fault);
        coins()->useAddupCoins(0, price, room, {});
        player.wait(1);
    }
    EXPECT_TRUE(game()->_playerRoomList.has(2));
    setCoins(&server::Player::freeCoins, freeCoins() - price);  // another server books the first one late
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1);
    EXPECT_EQ(freeCoins(), 500 - 2 * price);
    const auto gifts = game()->getGiftBoxSvc()->getGiftDTOList();
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_TRUE(gifts[0].isGCoin());
    EXPECT_EQ(gifts[0].amount, price);
}

TEST_F(LateDealsTest, TheLastCopyStaysAlsoWhenTwoSalesAreBooked) {
    furnishings()->purchase({1, 1});
    const auto bench = ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, 1);
    for (const char* fault : {"/api/scv = 500 1", ""}) {
        server.control(fault);
        shop()->sell(bench, {});
        player.wait(1);
    }
    EXPECT_TRUE(hasBench());
    setCoins(&server::Player::freeCoins, freeCoins() + bench.furniture.earnings);  // as above
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1);
    EXPECT_TRUE(hasBench());
    EXPECT_EQ(freeCoins(), 500 + 2 * bench.furniture.earnings);
}

TEST_F(LateDealsTest, AWallpaperThatWasHungBeforeItsSaleEndsLeavesARoom) {
    constexpr int stars = 2;
    game()->addPlayerRoomInfoList(2);
    for (int copy = 0; copy < 2; ++copy) shop()->earn(MakeOverItemType::Bg, stars);
    const auto wallpaper = ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Bg, stars);
    rooms()->changeBg(1, stars);
    server.control("/api/scv = late 1");
    shop()->sell(wallpaper, {});
    player.wait(1);
    rooms()->changeBg(2, stars);
    EXPECT_EQ(rooms()->getInUseCount(wallpaper), 2);
    shiftDeviceTime(40);
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1);
    EXPECT_EQ(rooms()->getTotalCount(wallpaper), 1);
    EXPECT_EQ(rooms()->getInUseCount(wallpaper), 1);
}

// After a lost answer, the same purchase is only a retry.
TEST_F(LateDealsTest, AnotherThingAtTheSamePriceIsBoughtToo) {
    constexpr int bench = 1, plant = 2;
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(1);
    server.control("/api/sp = silent 1\n/api/gtu = refuse 1");
    for (int thing : {bench, plant}) {
        const auto wish = shop()->purchaseByCoin(ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Furniture, thing));
        coins()->useAddupCoins(0, 3, wish.value(), {});
        player.wait(1);
    }
    EXPECT_TRUE(hasBench());
    EXPECT_TRUE(furnishings()->hasFurniture(plant));
    EXPECT_EQ(freeCoins(), 500 - 2 * 3);
}

TEST_F(LateDealsTest, ThePacksGiftsAreShownOnTheScreenThatRunsWhenTheStorePays) {
    askForGifts();
    leave();
    shiftDeviceTime(untilTheirEnd);
    const std::string receipt = R"({"orderId":"1"})";
    NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB("1", receipt, server::sha256(receipt));
    player.wait(1).see("//aleart_popup//btn_ok");
    leave();  // nobody has read it yet
    player.wait(1).tap("//aleart_popup//btn_ok").wait(1);
    leave();
    player.wait(1);
    EXPECT_EQ(find(runningScene(), "//aleart_popup"), nullptr);
}

// The phone may end it while the store is in front, or she pays a few days later, and comes back still later.
TEST_F(LateDealsTest, ThePacksGiftsAlsoComeWhenTheGameEndedBeforeTheStoreSoldIt) {
    askForGifts();
    start();
    shiftDeviceTime(untilTheirEnd);
    const std::string receipt = R"({"orderId":"1"})";
    ServerService::saveReceipt(PurchaseService::getPurchaseItemId(bonusPack), "1", receipt, server::sha256(receipt));
    api()->retryValidatingReceipt({});
    player.wait(1);
    EXPECT_EQ(game()->getGiftBoxSvc()->getGiftDTOList().size(), 2u);
}

TEST_F(LateDealsTest, CoinsThatTheStoreHasSoldAreNotPaidForAgainAndAreSeen) {
    int sold = 0;
    setJavaStandIn("requestPurchasing", [&](auto&) {
        ++sold;
        return JavaValue();
    });
    openShop();
    server.control("/api/vd = refuse 1");
    buyPack();
    const auto tryAgain = [&] {
        coins()->earnPCoin(*PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(pack)), {});
        player.wait(1);
    };
    tryAgain();
    EXPECT_EQ(sold, 1);
    player.see("//coin_node/Text_01", std::to_string(packCoins));
    tryAgain();
    EXPECT_EQ(sold, 2) << "who wants more gets more";
    setJavaStandIn("requestPurchasing", nullptr);
}

TEST_F(LateDealsTest, AllGiftsCanBeTakenWhileOneOfThemIsUnsettled) {
    addCoinGifts();
    auto* box = game()->getGiftBoxSvc();
    server.control("/api/fc = silent 1\n/api/gtu = refuse 1");
    box->receiveItem(box->getGiftDTOList().front(), 0);
    player.wait(1);
    clearSystemRequests();
    box->receiveAllItem(box->getGiftDTOList(), 0);
    player.wait(1);
    EXPECT_TRUE(box->isAllReceived());
    EXPECT_EQ(freeCoins(), 530);
    EXPECT_TRUE(systemRequests().empty()) << "the player is told of a failure";
}

TEST_F(LateDealsTest, WhoeverAsksDuringADealIsAnswered) {
    int answers = 0;
    addCoinGifts();
    EventListener received(GameEvent::updateGiftboxUi, [&] { ++answers; });
    for (const GiftDTO& gift : game()->getGiftBoxSvc()->getGiftDTOList()) game()->getGiftBoxSvc()->receiveItem(gift, 0);
    coins()->getCoinAmountFromServer(StageId::Shop, [&](Outcome) { ++answers; });
    player.wait(1);
    EXPECT_EQ(answers, 3);
}

TEST_F(LateDealsTest, CoinsThatCouldNotBeCountedAreCountedOnReturnOrAMinuteLater) {
    auto canBuy = [] { return need<Button>(runningScene(), "//btn_buy")->isEnabled(); };
    for (bool leavesTheApp : {true, false}) {
        coins()->clearCoinCountCache();  // as each change of screens does
        server.control("/api/gtu = refuse 1");
        openShop();
        player.wait(1);
        EXPECT_FALSE(canBuy());
        leavesTheApp ? player.background(3).wait(1) : player.wait(61);
        EXPECT_TRUE(canBuy());
    }
}

TEST_F(LateDealsTest, WhatIsNoLongerForSaleIsNotSoldAndThePlayerIsTold) {
    openShop(Tab::Items);
    player.tap("//CSShopItem", "6").wait(0.7).tap("//Goal_popup_BG/btn_buy").wait(0.7).tap("//btn_next").wait(0.7);
    change<ShopItemDetailEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    player.tap("//btn_R//btn").see("//Goal_popup_BG/Text_01", "販売は終了しました。");
    EXPECT_EQ(freeCoins(), 500);
    player.wait(0.7).tap("//btn_ok").wait(1).tap("//btn_close").wait(1);
    player.tap("//CSShopItem", "6").see("//Goal_popup_BG/Text_01", "販売は終了しました。");
}
