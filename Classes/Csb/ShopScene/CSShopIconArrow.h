#pragma once
#include "Module/UI/BaseCsb.h"

// Two arrows illustrate that a room becomes wider.
class CSShopIconArrow : public BaseCsb {
public:
    enum class Type { Left, Right };
    explicit CSShopIconArrow(Type type, engine::Node* layoutNode = nullptr)
        : BaseCsb(type == Type::Left ? "icon_arrow_01.csb" : "icon_arrow_02.csb", layoutNode) {}
    bool init() override;
};
