#include "Csb/ShopScene/CSPopupShopGacha.h"
#include "Csb/Common/Game/CSIconRarity.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Csb/Common/Room/ItemShowcase.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/ShopScene/CSPremiereGachaBtn.h"
#include "GameManager.h"

using namespace engine;

// Shows one of the items that the gacha can give, with the buttons to draw from it.
bool CSPopupShopGacha::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    addDrawButtons(window);
    describeItem(this, window, _item);
    // Furniture attracts visitors to a room. So its picture includes some, whom the master data names.
    showItem(window, _item, RMGimmickSample::Visitors::Chosen);
    showEventBonus(need(window, "node_room_furniture_percent"), _item);
    return true;
}

// A premiere gacha only has a button for its single draw of the day.
void CSPopupShopGacha::addDrawButtons(Node* window) {
    Node* oneDraw = need(window, "node_btn_gacha_1");
    Node* tenDraws = need(window, "node_btn_gacha_2");
    if (_gacha.type == GachaType::Premiere) {
        constexpr float buttonY = 40;
        oneDraw->removeFromParent();
        tenDraws->removeFromParent();
        auto* dailyDraw = make<CSPremiereGachaBtn>(_gacha);
        dailyDraw->setY(buttonY);
        window->addChild(dailyDraw);
    } else {
        BtnUseCoin::addDrawButtons(this, oneDraw, tenDraws, _gacha);
    }
}

void CSPopupShopGacha::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
