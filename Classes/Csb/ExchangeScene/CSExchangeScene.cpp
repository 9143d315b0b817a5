#include "Csb/ExchangeScene/CSExchangeScene.h"
#include "Csb/Common/Event/EventBannerListUtil.h"
#include "Csb/ExchangeScene/CSExchangeItem.h"
#include "Csb/ExchangeScene/CSExchangeMedal.h"
#include "Csb/ShopScene/CSShopSoldOut.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Service/Casino/CasinoService.h"

using namespace engine;
using namespace NativeExt;

// The exchange has two tabs: one sells things for the casino's medals, and the other lists the events whose dolls the
// player can buy.
bool CSExchangeScene::init() {
    BaseCsb::init();
    _medalOffers = need<ListView>(getCsb(), "ListView_1");
    _eventsWithDolls = need<ListView>(getCsb(), "ListView_2");
    addPart<CSExchangeMedal>(this, need(getCsb(), "ClearingHouse_list_01"));
    addMedalOffers();
    EventBannerListUtil::setEventBannerListForExchange(_eventsWithDolls);
    addButton("//btn_Return", [this] { onTapReturn(); });
    addButton("//btn_text_01", [this] { openTab(Tab::Medal); });
    addButton("//btn_text_02", [this] { openTab(Tab::Doll); });
    setTab(_tab);
    return true;
}

void CSExchangeScene::openTab(Tab tab) {
    setTab(tab);
    updateAd();
    onTapTab(tab);
}

void CSExchangeScene::setTab(Tab tab) {
    _tab = tab;
    playAnimation(tab == Tab::Medal ? "tab_01" : "tab_02");
    _medalOffers->setVisible(tab == Tab::Medal);
    _eventsWithDolls->setVisible(tab == Tab::Doll);
    ListView* shownList = tab == Tab::Medal ? _medalOffers : _eventsWithDolls;
    shownList->jumpTo(0);
}

void CSExchangeScene::addMedalOffers() {
    auto offers = casino()->getExchangeItemList();
    for (const CasinoExchangeItemDTO& offer : offers) _medalOffers->append(make<CSExchangeItem>(offer));
    _isSoldOut = offers.empty();
    if (!_isSoldOut) return;
    auto* notice = make<CSShopSoldOut>();
    notice->showComment(game()->getRoomParam().shop_sold_out_comment);
    _medalOffers->append(notice);
    _medalOffers->setEnabled(false);  // the notice must not scroll
}

void CSExchangeScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    updateAd();
}

void CSExchangeScene::onExit() {
    BaseCsb::onExit();
    showBannerAd();
}

// While all medal offers are sold out, their almost empty list has room for a large ad.
void CSExchangeScene::updateAd() {
    const bool hasRoomForRectangle = _isSoldOut && _tab == Tab::Medal;
    if (hasRoomForRectangle) {
        need(getCsb(), "ad_area")->setVisible(false);  // the frame of the banner ad
        AdNativeBridge::stopAdstirBanner();
        AdNativeBridge::initAdstirRectangle();
    } else {
        showBannerAd();
    }
}

void CSExchangeScene::showBannerAd() {
    need(getCsb(), "ad_area")->setVisible(true);
    AdNativeBridge::startAdstirBanner();
    AdNativeBridge::releaseAdstirRectangle();
}
