#include "Element/Ad/AdstirWebLayout.h"
#include "Settings.h"
#include "engine/platform/System.h"

using namespace engine;

AdstirWebLayout::AdstirWebLayout(const std::string& page, Size size)
    : _page("https://" + settings().storageHost + "/ad/android/" + page) {
    setSize(size);
}

// Shows ads that are web pages. When the player taps one, the browser opens the advertiser's page.
bool AdstirWebLayout::init() {
    _web = make<WebPanel>();
    _web->setSize(size());
    _web->shouldLoad = [this](const std::string& url) {
        if (!isTappedLink(url)) return true;
        openUrl(url);
        return false;
    };
    _web->onScriptMessage = [](const std::string& url) { openUrl(url); };  // an ad's script can also open a link
    addChild(_web, 0, "web");
    load();
    hideAd();  // loads while hidden, so that showAd() shows the ad at once
    return true;
}

// Nobody can tap a hidden ad: it only loads pages of its own.
bool AdstirWebLayout::isTappedLink(const std::string& url) const {
    const bool isOwnPage = url.substr(0, url.find_first_of("?#")) == _page;
    return !isOwnPage && getIsShowAd();
}
