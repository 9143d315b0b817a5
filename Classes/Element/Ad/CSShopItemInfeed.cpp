#include "Element/Ad/CSShopItemInfeed.h"
#include "Utils/StringUtil.h"

using namespace engine;

// Turns the layout of a furniture cell into one for an ad: hides the furniture's badges, and requests an ad.
bool CSShopItemInfeed::init() {
    constexpr const char* pawPrint = "list_04";
    AdstirInfeedClient::init();
    // Until an ad has loaded, the cell shows a paw print. If it were hidden, there would be a gap in the shop's list.
    getCsb()->setVisible(true);
    gotoStartFrameAndPause(pawPrint);
    Node* all = need(getCsb(), "angle/all");
    for (const char* badge : {"node_interior_Text", "node_icon_rarity"}) need(all, badge)->setVisible(false);
    need(getCsb(), "angle/node_login_already")->setVisible(false);
    _title = need<Text>(all, "PR_BG/Text_02");
    _tapArea = need<Widget>(all, "collision");
    _picture = _tapArea;  // the picture of the ad covers the whole area that reacts to taps
    getAdInfeed();
    return true;
}

void CSShopItemInfeed::updateUI(const NativeAd& ad) {
    constexpr int maxLength = 7;
    AdstirInfeedClient::updateUI(ad);
    gotoStartFrameAndPause("ad");
    _title->setText(PWUtils::StringUtil::getAbridgeText(ad.title, maxLength, true));
}

void CSShopItemInfeed::update(float) {
    if (!isInView()) return;
    setUpdating(false);
    sendImp();
}

// A list hides the parts of its cells that are outside of it. The ad counts as visible when its middle is.
bool CSShopItemInfeed::isInView() const {
    const Vec2 middle = toWorld(Vec2{});
    for (Node* ancestor = parent(); ancestor; ancestor = ancestor->parent())
        if (ancestor->hides(middle)) return false;
    return true;
}
