#pragma once
#include <string_view>

// Codes in the tables of rewards and gifts. Goods.cpp has all.
namespace GoodsCode {

inline constexpr std::string_view money = "M", coin = "G", ticket = "T", medal = "CH";
inline constexpr std::string_view goldDice = "GD", silverDice = "SD", doubleDice = "DD", oden = "OD";
inline constexpr std::string_view ultraFeverTicket = "UFT";

inline constexpr std::string_view furniture = "F", wallpaper = "B", poster = "P", clothes = "C";

// Goods of an event. Doll tickets are won by a rank, or compensate for lost ones.
inline constexpr std::string_view dollTicket = "E", compensatedDollTicket = "CE", eventItem = "EI", eventStory = "ES";

// A story of an event or of the casino. The player gets it directly, but an `eventStory` through the gift box.
inline constexpr std::string_view story = "S";

}  // namespace GoodsCode
