#include "Csb/Common/Shop/CSGift.h"

using namespace engine;

bool CSGift::init() {
    CSMakeOverItem::init();
    initUIByType(_gift.type, _gift.amount, _gift.item, _gift.item.clothes);
    playAnimation("login_01");
    if (_gift.eventImage) setItemImage(*_gift.eventImage);
    if (_gift.eventImage && _gift.type != GoodsCode::eventStory) setCount(_gift.amount);
    markAsReward();
    return true;
}
