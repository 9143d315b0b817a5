#include "Csb/ShopScene/CSShopScene.h"
#include "Csb/Common/Game/CSListTitleLine.h"
#include "Csb/Common/Game/CSLoading.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Csb/Common/Shop/SaleEnded.h"
#include "Csb/ShopScene/CSShopGachaList.h"
#include "Csb/ShopScene/CSShopItem.h"
#include "Csb/ShopScene/CSShopSoldOut.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "Element/Ad/CSShopItemInfeed.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/ListSpace.h"
#include "Native/AdNativeBridge.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/ShopService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"
#include <algorithm>
#include <utility>

using namespace engine;
namespace Ads = NativeExt::AdNativeBridge;

static constexpr Size cell{200, 220};
static constexpr float bannerHeight = 100;  // of the ad over the list's end

// Adds each offer, and an ad among the first few.
template <class Offer> static void addAll(TableViewWick* grid, const std::vector<Offer>& offers, auto add) {
    constexpr std::size_t placeOfAd = 3;
    for (std::size_t i = 0; i <= offers.size(); ++i) {
        if (i == std::min(placeOfAd, offers.size())) grid->pushBackCell(make<CSShopItemInfeed>(), cell);
        if (i < offers.size()) add(offers[i]);
    }
}

bool CSShopScene::init() {
    constexpr int waitingOpacity = 136;
    BaseCsb::init();
    _list = need<ListView>(getCsb(), "position_node/ListView");
    _list->onScroll = [this](ScrollView*, ScrollEvent) { updateCells(); };
    _listHeight = _list->size().height;
    _coinBonus = make<SimpleCsb>("shop_sale_pop.csb");
    _coinBonus->setVisible(false);
    need<Text>(_coinBonus->getCsb(), "Text_01")->setText(game()->getWordParam().coin_bonus_text_in_shop_scene);
    need(getCsb(), "node_shop_sale_pop")->addChild(_coinBonus);
    addBtnEvent();

    auto* cover = make<CSLoading>();
    addChild(cover, topmost);
    _counts = make<CSCoinCounts>(need(getCsb(), "coin_node"), StageId::Shop, cover);
    getButtonWick("//btn_buy")->lock();
    getButton("//btn_buy")->setOpacity(waitingOpacity);
    _counts->onKnown = [this] { getButtonWick("//btn_buy")->unlock(); };
    addChild(_counts);
    return true;
}

void CSShopScene::addBtnEvent() {
    addButton("//btn_Return", [this] { notify(onTapBackBtn); });
    addButton("//btn_buy", [] { dispatchEvent(GameEvent::showPopupPurchasePlutium); });
    addButton("//btn_tab_premium", [this] { setTab(ListType::Gacha); });
    addButton("//btn_tab_interior", [this] { setTab(ListType::Interior); });
    addButton("//btn_tab_item", [this] { setTab(ListType::Items); });
    addButton("//btn_gacha_history", [] { dispatchEvent(GameEvent::showPopupGachaHistory); });
}

void CSShopScene::lockButtons() {
    _counts->onKnown = {};
    BaseCsb::lockButtons();
}

// ---- Tabs ----

void CSShopScene::setTab(ListType type) {
    if (type == ListType::Gacha && isRunning() && game()->getLoginBonusSvc()->canGetBonus())
        return dispatchEvent(GameEvent::moveMoveLoginbonusScene);
    if (isRunning()) _counts->askIfUnknown();
    releaseRectangleAd();
    Ads::startAdstirBanner();
    switch (type) {
    case ListType::Gacha: clearFor("tab_01"); return setGachaView();
    case ListType::Interior: clearFor("tab_03"); return setInteriorView();
    case ListType::Items: clearFor("tab_02"); return setItemView();
    }
}

// Empties the list and shows the tab's animation `look`.
void CSShopScene::clearFor(const std::string& look) {
    _look = look;
    updateCoinBonus();
    need(getCsb(), "ad_area")->setVisible(true);
    _offers.clear();  // first, for a list that shrinks asks for the cells in view
    _list->removeAllItems();
    _list->jumpTo(0);
    _list->setEnabled(true);
}

// During a coin campaign its ribbon goes below the list.
void CSShopScene::updateCoinBonus() {
    bool hasBonus = game()->getGachaSvc()->isInCoinBonusTerm();
    gotoStartFrameAndPause(hasBonus ? _look + "_2" : _look);
    _coinBonus->setVisible(hasBonus);
    float ribbon = hasBonus ? _coinBonus->getSize().height : 0;
    _list->setY(ribbon);
    _list->setSize({_list->size().width, _listHeight - ribbon});
}

void CSShopScene::setGachaView() {
    auto gachas = game()->getGachaSvc()->getActiveGachaList();
    game()->getGachaSvc()->updatePlayerGachaHistoryToComfirmed(gachas);
    for (auto& gacha : gachas) _list->append(make<CSShopGachaList>(gacha));
    appendSpace(_list, bannerHeight);
}

