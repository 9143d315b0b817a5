#include "Service/Shop/ShopService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Rows.h"
#include "SampleGame.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/ItemService.h"
#include "Utils/TimeUtil.h"

using PWUtils::TimeUtil::getNow;
using Type = MakeOverItemType;

namespace {

class ShopServiceTest : public SampleGame {
protected:
    ShopServiceTest() { player().tutorial_phase = TutorialPhase::Finished; }
    static int price(const MakeOverItemDTO& item) { return item.getCommonMakeOverItemEntity().ticket; }
    static int id(const MakeOverItemDTO& item) { return item.getCommonMakeOverItemEntity().id; }
    static MakeOverItemDTO firstOffer(std::vector<MakeOverItemDTO> offers, Type type) {
        auto found = std::ranges::find_if(
            offers, [=](auto& item) { return item.type == type && item.isUnlocked && price(item) > 1; });
        EXPECT_NE(found, offers.end());
        return *found;
    }
};

}  // namespace

TEST_F(ShopServiceTest, AnItemThatWasBoughtWithTicketsIsNoLongerOffered) {
    for (Type type : {Type::Furniture, Type::Bg, Type::Poster}) {
        auto offers = [&] {
            return type == Type::Furniture ? shop()->getFurnitureListForPurchase(getNow())
                                           : shop()->getBgAndPosterListForPurchase(getNow());
        };
        auto isOffered = [&](const MakeOverItemDTO& item) {
            return std::ranges::any_of(offers(), [&](auto& other) { return other.isTarget(item); });
        };
        MakeOverItemDTO item = firstOffer(offers(), type);

        player().ticket = price(item) - 1;
        EXPECT_FALSE(shop()->purchaseByTicket(item));
        EXPECT_EQ(player().ticket, price(item) - 1);
        EXPECT_TRUE(isOffered(item));

        player().ticket = price(item) + 6;
        MakeOverItemDTO locked = item;
        locked.isUnlocked = false;
        EXPECT_FALSE(shop()->purchaseByTicket(locked));
        EXPECT_TRUE(shop()->purchaseByTicket(item));
        start();
        EXPECT_EQ(player().ticket, 6);
        EXPECT_FALSE(isOffered(item));
    }
}

TEST_F(ShopServiceTest, AnItemWithoutAPriceInCoinsCannotBeBoughtWithCoins) {
    MakeOverItemDTO poster = firstOffer(shop()->getBgAndPosterListForPurchase(getNow()), Type::Poster);
    poster.poster.coin = 0;
    EXPECT_FALSE(shop()->purchaseByCoin(poster));
    poster.poster.coin = 5;
    auto purchase = shop()->purchaseByCoin(poster);
    ASSERT_TRUE(purchase);
    EXPECT_EQ(purchase->itemCode, 300000 + id(poster));
    EXPECT_FALSE(game()->_playerPosterMap.has(id(poster)));
    purchase->grant();
    shop()->earn(Type::Poster, id(poster));
    start();
    ASSERT_TRUE(game()->_playerPosterMap.has(id(poster)));
    EXPECT_EQ(game()->_playerPosterMap.find(id(poster))->count, 2);
}

TEST_F(ShopServiceTest, AnItemWithoutAPriceInTicketsIsFreeUnlessItCostsCoins) {
    MakeOverItemDTO item = firstOffer(shop()->getFurnitureListForPurchase(getNow()), Type::Furniture);
    player().ticket = 100;
    item.furniture.ticket = 0;
    item.furniture.coin = 30;
    EXPECT_FALSE(shop()->purchaseByTicket(item));
    EXPECT_TRUE(shop()->purchaseByCoin(item));
    item.furniture.coin = 0;
    EXPECT_TRUE(shop()->purchaseByTicket(item));
    EXPECT_EQ(player().ticket, 100);
}

