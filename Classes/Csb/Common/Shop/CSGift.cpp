#include "Csb/Common/Shop/CSGift.h"

using namespace engine;

bool CSGift::init() {
    constexpr Color yellow{255, 252, 0};
    CSMakeOverItem::init();
    initUIByType(_gift.type, _gift.amount, _gift.item, _gift.item.clothes);
    playAnimation("login_01");
    if (_gift.eventImage) setItemImage(*_gift.eventImage);
    if (_gift.eventImage && _gift.type != GoodsCode::eventStory) setCount(_gift.amount);
    for (const char* text : {"Text_01", "Text_X"})
        need(getAll(), "node_interior_Text/" + std::string(text))->setColor(yellow);
    return true;
}
