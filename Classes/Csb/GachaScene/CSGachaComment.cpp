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
    const CommonMakeOverItemEntity& details = item.getCommonMakeOverItemEntity();
    auto* name = need<Text>(getCsb(), "comBG_01/Text_01");
    auto* description = need<Text>(getCsb(), "comBG_01/Text_03");
    name->setText(details.name);
    // The description also tells the item's bonus in an event.
    description->setText(events()->getEventFactorComment(item.type, details.id, details.comment));
}

void CSGachaComment::updateBtn(bool offersSale) {
    using Type = CSBtnDescription::Type;
    if (!_buttons) addButtons();
    _buttons->setType(offersSale && shop()->canSell(_item) ? Type::PlaceOrSell : Type::Place);
    _buttons->setCount(rooms()->getTotalCount(_item));
}

// After a draw from a gacha, the player can place the new item in a room at once, or sell it.
void CSGachaComment::addButtons() {
    Node* layoutNode = need(getCsb(), "comBG_01/node_btn_Description");
    _buttons = addPart<CSBtnDescription>(this, layoutNode, CSBtnDescription::Type::Place);
    _buttons->onTap = [this] { onDeploy(); };
    _buttons->onTapSale = [this] { onSell(); };
    _buttons->show();

    const int countBeforeSale = rooms()->getTotalCount(_item);
    listen(GameEvent::ownedChanged, [this, countBeforeSale] {
        const bool isSold = rooms()->getTotalCount(_item) < countBeforeSale;
        if (isSold) updateBtn(/*offersSale=*/false);  // only the drawn copy can be sold here, so that button goes
    });
}
