#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSBtnClose;

// Shown instead of a reward video that could not be played: a full-screen ad or, when there is none, an ad in a window
// that can be closed after a few seconds.
class CSPopupInterstitialVideoFailedAd : public CSPopupInterstitialAd {
public:
    // `seen` is called when the player has seen either kind of ad, and so has earned the video's reward.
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
