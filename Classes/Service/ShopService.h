#pragma once
#include "DataModel/MakeOverItemDTO.h"
#include "engine/base/Ref.h"

// What is for sale.
class ShopService : public engine::Ref {
public:
    void earnByTripLvUp(MakeOverItemType, int) {}
};
