#pragma once

// The names of the fields in the requests of the game and the answers of its server. docs/servers.md tells
// which request has which fields.
namespace field {

// ---- In every answer ----
inline constexpr const char* status = "sc";  // 0: carried out; 1: refused, and nothing has changed
inline constexpr const char* token = "tn";   // proves which player sends the request; encrypted in answers

// ---- The player ----
inline constexpr const char* user = "td";        // the player's number at the server
inline constexpr const char* sid = "sid";        // the id that the title screen shows to the player
inline constexpr const char* stage = "sgi";      // what the game is doing, such as starting; see docs/servers.md
inline constexpr const char* version = "vsn";    // the version of the app
inline constexpr const char* userAgent = "ua";   // describes the device
inline constexpr const char* isBanned = "bn";    // 1: the player was banned for cheating, and cannot play
inline constexpr const char* platform = "plId";  // 2: Android

// ---- Coins ----
inline constexpr const char* paidCoins = "cn";   // how many bought coins the player has now; encrypted
inline constexpr const char* freeCoins = "fcn";  // how many free coins the player has now; encrypted
inline constexpr const char* paidPrice = "psp";  // how many bought coins the player pays; encrypted
inline constexpr const char* freePrice = "fsp";  // how many free coins the player pays; encrypted
inline constexpr const char* bought = "otd";     // what the player pays for: a number from ServerItem.h or Goods.cpp
inline constexpr const char* things = "odl";     // the list of items that the player gets or sells
inline constexpr const char* newCoins = "ac";    // how many coins the player has won or bought; encrypted
inline constexpr const char* packPrice = "aj";   // the price of a pack of coins, in yen; encrypted
inline constexpr const char* coinValue = "cv";   // how many coins the player gets for a sold item; encrypted

// ---- Packs of coins ----
inline constexpr const char* packs = "pk";          // the list of packs that the player has bought lately
inline constexpr const char* order = "oid";         // the number of the store's receipt
inline constexpr const char* product = "pid";       // the store's name for the pack
inline constexpr const char* isNotOrdered = "fnd";  // 1: this phone did not order the pack; another phone may have

// ---- Things and gifts ----
inline constexpr const char* item = "itd";    // the number that stands for the item
inline constexpr const char* amount = "am";   // how many of the item
inline constexpr const char* gifts = "cpt";   // the list of gifts that the player has not received yet
inline constexpr const char* giftId = "cmd";  // the number of the gift; encrypted
inline constexpr const char* message = "ms";  // the text that comes with a gift

// ---- Moving to another device ----
inline constexpr const char* newCode = "rd";      // the code that the old device shows to the player
inline constexpr const char* code = "erd";        // the code that the player has typed on the new device; encrypted
inline constexpr const char* typedSid = "ipId";   // the player's id (`sid`), as typed on the new device
inline constexpr const char* isCodeValid = "vd";  // whether the typed code is right
inline constexpr const char* moveResult = "msc";  // 0: the player has moved; 1: the code or the `sid` is wrong
inline constexpr const char* hasMoved = "mg";     // whether the player has moved away from the device that asks
inline constexpr const char* reserved = "rp";     // always false, and never used; but the answer must have it

// ---- The time ----
inline constexpr const char* isMaintenance = "mn";  // 1: the servers are under maintenance
inline constexpr const char* time = "st";           // the server's time, in seconds since 1970; encrypted

}  // namespace field
