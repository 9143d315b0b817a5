#pragma once

// The names of the fields in the requests of the game and the answers of its server. The values marked * are encrypted.
namespace field {

// ---- In every answer ----
inline constexpr const char* status = "sc";  // 0: done, 1: refused
inline constexpr const char* token = "tn";   // proves who the player is; *

// ---- The player ----
inline constexpr const char* user = "td";    // the server's own id
inline constexpr const char* sid = "sid";    // the id that the title shows
inline constexpr const char* stage = "sgi";  // what the game was doing when it asked
inline constexpr const char* version = "vsn";
inline constexpr const char* userAgent = "ua";
inline constexpr const char* isBanned = "bn";
inline constexpr const char* platform = "plId";

// ---- Coins ----
inline constexpr const char* paidCoins = "cn";   // the count after the request; *
inline constexpr const char* freeCoins = "fcn";  // likewise; *
inline constexpr const char* paidPrice = "psp";  // the part that is paid with paid coins; *
inline constexpr const char* freePrice = "fsp";  // *
inline constexpr const char* bought = "otd";     // the code of what the player pays for
inline constexpr const char* things = "odl";     // the list of items that the player gets or gives away
inline constexpr const char* newCoins = "ac";    // coins that were earned or bought; *
inline constexpr const char* packPrice = "aj";   // of a coin pack, in yen; *
inline constexpr const char* coinValue = "cv";   // how many coins the server pays for an item; *

// ---- Packs of coins ----
inline constexpr const char* packs = "pk";  // the list of packs that the player has bought lately
inline constexpr const char* order = "oid";
inline constexpr const char* product = "pid";
inline constexpr const char* isFound = "fnd";  // 1: the store delivered it to a game that had not asked for it

// ---- Things and gifts ----
inline constexpr const char* item = "itd";  // its code
inline constexpr const char* amount = "am";
inline constexpr const char* gifts = "cpt";   // the list of compensations that the player has not received yet
inline constexpr const char* giftId = "cmd";  // *
inline constexpr const char* message = "ms";

// ---- Moving to another device ----
inline constexpr const char* newCode = "rd";  // for the old device to show
inline constexpr const char* code = "erd";    // as typed on the new one; *
inline constexpr const char* typedSid = "ipId";
inline constexpr const char* isCodeValid = "vd";
inline constexpr const char* moveResult = "msc";  // 0: moved
inline constexpr const char* hasMoved = "mg";
inline constexpr const char* reserved = "rp";  // always there, and never used

// ---- The time ----
inline constexpr const char* isMaintenance = "mn";
inline constexpr const char* time = "st";  // in seconds since 1970; *

}  // namespace field
