#pragma once

// The letters by which rewards, gifts and offers name a kind of goods, for the kinds that code has to tell apart.
// Goods.cpp has all kinds, and what the game knows of each.
namespace GoodsCode {

inline constexpr const char *money = "M", *coin = "G", *ticket = "T", *medal = "CH";
inline constexpr const char *goldDice = "GD", *silverDice = "SD", *doubleDice = "DD", *oden = "OD";
inline constexpr const char* ultraFeverTicket = "UFT";

inline constexpr const char *furniture = "F", *wallpaper = "B", *poster = "P", *clothes = "C";

// Of an event: the tickets for its dolls, won by rank or given as compensation, its items and its stories
inline constexpr const char *dollTicket = "E", *compensatedDollTicket = "CE", *eventItem = "EI", *eventStory = "ES";

inline constexpr const char* story = "S";  // opened at once, without a gift

}  // namespace GoodsCode
