#include "Csb/CasinoScene/CSBtnTV.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

static const std::string countdown = "updateTimeLeft";

// The animations that end in "_02" show the minutes until the next video.
static std::string withState(const std::string& animation) {
    return animation + (casino()->canShowVideoInCasino() ? "_01" : "_02");
}

// After a tap, the casino asks whether to watch a video for tickets.
bool CSBtnTV::init() {
    BaseCsb::init();
    addButton("//btn_casino_TV_01", [] {
        if (casino()->canShowVideoInCasino()) dispatchEvent(GameEvent::onTapBtnTv);
    });
    gotoStartFrameAndPause("show_01");  // hidden until show()
    return true;
}

void CSBtnTV::show() {
    auto startCountdown = [this] { schedule(this, countdown, [this](float) { updateTimeLeft(); }, /*interval=*/1); };
    showMinutes();
    playAnimation(withState("show"), startCountdown);
}

void CSBtnTV::hide() {
    unschedule(this, countdown);
    playAnimation(withState("hide"));
}

void CSBtnTV::updateTimeLeft() {
    showMinutes();
    playAnimation(withState("default"));
}

void CSBtnTV::showMinutes() {
    if (casino()->canShowVideoInCasino()) return;
    need<Text>(getCsb(), "btn_node/Text_01")
        ->setText(PWUtils::StringUtil::padded(casino()->getTimeLeftToShowVideo(), /*digits=*/2));
}
