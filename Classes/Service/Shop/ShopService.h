#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/Price.h"
#include <optional>

struct RoomDTO;

// The shop's offers, and what buying them grants. Tickets are spent here at once. A purchase with coins is only
// prepared: CoinService::useAddupCoins carries it out.
class ShopService : public engine::Ref {
public:
    // ---- Room items ----
    std::vector<MakeOverItemDTO> getFurnitureListForPurchase(std::int64_t now) const;
    std::vector<MakeOverItemDTO> getBgAndPosterListForPurchase(std::int64_t now) const;
    // The shop sells each thing once; a deal may have been settled since its list was built.
    bool isOwned(const MakeOverItemDTO& item) const;
    Price getPrice(const MakeOverItemDTO& item) const;  // all that show it or take it ask here
    bool canPurchaseByTicket(const MakeOverItemDTO& item) const;
    bool costsCoins(const MakeOverItemDTO& item) const;         // since the player's tickets do not buy it
    bool purchaseByTicket(const MakeOverItemDTO& item);         // false: nothing was bought
    bool canPurchaseByCoin(const MakeOverItemDTO& item) const;  // the item is unlocked and has a coin price
    [[nodiscard]] std::optional<CoinPurchase> purchaseByCoin(const MakeOverItemDTO& item);
    void earn(MakeOverItemType type, int id);  // grants one copy, bought or won

    // Sells a stored copy for free coins. The copy is removed when the server has granted them. Of each thing, one copy
    // stays the player's.
    bool canSell(const MakeOverItemDTO& item) const;
    int getEarnings(const MakeOverItemDTO& item) const;  // the free coins for a copy, shown and paid
    void sell(const MakeOverItemDTO& item, Answered done);

    // ---- Rooms: nothing is sold that the player has ----
    [[nodiscard]] std::optional<CoinPurchase> purchaseRoom(const RoomDTO& room);
    Price getExtensionPrice(const RoomDTO& room) const;
    [[nodiscard]] std::optional<CoinPurchase> purchaseRoomExtendByCoin(const RoomDTO& room);
    bool purchaseRoomExtendByTicket(const RoomDTO& room);  // false: nothing was bought

    // ---- The item shop ----
    std::vector<ShopItemDTO> getShopItemDetailList() const;
    std::optional<ShopItemDTO> getShopItemDetailInfo(int detailId) const;
    bool isRegisterdShopItem(ShopItemType type) const;
    // Returns nullopt once the offer has ended.
    [[nodiscard]] std::optional<CoinPurchase> purchaseShopItem(const ShopItemDTO& offer);
    [[nodiscard]] CoinPurchase purchaseCasinoTickets();  // as many as the casino sells at once

    void grant(int itemCode, int amount);  // grants a purchase that was prepared here
    bool isOwned(int itemCode) const;      // a thing, a room or its extension, each of which is sold once

    // ---- For the developer's menu ----
    void addAllMakeOverItemIfCountZeroForDebug();  // grants one of each room item that the player lacks
    void addAllInvalidMakeOverItemForDebug();      // the next start removes these items again
    void addMakeOverItemForDebug(int type, int id) { earn(MakeOverItemType(type), id); }

private:
    void addRoom(int id);
    static void sendEvent(int itemCode);
};
