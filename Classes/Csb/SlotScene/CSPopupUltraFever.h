#pragma once
#include "Csb/Common/Game/CSPopupUseItem.h"

// Asks whether to start an ultra fever, in which the slot machine pays more, for a special ticket.
class CSPopupUltraFever : public CSPopupUseItem {
public:
    CSPopupUltraFever() : CSPopupUseItem(getOffer()) {}

private:
    static Offer getOffer();
};
