#pragma once
#include "Module/UI/BaseCsb.h"

// The player's money in a screen's header. It bounces when it has grown.
class CSMoney : public BaseCsb {
public:
    explicit CSMoney(engine::Node* layoutNode) : BaseCsb("money.csb", layoutNode) {}
    bool init() override;

private:
    void updateYen();

    std::int64_t _shownYen = 0;
};
