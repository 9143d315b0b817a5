#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/Price.h"
#include <optional>

struct RoomDTO;

// What the shop offers. Tickets are taken at once. For coins, these functions only return a CoinPurchase for
// CoinService::useAddupCoins, or nullopt if it is not possible now.
class ShopService : public engine::Ref {
public:
    // ---- Room items ----
    // Both lists leave out what the player owns already.
    std::vector<MakeOverItemDTO> getFurnitureListForPurchase(std::int64_t now) const;
    std::vector<MakeOverItemDTO> getBgAndPosterListForPurchase(std::int64_t now) const;
    // As of now, even if `item` comes from an outdated list.
    bool isOwned(const MakeOverItemDTO& item) const;
    Price getPrice(const MakeOverItemDTO& item) const;
    bool canPurchaseByTicket(const MakeOverItemDTO& item) const;
    bool mustPayInCoins(const MakeOverItemDTO& item) const;
    bool purchaseByTicket(const MakeOverItemDTO& item);
    bool canPurchaseByCoin(const MakeOverItemDTO& item) const;  // also true if the player lacks the coins
    [[nodiscard]] std::optional<CoinPurchase> purchaseByCoin(const MakeOverItemDTO& item);
    void earn(MakeOverItemType type, int id);  // gives one copy

    bool canSell(const MakeOverItemDTO& item) const;
    int getResalePrice(const MakeOverItemDTO& item) const;  // in free coins
    void sell(const MakeOverItemDTO& item, Answered done);  // takes one copy of the item when the server has paid

    // ---- Rooms, and their extensions, which make them larger ----
    [[nodiscard]] std::optional<CoinPurchase> purchaseRoom(const RoomDTO& room);
    Price getExtensionPrice(const RoomDTO& room) const;
    [[nodiscard]] std::optional<CoinPurchase> purchaseRoomExtendByCoin(const RoomDTO& room);
    bool purchaseRoomExtendByTicket(const RoomDTO& room);

    // ---- The item shop: dice, tickets, money and so on ----
    std::vector<ShopItemDTO> getShopItemDetailList() const;
    std::optional<ShopItemDTO> getShopItemDetailInfo(int detailId) const;  // nullopt: the offer has ended
    bool isRegisterdShopItem(ShopItemType type) const;                     // whether it is sold now
    [[nodiscard]] std::optional<CoinPurchase> purchaseShopItem(const ShopItemDTO& offer);
    [[nodiscard]] CoinPurchase purchaseCasinoTickets();  // a fixed number of tickets

    // ---- Purchases that coins have paid for; `itemCode` is the server's number ----
    void grant(int itemCode, int amount);
    bool canReceive(int itemCode) const;  // false: this is sold only once, and the player has it already

    // ---- For the developer's menu ----
    void addAllMakeOverItemIfCountZeroForDebug();
    void addAllInvalidMakeOverItemForDebug();  // furniture that the next start removes again
    void addMakeOverItemForDebug(int type, int id) { earn(MakeOverItemType(type), id); }

private:
    void addRoom(int id);
    static void reportPurchaseWithTickets(int itemCode);
};
