#include "Element/Ad/CSNativeAd.h"
#include "Module/UI/TapGuard.h"

using namespace engine;

// `spot` is the number that the board's file gives to a billboard's place. Returns the name that the table sdk_ids has
// for the ads there.
static std::string placementOf(const std::string& spot) {
    if (spot == "8") return "NATIVE_MAP_OTHER";
    if (spot == "10") return "NATIVE_MAP_TUNNEL";
    if (spot == "11") return "NATIVE_MAP_GOAL";
    return "";
}

CSNativeAd::CSNativeAd(Direction direction, const std::string& spot)
    : BaseCsb(direction == Direction::Left ? "PR_2.csb" : "PR_1.csb"), _direction(direction),
      _placement(placementOf(spot)) {}

// A billboard beside the roads of the board. A tap on it opens the web page of its ad.
bool CSNativeAd::init() {
    BaseCsb::init();
    _area = need<Widget>(getCsb(), "ad_area");
    onTapInList(_area, [this] {
        if (_ad) _ad->open();
    });
    _area->setTouchEnabled(false);  // setAdEnable() allows taps when the ad is large enough to read
    return true;
}

void CSNativeAd::getAd() {
    NativeAd::request(_placement, whileAlive(this, [this](const NativeAd& ad) { onAdLoaded(ad); }));
}

void CSNativeAd::onAdLoaded(const NativeAd& ad) {
    _ad = ad;
    ad.showPicture(_area, /*mirrored=*/_direction == Direction::Left);
    sendImpIfNeeded();
}

void CSNativeAd::setAdEnable(bool enabled) {
    _area->setTouchEnabled(enabled);
    if (enabled) sendImpIfNeeded();
}

void CSNativeAd::sendImpIfNeeded() {
    if (!_ad || _isSeen) return;
    _isSeen = true;
    _ad->reportSeen();
}
