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

// Shows a piece of furniture, a wallpaper or a poster. If the player owns it, buttons offer to place or to sell it.
// They are missing if it is only a prize that the player could win (`_isViewOnly`).
bool CSPopupInterior::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    describeItem(this, window, _item);
    showEventBonus(need(window, "node_room_furniture_percent"), _item);
    // Furniture is shown with characters on it: always the same ones for a prize, else random ones.
    using enum RMGimmickSample::Visitors;
    showItem(window, _item, _isViewOnly ? Chosen : Random, _shader);
    setExpansiondButtonVisible(false);  // hides the button that shows a poster at full size
    addButtons();
    updateInRoomSign();  // marks an item that is in one of the player's rooms
    updateButtons();     // they depend on how many copies the player has, as the last one cannot be sold
    return true;
}

void CSPopupInterior::addButtons() {
    Node* window = need(getCsb(), "Goal_popup_BG");
    _buttons = addPart<CSBtnDescription>(this, need(window, "node_btn_Description"), CSBtnDescription::Type::Place);
    _buttons->onTap = [this] { notify(onDecide); };
    _buttons->onTapSale = [this] { notify(onTapSell); };
}

void CSPopupInterior::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    // The player can sell copies of the item while the popup is open, and its buttons depend on how many are left.
    listen(GameEvent::ownedChanged, [this] {
        _item = ZutaUtils::DataUtil::getCurrent(_item);  // reads again whether a copy is in a room
        updateInRoomSign();
        updateButtons();
    });
}

void CSPopupInterior::updateInRoomSign() { need(getCsb(), "Goal_popup_BG/placement")->setVisible(_item.isInUse); }

void CSPopupInterior::updateButtons() {
    if (_isViewOnly) return;
    _buttons->setType(chooseButtons());
    _buttons->setCount(rooms()->getTotalCount(_item));
    _buttons->show();
}

// The last copy cannot be sold. If all copies are in rooms, one can move to another room.
CSBtnDescription::Type CSPopupInterior::chooseButtons() const {
    using enum CSBtnDescription::Type;
    if (shop()->canSell(_item)) return PlaceOrSell;
    const bool hasUnplacedCopy = rooms()->getUnsedCount(_item) > 0;
    return hasUnplacedCopy ? Place : Move;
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

void CSPopupInterior::playCurtain(std::function<void()> onClosed) {
    auto* curtain = make<CSCurtain>(CSCurtain::Type::White);
    addChild(curtain, topmost);
    curtain->playInOutAnimation(std::move(onClosed));
}

void CSPopupInterior::onTapExpansion() {
    playCurtain([this] {
        NativeExt::AdNativeBridge::stopAdstirBanner();  // it would cover a part of the poster
        showExpansionUI();
    });
}

// Shows the poster at full size, in front of the popup.
void CSPopupInterior::showExpansionUI() {
    _fullSizePoster = make<SimpleCsb>("interior_poster.csb");
    addChild(_fullSizePoster);
    auto* panel = need<Widget>(_fullSizePoster->getCsb(), "Panel");
    auto* poster = make<Sprite>(_item.poster.image_L);
    poster->setPosition({panel->size().width / 2, panel->size().height / 2});
    panel->addChild(poster);
    addPosterCloseButton(panel);
}

// Until the player touches the poster, nothing covers it.
void CSPopupInterior::addPosterCloseButton(Widget* panel) {
    Node* close = need(_fullSizePoster->getCsb(), "Layer/btn_close");
    close->setVisible(false);
    panel->setTouchFunction([close](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) close->setVisible(true);
    });
    _fullSizePoster->addButton("//btn_close", [this] { onTapBackToList(); });
}

void CSPopupInterior::onTapBackToList() {
    playCurtain([this] {
        _fullSizePoster->removeFromParent();
        NativeExt::AdNativeBridge::startAdstirBanner();
    });
}
