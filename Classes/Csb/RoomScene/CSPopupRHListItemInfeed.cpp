#include "Csb/RoomScene/CSPopupRHListItemInfeed.h"

using namespace engine;

// An ad that looks like a row of the list in which it stands: the past visits to a room.
bool CSPopupRHListItemInfeed::init() {
    AdstirInfeedClient::init();
    setSize({});  // else the list would have a gap until the ad has loaded
    _title = need<Text>(getCsb(), "Text_01");
    _description = need<Text>(getCsb(), "Text_02");
    _picture = need(getCsb(), "picture");
    _tapArea = need<Widget>(getCsb(), "collision");
    playAnimation("01");  // the layout's look for the list of visits; "02" is for the album
    getAdInfeed();        // requests an ad, which updateUI() then shows
    return true;
}

void CSPopupRHListItemInfeed::updateUI(const NativeAd& ad) {
    AdstirInfeedClient::updateUI(ad);
    setSize(getSize());
}
