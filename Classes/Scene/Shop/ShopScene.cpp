#include "Scene/Shop/ShopScene.h"
#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "Csb/Common/Shop/SaleEnded.h"
#include "Csb/ShopScene/CSPopupGachaHistory.h"
#include "Csb/ShopScene/CSPopupShopItem.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Scene/Room/RoomSelectScene.h"
#include "SceneManager.h"
#include "Service/News/AnnounceService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/TimeUtil.h"

using namespace engine;

static constexpr int popupZ = 1;

static Scene* build(const SceneStackInfo& entry) { return make<ShopScene>(entry.get<ShopScene::ListType>(0)); }

static const SceneManager::Builder builder(SceneType::Shop, {.parameters = 1, .mayWait = true}, build);

void ShopScene::initUI() {
    SceneWick::initUI();
    _shop = make<CSShopScene>();
    _shop->onTapBackBtn = [this] {
        NativeExt::AdNativeBridge::startAdstirBanner();  // the shop may have replaced the banner by a large ad
        moveToGlobalMenuScene();
    };
    _shop->onSelectPurchaseListItem = [this](const MakeOverItemDTO& item) { showPurchasePopup(item); };
    addChild(_shop);
    _shop->setTab(_firstTab);
    keepScrollPosition(_shop->getList());
}

// From now on, the shop reacts to what the player taps in its lists and popups. It also shows news about the shop.
void ShopScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen(GameEvent::showPopupShopItem, [this](const ShopItemDTO& offer) { showShopItemPopup(offer); });
    // The player has closed the description of a room item, or has tapped its button for buying the item.
    listen(GameEvent::hidePopupShopDesc, [this] { onTapClosePurchasePopup(); });
    listen(GameEvent::onDecidePurchaseItem, [this](const MakeOverItemDTO& item) { onTapPurchaseItem(item); });
    // The phone draws the shop's large ad in front of the whole game, so it would cover these two popups: the list of
    // the player's draws, and the coin shop, which SceneWick opens.
    listen(GameEvent::showPopupGachaHistory, [this] {
        _shop->releaseRectangleAd();
        openPopup(this, make<CSPopupGachaHistory>(), popupZ);
    });
    listen(GameEvent::openCoinShop, [this] { _shop->releaseRectangleAd(); });
    // Also sent after each payment in coins, with which the player may have bought something here.
    listen(GameEvent::updateCoinCount, [this] { showPurchaseResult(); });
    AnnounceService* news = game()->getAnnounceSvc();
    showAnnouncePopup(news->getPopupAnnounceInShopSceneInfoQueue(),
                      [news](int id) { news->setPopupInShopSceneWatched(id); });
}

void ShopScene::onCoinShopClosed() {
    _shop->updateTabAndRibbon();
    _shop->initRectangleAdIfNeeded();
}

// ---- Room items ----

void ShopScene::showPurchasePopup(const MakeOverItemDTO& item) {
    if (child("popup_node")) return;
    _description = make<CSPopupShopDescription>(item);
    _description->setName("popup_node");
    openPopup(this, _description, popupZ);
}

// The player buys furniture or another item for their rooms. They pay in tickets or, if they have too few, in coins,
// for which a popup asks first.
void ShopScene::onTapPurchaseItem(const MakeOverItemDTO& item) {
    const bool isForSale = rooms()->isUnlocked(item, PWUtils::TimeUtil::getNow());
    if (!isForSale) return showSaleEnded(this);
    const bool isPaidInTickets = shop()->purchaseByTicket(item);  // takes the tickets if there are enough
    if (isPaidInTickets) return showPurchaseResult();
    if (!shop()->canPurchaseByCoin(item)) return;  // the player owns the item already, or it is only sold for tickets
    auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::Interior, shop()->getPrice(item).coins);
    // Called when the player has confirmed. Despite its name, purchaseByCoin() takes no coins: it only tells the popup
    // what to buy, and the popup then has the server take them.
    popup->preparePurchase = [item] { return shop()->purchaseByCoin(item); };
    openPopup(this, popup, popupZ);
}

// Called when the player may have bought something: the server can answer long after they have paid. If they have paid
// for a draw from a gacha, the next screen shows what they have drawn.
void ShopScene::showPurchaseResult() {
    const bool hasNewDraw = gachas()->loadOldestUnseenDraw();
    if (hasNewDraw) {
        scenes()->setCurrentSceneStackInfo(at(ListType::Gacha));  // later, the player comes back to this tab
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Gacha));
    } else if (_description) {
        updateDescription();  // the open popup about a room item; when it closes, the list behind it is updated
    } else {
        _shop->updatePurchaseList();
    }
}

void ShopScene::updateDescription() {
    const MakeOverItemDTO& item = _description->getItem();
    const bool isBought = shop()->isOwned(item);
    if (!isBought) return;
    _description->setDeployBtn();
    _description->onDeploy = [this, item] { onTapDeployPurchasePopup(item); };
}

void ShopScene::onTapDeployPurchasePopup(const MakeOverItemDTO& item) {
    moveToNextSceneWithSceneStackInfo(RoomSelectScene::at(item));
}

void ShopScene::onTapClosePurchasePopup() {
    _description = nullptr;
    _shop->updatePurchaseList();
}

// ---- Other items, such as dice ----

void ShopScene::showShopItemPopup(const ShopItemDTO& offer) { openPopup(this, make<CSPopupShopItem>(offer), popupZ); }
