#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Shop/GiftDTO.h"

// What a gift holds. Beside all that other cells show, these know the rewards of events.
class CSGift : public CSMakeOverItem {
public:
    CSGift(GiftDTO gift, engine::Node* drawn) : CSMakeOverItem(drawn), _gift(std::move(gift)) {}
    bool init() override;

private:
    GiftDTO _gift;
};
