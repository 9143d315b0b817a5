#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/Common/Game/CSBtnClose.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Service/Server/ServerService.h"
#include "engine/ui/Controls.h"

using namespace engine;

void CSPopupInterstitialVideoFailedAd::open(Node* opener, int z) {
    api()->requestFailedVideoLog();
    const bool hasFullScreenAd = NativeExt::AdNativeBridge::startAdstirInterstitialVideoFailed();
    if (!hasFullScreenAd) openPopup(opener, make<CSPopupInterstitialVideoFailedAd>(), z);
}

void CSPopupInterstitialVideoFailedAd::initCloseBtn() {
    need<LoadingBar>(getCsb(), "//LoadingBar")->setPercent(0);
    _closeButton = addPart<CSBtnClose>(this, need(getCsb(), "//btn_close_node/btn_close_node"));
    _closeButton->onTap = [this] { hide([] { dispatchEvent(GameEvent::fullScreenInterstitialClosed); }); };
    _closeButton->getCsb()->setVisible(false);
}

void CSPopupInterstitialVideoFailedAd::show(std::function<void()> shown) {
    CSPopupInterstitialAd::show([this, shown = std::move(shown)] {
        if (shown) shown();
        setUpdating(true);
    });
}

// This ad replaces a video that cannot be shown. The player can close it when the bar is full.
void CSPopupInterstitialVideoFailedAd::update(float seconds) {
    const float secondsToWait = game()->getCommonParam().failed_video_interstitial_interval_android;
    auto* bar = need<LoadingBar>(getCsb(), "//LoadingBar");
    if (secondsToWait > 0)
        bar->setPercent(bar->percent() + seconds / secondsToWait * 100);
    else
        bar->setPercent(100);  // the player can close the ad at once
    const bool isFull = bar->percent() >= 100;
    if (!isFull) return;
    setUpdating(false);
    _closeButton->getCsb()->setVisible(true);
    _closeButton->show();
}
