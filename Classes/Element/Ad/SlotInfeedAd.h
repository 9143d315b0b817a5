#pragma once
#include "Element/Ad/AdstirInfeedClient.h"

// The ad on the slot machine. Another ad replaces it again and again, after an interval that the master data sets.
class SlotInfeedAd : public AdstirInfeedClient {
public:
    explicit SlotInfeedAd(engine::Node* drawn) : AdstirInfeedClient("slot_infield.csb", "NATIVE_SLOT", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;

protected:
    void updateUI(const NativeAd& ad) override;
};
