#pragma once
#include "Element/Ad/SharedAdLayout.h"

// The page of ads for a popup. No popup of today's game has it.
class AdstirInterstitialLayout : public SharedAdLayout<AdstirInterstitialLayout> {
public:
    AdstirInterstitialLayout() : SharedAdLayout("interstitial.html", {600, 500}) {}
};
