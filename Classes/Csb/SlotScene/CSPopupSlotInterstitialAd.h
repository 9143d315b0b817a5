#pragma once
#include "Csb/Common/Game/CSPopupInterstitialAd.h"

// An ad between two games of the slot machine.
class CSPopupSlotInterstitialAd : public CSPopupInterstitialAd {
protected:
    void setAdVisible(bool visible) override;
};
