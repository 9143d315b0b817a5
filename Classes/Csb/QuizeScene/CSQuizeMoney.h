#pragma once
#include "Module/UI/BaseCsb.h"

// The amount of money that a quiz or fortune slip has earned, in the screen's header.
class CSQuizeMoney : public BaseCsb {
public:
    explicit CSQuizeMoney(engine::Node* drawn) : BaseCsb("Quize_money.csb", drawn) {}
    bool init() override;
    void updateValue(int money);

private:
    float _left = 0;  // the x position from the layout
};
