#pragma once
#include <string_view>

// The letters by which rewards, gifts and offers name a kind of goods, for the kinds that code has to tell apart.
// Goods.cpp has all kinds, and what the game knows of each.
namespace GoodsCode {

inline constexpr std::string_view money = "M", coin = "G", ticket = "T", medal = "CH";
inline constexpr std::string_view goldDice = "GD", silverDice = "SD", doubleDice = "DD", oden = "OD";
inline constexpr std::string_view ultraFeverTicket = "UFT";

inline constexpr std::string_view furniture = "F", wallpaper = "B", poster = "P", clothes = "C";

// Of an event: the tickets for its dolls, won by rank or given as compensation, its items and its stories
inline constexpr std::string_view dollTicket = "E", compensatedDollTicket = "CE", eventItem = "EI", eventStory = "ES";

inline constexpr std::string_view story = "S";  // opened at once, without a gift

}  // namespace GoodsCode
