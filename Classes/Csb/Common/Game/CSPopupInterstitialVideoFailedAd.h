#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSBtnClose;

// An ad in a window that can be closed after a few seconds.
class CSPopupInterstitialVideoFailedAd : public CSPopupInterstitialAd {
public:
    // Call this if a reward video cannot be shown. Opens a full-screen ad or, if the phone has none, this popup. When
    // the ad is closed, AdService gives the video's reward, and GameEvent::fullScreenInterstitialClosed is sent.
    static void open(engine::Node* opener, int z = engine::topmost);

    CSPopupInterstitialVideoFailedAd() : CSPopupInterstitialAd("popup_interstitial2.csb") {}
    void show(std::function<void()> shown = {}) override;
    void update(float seconds) override;

protected:
    void initCloseBtn() override;

private:
    CSBtnClose* _closeButton = nullptr;
};
