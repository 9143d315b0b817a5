#include "Csb/Common/Shop/CSGift.h"

using namespace engine;

bool CSGift::init() {
    CSMakeOverItem::init();
    initUIByType(_gift.type, _gift.amount, _gift.item, _gift.item.clothes);
    playAnimation("login_01");
    const bool isEventReward = _gift.eventImage.has_value(), isStory = _gift.type == GoodsCode::eventStory;
    if (isEventReward) setItemImage(*_gift.eventImage);
    if (isEventReward && !isStory) setCount(_gift.amount);
    markAsReward();
    return true;
}
