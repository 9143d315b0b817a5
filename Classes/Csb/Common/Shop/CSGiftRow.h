#pragma once
#include "DataModel/Shop/GiftDTO.h"
#include "Module/UI/BaseCsb.h"

class CSGiftRow : public BaseCsb {
public:
    CSGiftRow(GiftDTO gift, int index);
    static engine::Size getRowSize(const GiftDTO& gift);  // depends on its texts
    bool init() override;
    std::function<void(int index)> onTapReceive;  // the tap locks the button

private:
    GiftDTO _gift;
    int _index;
};
