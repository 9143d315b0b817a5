#pragma once
#include "engine/base/Ref.h"
#include <cstdint>
#include <string_view>

// The goods that no other service counts: double dice and oden. `item`: their code, as in Goods.cpp.
class ItemService : public engine::Ref {
public:
    std::int64_t getCount(std::string_view item) const;
    bool hasItem(std::string_view item) const { return getCount(item) > 0; }
    void setCount(std::string_view item, std::int64_t count);  // a negative count becomes 0
    void increaseCount(std::string_view item, std::int64_t amount) { setCount(item, getCount(item) + amount); }
    void decreaseCount(std::string_view item, std::int64_t amount) { setCount(item, getCount(item) - amount); }
};
