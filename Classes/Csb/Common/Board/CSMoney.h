#pragma once
#include "Module/UI/BaseCsb.h"

// The player's money in a screen's header. It follows every change, and bounces when the amount has grown.
class CSMoney : public BaseCsb {
public:
    explicit CSMoney(engine::Node* drawn) : BaseCsb("money.csb", drawn) {}
    bool init() override;

private:
    void updateYen();

    std::int64_t _shown = 0;
};
