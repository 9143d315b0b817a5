#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"
#include <optional>

// A billboard beside the roads of a board, with the picture of an ad. A tap opens the ad's web page.
class CSNativeAd : public BaseCsb {
public:
    enum class Direction { Left, Right };

    // `spot` is a code in the board's file: "8" is a billboard anywhere, "10" at a tunnel, "11" at the goal.
    CSNativeAd(Direction direction, const std::string& spot);  // `direction`: where the billboard faces
    bool init() override;
    void getAd();                    // requests an ad, and shows it when it has loaded
    void setAdEnable(bool enabled);  // true: taps open the ad, and the player counts as having seen it

private:
    void onAdLoaded(const NativeAd& ad);
    void sendImpIfNeeded();

    Direction _direction;
    std::string _placement;
    engine::Widget* _area = nullptr;
    std::optional<NativeAd> _ad;
    bool _isSeen = false;  // the ad network knows it, too
};
