#include "Csb/InteriorScene/CSPopupInterior.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Csb/Common/Room/ItemShowcase.h"
#include "Csb/Common/Story/CSCurtain.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/ShopService.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows the item and its description. An item that the player could win is shown with its best visitors, and without
// buttons.
bool CSPopupInterior::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    describeItem(this, window, _item);
    showEventBonus(need(window, "node_room_furniture_percent"), _item);
    using Visitors = RMGimmickSample::Visitors;
    showItem(window, _item, _isViewOnly ? Visitors::Best : Visitors::Any, _shader);
    setExpansiondButtonVisible(false);

    _buttons = addPart<CSBtnDescription>(this, need(window, "node_btn_Description"), CSBtnDescription::Type::Place);
    _buttons->onTap = [this] { notify(onDecide); };
    _buttons->onTapSale = [this] { notify(onTapSell); };
    updateOwnedCount();
    return true;
}

void CSPopupInterior::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::ownedChanged, [this] {  // a copy may have been sold
        _item = ZutaUtils::DataUtil::getCurrent(_item);
        updateOwnedCount();
    });
}

// Called when the popup opens and when the player has sold a copy. Offers what can be done with the remaining copies.
void CSPopupInterior::updateOwnedCount() {
    using Type = CSBtnDescription::Type;
    need(getCsb(), "Goal_popup_BG/placement")->setVisible(_item.isInUse);
    if (_isViewOnly) return;
    const bool hasUnplacedCopy = rooms()->getUnsedCount(_item) > 0;
    if (shop()->canSell(_item))
        _buttons->setType(Type::PlaceOrSell);
    else
        _buttons->setType(hasUnplacedCopy ? Type::Place : Type::Move);
    _buttons->setCount(rooms()->getTotalCount(_item));
    _buttons->show();
}

void CSPopupInterior::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
    addButton("//btn_expansion", [this] { onTapExpansion(); });
}

// ---- The poster in full size ----

void CSPopupInterior::setExpansiondButtonVisible(bool visible) {
    const bool hasLargePicture = _item.type == MakeOverItemType::Poster && fileExists(_item.poster.image_L);
    need(getCsb(), "Goal_popup_BG/btn_expansion")->setVisible(visible && hasLargePicture);
}

// A white curtain closes, the poster appears at full size behind it, and the curtain opens again.
void CSPopupInterior::onTapExpansion() {
    auto* curtain = make<CSCurtain>(CSCurtain::Type::White);
    addChild(curtain, topmost);
    curtain->playInOutAnimation([this] {
        NativeExt::AdNativeBridge::stopAdstirBanner();
        showExpansionUI();
    });
}

// Called while the curtain hides the screen. Shows the poster on a layout of its own, over the popup.
void CSPopupInterior::showExpansionUI() {
    _expansion = make<SimpleCsb>("interior_poster.csb");
    addChild(_expansion);
    auto* panel = need<Widget>(_expansion->getCsb(), "Panel");
    auto* poster = make<Sprite>(_item.poster.image_L);
    poster->setPosition({panel->size().width / 2, panel->size().height / 2});
    panel->addChild(poster);
    // The close button stays hidden until the picture is touched.
    Node* close = need(_expansion->getCsb(), "Layer/btn_close");
    close->setVisible(false);
    panel->onTouch([close](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) close->setVisible(true);
    });
    _expansion->addButton("//btn_close", [this] { onTapBackToList(); });
}

// Removes the poster behind a curtain, as it has appeared.
void CSPopupInterior::onTapBackToList() {
    auto* curtain = make<CSCurtain>(CSCurtain::Type::White);
    addChild(curtain, topmost);
    curtain->playInOutAnimation([this] {
        _expansion->removeFromParent();
        NativeExt::AdNativeBridge::startAdstirBanner();
    });
}
