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

// Shows that the next draw has to wait if the player has made the draw of the day. Does nothing until the number of
// coins is known.
void CSPremiereGachaBtn::updateCoinCount() {
    constexpr const char* waitForNextDraw = "02";  // the name of an animation
    const bool isDrawn = coins()->isCoinCountCached() && !gachas()->canStartDailyGacha(_gacha.id);
    if (isDrawn) playAnimation(waitForNextDraw);
}
