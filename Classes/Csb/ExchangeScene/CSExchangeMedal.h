#pragma once
#include "Module/UI/BaseCsb.h"

// The player's medals, above what they buy.
class CSExchangeMedal : public BaseCsb {
public:
    explicit CSExchangeMedal(engine::Node* drawn) : BaseCsb("ClearingHouse_list_01.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void updateMedalCount();
};
