#include "Csb/RoomSelectScene/RoomSelectPopups.h"
#include "Csb/Common/CSPopupCoinUse.h"
#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"
#include "Csb/ShopScene/CSShopCharaCom.h"
#include "GameManager.h"
#include "Service/ShopService.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;

static void write(BasePopup* popup, const std::string& text, const std::string& words) {
    need<Text>(popup->getCsb(), "Goal_popup_BG/" + text)->setText(words);
}

static void showRoom(BasePopup* popup, const RoomDTO& room) {
    Node* door = need(popup->getCsb(), "Goal_popup_BG/clipping/node_extension_room");
    addPart<CSRoomSelectListItem>(popup, door, true)->updateViewByDto(room);
}

// ---- Purchase ----

bool CSPopupRoomSelectPurchase::init() {
    BasePopup::init();
    write(this, "Text_01", _room.add_title);
    write(this, "Text_02", _room.add_comment);
    showRoom(this, _room);
    Node* window = need(getCsb(), "Goal_popup_BG");
    need(window, "node_btn_gacha_2")->setVisible(false);
    Node* drawn = need(window, "node_btn_gacha_1");
    drawn->setX(window->size().width / 2);
    auto* button = addPart<CSBtnGacha>(this, drawn);
    button->setBtnType(CSBtnGacha::BtnType::Buy);
    button->setSalePrice(_room.add_coin);
    button->onTap = [this] { onTapPurchase(); };
    return true;
}

void CSPopupRoomSelectPurchase::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}

void CSPopupRoomSelectPurchase::onTapPurchase() {
    auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::Room, _room.add_coin);
    popup->prepare = [room = _room] { return GameManager::getInstance()->getShopSvc()->purchaseRoom(room); };
    popup->onUseCoin = [self = RefPtr(this)](CoinType) {
        if (auto run = self->onPurchased) run();
        self->hide();
    };
    openPopup(this, popup, z());
}

// ---- Not to be had yet ----

bool CSPopupRoomSelectUnReleased::init() {
    BasePopup::init();
    showRoom(this, _room);
    auto* keeper = addPart<CSShopCharaCom>(this, need(getCsb(), "Goal_popup_BG/node_shop_chara_com"));
    keeper->setComment(_room.unlock_hint);
    keeper->setHintVisible(true);
    keeper->show();
    return true;
}

void CSPopupRoomSelectUnReleased::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}

// ---- Lock ----

bool CSPopupRoomSelectLock::init() {
    BasePopup::init();
    write(this, "Text_01", _isLocked ? "鍵をあける" : "鍵をかける");
    write(this, "Text_02", _isLocked ? "お部屋の鍵を開けますか？" : "お部屋に鍵をかけますか？");
    write(this, "Text_03",
          _isLocked ? "※お部屋の鍵をあけるとキャラが\n遊びに来るようになります"
                    : "※お部屋に鍵をかけると今お部屋にいるキャラは\n全員帰り、誰も遊びに来なくなります");
    return true;
}

void CSPopupRoomSelectLock::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
    addButton(1, getCsb(), "//btn_no", [this] { hide(); });
    addButton(2, getCsb(), "//btn_yes", [this] { hide(onTapYes); });
}

void CSPopupRoomSelectGuidance::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}

bool CSPopupRoomRename::init() {
    constexpr int length = 6;
    CSPopupRename::init();
    write(this, "Text_02", "お部屋名変更");
    write(this, "Text", "入力できる名前は最大6文字です");
    setMaxLength(length);
    return true;
}
