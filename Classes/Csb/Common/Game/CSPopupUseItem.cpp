#include "Csb/Common/Game/CSPopupUseItem.h"
#include "GameEvents.h"
#include "Module/UI/GrowingWindow.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

// Asks whether to use an item. If the player has none, the popup says so instead, and its button leads to the shop.
bool CSPopupUseItem::init() {
    BasePopup::init();
    const bool hasOne = _offer.owned > 0;
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* plate = need<Panel>(window, "ultrafever");  // named after one item, but shows any item
    plate->setBackgroundPicture(_offer.picture);
    auto* ownedCount = need<Text>(plate, "Text_03");
    ownedCount->setText(std::to_string(_offer.owned));
    auto* message = need<Text>(window, "Text_01");
    message->setText(hasOne ? _offer.question : _offer.textWithoutItem);
    auto* explanation = need<Text>(window, "Text_02");
    explanation->setText(_offer.explanation);
    explanation->setVisible(hasOne);
    Node *useButton = need(window, "btn_2"), *shopButton = need(window, "btn_1");
    useButton->setVisible(hasOne);
    shopButton->setVisible(!hasOne);
    // Without the explanation, the window is less high. The shop button stays at its lower edge.
    if (!hasOne) { changeWindowHeight(window, -explanation->size().height, /*bottomNodes=*/{shopButton->name()}); }
    return true;
}

void CSPopupUseItem::addBtnEvent() {
    addButton("//btn_2", [this] { hide(onTapYes); })->ignoreHastyTaps();
    addButton("//btn_close", [this] { hide(onClose); });
    addButton("//btn_1", [] { dispatchEvent(GameEvent::moveShopScene); });
}
