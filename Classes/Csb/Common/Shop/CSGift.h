#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Shop/GiftDTO.h"

// The cell that shows a gift's content. Beyond what CSMakeOverItem shows, it can show event rewards.
class CSGift : public CSMakeOverItem {
public:
    CSGift(GiftDTO gift, engine::Node* drawn) : CSMakeOverItem(drawn), _gift(std::move(gift)) {}
    bool init() override;

private:
    GiftDTO _gift;
};
