#pragma once
#include "Module/UI/BaseCsb.h"

// The count in the corner of an item's cell. It is aligned to the right.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* drawn) : BaseCsb("interior_Text.csb", drawn) {}
    void setCount(int count);  // 0 hides the count
    void setMoney(int yen);    // shows "30,000円"

private:
    void setText(const std::string& text);
};

// Makes the plate below an amount so wide that it reaches from its right end to `leftmostText`.
void stretchPlate(engine::Node* plate, const engine::Node* leftmostText);
