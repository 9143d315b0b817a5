#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"
#include <optional>

// A billboard beside the roads of a board, with the picture of an ad. A tap opens the ad's web page.
class CSNativeAd : public BaseCsb {
public:
    enum class Direction { Left, Right };

    // `spot` is the board's code for the place: "8" is anywhere, "10" at a tunnel, "11" at the goal.
    CSNativeAd(Direction direction, const std::string& spot);
    bool init() override;
    void getAd();                    // requests an ad from the ad network, and shows it when it has come
    void setAdEnable(bool enabled);  // call with true when the billboard is large enough to be read and tapped

private:
    void onAdLoaded(const NativeAd& ad);
    void sendImpIfNeeded();  // reports once that the player has seen the ad

    Direction _direction;
    std::string _place;
    engine::Widget* _area = nullptr;
    std::optional<NativeAd> _ad;
    bool _isSeen = false;  // this has been reported to the ad network
};
