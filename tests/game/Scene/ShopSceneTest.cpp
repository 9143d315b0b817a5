#include "Scene/Shop/ShopScene.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "Module/UI/TableViewWick.h"
#include "SampleGame.h"
#include "Scene/Room/RoomSelectScene.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/ItemService.h"
#include "engine/ui/ListView.h"
#include "tests/server/SampleServer.h"

using namespace engine;

namespace {

// The player has 500 free coins at the server.
class ShopSceneTest : public SampleGame {
protected:
    ShopSceneTest() {
        api()->initUserData();
        player.wait(0.5);
        game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
        game()->_playerEntity->is_first_room_change = false;
    }

    template <class... Parameters> void open(SceneType type, Parameters... parameters) {
        SceneStackInfo entry(type, TransitionPW::Type::White, parameters...);
        enter(entry);
        player.wait(1);
    }
    void payWithCoins() { player.wait(0.7).tap("//btn_next").wait(0.7).tap("//btn_R//btn").wait(1.5); }
    static int countFurniture(int id) { return furnishings()->getFurnitureDTO(id)->ownedCount; }

    SampleServer server;
    Driver player;
};

}  // namespace

TEST_F(ShopSceneTest, FurnitureBoughtWithTicketsAppearsInThePlayersList) {
    constexpr int bench = 1, price = 5;
    game()->_playerEntity->ticket = 100;
    open(SceneType::Shop, ShopScene::ListType::Interior);
    player.tap("//CSMakeOverItem", "5").see("//Goal_popup_BG/Text_01", "木のベンチ").wait(0.5).tap("//btn_buy").wait(1);
    EXPECT_EQ(countFurniture(bench), 1);
    EXPECT_EQ(game()->_playerEntity->ticket, 100 - price);
    player.see("//btn_tab_premium").tap("//btn_close").wait(2);
    EXPECT_FALSE(Driver::shows({"//CSMakeOverItem", "5"}));

    start();
    open(SceneType::FurnitureList);
    player.tap(130, 310).see("//Goal_popup_BG/Text_01", "木のベンチ");
}

// The list has only the rows on the screen, to save memory. So the first price tells how far it is scrolled.
TEST_F(ShopSceneTest, ScrollingAndBuyingKeepTheListInOrder) {
    game()->_playerEntity->ticket = 100;
    open(SceneType::Shop, ShopScene::ListType::Interior);
    auto* list = need<ListView>(runningScene(), "//position_node/ListView");
    auto firstPriceAt = [&](float percent) {
        list->jumpTo(percent);
        player.wait(0.1);
        return need<Text>(list, "//money_node/Text_01")->text();
    };
    const std::string bench = "5", poster = "6";
    EXPECT_EQ(firstPriceAt(0), bench);
    EXPECT_NE(firstPriceAt(100), bench);
    player.tap("//CSMakeOverItem", poster).wait(0.5).tap("//btn_buy").wait(1).tap("//btn_close").wait(2);
    EXPECT_EQ(game()->_playerEntity->ticket, 94);
    EXPECT_EQ(firstPriceAt(0), bench);
    player.tap("//CSMakeOverItem", bench).see("//Goal_popup_BG/Text_01", "木のベンチ");
}

TEST_F(ShopSceneTest, QuickTapsBuyNothing) {
    auto tapQuickly = [this](float x, float y) {
        for (int i = 0; i < 7; ++i) player.tap(x, y).wait(0.2);
        player.wait(1);
    };
    game()->_playerEntity->ticket = 100;
    open(SceneType::Shop, ShopScene::ListType::Interior);
    tapQuickly(320, 870);  // opens an item's popup, whose button for buying appears under the finger
    player.see("//node_btn_Description/btn_buy").tap("//btn_close");
    EXPECT_EQ(game()->_playerEntity->ticket, 100);

    open(SceneType::Shop, ShopScene::ListType::Items);
    player.tap("//CSShopItem", "45").wait(0.7).tap("//Goal_popup_BG/btn_buy").wait(0.7);
    const Vec2 payButton = Driver::placeOf({"//CSPopupCoinUse//btn_next"}).value();
    const float xOfYes = payButton.x + 90;  // はい ("yes") of the next popup appears there
    tapQuickly(xOfYes, viewSize().height - payButton.y);
    player.see("//coin_node/Text_02", "500").see("//CSPopupSelect");
}

TEST_F(ShopSceneTest, FurnitureWhoseSaleHasEndedCannotBeBoughtFromAnOpenPopup) {
    changeRows<FurnitureEntity>("unlock_e_date = '2099/1/1'", "id = 1");
    start();
    game()->_playerEntity->ticket = 12;
    constexpr double untilItsEnd = 80 * 365.0 * 86400;
    open(SceneType::Shop, ShopScene::ListType::Interior);
    player.tap("//CSMakeOverItem", "5").wait(0.7).shiftClock(untilItsEnd).tap("//btn_buy").wait(0.7);
    player.see("//Goal_popup_BG/Text_01", "販売は終了しました。").tap("//btn_ok");
    EXPECT_EQ(game()->_playerEntity->ticket, 12);
}

