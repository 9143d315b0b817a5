#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSBtnClose;

// An ad in a window that can be closed after a few seconds. It is shown when a reward video cannot be played, and no
// full-screen ad is available either.
class CSPopupInterstitialVideoFailedAd : public CSPopupInterstitialAd {
public:
    // Shows a full-screen ad or, if there is none, this popup. Closing either of them sends
    // GameEvent::fullScreenInterstitialClosed, and AdService then gives the player the reward of the video.
    static void open(engine::Node* opener, int z = engine::topmost);  // call this when a reward video fails

    CSPopupInterstitialVideoFailedAd() : CSPopupInterstitialAd("popup_interstitial2.csb") {}
    void show(std::function<void()> shown = {}) override;
    void update(float seconds) override;

protected:
    void initCloseBtn() override;

private:
    CSBtnClose* _closeButton = nullptr;
};
