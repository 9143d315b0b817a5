#pragma once
#include <string_view>

// The codes of the kinds of goods, which the tables of rewards and gifts use. Here are only the codes that the source
// code needs; Goods.cpp has all codes.
namespace GoodsCode {

inline constexpr std::string_view money = "M", coin = "G", ticket = "T", medal = "CH";
inline constexpr std::string_view goldDice = "GD", silverDice = "SD", doubleDice = "DD", oden = "OD";
inline constexpr std::string_view ultraFeverTicket = "UFT";

inline constexpr std::string_view furniture = "F", wallpaper = "B", poster = "P", clothes = "C";

// Goods of an event: tickets for its dolls (won by a rank, or given as compensation for lost tickets), its items, and
// its stories.
inline constexpr std::string_view dollTicket = "E", compensatedDollTicket = "CE", eventItem = "EI", eventStory = "ES";

// A story of an event or of the casino. The player gets this story directly, but an `eventStory` through the gift box.
inline constexpr std::string_view story = "S";

}  // namespace GoodsCode
