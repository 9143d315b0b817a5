#pragma once
#include "Element/Ad/SharedAdLayout.h"

// The page of ads for a popup. The game currently does not use it.
class AdstirInterstitialLayout : public SharedAdLayout<AdstirInterstitialLayout> {
public:
    AdstirInterstitialLayout() : SharedAdLayout("interstitial.html", {600, 500}) {}
};
