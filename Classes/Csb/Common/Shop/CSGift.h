#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Shop/GiftDTO.h"

// The cell that shows what a gift contains. Unlike CSMakeOverItem, it can also show the rewards of events.
class CSGift : public CSMakeOverItem {
public:
    CSGift(GiftDTO gift, engine::Node* layoutNode) : CSMakeOverItem(layoutNode), _gift(std::move(gift)) {}
    bool init() override;

private:
    void showEventReward(const std::string& picture);

    GiftDTO _gift;
};
