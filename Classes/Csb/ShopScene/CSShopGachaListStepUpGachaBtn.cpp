#include "Csb/ShopScene/CSShopGachaListStepUpGachaBtn.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/ShopScene/StepPicture.h"
#include "GameManager.h"
#include "engine/ui/Text.h"

using namespace engine;

// The steps of this gacha are drawn one after the other, and each of them only once.
bool CSShopGachaListStepUpGachaBtn::init() {
    BaseCsb::init();
    addButton("//btn_Detail", [this] { onTapDetailBtn(); });
    auto step = gachas()->getCurrentStep(_gacha.id);
    if (!step) return true;  // the player has drawn the last step
    showStepNumber(need<Sprite>(getCsb(), "shop_step_BGcom/shop_step"), step->step_count);
    const std::string lastStep = std::to_string(gachas()->getStepUpGachaBaseInfoList(_gacha.id).size());
    need<Text>(getCsb(), "Text_02")->setText("※" + lastStep + "ステップ目のガチャを引いた後、このガチャは終了します");
    addPart<BtnUseCoin>(this, need(getCsb(), "node_btn_gacha"), _gacha, GachaDraw::Kind::Step);
    return true;
}
