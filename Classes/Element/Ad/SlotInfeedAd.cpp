#include "Element/Ad/SlotInfeedAd.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"

using namespace engine;
using namespace PWUtils::StringUtil;

bool SlotInfeedAd::init() {
    AdstirInfeedClient::init();
    _title = need<Text>(getCsb(), "Text_PR");
    _tapArea = need<Widget>(getCsb(), "Panel");
    _picture = need(getCsb(), "ad_area");
    return true;
}

void SlotInfeedAd::onEnterTransitionDidFinish() {
    AdstirInfeedClient::onEnterTransitionDidFinish();
    float interval = casino()->getCasinoParam().slot_infeed_update_interval;
    if (interval > 0) schedule(this, "updateAd", [this](float) { getAdInfeed(); }, interval);
}

void SlotInfeedAd::onExitTransitionDidStart() {
    AdstirInfeedClient::onExitTransitionDidStart();
    unschedule(this, "updateAd");
}

void SlotInfeedAd::updateUI(const NativeAd& ad) {
    constexpr int maxLength = 20;
    AdstirInfeedClient::updateUI(ad);
    _title->setText("[PR]" + getAbridgeText(ad.description, maxLength, true));
}
