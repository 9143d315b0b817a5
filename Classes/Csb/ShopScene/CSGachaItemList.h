#pragma once
#include "DataModel/Shop/GachaHistoryDTO.h"
#include "Module/UI/BaseCsb.h"

// A row of the history of draws: the thing, how it was drawn, and when.
class CSGachaItemList : public BaseCsb {
public:
    explicit CSGachaItemList(const GachaHistoryDTO& draw) : BaseCsb("shop_gacha_history_list.csb"), _draw(draw) {}
    bool init() override;

private:
    void writeSource();

    GachaHistoryDTO _draw;
};
