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

static constexpr Size cellSize{200, 220};
static constexpr float bannerHeight = 100;  // the list ends with a gap of this height, which the ad covers

template <class Offer> static void addOffersAndAd(TableViewWick* grid, const std::vector<Offer>& offers, auto add) {
    const auto offersBeforeAd = std::min<std::size_t>(3, offers.size());
    for (std::size_t i = 0; i < offersBeforeAd; ++i) add(offers[i]);
    grid->pushBackCell(make<CSShopItemInfeed>(), cellSize);
    for (std::size_t i = offersBeforeAd; i < offers.size(); ++i) add(offers[i]);
}

// The list stays empty until setTab().
bool CSShopScene::init() {
    BaseCsb::init();
    _list = need<ListView>(getCsb(), "position_node/ListView");
    _list->onScroll = [this](ScrollView*, ScrollEvent) { updateCells(); };  // creates the cells that come into view
    _listHeight = _list->size().height;
    addCampaignRibbon();
    addBtnEvent();
    addCoinCounts();
    return true;
}

void CSShopScene::addCampaignRibbon() {
    _coinBonus = make<SimpleCsb>("shop_sale_pop.csb");
    _coinBonus->setVisible(false);
    need<Text>(_coinBonus->getCsb(), "Text_01")->setText(game()->getWordParam().coin_bonus_text_in_shop_scene);
    need(getCsb(), "node_shop_sale_pop")->addChild(_coinBonus);
}

// Shows how many coins and tickets the player has. Only the server knows the coins, so a cover hides the shop until it
// has answered, or failed to.
void CSShopScene::addCoinCounts() {
    constexpr int opacityWhileLocked = 136;
    auto* cover = make<CSLoading>();
    addChild(cover, topmost);
    _counts = make<CSCoinCounts>(need(getCsb(), "coin_node"), StageId::Shop, cover);  // also removes the cover
    // The player cannot buy coins as long as their number is unknown. If the server has failed to answer, this may be
    // long after the cover has gone.
    getButtonWick("//btn_buy")->lock();
    getButton("//btn_buy")->setOpacity(opacityWhileLocked);                     // lock() has dimmed it too much
    _counts->onCountsKnown = [this] { getButtonWick("//btn_buy")->unlock(); };  // also makes the button opaque again
    addChild(_counts);
}

void CSShopScene::addBtnEvent() {
    addButton("//btn_Return", [this] { notify(onTapBackBtn); });
    addButton("//btn_buy", [] { dispatchEvent(GameEvent::openCoinShop); });
    addButton("//btn_tab_premium", [this] { onTapTab(ListType::Gacha); });
    addButton("//btn_tab_interior", [this] { onTapTab(ListType::Interior); });
    addButton("//btn_tab_item", [this] { onTapTab(ListType::Items); });
    addButton("//btn_gacha_history", [] { dispatchEvent(GameEvent::showPopupGachaHistory); });
}

void CSShopScene::lockButtonsOutsideList() {
    _counts->onCountsKnown = {};  // it would unlock the button that buys coins
    BaseCsb::lockButtons();
}

// ---- Tabs ----

// On a new day, the login bonus comes before the gachas: it also allows their daily draws again.
void CSShopScene::onTapTab(ListType type) {
    if (type == ListType::Gacha && game()->getLoginBonusSvc()->canGetBonus()) {
        dispatchEvent(GameEvent::openLoginBonus);
        return;
    }
    // Only the server knows how many coins the player has. If it has not answered yet, the game asks again.
    _counts->requestCountsIfUnknown();
    setTab(type);
}

void CSShopScene::setTab(ListType type) {
    switch (type) {
    case ListType::Gacha:
        selectTabAndEmptyList("tab_01");
        setGachaView();
        break;
    case ListType::Interior:
        selectTabAndEmptyList("tab_03");
        setInteriorView();
        break;
    case ListType::Items:
        selectTabAndEmptyList("tab_02");
        setItemView();
        break;
    }
}

// `tabAnimation`: the layout's animation that highlights the tab.
void CSShopScene::selectTabAndEmptyList(const std::string& tabAnimation) {
    _tabAnimation = tabAnimation;
    updateTabAndRibbon();
    // First, as removeAllItems() calls updateCells(), which would use nodes in _roomItems that are already deleted.
    _roomItems.clear();
    _list->removeAllItems();
    _list->jumpTo(0);
    removeSoldOutView();  // the previous tab may have been sold out
}

