#include "Csb/CasinoScene/CSBtnTV.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

static const std::string countdown = "updateTimeLeft";

bool CSBtnTV::init() {
    BaseCsb::init();
    addButton("//btn_casino_TV_01", [] {
        if (casino()->canShowVideoInCasino()) dispatchEvent(GameEvent::onTapBtnTv);
    });
    gotoStartFrameAndPause("show_01");
    return true;
}

void CSBtnTV::show() {
    writeMinutes();
    playAnimation(casino()->canShowVideoInCasino() ? "show_01" : "show_02", false,
                  [this] { schedule(this, countdown, [this](float) { updateTimeLeft(); }, 1); });
}

void CSBtnTV::hide() {
    unschedule(this, countdown);
    playAnimation(casino()->canShowVideoInCasino() ? "hide_01" : "hide_02");
}

void CSBtnTV::updateTimeLeft() {
    writeMinutes();
    playAnimation(casino()->canShowVideoInCasino() ? "default_01" : "default_02");
}

void CSBtnTV::writeMinutes() {
    if (casino()->canShowVideoInCasino()) return;
    need<Text>(getCsb(), "btn_node/Text_01")
        ->setText(PWUtils::StringUtil::padded(casino()->getTimeLeftToShowVideo(), 2));
}
