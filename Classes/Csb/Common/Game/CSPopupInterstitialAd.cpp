#include "Csb/Common/Game/CSPopupInterstitialAd.h"
#include "Native/AdNativeBridge.h"

using namespace engine;
using namespace NativeExt;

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
        _isAdUp = true;
        setAdVisible(true);
    });
}

void CSPopupInterstitialAd::hide(std::function<void()> hidden) {
    _isAdUp = false;
    setAdVisible(false);
    BasePopup::hide(std::move(hidden));
}

// Hides the ad, which the Java side would otherwise keep drawing over the next screen.
void CSPopupInterstitialAd::onExit() {
    if (std::exchange(_isAdUp, false)) setAdVisible(false);
    BasePopup::onExit();
}

void CSPopupInterstitialAd::setAdVisible(bool visible) {
    if (visible)
        AdNativeBridge::startAdstirInterstitial();
    else
        AdNativeBridge::stopAdstirInterstitial();
}