// Marks the open tab. While packs of coins come with gifts, a ribbon below the list advertises this, and so does a
// badge near the player's coins.
void CSShopScene::updateTabAndRibbon() {
    const bool hasRibbon = game()->getGachaSvc()->isInCoinBonusTerm();
    const std::string withBadge = _tabAnimation + "_2";  // marks the same tab, and shows the badge
    gotoStartFrameAndPause(hasRibbon ? withBadge : _tabAnimation);
    _coinBonus->setVisible(hasRibbon);
    const float ribbonHeight = hasRibbon ? _coinBonus->getSize().height : 0;
    _list->setY(ribbonHeight);
    _list->setSize({_list->size().width, _listHeight - ribbonHeight});
}

void CSShopScene::setGachaView() {
    auto gachas = game()->getGachaSvc()->getActiveGachaList();
    game()->getGachaSvc()->updatePlayerGachaHistoryToComfirmed(gachas);  // these gachas no longer count as new
    for (auto& gacha : gachas) _list->append(make<CSShopGachaList>(gacha));
    appendSpace(_list, bannerHeight);
}

// Lists the furniture that is for sale, and below it the wallpapers and posters.
void CSShopScene::setInteriorView() {
    std::int64_t now = PWUtils::TimeUtil::getNow();
    auto furniture = shop()->getFurnitureListForPurchase(now);
    auto decorations = shop()->getBgAndPosterListForPurchase(now);
    if (furniture.empty() && decorations.empty()) {
        setSoldOutView(game()->getRoomParam().shop_sold_out_comment);
        return;
    }
    constexpr float tiltRight = 0.6f, tiltLeft = -0.9f;
    if (!furniture.empty()) {
        addTitle("家具", tiltRight);
        listRoomItems(furniture);
    }
    if (!decorations.empty()) {
        addTitle("模様替え", tiltLeft);
        listRoomItems(decorations);
    }
    appendSpace(_list, bannerHeight);  // the banner ad covers this space
    updateCells();                     // adds the pictures and prices of the items in view
}

// Lists consumables, such as dice, and among them an ad that looks like an offer.
void CSShopScene::setItemView() {
    auto offers = shop()->getShopItemDetailList();
    if (offers.empty()) {
        setSoldOutView(game()->getRoomParam().item_sold_out_comment);
        return;
    }
    auto* grid = addGrid();
    addOffersAndAd(grid, offers, [this, grid](const ShopItemDTO& offer) { addConsumable(grid, offer); });
    appendSpace(_list, bannerHeight);  // another ad, the banner below the list, covers this space
}

void CSShopScene::addConsumable(TableViewWick* grid, const ShopItemDTO& offer) {
    auto* cell = make<CSShopItem>(offer);
    cell->onTapPanel = [this, id = offer.detail.id] { openConsumable(id); };
    grid->pushBackCell(cell, cellSize);
}

// Since the list was made, the offer may have ended, or the player may have bought from it.
void CSShopScene::openConsumable(int detailId) {
    const auto offer = shop()->getShopItemDetailInfo(detailId);
    if (offer)
        dispatchEvent(GameEvent::showPopupShopItem, *offer);
    else
        showSaleEnded(this);
}

// On a tab with nothing left to buy, a large ad replaces the usual banner.
void CSShopScene::setSoldOutView(const std::string& comment) {
    Ads::stopAdstirBanner();
    need(getCsb(), "ad_area")->setVisible(false);
    _list->setEnabled(false);  // the notice must not scroll
    auto* soldOut = make<CSShopSoldOut>();
    _list->append(soldOut);
    soldOut->showComment(comment);
    constexpr float secondsUntilSceneIsShown = 2;  // else the ad would appear before the scene
    const bool isSceneShown = isRunning();
    scheduleOnce(this, "initAdstirRectangle", isSceneShown ? 0 : secondsUntilSceneIsShown, Ads::initAdstirRectangle);
}

void CSShopScene::removeSoldOutView() {
    releaseRectangleAd();
    Ads::startAdstirBanner();
    need(getCsb(), "ad_area")->setVisible(true);
    _list->setEnabled(true);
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
    grid->centerColumns(3, cellSize.width, _list->size().width);
    _list->append(grid);
    return grid;
}

