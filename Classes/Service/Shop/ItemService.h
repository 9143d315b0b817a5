#pragma once
#include "engine/base/Ref.h"
#include <cstdint>
#include <string>

// How many the player holds of the goods that no other service counts, by their letters.
class ItemService : public engine::Ref {
public:
    std::int64_t getCount(const std::string& item) const;
    bool hasItem(const std::string& item) const { return getCount(item) > 0; }
    void setCount(const std::string& item, std::int64_t count);  // never below 0
    void increaseCount(const std::string& item, std::int64_t amount) { setCount(item, getCount(item) + amount); }
    void decreaseCount(const std::string& item, std::int64_t amount) { setCount(item, getCount(item) - amount); }
};
