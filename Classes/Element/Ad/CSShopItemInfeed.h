#pragma once
#include "Element/Ad/AdstirInfeedClient.h"

// An advertisement among the cells of the shop. It counts as seen once the player has scrolled to it.
class CSShopItemInfeed : public AdstirInfeedClient {
public:
    CSShopItemInfeed() : AdstirInfeedClient("room_furniture.csb", "NATIVE_SHOP") {}
    bool init() override;
    void update(float seconds) override;

protected:
    void updateUI(const NativeAd& ad) override;
    // update() then waits until the player sees the ad.
    void onAdShown() override { setUpdating(true); }

private:
    bool isInView() const;
};
