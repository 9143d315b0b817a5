#include "Csb/CasinoScene/CSBtnTV.h"
#include "GameManager.h"
#include "Service/CasinoService.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

static CasinoService* casino() { return GameManager::getInstance()->getCasinoSvc(); }

bool CSBtnTV::init() {
    BaseCsb::init();
    addButton(0, getCsb(), "//btn_casino_TV_01", [] {
        if (casino()->canShowVideoInCasino()) dispatchEvent("EVENT_CUSTOM_ON_TAP_BTN_TV");
    });
    updateTimeLeft();
    schedule(
        this, "updateTimeLeft", [this](float) { updateTimeLeft(); }, 1);
    return true;
}

void CSBtnTV::updateTimeLeft() {
    bool isReady = casino()->canShowVideoInCasino();
    playAnimation(isReady ? "default_01" : "default_02");
    if (isReady) return;
    std::string minutes = std::to_string(casino()->getTimeLeftToShowVideo());
    need<Text>(getCsb(), "btn_node/Text_01")->setText((minutes.size() < 2 ? "0" : "") + minutes);
}
