#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSBtnClose;

// An ad in a window that can be closed after a few seconds. It is shown when a reward video cannot be played, and no
// full-screen ad is available either.
class CSPopupInterstitialVideoFailedAd : public CSPopupInterstitialAd {
public:
    // Called when a reward video cannot be played. Opens a full-screen ad instead or, if there is none, this popup.
    // When the player closes the ad or the popup, GameEvent::fullScreenInterstitialClosed is sent, and AdService gives
    // the player the reward of the video.
    static void open(engine::Node* opener, int z = engine::topmost);

    CSPopupInterstitialVideoFailedAd() : CSPopupInterstitialAd("popup_interstitial2.csb") {}
    void show(std::function<void()> shown = {}) override;
    void update(float seconds) override;

protected:
    void initCloseBtn() override;

private:
    CSBtnClose* _closeButton = nullptr;
};
