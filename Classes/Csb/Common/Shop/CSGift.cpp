#include "Csb/Common/Shop/CSGift.h"

using namespace engine;

// In the gift box, this cell stands beside the gift's name and message.
bool CSGift::init() {
    CSMakeOverItem::init();
    initUIByType(_gift.type, _gift.amount, /*item=*/_gift.item, _gift.item.clothes);
    playAnimation("login_01");  // the layout's look for gifts
    if (_gift.eventImage) showEventReward(*_gift.eventImage);
    colorAmountYellow();
    return true;
}

// For an event's item, ticket or story, whose usual picture is the same for all events.
void CSGift::showEventReward(const std::string& picture) {
    setItemImage(picture);
    const bool isCounted = _gift.type != GoodsCode::eventStory;
    if (isCounted) setCount(_gift.amount);
}
