#pragma once
#include "Element/Ad/NativeAd.h"
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Widget.h"
#include <optional>

// A billboard with an ad beside the roads of a board.
class CSNativeAd : public BaseCsb {
public:
    enum class Direction { Left, Right };

    // `spot`, from the board's file: "10" is at a tunnel, "11" at the goal, "8" anywhere else.
    CSNativeAd(Direction direction, const std::string& spot);
    bool init() override;
    void getAd();
    void setAdEnable(bool enabled);  // true: a tap opens the ad's page

private:
    void onAdLoaded(const NativeAd& ad);
    void sendImpIfNeeded();

    Direction _direction;
    std::string _placement;
    engine::Widget* _area = nullptr;
    std::optional<NativeAd> _ad;
    bool _isSeen = false;
};
