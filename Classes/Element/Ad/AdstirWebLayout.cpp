#include "Element/Ad/AdstirWebLayout.h"
#include "Settings.h"
#include "engine/platform/System.h"

using namespace engine;

AdstirWebLayout::AdstirWebLayout(const std::string& page, Size size)
    : _page("https://" + settings().storageHost + "/ad/android/" + page) {
    setSize(size);
}

bool AdstirWebLayout::init() {
    _web = make<WebPanel>();
    _web->setSize(size());
    _web->shouldLoad = [this](const std::string& url) { return shouldLoad(url); };
    _web->onScript = [](const std::string& url) { openUrl(url); };
    addChild(_web, 0, "web");
    load();
    hideAd();
    return true;
}

// Called before the panel loads a page. If the ad is visible, the player has tapped a link: that opens in the browser.
// A hidden ad only loads its own contents.
bool AdstirWebLayout::shouldLoad(const std::string& url) const {
    const bool isOwnPage = url.substr(0, url.find_first_of("?#")) == _page;
    if (isOwnPage || !getIsShowAd()) return true;
    openUrl(url);
    return false;
}
