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
    // The ad may be scrolled out of view. So update() waits until the player sees the ad, and then tells the ad
    // network.
    void onAdShown() override { setUpdating(true); }

private:
    bool isInView() const;  // returns whether the player has scrolled to this cell
};
