#include "Element/Ad/CSShopItemInfeed.h"
#include "Utils/StringUtil.h"

using namespace engine;

bool CSShopItemInfeed::init() {
    AdstirInfeedClient::init();
    getCsb()->setVisible(true);  // without an ad, a paw print fills the cell
    gotoStartFrameAndPause("list_04");
    Node* all = need(getCsb(), "angle/all");
    for (const char* mark : {"node_interior_Text", "node_icon_rarity"}) need(all, mark)->setVisible(false);
    need(getCsb(), "angle/node_login_already")->setVisible(false);
    _title = need<Text>(all, "PR_BG/Text_02");
    _picture = _tapped = need<Widget>(all, "collision");
    getAdInfeed();
    return true;
}

void CSShopItemInfeed::updateUI(const NativeAd& ad) {
    constexpr int length = 7;
    AdstirInfeedClient::updateUI(ad);
    gotoStartFrameAndPause("ad");
    _title->setText(PWUtils::StringUtil::getAbridgeText(ad.title, length, true));
}

void CSShopItemInfeed::update(float) {
    Vec2 middle = toWorld(Vec2{});
    for (Node* above = parent(); above; above = above->parent())
        if (above->hides(middle)) return;
    setUpdating(false);
    AdstirInfeedClient::sendImp();
}
