#include "Csb/ShopScene/CSPopupShopDescription.h"
#include "Csb/Common/Room/ItemShowcase.h"
#include "Csb/ShopScene/CSShopCharaCom.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Shop/ShopService.h"

using namespace engine;

bool CSPopupShopDescription::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    describeItem(this, window, _item);
    // Furniture is shown with some visitors whom it can attract. All are grey, even those whom the player has met.
    showItem(window, _item, RMGimmickSample::Visitors::Random, GimmickCharaShaderType::Gray);
    setUnlockHint();
    addBuyButton(need(window, "node_btn_Description"));
    return true;
}

// The player buys the item for tickets or, with too few of them, for coins.
void CSPopupShopDescription::addBuyButton(Node* layoutNode) {
    using Type = CSBtnDescription::Type;
    _button = addPart<CSBtnDescription>(this, layoutNode, _item.isUnlocked ? Type::Buy : Type::Closed);
    const Price price = shop()->getPrice(_item);
    if (shop()->mustPayInCoins(_item)) {
        _button->setCoinPrice(price.coins);
        _button->setPurchaseLocked(!shop()->canPurchaseByCoin(_item));
    } else {
        _button->setNeedTicketCount(price.tickets);
        _button->setPurchaseLocked(!shop()->canPurchaseByTicket(_item));
    }
    _button->onTap = [this] { dispatchEvent(GameEvent::onDecidePurchaseItem, _item); };  // the scene then sells it
    _button->show();
}

// The shopkeeper says how to unlock the item.
void CSPopupShopDescription::setUnlockHint() {
    if (_item.isUnlocked) return;
    Node* frame = need(getCsb(), "Goal_popup_BG/hint");
    frame->setVisible(true);
    auto* keeper = addPart<CSShopCharaCom>(this, need(frame, "node_shop_chara_com"));
    keeper->setComment(_item.getCommonMakeOverItemEntity().unlock_hint);
    keeper->setHintVisible(true);
    keeper->show();
}

void CSPopupShopDescription::setDeployBtn() {
    _button->setType(CSBtnDescription::Type::Place);
    _button->onTap = [this] { notify(onDeploy); };
}

void CSPopupShopDescription::addBtnEvent() {
    auto onHidden = [this] { dispatchEvent(GameEvent::hidePopupShopDesc, _item); };
    auto* closeButton = addButton("//btn_close", [this, onHidden] { hide(onHidden); });
    // In the tutorial, the player must buy the item.
    const bool mayClose = common()->isMainTutorialFinished();
    closeButton->setUnlocked(mayClose);
}
