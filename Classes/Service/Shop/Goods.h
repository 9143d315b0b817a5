#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/GoodsCode.h"
#include <cstdint>
#include <optional>
#include <string_view>

using ShopItemType = int;  // the id of a row of shop_item
using ItemLogType = int;   // what player_item_log calls an item

// One kind of what can be won, given or bought: money, gold dice, furniture. Rewards and gifts name a kind by its
// letters, the server by a number, and the item shop by an id of its own. All that the game knows of a kind is its row
// in Goods.cpp.
struct Goods {
    std::string_view code = "";
    const char *name = "", *unit = "個";  // things, stories and what belongs to an event are named by their own rows
    const char *image = "", *loginImage = "";

    int number = 0;         // at the server; 0: it has none
    int ids = 1;            // the size of its range of numbers; the item's, story's or event's id is added
    bool isCounted = true;  // else a reward's `param` is an id, and it gives one
    std::optional<MakeOverItemType> thing = {};

    ShopItemType shopItem = 0;
    int saleNumber = number;    // at the server, when coins buy it
    const char* saleName = "";  // what analytics call that, with "%d" for the amount; "": coins do not buy it
    ItemLogType logType = 0;

    // Without these two, ItemService keeps the count.
    std::int64_t (*count)() = nullptr;
    void (*give)(int id, int amount) = nullptr;

    std::int64_t getOwnedCount() const;
    void grant(int id, int amount) const;  // the caller saves the player
    void logUse(int amount) const;         // for questions to the support team

    static const Goods& of(std::string_view code);  // unknown letters have no name or picture, and grant nothing
    static const Goods& of(MakeOverItemType thing);
    // Null when there are no such goods.
    static const Goods* ofNumber(int number);
    static const Goods* ofSale(int number);
    static const Goods* ofShopItem(ShopItemType shopItem);
};