// ---- Room items ----

void CSShopScene::listRoomItems(const std::vector<MakeOverItemDTO>& items) {
    auto* grid = addGrid();
    addOffersAndAd(grid, items, [this, grid](const MakeOverItemDTO& item) { addPlaceholder(grid, item); });
}

void CSShopScene::addPlaceholder(TableViewWick* grid, const MakeOverItemDTO& item) {
    auto* placeholder = make<Panel>();
    placeholder->setSize(cellSize);
    grid->pushBackCustomItem(placeholder);
    _roomItems.push_back({item, grid, placeholder});
}

// When an item is about to scroll into view, its place in the list gets the cell with its picture and price.
void CSShopScene::addCell(RoomItem& roomItem) {
    auto* cell = make<CSMakeOverItem>();
    cell->setDTO(roomItem.item);
    cell->setPurchaseView();  // writes the price
    cell->onSelect = [this](const MakeOverItemDTO& tapped) {
        sounds()->playEffect(Sound::tap);
        notify(onSelectPurchaseListItem, tapped);
    };
    cell->setPosition({cellSize.width / 2, cellSize.height / 2});
    roomItem.placeholder->addChild(cell);
    roomItem.cell = cell;
}

// Called when the list has been filled or scrolled. Only cells in view are kept, as their pictures need much memory.
void CSShopScene::updateCells() {
    const float visibleHeight = _list->size().height;
    const float middle = visibleHeight / 2;
    // Cells just beyond the edges are kept, too: they move into view at once when an item is sold.
    const float maxDistance = visibleHeight;
    for (RoomItem& roomItem : _roomItems) {
        const float y = _list->fromWorld(roomItem.placeholder->toWorld({})).y;
        const float distanceFromMiddle = std::abs(y - middle);
        const bool isNear = distanceFromMiddle < maxDistance;
        const bool hasCell = roomItem.cell;
        if (isNear && !hasCell) addCell(roomItem);
        if (!isNear && hasCell) {
            roomItem.cell->removeFromParent();
            roomItem.cell = nullptr;
        }
    }
}

CSMakeOverItem* CSShopScene::findPurchaseItem(const std::function<bool(const MakeOverItemDTO&)>& isWanted) {
    auto found = std::ranges::find_if(_roomItems, isWanted, &RoomItem::item);
    if (found == _roomItems.end()) return nullptr;
    if (!found->cell) addCell(*found);
    return found->cell;
}

// Called when the player may have bought something for the rooms. It disappears from the list, and the prices of the
// other items are updated.
void CSShopScene::updatePurchaseList() {
    // Prices are in tickets or, for a player who now has too few of them, in coins.
    for (const RoomItem& roomItem : _roomItems)
        if (roomItem.cell) roomItem.cell->activatePriceIfPossible();
    std::vector<MakeOverItemDTO> sold;  // collected before the first removal, which changes _roomItems
    for (const RoomItem& roomItem : _roomItems)
        if (shop()->isOwned(roomItem.item)) sold.push_back(roomItem.item);
    for (const MakeOverItemDTO& item : sold) removePurchasedMakeOverItem(item);
}

// What the player has bought for the rooms disappears from the shop's list, if the open tab shows it.
void CSShopScene::removePurchasedMakeOverItem(const MakeOverItemDTO& bought) {
    auto isBought = [&](const MakeOverItemDTO& item) { return item.isTarget(bought); };  // the same item
    auto found = std::ranges::find_if(_roomItems, isBought, &RoomItem::item);
    if (found == _roomItems.end()) return;
    TableViewWick* grid = found->grid;
    grid->removeItem(found->placeholder);  // holds the item's place in the list, and its cell
    _roomItems.erase(found);
    grid->packWithAnimation();
}

// ---- The ad on a tab that is sold out ----

void CSShopScene::initRectangleAdIfNeeded() {
    const bool isSoldOut = !need(getCsb(), "ad_area")->isVisible();
    if (isSoldOut) Ads::initAdstirRectangle();
}

void CSShopScene::releaseRectangleAd() {
    unschedule(this, "initAdstirRectangle");
    Ads::releaseAdstirRectangle();
}
