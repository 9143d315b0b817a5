#include "Csb/ShopScene/CSPopupShopGacha.h"
#include "Csb/Common/Game/CSIconRarity.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Csb/Common/Room/ItemShowcase.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/ShopScene/CSPremiereGachaBtn.h"
#include "GameManager.h"

using namespace engine;

bool CSPopupShopGacha::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    Node *one = need(window, "node_btn_gacha_1"), *ten = need(window, "node_btn_gacha_2");
    if (gachas()->haveDailyPCoinGacha(_gacha)) {
        BtnUseCoin::addOneAndTen(this, one, ten, _gacha);
    } else {
        constexpr float height = 40;
        for (Node* button : {one, ten}) button->removeFromParent();
        auto* draw = make<CSPremiereGachaBtn>(_gacha);
        draw->setY(height);
        window->addChild(draw);
    }
    describeItem(this, window, _item);
    showItem(window, _item, RMGimmickSample::Visitors::Best);
    showEventBonus(need(window, "node_room_furniture_percent"), _item);
    return true;
}

void CSPopupShopGacha::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
