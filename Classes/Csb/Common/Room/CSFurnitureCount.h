#pragma once
#include "Module/UI/BaseCsb.h"

// The number in the lower right corner of an item's cell: a count, or an amount of money.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* layoutNode) : BaseCsb("interior_Text.csb", layoutNode) {}
    void setCount(int count);  // 0 hides it
    void setMoney(int yen);    // such as "30,000円"

private:
    void setText(const std::string& text);
};

// Stretches the plate to the left, as far as `leftmostText`.
void stretchPlate(engine::Node* plate, const engine::Node* leftmostText);
