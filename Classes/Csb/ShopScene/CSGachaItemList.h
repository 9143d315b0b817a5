#pragma once
#include "DataModel/Shop/GachaHistoryDTO.h"
#include "Module/UI/BaseCsb.h"

// A row of the gacha history: the item that was drawn, in what kind of draw, and when.
class CSGachaItemList : public BaseCsb {
public:
    explicit CSGachaItemList(const GachaHistoryDTO& draw) : BaseCsb("shop_gacha_history_list.csb"), _draw(draw) {}
    bool init() override;

private:
    void showDrawType();

    GachaHistoryDTO _draw;
};
