#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/Goods.h"
#include <optional>

// What is for sale, and what the player gains by buying it. Tickets are taken here and at once. What costs coins is
// only prepared: CoinService::useAddupCoins carries the purchase out.
class ShopService : public engine::Ref {
public:
    // ---- Things for rooms ----
    std::vector<MakeOverItemDTO> getFurnitureListForPurchase(long now) const;
    std::vector<MakeOverItemDTO> getBgAndPosterListForPurchase(long now) const;
    bool canPurchaseByTicket(const MakeOverItemDTO& item) const;
    bool purchaseByTicket(const MakeOverItemDTO& item);         // false: nothing was bought
    bool canPurchaseByCoin(const MakeOverItemDTO& item) const;  // it is open, and sold for coins at all
    std::optional<CoinPurchase> purchaseByCoin(const MakeOverItemDTO& item);
    void earn(MakeOverItemType type, int id);  // gives one, bought or won

    // Sells one that is in store for free coins. It goes when the server has given them.
    void sell(const MakeOverItemDTO& item, ServerService::FreeCoinCount done);

    // ---- Rooms ----
    CoinPurchase purchaseRoom(const RoomDTO& room);
    CoinPurchase purchaseRoomExtendByCoin(const RoomDTO& room);
    bool purchaseRoomExtendByTicket(const RoomDTO& room);  // false: nothing was bought

    // ---- The item shop ----
    std::vector<ShopItemDTO> getShopItemDetailList() const;
    std::optional<ShopItemDTO> getShopItemDetailInfo(int detailId) const;
    bool isRegisterdShopItem(ShopItemType type) const;
    std::optional<CoinPurchase> purchaseShopItem(const ShopItemDTO& offer);
    CoinPurchase purchaseCasinoTickets();  // as many as the casino sells at once

    bool useTicket(int count);             // false: the player has fewer
    void grant(int itemCode, int amount);  // what a purchase that was prepared here stands for

    // ---- For the developer's menu ----
    void addAllMakeOverItemIfCountZeroForDebug();  // one of each thing that the player has none of
    void addAllInvalidMakeOverItemForDebug();      // the next start takes them away again
    void addMakeOverItemForDebug(int type, int id) { earn(MakeOverItemType(type), id); }

private:
    void addRoom(int id);
    static void sendEvent(int itemCode);
};
