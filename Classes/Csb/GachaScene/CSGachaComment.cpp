#include "Csb/GachaScene/CSGachaComment.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/ShopService.h"
#include "engine/ui/Text.h"

using namespace engine;

void CSGachaComment::updateUI(const MakeOverItemDTO& item, bool hasButtons) {
    gotoStartFrameAndPause(hasButtons ? "with_buttons" : "alone");
    _item = item;
    const CommonMakeOverItemEntity& thing = item.getCommonMakeOverItemEntity();
    need<Text>(getCsb(), "comBG_01/Text_01")->setText(thing.name);
    need<Text>(getCsb(), "comBG_01/Text_03")
        ->setText(events()->getEventFactorComment(item.type, thing.id, thing.comment));
}

void CSGachaComment::updateBtn(bool maySell) {
    using Type = CSBtnDescription::Type;
    if (!_buttons) {
        _buttons = addPart<CSBtnDescription>(this, need(getCsb(), "comBG_01/node_btn_Description"), Type::Place);
        _buttons->onTap = [this] { onDeploy(); };
        _buttons->onTapSale = [this] { onSell(); };
        _buttons->show();
        listen(GameEvent::updateCoinCount, [this, owned = rooms()->getTotalCount(_item)] {
            if (rooms()->getTotalCount(_item) < owned) updateBtn(false);  // one was sold, perhaps by an earlier try
        });
    }
    int count = rooms()->getTotalCount(_item);
    _buttons->setType(maySell && shop()->canSell(_item) ? Type::PlaceOrSell : Type::Place);
    _buttons->setCount(count);
}
