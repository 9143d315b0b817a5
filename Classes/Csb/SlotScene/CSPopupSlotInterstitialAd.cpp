#include "Csb/SlotScene/CSPopupSlotInterstitialAd.h"
#include "Native/AdNativeBridge.h"

void CSPopupSlotInterstitialAd::setAdVisible(bool visible) {
    if (visible)
        NativeExt::AdNativeBridge::startAdstirInterstitialSlot();
    else
        NativeExt::AdNativeBridge::stopAdstirInterstitialSlot();
}
