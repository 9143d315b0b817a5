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
#include "Service/Event/EventService.h"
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
    events()->clearCacheData();
    _shop = make<CSShopScene>();
    _shop->onTapBackBtn = [this] {
        NativeExt::AdNativeBridge::startAdstirBanner();
        moveToGlobalMenuScene();
    };
    _shop->onSelectPurchaseListItem = [this](const MakeOverItemDTO& item) { showPurchasePopup(item); };
    addChild(_shop);
    _shop->setTab(_firstTab);
    keepScrollPosition(_shop->getList());
}

void ShopScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen(GameEvent::showPopupShopItem, [this](const ShopItemDTO& offer) { showShopItemPopup(offer); });
    listen(GameEvent::hidePopupShopDesc, [this] { onTapClosePurchasePopup(); });
    listen(GameEvent::onDecidePurchaseItem, [this](const MakeOverItemDTO& item) { onTapPurchaseItem(item); });
    listen(GameEvent::showPopupGachaHistory, [this] {
        _shop->releaseRectangleAd();
        openPopup(this, make<CSPopupGachaHistory>(), popupZ);
    });
    listen(GameEvent::showPopupPurchasePlutium, [this] { _shop->releaseRectangleAd(); });
    listen(GameEvent::updateCoinCount, [this] { showPurchases(); });
    auto* news = game()->getAnnounceSvc();
    showAnnouncePopup(news->getPopupAnnounceInShopSceneInfoQueue(), &AnnounceService::setPopupInShopSceneWatched);
}

void ShopScene::onCoinShopClosed() {
    _shop->updateCoinBonus();
    _shop->initRectangleAdIfNeeded();
}

// ---- Things for rooms ----

void ShopScene::showPurchasePopup(const MakeOverItemDTO& item) {
    if (child("popup_node")) return;
    _description = make<CSPopupShopDescription>(item, shop()->canPurchaseByTicket(item));
    _description->setName("popup_node");
    openPopup(this, _description, popupZ);
}

void ShopScene::onTapPurchaseItem(const MakeOverItemDTO& item) {
    if (!rooms()->isUnlocked(item, PWUtils::TimeUtil::getNow())) return tellSaleEnded(this);
    if (shop()->purchaseByTicket(item)) return showPurchases();
    if (!shop()->canPurchaseByCoin(item)) return;
    auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::Interior, shop()->getPrice(item).coins);
    popup->prepare = [item] { return shop()->purchaseByCoin(item); };
    openPopup(this, popup, popupZ);
}

// What the player has bought, on this screen or before: a draw is played, and a thing can be placed and has left the
// list, once its description is closed.
void ShopScene::showPurchases() {
    if (gachas()->takeUpUnseenDraw()) {
        // The way back leads to the gachas, whichever tab the shop was entered on.
        scenes()->setCurrentSceneStackInfo(at(ListType::Gacha));
        return moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Gacha));
    }
    _shop->updateHeaderCountText();
    if (!_description) return _shop->updatePurchaseList();
    const MakeOverItemDTO& item = _description->getItem();
    if (!shop()->isOwned(item)) return;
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

// ---- Goods ----

void ShopScene::showShopItemPopup(const ShopItemDTO& offer) { openPopup(this, make<CSPopupShopItem>(offer), popupZ); }
