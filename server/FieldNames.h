#pragma once

// The fields of the game's requests and the server's answers. docs/servers.md tells which request has which.
namespace field {

// ---- In every answer ----
inline constexpr const char* status = "sc";  // 0: carried out; 1: refused, and nothing has changed
inline constexpr const char* token = "tn";   // proves who sends the request; encrypted in answers

// ---- The player ----
inline constexpr const char* user = "td";      // the player's number at the server
inline constexpr const char* sid = "sid";      // the player's id on the title screen
inline constexpr const char* stage = "sgi";    // what the game is doing; see docs/servers.md
inline constexpr const char* version = "vsn";  // of the app
inline constexpr const char* userAgent = "ua";
inline constexpr const char* isBanned = "bn";    // 1: banned for cheating
inline constexpr const char* platform = "plId";  // 2: Android

// ---- Coins ----
inline constexpr const char* paidCoins = "cn";   // the player's; encrypted
inline constexpr const char* freeCoins = "fcn";  // the player's; encrypted
inline constexpr const char* paidPrice = "psp";  // in bought coins; encrypted
inline constexpr const char* freePrice = "fsp";  // in free coins; encrypted
inline constexpr const char* bought = "otd";     // what is paid for: a number from ServerItem.h or Goods.cpp
inline constexpr const char* things = "odl";     // the items that the player gets or sells
inline constexpr const char* newCoins = "ac";    // won or bought; encrypted
inline constexpr const char* packPrice = "aj";   // in yen; encrypted
inline constexpr const char* coinValue = "cv";   // what a sold item brings; encrypted

// ---- Packs of coins ----
inline constexpr const char* packs = "pk";          // those that the player has bought lately
inline constexpr const char* order = "oid";         // the receipt's number
inline constexpr const char* product = "pid";       // the store's name for the pack
inline constexpr const char* isNotOrdered = "fnd";  // 1: not ordered by this phone, but perhaps by another one

// ---- Things and gifts ----
inline constexpr const char* item = "itd";  // the item's number
inline constexpr const char* amount = "am";
inline constexpr const char* gifts = "cpt";   // those that the player has not received yet
inline constexpr const char* giftId = "cmd";  // encrypted
inline constexpr const char* message = "ms";  // comes with a gift

// ---- Moving to another device ----
inline constexpr const char* newCode = "rd";     // shown by the old device
inline constexpr const char* code = "erd";       // typed on the new device; encrypted
inline constexpr const char* typedSid = "ipId";  // typed on the new device
inline constexpr const char* isCodeValid = "vd";
inline constexpr const char* moveResult = "msc";  // 0: moved; 1: the code or the `sid` is wrong
inline constexpr const char* hasMoved = "mg";     // away from the device that asks
inline constexpr const char* reserved = "rp";     // always false and never used, but the answer must have it

// ---- The time ----
inline constexpr const char* isMaintenance = "mn";  // 0 or 1
inline constexpr const char* time = "st";           // seconds since 1970; encrypted

}  // namespace field
