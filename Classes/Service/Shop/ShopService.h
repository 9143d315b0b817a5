#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/Price.h"
#include <optional>

struct RoomDTO;

// What the shop offers, and what the player gets for it. A purchase with tickets is carried out at once. For one with
// coins, these functions only return a CoinPurchase, which CoinService::useAddupCoins carries out.
class ShopService : public engine::Ref {
public:
    // ---- Room items ----
    // The furniture for sale that the player does not own yet.
    std::vector<MakeOverItemDTO> getFurnitureListForPurchase(std::int64_t now) const;
    std::vector<MakeOverItemDTO> getBgAndPosterListForPurchase(std::int64_t now) const;  // wallpapers and posters
    // The shop sells only the first copy of an item. So isOwned() asks again, as a list on the screen may be older than
    // the last purchase.
    bool isOwned(const MakeOverItemDTO& item) const;  // whether the player has the item
    Price getPrice(const MakeOverItemDTO& item) const;
    bool canPurchaseByTicket(const MakeOverItemDTO& item) const;  // whether the player has enough tickets
    bool costsCoins(const MakeOverItemDTO& item) const;           // whether the player has too few tickets to buy it
    bool purchaseByTicket(const MakeOverItemDTO& item);         // buys the item for tickets; false: nothing was bought
    bool canPurchaseByCoin(const MakeOverItemDTO& item) const;  // whether it is sold for coins now
    // Returns the purchase of the item for coins; nullopt: it is not sold for coins now.
    [[nodiscard]] std::optional<CoinPurchase> purchaseByCoin(const MakeOverItemDTO& item);
    void earn(MakeOverItemType type, int id);  // gives the player a copy that was bought or won

    bool canSell(const MakeOverItemDTO& item) const;        // whether the player has a spare copy that is not in use
    int getEarnings(const MakeOverItemDTO& item) const;     // how many free coins the player gets for selling a copy
    void sell(const MakeOverItemDTO& item, Answered done);  // removes the copy when the server has added the coins

    // ---- Rooms and their extensions. A purchase is nullopt when the player has the room or extension already ----
    [[nodiscard]] std::optional<CoinPurchase> purchaseRoom(const RoomDTO& room);
    Price getExtensionPrice(const RoomDTO& room) const;  // the price for making the room larger
    [[nodiscard]] std::optional<CoinPurchase> purchaseRoomExtendByCoin(const RoomDTO& room);
    // Makes the room larger for tickets; false: nothing was bought.
    bool purchaseRoomExtendByTicket(const RoomDTO& room);

    // ---- The item shop ----
    std::vector<ShopItemDTO> getShopItemDetailList() const;                // all offers of the item shop
    std::optional<ShopItemDTO> getShopItemDetailInfo(int detailId) const;  // nullopt: it is not offered now
    bool isRegisterdShopItem(ShopItemType type) const;                     // whether the item shop sells it now
    // Returns nullopt once the offer has ended.
    [[nodiscard]] std::optional<CoinPurchase> purchaseShopItem(const ShopItemDTO& offer);
    [[nodiscard]] CoinPurchase purchaseCasinoTickets();  // the casino always sells the same number of them

    // ---- Purchases that coins have paid for; `itemCode` is the server's number ----
    void grant(int itemCode, int amount);  // gives the player what coins have paid for
    bool isOwned(int itemCode) const;      // whether the player has it; false for what can be bought again

    // ---- For the developer's menu ----
    void addAllMakeOverItemIfCountZeroForDebug();  // grants one of each room item that the player lacks
    void addAllInvalidMakeOverItemForDebug();      // the next start removes these items again
    void addMakeOverItemForDebug(int type, int id) { earn(MakeOverItemType(type), id); }

private:
    void addRoom(int id);                            // gives the player a room
    static void reportTicketPurchase(int itemCode);  // tells analytics of a purchase with tickets
};
