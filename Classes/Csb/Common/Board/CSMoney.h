#pragma once
#include "Module/UI/BaseCsb.h"

// The player's money in the head of a screen. It hops when there is more than before.
class CSMoney : public BaseCsb {
public:
    explicit CSMoney(engine::Node* drawn) : BaseCsb("money.csb", drawn) {}
    bool init() override;
    void updateYen();

private:
    std::int64_t _shown = 0;
};
