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

// Called when the player's coins have changed. After the draw of the day, the row says that there is no other today.
void CSPremiereGachaBtn::updateCoinCount() {
    constexpr const char* waitForNextDraw = "02";  // the name of an animation
    const bool isDrawn = coins()->isCoinCountCached() && !gachas()->canStartDailyGacha(_gacha.id);
    if (isDrawn) playAnimation(waitForNextDraw);
}
