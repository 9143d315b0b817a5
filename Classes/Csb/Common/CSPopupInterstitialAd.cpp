#include "Csb/Common/CSPopupInterstitialAd.h"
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
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}

void CSPopupInterstitialAd::show(std::function<void()> shown) {
    BasePopup::show([shown = std::move(shown)] {
        if (shown) shown();
        AdNativeBridge::startAdstirInterstitial();
    });
}

void CSPopupInterstitialAd::hide(std::function<void()> hidden) {
    AdNativeBridge::stopAdstirInterstitial();
    BasePopup::hide(std::move(hidden));
}
