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
        _isAdVisible = true;
        setAdVisible(true);
    });
}

void CSPopupInterstitialAd::hide(std::function<void()> hidden) {
    _isAdVisible = false;
    setAdVisible(false);
    BasePopup::hide(std::move(hidden));
}

// Without hide(), the Java side would go on drawing the ad over the next screen.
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
