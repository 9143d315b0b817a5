#pragma once
#include "Module/UI/BasePopup.h"

// The frame of an ad that fills most of the screen. The phone's ad library, on the Java side, draws the ad over it.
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
    virtual void setAdVisible(bool visible);

private:
    bool _isAdVisible = false;
};
