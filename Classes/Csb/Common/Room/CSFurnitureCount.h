#pragma once
#include "Module/UI/BaseCsb.h"

// The number in the corner of an item's cell: a count, or an amount of money. The number is aligned to the right.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* layoutNode) : BaseCsb("interior_Text.csb", layoutNode) {}
    void setCount(int count);  // 0 hides it
    void setMoney(int yen);    // such as "30,000円"

private:
    void setText(const std::string& text);
};

// The plate's right end stays in place, and its left end moves to `leftmostText`.
void stretchPlate(engine::Node* plate, const engine::Node* leftmostText);
