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

// What the player buys for her rooms is paid once and comes once. It stands or hangs in one place for each copy that
// she has, and visitors come only there. Each spare copy can be sold once, and the last one stays hers.
class FurnitureLives : public Lives {
    using Thing = std::pair<MakeOverItemType, int>;
    using Side = RoomService::PosterPosType;
    static constexpr std::array prizes{Thing{MakeOverItemType::Furniture, 101}, Thing{MakeOverItemType::Bg, 6},
                                       Thing{MakeOverItemType::Poster, 10}};
    static constexpr int copies = 3, richInTickets = 1000;

    static MakeOverItemDTO item(const Thing& thing) { return std::apply(ZutaUtils::DataUtil::getMOItem, thing); }
    static const std::string& nameOf(const MakeOverItemDTO& item) { return item.getCommonMakeOverItemEntity().name; }

    void begin() override {
        // The gifts of the start would come in between.
        for (PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList) gift.is_received = true;
        game()->savePlayerGiftBoxData();
        shop()->grant(ItemCode::Room + 2, 1);
        for (int copy = 0; copy < copies; ++copy)
            for (const auto& [type, id] : prizes) shop()->earn(type, id);
        player().ticket = chance(0.5) ? richInTickets : 0;  // else she pays with coins
        game()->savePlayerData();
        _tickets = player().ticket;
        _coins = coinsLeft();
    }

    void play() override {
        rooms()->enterRoom(1 + pick(2));
        const int what = pick(20);
        if (what < 3) return buy();
        if (what < 6) return sell();
        if (what > 6) return place();
        say("puts all away");
        attempt([] { rooms()->removeAllMakeOverItems(player().current_room_id); });
    }

    void buy() {
        auto offers = shop()->getFurnitureListForPurchase(PWUtils::TimeUtil::getNow());
        for (const auto& offer : shop()->getBgAndPosterListForPurchase(PWUtils::TimeUtil::getNow()))
            offers.push_back(offer);
        const MakeOverItemDTO offer = oneOf(offers);
        say("buys " + nameOf(offer));
        bool isBought = false;
        if (!attempt([&] { isBought = shop()->purchaseByTicket(offer); }) || isBought) return;
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        settle();
        const auto [paid, free, lacking] = coins()->getShares(shop()->getPrice(offer).coins);
        const auto purchase = shop()->purchaseByCoin(offer);
        if (!coins()->isCoinCountCached() || lacking > 0 || !purchase) return;
        attempt([=, paid = paid, free = free] { coins()->useAddupCoins(paid, free, *purchase, {}); });
    }

    void sell() {
        const MakeOverItemDTO prize = item(oneOf(prizes));
        say("sells " + nameOf(prize));
        attempt([&] { shop()->sell(prize, {}); });
    }

    // She takes a thing from where it is, may hold it for a while, and lets go of it.
    void place() {
        const MakeOverItemDTO thing = oneOf(owned());
        const int room = player().current_room_id;
        const Side side = Side(pick(2)), newSide = Side(pick(2));
        const auto hung = rooms()->getHungPoster(room, side);
        PlayerFurnitureEntity piece = rooms()->getRoomStartWithDeployModeTarget(thing);
        const bool isPutAway = chance(0.2);
        say((isPutAway ? "puts away " : "places ") + nameOf(thing));
        if (chance(0.5)) engine::step(static_cast<float>(pick(120)));
        settle();
        piece.room_id = room;
        attempt([&] {
            if (thing.type == MakeOverItemType::Bg)
                rooms()->changeBg(room, thing.bg.id);
            else if (thing.type == MakeOverItemType::Furniture)
                isPutAway ? rooms()->popFurniture(piece) : rooms()->putFurniture(piece);
            else if (!hung)
                rooms()->putPoster(room, thing.poster.id, side, false);
            else
                isPutAway ? rooms()->popPoster(room, side)
                          : rooms()->putPoster(room, hung->id, newSide, newSide != side);
        });
    }

    // ---- What she has ----

    static std::vector<MakeOverItemDTO> owned() {
        auto all = rooms()->getFurnituireListForRoom();
        for (const auto& more : {rooms()->getBGListForRoom(), rooms()->getPosterListForRoom()})
            all.insert(all.end(), more.begin(), more.end());
        return all;
    }

    void checkNow() override {
        int tickets = 0;
        for (const MakeOverItemDTO& thing : owned()) {
            EXPECT_GE(rooms()->getUnsedCount(thing), 0) << nameOf(thing);
            if (_tickets > 0) tickets += thing.getCommonMakeOverItemEntity().ticket;
        }
        EXPECT_EQ(player().ticket, _tickets - tickets);
        for (const Thing& prize : prizes) EXPECT_GE(rooms()->getTotalCount(item(prize)), 1);
        std::set<std::pair<int, int>> placed;
        for (const auto& piece : allRows<PlayerFurnitureEntity>())
            if (piece.isInUse) placed.emplace(piece.id, piece.room_id);
        for (const auto& visit : allRows<PlayerVisitCharaEntity>())
            EXPECT_TRUE(placed.contains({visit.player_furniture_id, visit.room_id})) << visit.player_furniture_id;
    }

    // With those that come back by a gift, since she has paid twice.
    long coinsLeft() const {
        long sum = atServer().freeCoins + atServer().paidCoins;
        for (const PlayerGiftBoxEntity& gift : game()->_playerGiftBoxList)
            if (gift.type == GoodsCode::coin && !gift.is_received) sum += gift.amount;
        return sum;
    }

    void checkAtLast() override {
        long coins = _coins;
        for (const Thing& prize : prizes)
            coins +=
                (copies - rooms()->getTotalCount(item(prize))) * item(prize).getCommonMakeOverItemEntity().earnings;
        for (const MakeOverItemDTO& thing : owned())
            if (_tickets == 0) coins -= thing.getCommonMakeOverItemEntity().coin;
        EXPECT_EQ(coinsLeft(), coins);
    }

    long _coins = 0;
    int _tickets = 0;
};

}  // namespace

TEST_F(FurnitureLives, EachThingIsPaidOnceAndHasOnePlace) { live(); }
