#pragma once
#include "Csb/Common/Game/CSPopupUseItem.h"

// Offers an ultra fever, in which everything pays more, for a ticket of its own.
class CSPopupUltraFever : public CSPopupUseItem {
public:
    CSPopupUltraFever() : CSPopupUseItem(offer()) {}

private:
    static Offer offer();
};
