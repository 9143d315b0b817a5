#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSBtnClose;

// An ad in a window that can be closed after a few seconds. It takes the place of a reward video that could not be
// played, when the device has no full-screen ad either.
class CSPopupInterstitialVideoFailedAd : public CSPopupInterstitialAd {
public:
    // Shows either kind of ad. GameEvent::fullScreenInterstitialClosed tells the end of both, and AdService pays.
    static void open(engine::Node* opener, int z = engine::topmost);

    CSPopupInterstitialVideoFailedAd() : CSPopupInterstitialAd("popup_interstitial2.csb") {}
    void show(std::function<void()> shown = {}) override;
    void update(float seconds) override;

protected:
    void initCloseBtn() override;

private:
    CSBtnClose* _close = nullptr;
};
