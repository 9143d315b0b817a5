#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/GoodsCode.h"
#include <cstdint>
#include <optional>
#include <string_view>

using ShopItemType = int;  // the id of a row of shop_item
using ItemLogType = int;   // the number of a kind of goods in the table player_item_log

// A kind of goods, such as money, gold dice or furniture: something that can be won, given or bought. The kinds are
// listed in Goods.cpp.
struct Goods {
    std::string_view code = "";           // the code of these goods in the master data and in the player's gifts
    const char *name = "", *unit = "個";  // no name if each item has its own name, as furniture has
    const char *image = "", *loginImage = "";

    // The server's number for these goods; 0: none. Some goods have one number for each item or event: `number` plus
    // the id of the item or event.
    int number = 0;
    int ids = 1;            // how many numbers the goods have at the server, from `number` on
    bool isCounted = true;  // whether a reward's `param` is an amount. If not, it is the id of a single item
    std::optional<MakeOverItemType> roomItem = {};  // only for room items: furniture, wallpaper or poster

    ShopItemType shopItem = 0;      // the id of these goods in the item shop; 0: not sold there
    int purchaseNumber = number;    // the server's number when the goods are bought with coins; usually `number`
    const char* purchaseName = "";  // the name for analytics, with "%d" for the amount; "": not sold for coins
    ItemLogType logType = 0;

    std::int64_t (*count)() = nullptr;           // how many the player owns; null: ItemService counts them
    void (*give)(int id, int amount) = nullptr;  // gives them to the player; null: ItemService adds them

    std::int64_t getOwnedCount() const;
    void grant(int id, int amount) const;  // gives these goods to the player; the caller has to save
    void logUse(int amount) const;         // logs on the device that the player has used some, for the support team

    // For an unknown code, returns goods without a name, whose grant() does nothing.
    static const Goods& of(std::string_view code);   // finds goods by their code in the master data, such as "GD"
    static const Goods& of(MakeOverItemType thing);  // returns the goods for furniture, wallpapers or posters
    // ofServerNumber(), ofCoinPurchase() and ofShopItem() return null when there are no such goods.
    static const Goods* ofServerNumber(int number);         // finds goods by the server's number of a gift or reward
    static const Goods* ofCoinPurchase(int itemCode);       // finds goods by CoinPurchase::itemCode
    static const Goods* ofShopItem(ShopItemType shopItem);  // finds goods by their id in the item shop
};
