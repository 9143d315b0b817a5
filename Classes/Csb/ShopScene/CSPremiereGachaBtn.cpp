#include "Csb/ShopScene/CSPremiereGachaBtn.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "GameEvents.h"
#include "GameManager.h"

using namespace engine;

bool CSPremiereGachaBtn::init() {
    BaseCsb::init();
    addPart<BtnUseCoin>(this, need(getCsb(), "node_btn_gacha_2"), _gacha, GachaDraw::Kind::Daily);
    updateCoinCount();
    return true;
}

void CSPremiereGachaBtn::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateCoinCount(); });
}

void CSPremiereGachaBtn::updateCoinCount() {
    constexpr const char* waitForNextDraw = "02";
    const bool isDrawn = coins()->isCoinCountCached() && !gachas()->canStartDailyGacha(_gacha.id);
    if (isDrawn) playAnimation(waitForNextDraw);
}
