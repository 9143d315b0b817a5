#include "Element/Ad/CSShopItemInfeed.h"
#include "Utils/StringUtil.h"

using namespace engine;

// The ad has the layout of a furniture cell, without its badges.
bool CSShopItemInfeed::init() {
    constexpr const char* pawPrint = "list_04";
    AdstirInfeedClient::init();
    // A hidden cell would leave a gap: until an ad has loaded, this one shows a paw print.
    getCsb()->setVisible(true);
    gotoStartFrameAndPause(pawPrint);
    Node* all = need(getCsb(), "angle/all");
    for (const char* badge : {"node_interior_Text", "node_icon_rarity"}) need(all, badge)->setVisible(false);
    need(getCsb(), "angle/node_login_already")->setVisible(false);  // the stamp on owned items
    // AdstirInfeedClient shows the ad in these nodes.
    _title = need<Text>(all, "PR_BG/Text_02");
    _tapArea = need<Widget>(all, "collision");
    _picture = _tapArea;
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

bool CSShopItemInfeed::isInView() const {
    const Vec2 middle = toWorld(Vec2{});
    for (Node* ancestor = parent(); ancestor; ancestor = ancestor->parent())
        if (ancestor->hides(middle)) return false;
    return true;
}
