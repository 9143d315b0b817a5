#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

// Between two games on the slot machine.
class CSPopupSlotInterstitialAd : public CSPopupInterstitialAd {
protected:
    void setAdVisible(bool visible) override;
};
