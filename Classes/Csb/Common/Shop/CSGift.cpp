#include "Csb/Common/Shop/CSGift.h"

using namespace engine;

// Shows what the gift contains, and how much of it, with the amount in yellow.
bool CSGift::init() {
    CSMakeOverItem::init();
    initUIByType(_gift.type, _gift.amount, _gift.item, _gift.item.clothes);
    playAnimation("login_01");                                // the layout's look for gifts
    const bool isEventReward = _gift.eventImage.has_value();  // initUIByType() does not know such a picture
    if (isEventReward) {
        setItemImage(*_gift.eventImage);
        const bool isStory = _gift.type == GoodsCode::eventStory;
        if (!isStory) setCount(_gift.amount);  // a story is not counted
    }
    colorAmountYellow();
    return true;
}
