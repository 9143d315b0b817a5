#pragma once
#include "Module/UI/BaseCsb.h"

// The count or the amount of money in an item's cell.
class CSFurnitureCount : public BaseCsb {
public:
    explicit CSFurnitureCount(engine::Node* layoutNode) : BaseCsb("interior_Text.csb", layoutNode) {}
    void setCount(int count);  // 0 hides it
    void setMoney(int yen);    // such as "30,000円"

private:
    void setText(const std::string& text);
};

void stretchPlate(engine::Node* plate, const engine::Node* leftmostText);