TEST_F(ShopServiceTest, EachOfferOfTheItemShopRaisesTheCountThatItShows) {
    auto offers = shop()->getShopItemDetailList();
    ASSERT_FALSE(offers.empty());
    for (const ShopItemDTO& offer : offers) {
        auto before = shop()->getShopItemDetailInfo(offer.detail.id)->ownedCount;
        shop()->purchaseShopItem(offer)->grant();
        EXPECT_EQ(shop()->getShopItemDetailInfo(offer.detail.id)->ownedCount, before + offer.detail.amount)
            << offer.name;
    }
    EXPECT_FALSE(shop()->getShopItemDetailInfo(12345));

    player().ticket = 0;
    shop()->purchaseCasinoTickets().grant();
    EXPECT_EQ(player().ticket, casino()->getCasinoParam().coin_ticket);
}

TEST_F(ShopServiceTest, ARoomComesWithAWallpaperAndOnlyItsOwnerCanExtendIt) {
    RoomDTO room(*rowById<RoomEntity>(2));
    room.extend_ticket = 4;
    player().ticket = 10;
    EXPECT_FALSE(shop()->purchaseRoomExtendByTicket(room));
    EXPECT_EQ(player().ticket, 10);

    auto purchase = shop()->purchaseRoom(room);
    EXPECT_FALSE(game()->_playerRoomList.has(2));
    purchase.value().grant();
    EXPECT_FALSE(shop()->purchaseRoom(room));
    room.extend_ticket = 0;
    EXPECT_FALSE(shop()->purchaseRoomExtendByTicket(room)) << "without a price in tickets, only coins can pay";
    room.extend_ticket = 4;
    EXPECT_TRUE(shop()->purchaseRoomExtendByTicket(room));
    start();
    EXPECT_EQ(player().ticket, 6);
    ASSERT_TRUE(game()->_playerRoomList.has(2));
    EXPECT_TRUE(game()->_playerRoomList.find(2)->hasRoomExtended);
    EXPECT_EQ(game()->_playerBgMap.find(1)->count, 2);

    constexpr int unknownItem = 800'011;
    shop()->grant(unknownItem, 1);
    EXPECT_EQ(game()->_playerRoomList.rows().size(), 2u) << "an unknown item counted as a room";
    EXPECT_EQ(takeErrors().size(), 1u);
}

TEST_F(ShopServiceTest, EachGachaGivesTheNumberOfItemsThatItsButtonsShow) {
    using Kind = GachaDraw::Kind;
    auto* gachas = game()->getGachaSvc();
    auto offered = gachas->getActiveGachaList();
    gachas->updatePlayerGachaHistoryToComfirmed(offered);
    ASSERT_FALSE(offered.empty());
    for (const GachaBaseEntity& gacha : offered) {
        auto draw = [&](Kind kind) {
            auto purchase = gachas->drawGacha(gacha.id, kind);
            if (purchase) purchase->grant();
            return purchase ? static_cast<int>(gachas->lastDraw.items.size()) : 0;
        };
        EXPECT_EQ(draw(Kind::Daily), 1) << gacha.name;
        EXPECT_EQ(draw(Kind::Ten), gacha.coin_10 ? 10 : 0) << gacha.name;
        while (auto step = gachas->getCurrentStep(gacha.id)) {
            EXPECT_EQ(draw(Kind::Step), step->gacha_count_at_once) << gacha.name;
            if (HasFailure()) break;
        }
    }
}

TEST_F(ShopServiceTest, ItemsAreCountedByTheirCode) {
    ItemService* items = game()->getItemSvc();
    EXPECT_FALSE(items->hasItem(GoodsCode::oden));
    items->increaseCount(GoodsCode::doubleDice, 3);
    items->decreaseCount(GoodsCode::oden, 1);
    items->increaseCount(GoodsCode::oden, 2);
    items->decreaseCount(GoodsCode::oden, 5);
    EXPECT_EQ(items->getCount(GoodsCode::doubleDice), 3);
    EXPECT_EQ(items->getCount(GoodsCode::oden), 0);
}