TEST_F(ShopSceneTest, CoinsPayForFurnitureWithoutTicketsAndForTickets) {
    constexpr int bench = 1;
    game()->_playerEntity->ticket = 0;
    open(SceneType::Shop, ShopScene::ListType::Interior);
    player.tap(110, 380).wait(0.7).tap("//btn_buy");
    payWithCoins();
    EXPECT_EQ(countFurniture(bench), 1);
    player.see("//coin_node/Text_02", "497").tap("//btn_close").wait(1);

    player.tap("//btn_tab_item").wait(0.7).tap("//CSShopItem", "45").see("//Goal_popup_BG/Text_01", "タンディチケ");
    player.wait(0.7).tap("//Goal_popup_BG/btn_buy");
    payWithCoins();
    EXPECT_EQ(game()->_playerEntity->ticket, 100);
    player.see("//Goal_popup_BG/Text_03", "100").see("//coin_node/Text_03", "100");
}

TEST_F(ShopSceneTest, RoomsCanBeRentedExtendedLockedAndRenamed) {
    game()->_playerEntity->ticket = 60;
    open(SceneType::RoomSelect, RoomSelectScene::Type::Entering);
    auto room = [](int id) { return *game()->getRoomSvc()->getRoomSelectInfo(id); };
    EXPECT_FALSE(room(2).isPurchased);
    player.tap(320, 300).see("//Goal_popup_BG/Text_01", "丘の上の部屋").wait(0.5).tap("//btn_next");
    payWithCoins();
    player.wait(1);
    EXPECT_TRUE(room(2).isPurchased);

    player.tap(70, 535)
        .see("//Goal_popup_BG/Text_01", "はじまりの部屋を広げる")
        .wait(0.7)
        .tap("//Goal_popup_BG//btn_buy");
    player.wait(1);
    EXPECT_TRUE(room(1).hasRoomExtended);
    EXPECT_EQ(game()->_playerEntity->ticket, 0);

    player.tap(385, 535).wait(0.7).tap("//btn_yes").wait(1);
    EXPECT_TRUE(room(2).isLocked);

    player.tap(180, 198).wait(0.7).tap("//Goal_popup_BG/btn_close").wait(0.7);
    player.tap(90, 198).wait(0.7).tap("//Goal_popup_BG/Text_01").type("ぽかぽかぽかの家\n");
    player.wait(0.2).tap("//btn_R//btn").wait(1);
    EXPECT_EQ(room(1).roomName, "ぽかぽかぽか");
}

TEST_F(ShopSceneTest, TheLastCopyOfFurnitureCannotBeSold) {
    constexpr int bench = 1;
    for (int i = 0; i < 2; ++i) furnishings()->purchase(bench);
    open(SceneType::FurnitureList);
    player.see("//Text_03", "1/1").tap(130, 310).see("//Goal_popup_BG/node_btn_Description/Text_01", "2").wait(0.5);
    player.tap("//btn_sell").wait(0.7).tap("//btn_R//btn").wait(1.5);
    EXPECT_EQ(countFurniture(bench), 1);
    player.see("//btn_tab_premium");  // the button to place the last bench in a room
    EXPECT_FALSE(need(runningScene(), "//btn_sell")->isVisible());
}

TEST_F(ShopSceneTest, BoughtFurnitureCanBePlacedInARoomAtOnce) {
    game()->_playerEntity->ticket = 12;
    open(SceneType::Shop, ShopScene::ListType::Interior);
    player.tap("//CSMakeOverItem", "5")
        .wait(0.7)
        .tap("//btn_buy")
        .wait(1)
        .tap("//btn_tab_premium")
        .scene("RoomSelectScene")
        .wait(1);
    player.tap(110, 330).scene("RoomScene").wait(1).see("//btn_PutAway");
}

// The rows are built while the player scrolls.
TEST_F(ShopSceneTest, AFastScrollThroughHundredsOfItemsShowsNoGaps) {
    constexpr int first = 1000, copies = 300, bought = first + 250;
    std::string sql = "CREATE TEMP TABLE copy AS SELECT * FROM furniture WHERE id = 1; UPDATE copy SET id = 1000;";
    for (int i = 0; i < copies; ++i) sql += "INSERT INTO furniture SELECT * FROM copy; UPDATE copy SET id = id + 1;";
    ASSERT_EQ(OtherProgram().run(sql), 0);
    start();
    open(SceneType::Shop, ShopScene::ListType::Interior);
    player.tap("//btn_tab_item").wait(1).tap("//btn_tab_interior").wait(1);
    // The server confirms an earlier purchase, whose row the list has not built yet.
    furnishings()->purchase(bought);
    dispatchEvent(GameEvent::updateCoinCount);

    auto* grid = findByType<TableViewWick>();
    std::set<int> shownFurniture;
    auto checkVisibleCells = [&] {
        for (int i = 0; const Widget* cell = grid->getItem(i); ++i) {
            const float y = cell->toWorld({}).y;
            const bool isOnScreen = y + cell->size().height >= 0 && y <= viewSize().height;
            if (!isOnScreen) continue;
            ASSERT_FALSE(cell->children().empty()) << i;
            if (auto* item = dynamic_cast<CSMakeOverItem*>(cell->children()[0].get()))
                shownFurniture.insert(item->getDTO().furniture.id);
        }
    };
    for (int flick = 0; flick < 30; ++flick) {
        Driver(1 / 30.f).drag({320, 900}, {320, 300}, 0.1f);
        for (int frame = 0; frame < 15; ++frame) {
            step(1 / 30.f);
            ASSERT_NO_FATAL_FAILURE(checkVisibleCells());
        }
    }
    EXPECT_TRUE(shownFurniture.contains(first + copies - 1));
    EXPECT_FALSE(shownFurniture.contains(bought));
}
