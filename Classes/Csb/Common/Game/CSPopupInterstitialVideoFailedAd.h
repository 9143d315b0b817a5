#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSBtnClose;

// An ad in a window that can be closed after a few seconds.
class CSPopupInterstitialVideoFailedAd : public CSPopupInterstitialAd {
public:
    // For a reward video that cannot be played: opens a full-screen ad instead or, if there is none, this popup. When
    // the player closes it, GameEvent::fullScreenInterstitialClosed is sent, and AdService gives the player the reward
    // of the video.
    static void open(engine::Node* opener, int z = engine::topmost);

    CSPopupInterstitialVideoFailedAd() : CSPopupInterstitialAd("popup_interstitial2.csb") {}
    void show(std::function<void()> shown = {}) override;
    void update(float seconds) override;

protected:
    void initCloseBtn() override;

private:
    CSBtnClose* _closeButton = nullptr;
};
