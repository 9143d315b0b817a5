#include "Csb/ShopScene/CSPopupShopGacha.h"
#include "Csb/Common/CSIconRarity.h"
#include "Csb/Common/CSMakeOverItem.h"
#include "Csb/Common/ItemShowcase.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "GameManager.h"
#include "engine/ui/Text.h"

using namespace engine;
using Kind = GachaDraw::Kind;

bool CSPopupShopGacha::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    Node *left = need(window, "node_btn_gacha_1"), *right = need(window, "node_btn_gacha_2");
    if (GameManager::getInstance()->getGachaSvc()->haveDailyPCoinGacha(_gacha)) {
        addPart<BtnUseCoin>(this, left, _gacha, Kind::Single);
        addPart<BtnUseCoin>(this, right, _gacha, Kind::Ten);
    } else {
        right->removeFromParent();
        left->setX(window->size().width / 2);
        addPart<BtnUseCoin>(this, left, _gacha, Kind::Daily);
    }
    const CommonMakeOverItemEntity& thing = _item.getCommonMakeOverItemEntity();
    need<Text>(window, "Text_01")->setText(thing.name);
    need<Text>(window, "Text_02")->setText(thing.comment);
    addPart<CSIconRarity>(this, need(window, "node_icon_rarity"))->setRarity(thing.rarity);
    showItem(window, _item);
    showEventBonus(need(window, "node_room_furniture_percent"), _item);
    return true;
}

void CSPopupShopGacha::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}
