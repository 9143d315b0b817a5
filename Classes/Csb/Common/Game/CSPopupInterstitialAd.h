#pragma once
#include "Module/UI/BasePopup.h"

// The frame around an ad that fills most of the screen. The Java side draws the ad itself, in front of everything.
class CSPopupInterstitialAd : public BasePopup {
public:
    CSPopupInterstitialAd() : CSPopupInterstitialAd("popup_interstitial.csb") {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void hide(std::function<void()> hidden = {}) override;
    void onExit() override;

protected:
    using BasePopup::BasePopup;
    virtual void initCloseBtn();
    virtual void setAdVisible(bool visible);  // the frame stays

private:
    void showAdUnlessCovered();

    bool _isAdVisible = false;
};
