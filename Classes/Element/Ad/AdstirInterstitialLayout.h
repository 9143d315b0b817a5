#pragma once
#include "Element/Ad/SharedAdLayout.h"

// Ads for a popup. Currently unused.
class AdstirInterstitialLayout : public SharedAdLayout<AdstirInterstitialLayout> {
public:
    AdstirInterstitialLayout() : SharedAdLayout("interstitial.html", {600, 500}) {}
};
