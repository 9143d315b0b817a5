#pragma once
#include "Module/UI/BaseCsb.h"

// The count in the corner of an item's cell. Its right end stays where it is.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* drawn) : BaseCsb("interior_Text.csb", drawn) {}
    void setCount(int count);  // 0 hides the count
    void setMoney(int yen);    // 30,000円

private:
    void write(const std::string& text);
};

// Draws the plate under an amount out to the left, around its first text.
void stretchPlate(engine::Node* plate, const engine::Node* first);
