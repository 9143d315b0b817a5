#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Shop/GiftDTO.h"

class CSGift : public CSMakeOverItem {
public:
    CSGift(GiftDTO gift, engine::Node* layoutNode) : CSMakeOverItem(layoutNode), _gift(std::move(gift)) {}
    bool init() override;

private:
    void showEventReward(const std::string& picture);

    GiftDTO _gift;
};
