#pragma once
#include "Module/UI/BaseCsb.h"

// The player's medals.
class CSExchangeMedal : public BaseCsb {
public:
    explicit CSExchangeMedal(engine::Node* layoutNode) : BaseCsb("ClearingHouse_list_01.csb", layoutNode) {}
    bool init() override;

private:
    void updateMedalCount();
};
