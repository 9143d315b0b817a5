#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSBtnClose;

// Takes the place of a reward video that could not be played: an ad that covers the whole screen, or, when there is
// none, one in a window that can be closed after some seconds.
class CSPopupInterstitialVideoFailedAd : public CSPopupInterstitialAd {
public:
    // `seen`: the player has seen either of them, and has earned what the video would have given.
    static void open(engine::Node* opener, std::function<void()> seen, int z = engine::topmost);

    explicit CSPopupInterstitialVideoFailedAd(std::function<void()> seen)
        : CSPopupInterstitialAd("popup_interstitial2.csb"), _seen(std::move(seen)) {}
    void show(std::function<void()> shown = {}) override;
    void update(float seconds) override;

protected:
    void initCloseBtn() override;

private:
    std::function<void()> _seen;
    CSBtnClose* _close = nullptr;
};
