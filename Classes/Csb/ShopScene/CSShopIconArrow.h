#pragma once
#include "Module/UI/BaseCsb.h"

// The arrows that illustrate a room growing wider.
class CSShopIconArrow : public BaseCsb {
public:
    enum class Type { Left, Right };
    explicit CSShopIconArrow(Type type, engine::Node* layoutNode = nullptr)
        : BaseCsb(type == Type::Left ? "icon_arrow_01.csb" : "icon_arrow_02.csb", layoutNode) {}
    bool init() override;
};
