#include "Csb/ShopScene/CSPremiereGachaBtn.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "GameManager.h"

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }

bool CSPremiereGachaBtn::init() {
    BaseCsb::init();
    addPart<BtnUseCoin>(this, need(getCsb(), "node_btn_gacha_2"), _gacha, GachaDraw::Kind::Daily);
    updateCoinCount();
    return true;
}

void CSPremiereGachaBtn::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_COIN_COUNT", [this](void*) { updateCoinCount(); });
}

void CSPremiereGachaBtn::updateCoinCount() {
    if (game()->getCoinSvc()->isCoinCountCached() && !game()->getGachaSvc()->canStartDailyGacha(_gacha.id))
        playAnimation("02");
}