void CSShopScene::setInteriorView() {
    std::int64_t now = PWUtils::TimeUtil::getNow();
    auto furniture = shop()->getFurnitureListForPurchase(now);
    auto decorations = shop()->getBgAndPosterListForPurchase(now);
    if (furniture.empty() && decorations.empty()) return setSoldOutView(game()->getRoomParam().shop_sold_out_comment);
    if (!furniture.empty()) {
        addTitle("家具", 0.6f);
        addOffers(furniture);
    }
    if (!decorations.empty()) {
        addTitle("模様替え", -0.9f);
        addOffers(decorations);
    }
    appendSpace(_list, bannerHeight);
    updateCells();
}

void CSShopScene::setItemView() {
    auto offers = shop()->getShopItemDetailList();
    if (offers.empty()) return setSoldOutView(game()->getRoomParam().item_sold_out_comment);
    auto* grid = addGrid();
    addAll(grid, offers, [=, this](const ShopItemDTO& offer) {
        auto* item = make<CSShopItem>(offer);
        item->onTapPanel = [this, id = offer.detail.id] { showShopItem(id); };
        grid->pushBackCell(item, cell);
    });
    appendSpace(_list, bannerHeight);
}

// Reads the offer again: the player may have bought some since the list was built.
void CSShopScene::showShopItem(int detailId) {
    auto offer = shop()->getShopItemDetailInfo(detailId);
    offer ? dispatchEvent(GameEvent::showPopupShopItem, *offer) : tellSaleEnded(this);
}

void CSShopScene::setSoldOutView(const std::string& comment) {
    Ads::stopAdstirBanner();
    need(getCsb(), "ad_area")->setVisible(false);
    _list->setEnabled(false);
    auto* soldOut = make<CSShopSoldOut>();
    _list->append(soldOut);
    soldOut->showComment(comment);
    scheduleOnce(this, "initAdstirRectangle", isRunning() ? 0 : 2, Ads::initAdstirRectangle);
}

// ---- Lists ----

void CSShopScene::addTitle(const std::string& title, float rotation) {
    auto* line = make<CSListTitleLine>();
    line->setTitle(title);
    line->setLayoutRotation(rotation);
    _list->append(line);
}

TableViewWick* CSShopScene::addGrid() {
    auto* grid = make<TableViewWick>();
    grid->setColumns(3, cell.width, _list->size().width);
    _list->append(grid);
    return grid;
}

// ---- Room items ----

void CSShopScene::addOffers(const std::vector<MakeOverItemDTO>& items) {
    auto* grid = addGrid();
    addAll(grid, items, [=, this](const MakeOverItemDTO& item) {
        auto* place = make<Panel>();
        place->setSize(cell);
        grid->pushBackCustomItem(place);
        _offers.push_back({item, grid, place});
    });
}

void CSShopScene::makeCell(Offer& offer) {
    offer.cell = make<CSMakeOverItem>();
    offer.cell->setDTO(offer.item);
    offer.cell->setPurchaseView();
    offer.cell->onSelect = [this](const MakeOverItemDTO& tapped) {
        sounds()->playEffect(Sound::tap);
        notify(onSelectPurchaseListItem, tapped);
    };
    offer.cell->setPosition({cell.width / 2, cell.height / 2});
    offer.place->addChild(offer.cell);
}

// Each cell holds its picture, so only those near the view exist. Half a screenful above and below it, they may slide
// in when others have been sold.
void CSShopScene::updateCells() {
    const float screenful = _list->size().height;
    for (Offer& offer : _offers) {
        const float y = _list->fromWorld(offer.place->toWorld({})).y;
        const bool isNear = std::abs(y - screenful / 2) < screenful;
        if (isNear && !offer.cell) makeCell(offer);
        if (!isNear && offer.cell) std::exchange(offer.cell, nullptr)->removeFromParent();
    }
}

CSMakeOverItem* CSShopScene::findPurchaseItem(const std::function<bool(const MakeOverItemDTO&)>& isWanted) {
    auto offer = std::ranges::find_if(_offers, isWanted, &Offer::item);
    if (offer == _offers.end()) return nullptr;
    if (!offer->cell) makeCell(*offer);
    return offer->cell;
}

void CSShopScene::updatePurchaseList() {
    std::vector<MakeOverItemDTO> sold;
    for (const Offer& offer : _offers) {
        if (offer.cell) offer.cell->activatePriceIfPossible();
        if (shop()->isOwned(offer.item)) sold.push_back(offer.item);
    }
    for (const MakeOverItemDTO& item : sold) removePurchasedMakeOverItem(item);
}

void CSShopScene::removePurchasedMakeOverItem(const MakeOverItemDTO& bought) {
    auto offer = std::ranges::find_if(_offers, [&](const Offer& offer) { return offer.item.isTarget(bought); });
    if (offer == _offers.end()) return;
    TableViewWick* grid = offer->grid;
    grid->removeItem(offer->place);
    _offers.erase(offer);
    grid->packWithAnimation();
}

// ---- The ad beside "sold out" ----

void CSShopScene::initRectangleAdIfNeeded() {
    const bool isSoldOut = !need(getCsb(), "ad_area")->isVisible();
    if (isSoldOut) Ads::initAdstirRectangle();
}

void CSShopScene::releaseRectangleAd() {
    unschedule(this, "initAdstirRectangle");
    Ads::releaseAdstirRectangle();
}
