#pragma once
#include "Csb/Common/CSPopupInterstitialAd.h"

// An ad between two games of the slot machine.
class CSPopupSlotInterstitialAd : public CSPopupInterstitialAd {
protected:
    void setAdVisible(bool visible) override;
};
