#pragma once
#include "DataModel/Shop/GachaHistoryDTO.h"
#include "Module/UI/BaseCsb.h"

// A drawn item in the gacha history, with the kind of draw and the date.
class CSGachaItemList : public BaseCsb {
public:
    explicit CSGachaItemList(const GachaHistoryDTO& draw) : BaseCsb("shop_gacha_history_list.csb"), _draw(draw) {}
    bool init() override;

private:
    void showDrawType();

    GachaHistoryDTO _draw;
};
