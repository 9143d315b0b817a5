#include "Element/Ad/CSShopItemInfeed.h"
#include "Utils/StringUtil.h"

using namespace engine;

bool CSShopItemInfeed::init() {
    AdstirInfeedClient::init();
    getCsb()->setVisible(true);  // keeps its cell even without an ad
    gotoStartFrameAndPause("list_04");
    Node* all = need(getCsb(), "angle/all");
    for (const char* mark : {"node_interior_Text", "node_icon_rarity"}) need(all, mark)->setVisible(false);
    need(getCsb(), "angle/node_login_already")->setVisible(false);
    _title = need<Text>(all, "PR_BG/Text_02");
    _picture = _tapped = need<Widget>(all, "collision");
    auto* mark = make<Sprite>("icon_PR.png");
    if (mark) {
        mark->setPosition(need(all, "new")->position());
        all->addChild(mark, 0, "icon_PR");
    }
    getAdInfeed();
    return true;
}

void CSShopItemInfeed::updateUI(const NativeAd& ad) {
    constexpr int length = 7;
    AdstirInfeedClient::updateUI(ad);
    _title->setText(PWUtils::StringUtil::getAbridgeText(ad.title, length, true));
}

void CSShopItemInfeed::update(float) {
    Vec2 middle = toWorld(Vec2{});
    for (Node* above = parent(); above; above = above->parent())
        if (above->hides(middle)) return;
    setUpdating(false);
    sendImp();
}
