#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/Price.h"
#include <optional>

struct RoomDTO;

// Lists what the shop offers, and lets the player buy it. A purchase with tickets is carried out at once. For a
// purchase with coins, these functions only return a CoinPurchase, which CoinService::useAddupCoins carries out.
class ShopService : public engine::Ref {
public:
    // ---- Room items ----
    // The furniture for sale that the player does not own yet.
    std::vector<MakeOverItemDTO> getFurnitureListForPurchase(std::int64_t now) const;
    // The wallpapers and posters for sale that the player does not own yet.
    std::vector<MakeOverItemDTO> getBgAndPosterListForPurchase(std::int64_t now) const;
    // Returns whether the player has the item already; the shop then does not sell it again. `item` may come from an
    // outdated list, so this function looks up what the player has now.
    bool isOwned(const MakeOverItemDTO& item) const;
    Price getPrice(const MakeOverItemDTO& item) const;  // returns the price in tickets and in coins
    bool canPurchaseByTicket(const MakeOverItemDTO& item) const;
    bool mustPayInCoins(const MakeOverItemDTO& item) const;     // true: sold for coins, and the player lacks tickets
    bool purchaseByTicket(const MakeOverItemDTO& item);         // buys the item for tickets; false: nothing was bought
    bool canPurchaseByCoin(const MakeOverItemDTO& item) const;  // whether the item is sold for coins now
    // Prepares the purchase of the item, for which the player then has to pay coins. nullopt: the player cannot buy the
    // item for coins now.
    [[nodiscard]] std::optional<CoinPurchase> purchaseByCoin(const MakeOverItemDTO& item);
    void earn(MakeOverItemType type, int id);  // gives the player one copy of a room item

    bool canSell(const MakeOverItemDTO& item) const;        // whether the player has a spare copy that is not in use
    int getResalePrice(const MakeOverItemDTO& item) const;  // in free coins
    void sell(const MakeOverItemDTO& item, Answered done);  // removes the copy when the server has added the coins

    // ---- Rooms and their extensions. A purchase is nullopt when the player has the room or extension already ----
    // Prepares the purchase of a room, for which the player then has to pay.
    [[nodiscard]] std::optional<CoinPurchase> purchaseRoom(const RoomDTO& room);
    Price getExtensionPrice(const RoomDTO& room) const;  // the price for making the room larger
    // Prepares the purchase of an extension, which makes the room larger. The player then has to pay coins for it.
    [[nodiscard]] std::optional<CoinPurchase> purchaseRoomExtendByCoin(const RoomDTO& room);
    bool purchaseRoomExtendByTicket(const RoomDTO& room);  // makes the room larger; false: nothing was bought

    // ---- The item shop ----
    std::vector<ShopItemDTO> getShopItemDetailList() const;                // all offers of the item shop
    std::optional<ShopItemDTO> getShopItemDetailInfo(int detailId) const;  // finds an offer; nullopt: it has ended
    bool isRegisterdShopItem(ShopItemType type) const;                     // whether the item shop sells it now
    // Prepares the purchase of the offer, for which the player then has to pay coins. nullopt: the offer has ended.
    [[nodiscard]] std::optional<CoinPurchase> purchaseShopItem(const ShopItemDTO& offer);
    // Prepares the purchase of a fixed number of tickets, for which the player then has to pay coins.
    [[nodiscard]] CoinPurchase purchaseCasinoTickets();

    // ---- Purchases that coins have paid for; `itemCode` is the server's number ----
    void grant(int itemCode, int amount);  // gives the player what was bought
    bool canReceive(int itemCode) const;   // false: this is sold only once, and the player has it already

    // ---- For the developer's menu ----
    void addAllMakeOverItemIfCountZeroForDebug();  // grants one of each room item that the player lacks
    void addAllInvalidMakeOverItemForDebug();  // grants furniture that is marked as invalid; the next start removes it
    void addMakeOverItemForDebug(int type, int id) { earn(MakeOverItemType(type), id); }  // grants one room item

private:
    void addRoom(int id);  // gives the player a room, and a copy of the default wallpaper
    static void reportPurchaseWithTickets(int itemCode);  // tells analytics of a purchase with tickets
};
