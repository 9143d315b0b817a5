#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSBtnClose;

// Takes the place of a reward video that could not be played: an ad that covers the whole screen, or, when there is
// none, one in a window that can be closed after some seconds.
class CSPopupInterstitialVideoFailedAd : public CSPopupInterstitialAd {
public:
    CSPopupInterstitialVideoFailedAd() : CSPopupInterstitialAd("popup_interstitial2.csb") {}
    void show(std::function<void()> shown = {}) override;
    void update(float seconds) override;

    std::function<void()> onHidden;  // the player has seen either of them

protected:
    void initCloseBtn() override;

private:
    CSBtnClose* _close = nullptr;
};
