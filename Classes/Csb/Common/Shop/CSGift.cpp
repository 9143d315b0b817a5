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

// Shows an event's item, ticket or story. initUIByType() has shown another picture, as each event has its own pictures.
void CSGift::showEventReward(const std::string& picture) {
    setItemImage(picture);
    const bool isCounted = _gift.type != GoodsCode::eventStory;
    if (isCounted) setCount(_gift.amount);
}
