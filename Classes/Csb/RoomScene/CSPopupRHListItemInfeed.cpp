#include "Csb/RoomScene/CSPopupRHListItemInfeed.h"

using namespace engine;

// Requests an ad that looks like a row of the list. When the ad has arrived, updateUI() shows it.
bool CSPopupRHListItemInfeed::init() {
    AdstirInfeedClient::init();
    setSize({});  // else there would be a gap in the list until the ad has arrived
    _title = need<Text>(getCsb(), "Text_01");
    _description = need<Text>(getCsb(), "Text_02");
    _picture = need(getCsb(), "picture");
    _tapArea = need<Widget>(getCsb(), "collision");
    playAnimation("01");
    getAdInfeed();  // requests an ad
    return true;
}

void CSPopupRHListItemInfeed::updateUI(const NativeAd& ad) {
    AdstirInfeedClient::updateUI(ad);
    setSize(getSize());
}
