#include "Csb/Common/Shop/CSGift.h"

using namespace engine;

// Shows what the gift contains, and how much of it, with the amount in yellow.
bool CSGift::init() {
    CSMakeOverItem::init();
    initUIByType(_gift.type, _gift.amount, /*item=*/_gift.item, _gift.item.clothes);
    playAnimation("login_01");  // the layout's look for gifts
    if (_gift.eventImage) showEventReward(*_gift.eventImage);
    colorAmountYellow();
    return true;
}

// Called for an event's item, ticket or story. Replaces the picture of initUIByType(), which is the same for all
// events, by the event's own.
void CSGift::showEventReward(const std::string& picture) {
    setItemImage(picture);
    const bool isCounted = _gift.type != GoodsCode::eventStory;
    if (isCounted) setCount(_gift.amount);
}
