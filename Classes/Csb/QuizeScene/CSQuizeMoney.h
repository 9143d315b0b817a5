#pragma once
#include "Module/UI/BaseCsb.h"

// The money that the player has won with a quiz or a fortune slip. The amount appears in the screen's header.
class CSQuizeMoney : public BaseCsb {
public:
    explicit CSQuizeMoney(engine::Node* layoutNode) : BaseCsb("Quize_money.csb", layoutNode) {}
    bool init() override;
    void updateValue(int money);

private:
    float _usualX = 0;  // the horizontal position in the layout
};
