#pragma once
#include <optional>
#include <vector>

// A thing as the server's books have it: what a payment yields, or what is sold.
struct ServerItem {
    int code;
    int count = 1;
    std::optional<int> coins = {};  // what a sold one brings
};
using ServerItems = std::vector<ServerItem>;
