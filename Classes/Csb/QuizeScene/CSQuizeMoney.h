#pragma once
#include "Module/UI/BaseCsb.h"

// The money that a quiz or a fortune slip has brought, in the screen's header.
class CSQuizeMoney : public BaseCsb {
public:
    explicit CSQuizeMoney(engine::Node* layoutNode) : BaseCsb("Quize_money.csb", layoutNode) {}
    bool init() override;
    void updateValue(int money);

private:
    float _usualX = 0;
};
