#pragma once
#include "Module/UI/BaseCsb.h"

// The number in the corner of an item's cell: a count, or an amount of money. The number is aligned to the right.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* layoutNode) : BaseCsb("interior_Text.csb", layoutNode) {}
    void setCount(int count);  // writes the count; 0 hides it
    void setMoney(int yen);    // writes an amount such as "30,000円"

private:
    void setText(const std::string& text);  // writes this text, and fits the plate behind it
};

// Makes the plate behind an amount as wide as the amount's texts. The plate's right end stays in place, and its left
// end moves to `leftmostText`.
void stretchPlate(engine::Node* plate, const engine::Node* leftmostText);
