#pragma once
#include "Module/UI/BaseCsb.h"

// Shows the player's money in a screen's header. It bounces when the player has earned some.
class CSMoney : public BaseCsb {
public:
    explicit CSMoney(engine::Node* drawn) : BaseCsb("money.csb", drawn) {}
    bool init() override;

private:
    void updateYen();

    std::int64_t _shownYen = 0;
};
