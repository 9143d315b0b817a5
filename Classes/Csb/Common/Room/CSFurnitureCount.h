#pragma once
#include "Module/UI/BaseCsb.h"

// How many there are, in the corner of a cell. It grows to the left.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* drawn) : BaseCsb("interior_Text.csb", drawn) {}
    bool init() override;
    void setCount(int count);  // 0 shows none

private:
    float _left = 0, _timesLeft = 0, _numberLeft = 0;  // where the layout has them
};
