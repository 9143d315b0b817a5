#pragma once
#include "Module/UI/BaseCsb.h"

// The player's medal count above the exchange's list.
class CSExchangeMedal : public BaseCsb {
public:
    explicit CSExchangeMedal(engine::Node* drawn) : BaseCsb("ClearingHouse_list_01.csb", drawn) {}
    bool init() override;

private:
    void updateMedalCount();
};
