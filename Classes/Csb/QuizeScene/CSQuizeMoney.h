#pragma once
#include "Module/UI/BaseCsb.h"

// How much money a quiz or a fortune slip has brought, in the head of the screen.
class CSQuizeMoney : public BaseCsb {
public:
    explicit CSQuizeMoney(engine::Node* drawn) : BaseCsb("Quize_money.csb", drawn) {}
    bool init() override;
    void updateValue(int money);

private:
    float _left = 0;  // where the layout has it
};
