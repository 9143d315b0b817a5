#pragma once
#include "Module/UI/BaseCsb.h"

// The count in the corner of an item's cell. It grows to the left.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* drawn) : BaseCsb("interior_Text.csb", drawn) {}
    bool init() override;
    void setCount(int count);  // 0 hides the count

private:
    float _left = 0, _timesLeft = 0, _numberLeft = 0;  // the x positions from the layout
};
