#include "Csb/ShopScene/CSPopupShopDescription.h"
#include "Csb/Common/ItemShowcase.h"
#include "Csb/ShopScene/CSShopCharaCom.h"
#include "Csb/ShopScene/CSShopItem.h"
#include "DataModel/Rows.h"
#include "Service/CommonService.h"
#include "Service/EventService.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }

bool CSPopupShopDescription::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    describeItem(this, window, _item);
    showItem(window, _item, RMGimmickSample::Visitors::Any, GimmickCharaShaderType::Gray);
    setUnlockHint();

    using Type = CSBtnDescription::Type;
    _buttons = addPart<CSBtnDescription>(this, need(window, "node_btn_Description"),
                                         _item.isUnlocked ? Type::Buy : Type::Closed);
    _buttons->setNeedTicketCount(_item.getCommonMakeOverItemEntity().ticket);
    _buttons->setPurchaseLocked(!_item.isUnlocked || !_canPurchaseByTicket);
    _buttons->onTap = [this] { dispatchEvent("EVENT_CUSTOM_ON_DECIDE_PURCHASE_ITEM", _item); };
    _buttons->show();
    return true;
}

// What is still closed stands behind a veil, and the shopkeeper tells what opens it.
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
    _buttons->setType(CSBtnDescription::Type::Place);
    _buttons->onTap = [this] {
        if (auto run = onDeploy) run();
    };
}

void CSPopupShopDescription::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] {
        if (!game()->getCommonSvc()->isMainTutorialFinished()) return;
        hide([this] { dispatchEvent("EVENT_CUSTOM_HIDE_POPUP_SHOP_DESC", _item); });
    });
}

bool CSPopupPurchaseRoomExtend::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    need<Text>(window, "Text_01")->setText(_room.extend_title);
    need<Text>(window, "Text_02")->setText(_room.extend_comment);
    need(window, "node_icon_rarity")->setVisible(false);
    showItem(window, MakeOverItemDTO(rowById<BgEntity>(_room.bgId).value_or(BgEntity())));

    Node* frame = need(window, "clipping_2");
    auto addArrow = [frame](CSShopIconArrow::Type type, float x) {
        auto* arrow = make<CSShopIconArrow>(type);
        arrow->setPosition({x, frame->size().height / 2});
        frame->addChild(arrow, topmost);
    };
    addArrow(CSShopIconArrow::Type::Left, 50);
    addArrow(CSShopIconArrow::Type::Right, frame->size().width - 50);

    auto* buttons = addPart<CSBtnDescription>(this, need(window, "node_btn_Description"), CSBtnDescription::Type::Buy);
    buttons->setNeedTicketCount(_room.extend_ticket);
    buttons->setPurchaseLocked(game()->_playerEntity.ticket < _room.extend_ticket);
    buttons->onTap = [this] {
        if (auto run = onPurchaseItem) run(_room);
    };
    buttons->show();
    return true;
}

void CSPopupPurchaseRoomExtend::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}
