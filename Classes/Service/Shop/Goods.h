#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/GoodsCode.h"
#include <cstdint>
#include <optional>
#include <string_view>

using ShopItemType = int;  // an id in shop_item
using ItemLogType = int;   // a kind of goods in the table player_item_log

// A kind of goods, such as money, gold dice or furniture. Goods.cpp lists them all.
struct Goods {
    std::string_view code = "";           // in the master data and in the player's gifts, such as "GD"
    const char *name = "", *unit = "個";  // no name if each item has its own, as furniture has
    const char *image = "", *loginImage = "";

    // The server's number for the goods; 0: none. If there are several `ids`, the server adds the id of the item or
    // event to this number.
    int number = 0;
    int ids = 1;            // how many numbers the goods have, from `number` on: each wallpaper has its own
    bool isCounted = true;  // false: a reward's `param` is the id of a single item, not an amount
    std::optional<MakeOverItemType> roomItem = {};

    ShopItemType shopItem = 0;      // 0: not sold in the item shop
    int purchaseNumber = number;    // the server's number when the goods are bought with coins
    const char* purchaseName = "";  // the name for analytics, with "%d" for the amount; "": not sold for coins
    ItemLogType logType = 0;

    std::int64_t (*count)() = nullptr;           // null: ItemService counts them
    void (*give)(int id, int amount) = nullptr;  // null: ItemService adds them

    std::int64_t getOwnedCount() const;
    void grant(int id, int amount) const;  // the caller has to save
    void logUse(int amount) const;         // on the device, for the support team

    // For an unknown code, returns goods without a name, whose grant() does nothing.
    static const Goods& of(std::string_view code);
    static const Goods& of(MakeOverItemType thing);
    // Null if there are no such goods.
    static const Goods* ofServerNumber(int number);  // for a gift or reward
    static const Goods* ofCoinPurchase(int itemCode);
    static const Goods* ofShopItem(ShopItemType shopItem);
};
