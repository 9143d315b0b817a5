#include "Csb/Common/Game/CSPopupInterstitialAd.h"
#include "Native/AdNativeBridge.h"
#include "engine/base/Frame.h"
#include "engine/scene/Touch.h"
#include <algorithm>

using namespace engine;
using namespace NativeExt;

static constexpr const char* coverTimer = "show_ad_unless_covered";

bool CSPopupInterstitialAd::init() {
    BasePopup::init();
    need(getCsb(), "Goal_popup_BG/ad_area")->setVisible(false);
    setVisible(false);
    initCloseBtn();
    return true;
}

void CSPopupInterstitialAd::initCloseBtn() {
    addButton("//btn_close", [this] { hide(); });
}

void CSPopupInterstitialAd::show(std::function<void()> shown) {
    BasePopup::show([this, shown = std::move(shown)] {
        if (shown) shown();
        showAdUnlessCovered();
        schedule(this, coverTimer, [this](float) { showAdUnlessCovered(); }, /*interval=*/0);
    });
}

// The phone draws the ad in front of the whole game. So the ad has to disappear while another popup covers this one,
// which is checked in every frame.
void CSPopupInterstitialAd::showAdUnlessCovered() {
    const Node* window = need(getCsb(), "Goal_popup_BG");
    // A touch in the middle of the window would reach the window only if no other popup covers it.
    const std::vector<Node*> touchedNodes = nodesAt(getCsb()->toWorld(window->position()));
    const bool isVisible = std::ranges::count(touchedNodes, window) > 0;
    if (isVisible == _isAdVisible) return;
    _isAdVisible = isVisible;
    setAdVisible(isVisible);
}

void CSPopupInterstitialAd::hide(std::function<void()> hidden) {
    unschedule(this, coverTimer);
    _isAdVisible = false;
    setAdVisible(false);
    BasePopup::hide(std::move(hidden));
}

// If the popup was removed without hide(), the Java side would go on drawing the ad over the next screen.
void CSPopupInterstitialAd::onExit() {
    if (_isAdVisible) setAdVisible(false);
    _isAdVisible = false;
    BasePopup::onExit();
}

void CSPopupInterstitialAd::setAdVisible(bool visible) {
    if (visible)
        AdNativeBridge::startAdstirInterstitial();
    else
        AdNativeBridge::stopAdstirInterstitial();
}
