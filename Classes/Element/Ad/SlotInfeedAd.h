#pragma once
#include "Element/Ad/AdstirInfeedClient.h"

// The master data say how often the ad changes.
class SlotInfeedAd : public AdstirInfeedClient {
public:
    explicit SlotInfeedAd(engine::Node* drawn) : AdstirInfeedClient("slot_infield.csb", "NATIVE_SLOT", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;

protected:
    void updateUI(const NativeAd& ad) override;
};
