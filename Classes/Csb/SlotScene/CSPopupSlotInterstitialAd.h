#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

class CSPopupSlotInterstitialAd : public CSPopupInterstitialAd {
protected:
    void setAdVisible(bool visible) override;
};
