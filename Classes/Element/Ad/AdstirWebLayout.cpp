#include "Element/Ad/AdstirWebLayout.h"
#include "Settings.h"

using namespace engine;

AdstirWebLayout::AdstirWebLayout(const char* page, Size size) : _page(page) { setSize(size); }

bool AdstirWebLayout::init() {
    _web = make<WebPanel>();
    _web->setSize(size());
    addChild(_web);
    load();
    hideAd();
    return true;
}

void AdstirWebLayout::load() { _web->load("https://" + settings().storageHost + "/ad/android/" + _page); }
