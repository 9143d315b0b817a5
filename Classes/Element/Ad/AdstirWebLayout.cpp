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

// While the ad is hidden, the page may load anything. While it shows, a link was tapped by the player and opens
// outside.
bool AdstirWebLayout::shouldLoad(const std::string& url) const {
    bool isOwnPage = url.substr(0, url.find_first_of("?#")) == _page;
    if (isOwnPage || !getIsShowAd()) return true;
    openUrl(url);
    return false;
}
