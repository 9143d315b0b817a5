#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/PlayerVisitCharaEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Lives.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/TimeUtil.h"

namespace {

// The player pays once for each item for the rooms, and gets it once. Each copy is in one place at most, and visitors
// come only to furniture in a room. Spare copies can be sold, but not the last one.
class FurnitureLives : public Lives {
    using Prize = std::pair<MakeOverItemType, int>;  // type and id
    using Side = RoomService::PosterPosType;
    // Not for sale in the shop. The player begins with `copies` of each, and can sell them.
    static constexpr std::array prizes{Prize{MakeOverItemType::Furniture, 101}, Prize{MakeOverItemType::Bg, 6},
                                       Prize{MakeOverItemType::Poster, 10}};
    static constexpr int copies = 3, richInTickets = 1000;

    static MakeOverItemDTO itemOf(const Prize& prize) { return std::apply(ZutaUtils::DataUtil::getMOItem, prize); }
    static const std::string& nameOf(const MakeOverItemDTO& item) { return item.getCommonMakeOverItemEntity().name; }

    void begin() override {
        // Otherwise a new player's gifts would bring items and coins, too.
        for (PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) gift.is_received = true;
        game()->savePlayerGiftBoxData();
        shop()->grant(ItemCode::Room + 2, 1);
        for (int copy = 0; copy < copies; ++copy)
            for (const auto& [type, id] : prizes) shop()->earn(type, id);
        player().ticket = chance(0.5) ? richInTickets : 0;  // without tickets, coins are spent
        game()->savePlayerData();
        _ticketsAtStart = player().ticket;
        _coinsAtStart = coinsLeft();
    }

    void play() override {
        rooms()->enterRoom(1 + randomBelow(2));
        const int choice = randomBelow(20);
        if (choice < 3) return buy();
        if (choice < 6) return sell();
        if (choice > 6) return moveItem();
        log("puts all away");
        attempt([] { rooms()->removeAllMakeOverItems(player().current_room_id); });
    }

    void buy() {
        auto offers = shop()->getFurnitureListForPurchase(PWUtils::TimeUtil::getNow());
        for (const auto& offer : shop()->getBgAndPosterListForPurchase(PWUtils::TimeUtil::getNow()))
            offers.push_back(offer);
        const MakeOverItemDTO offer = randomOf(offers);
        log("buys " + nameOf(offer));
        bool isPaidInTickets = false;
        const bool isDone = attempt([&] { isPaidInTickets = shop()->purchaseByTicket(offer); });
        if (!isDone || isPaidInTickets) return;
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        awaitAnswers();
        const auto [paid, free, lacking] = coins()->getShares(shop()->getPrice(offer).coins);
        const auto purchase = shop()->purchaseByCoin(offer);
        if (!coins()->isCoinCountCached() || lacking > 0 || !purchase) return;
        attempt([=, paid = paid, free = free] { coins()->useAddupCoins(paid, free, *purchase, {}); });
    }

    void sell() {
        const MakeOverItemDTO prize = itemOf(randomOf(prizes));
        log("sells " + nameOf(prize));
        attempt([&] { shop()->sell(prize, {}); });
    }

    // Picks an item up, waits for up to two minutes, and places it or puts it away.
    void moveItem() {
        const MakeOverItemDTO item = randomOf(ownedItems());
        const int room = player().current_room_id;
        const Side side = Side(randomBelow(2)), newSide = Side(randomBelow(2));
        const auto hung = rooms()->getHungPoster(room, side);
        PlayerFurnitureEntity piece = rooms()->getRoomStartWithDeployModeTarget(item);
        const bool isPutAway = chance(0.2);
        log((isPutAway ? "puts away " : "places ") + nameOf(item));
        if (chance(0.5)) engine::step(static_cast<float>(randomBelow(120)));
        awaitAnswers();
        piece.room_id = room;
        attempt([&] {
            if (item.type == MakeOverItemType::Bg)
                rooms()->changeBg(room, item.bg.id);
            else if (item.type == MakeOverItemType::Furniture)
                isPutAway ? rooms()->popFurniture(piece) : rooms()->putFurniture(piece);
            else if (!hung)
                rooms()->putPoster(room, item.poster.id, side, /*isFromOtherSide=*/false);
            else
                isPutAway ? rooms()->popPoster(room, side)
                          : rooms()->putPoster(room, hung->id, newSide, newSide != side);
        });
    }

    // ---- The promise ----

    static std::vector<MakeOverItemDTO> ownedItems() {
        auto all = rooms()->getFurnituireListForRoom();
        for (const auto& more : {rooms()->getBGListForRoom(), rooms()->getPosterListForRoom()})
            all.insert(all.end(), more.begin(), more.end());
        return all;
    }

    void checkAlways() override {
        const bool paysInTickets = _ticketsAtStart > 0;
        int paidTickets = 0;
        for (const MakeOverItemDTO& item : ownedItems()) {
            EXPECT_GE(rooms()->getUnsedCount(item), 0) << nameOf(item);
            if (paysInTickets) paidTickets += item.getCommonMakeOverItemEntity().ticket;
        }
        EXPECT_EQ(player().ticket, _ticketsAtStart - paidTickets);
        for (const Prize& prize : prizes) EXPECT_GE(rooms()->getTotalCount(itemOf(prize)), 1);
        std::set<std::pair<int, int>> placed;
        for (const auto& piece : allRows<PlayerFurnitureEntity>())
            if (piece.isInUse) placed.emplace(piece.id, piece.room_id);
        for (const auto& visit : allRows<PlayerVisitCharaEntity>())
            EXPECT_TRUE(placed.contains({visit.player_furniture_id, visit.room_id})) << visit.player_furniture_id;
    }

    // Includes the gift box, where coins that were paid twice come back.
    long coinsLeft() const {
        long sum = playerAtServer().freeCoins + playerAtServer().paidCoins;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == GoodsCode::coin && !gift.is_received) sum += gift.amount;
        return sum;
    }

    void checkAtEnd() override {
        long coins = _coinsAtStart;
        for (const Prize& prize : prizes) {
            const int sold = copies - rooms()->getTotalCount(itemOf(prize));
            coins += sold * itemOf(prize).getCommonMakeOverItemEntity().earnings;
        }
        const bool paysInCoins = _ticketsAtStart == 0;
        for (const MakeOverItemDTO& item : ownedItems())
            if (paysInCoins) coins -= item.getCommonMakeOverItemEntity().coin;
        EXPECT_EQ(coinsLeft(), coins);
    }

    long _coinsAtStart = 0;
    int _ticketsAtStart = 0;
};

}  // namespace

TEST_F(FurnitureLives, EachItemIsPaidOnceAndEachCopyHasOnePlace) { playLives(); }
