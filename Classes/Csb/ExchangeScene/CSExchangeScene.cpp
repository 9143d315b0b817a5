#include "Csb/ExchangeScene/CSExchangeScene.h"
#include "Csb/Common/EventBannerListUtil.h"
#include "Csb/ExchangeScene/CSExchangeItem.h"
#include "Csb/ShopScene/CSShopSoldOut.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Service/CasinoService.h"

using namespace engine;
using namespace NativeExt;

static CasinoService* casino() { return GameManager::getInstance()->getCasinoSvc(); }

bool CSExchangeScene::init() {
    BaseCsb::init();
    _medals = need<ListView>(getCsb(), "ListView_1");
    _dolls = need<ListView>(getCsb(), "ListView_2");
    initMedalExchange();
    EventBannerListUtil::setEventBannerListForExchange(_dolls);
    addButton(0, getCsb(), "//btn_Return", [this] { onTapReturn(); });
    addButton(1, getCsb(), "//btn_text_01", [this] { setTab(Tab::Medal); });
    addButton(2, getCsb(), "//btn_text_02", [this] { setTab(Tab::Doll); });
    setTab(Tab::Medal);
    return true;
}

void CSExchangeScene::setTab(Tab tab) {
    _tab = tab;
    playAnimation(tab == Tab::Medal ? "tab_01" : "tab_02");
    _medals->setVisible(tab == Tab::Medal);
    _dolls->setVisible(tab == Tab::Doll);
    (tab == Tab::Medal ? _medals : _dolls)->jumpTo(0);
    if (isRunning()) updateAd();
}

void CSExchangeScene::initMedalExchange() {
    updateMedalCount();
    auto offers = casino()->getExchangeItemList();
    for (const CasinoExchangeItemDTO& offer : offers) _medals->append(make<CSExchangeItem>(offer));
    _isSoldOut = offers.empty();
    if (!_isSoldOut) return;
    auto* empty = make<CSShopSoldOut>();
    empty->showComment(GameManager::getInstance()->getRoomParam().shop_sold_out_comment);
    _medals->append(empty);
}

void CSExchangeScene::updateMedalCount() {
    need<Text>(getCsb(), "ClearingHouse_list_01/Text_01")->setText(std::to_string(casino()->playerCasino.medal_count));
}

void CSExchangeScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_EXCHANGE_ITEM", [this](void*) { updateMedalCount(); });
    updateAd();
}

void CSExchangeScene::onExit() {
    BaseCsb::onExit();
    AdNativeBridge::startAdstirBanner();
    AdNativeBridge::releaseAdstirRectangle();
}

// An empty list has room for a large one.
void CSExchangeScene::updateAd() {
    if (_isSoldOut && _tab == Tab::Medal) {
        AdNativeBridge::stopAdstirBanner();
        AdNativeBridge::initAdstirRectangle();
    } else {
        AdNativeBridge::startAdstirBanner();
        AdNativeBridge::releaseAdstirRectangle();
    }
}
