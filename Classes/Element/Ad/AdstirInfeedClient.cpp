#include "Element/Ad/AdstirInfeedClient.h"
#include "Utils/StringUtil.h"

using namespace engine;
using PWUtils::StringUtil::getAbridgeText;

AdstirInfeedClient::AdstirInfeedClient(std::string layout, std::string place, Node* drawn)
    : BaseCsb(std::move(layout), drawn), _place(std::move(place)) {}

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
    NativeAd::request(_place, whileAlive(this, [this](const NativeAd& ad) {
                          if (_hasLeft) return;
                          _ad = ad;
                          updateUI(ad);
                          getCsb()->setVisible(true);
                          sendImpOnceSeen();
                      }));
}

void AdstirInfeedClient::sendImp() {
    if (_ad) _ad->reportSeen();
}

void AdstirInfeedClient::updateUI(const NativeAd& ad) {
    constexpr int titleLength = 9, descriptionLength = 30;
    if (_title) _title->setText(getAbridgeText(ad.title, titleLength, true));
    if (_description) _description->setText(getAbridgeText(ad.description, descriptionLength, true));
    if (_picture) ad.showPicture(_picture);
    if (_tapped)
        _tapped->onTouch([this](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Ended) _ad->open();
        });
}
