#include "Element/Ad/AdstirInfeedClient.h"
#include "Utils/StringUtil.h"

using namespace engine;
using PWUtils::StringUtil::getAbridgeText;

AdstirInfeedClient::AdstirInfeedClient(std::string layout, std::string placement, Node* drawn)
    : BaseCsb(std::move(layout), drawn), _placement(std::move(placement)) {}

bool AdstirInfeedClient::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);
    return true;
}

void AdstirInfeedClient::onEnter() {
    BaseCsb::onEnter();
    _hasLeft = false;
}

void AdstirInfeedClient::onExitTransitionDidStart() {
    BaseCsb::onExitTransitionDidStart();
    _hasLeft = true;
}

void AdstirInfeedClient::getAdInfeed() {
    NativeAd::request(_placement, whileAlive(this, [this](const NativeAd& ad) { onAdLoaded(ad); }));
}

void AdstirInfeedClient::onAdLoaded(const NativeAd& ad) {
    if (_hasLeft) return;  // an ad that nobody sees must not count as seen
    _ad = ad;
    updateUI(ad);
    getCsb()->setVisible(true);
    onAdShown();
}

void AdstirInfeedClient::sendImp() {
    if (_ad) _ad->reportSeen();
}

// Shows the ad. A layout may lack some of these nodes, which are then null.
void AdstirInfeedClient::updateUI(const NativeAd& ad) {
    constexpr int maxTitleLength = 9, maxDescriptionLength = 30;
    if (_title) _title->setText(getAbridgeText(ad.title, maxTitleLength, /*ellipsis=*/true));
    if (_description) _description->setText(getAbridgeText(ad.description, maxDescriptionLength, /*ellipsis=*/true));
    if (_picture) ad.showPicture(_picture);
    if (!_tapArea) return;
    _tapArea->setTouchFunction([ad](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) ad.open();
    });
}
