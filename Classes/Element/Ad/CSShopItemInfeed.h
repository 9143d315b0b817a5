#pragma once
#include "Element/Ad/AdstirInfeedClient.h"

// An ad among the shop's cells. It counts as seen once the player has scrolled to it.
class CSShopItemInfeed : public AdstirInfeedClient {
public:
    CSShopItemInfeed() : AdstirInfeedClient("room_furniture.csb", "NATIVE_SHOP") {}
    bool init() override;
    void update(float seconds) override;

protected:
    void updateUI(const NativeAd& ad) override;
    void onAdShown() override { setUpdating(true); }  // update() waits until the ad is in view

private:
    bool isInView() const;
};
