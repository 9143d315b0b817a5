#pragma once
#include "Module/UI/BaseCsb.h"

class CSExchangeMedal : public BaseCsb {
public:
    explicit CSExchangeMedal(engine::Node* layoutNode) : BaseCsb("ClearingHouse_list_01.csb", layoutNode) {}
    bool init() override;

private:
    void updateMedalCount();
};
