#include "DataModel/DAO/Transaction.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/Shop/ShopScene.h"
#include "Scene/Story/TutorialBaseScene.h"
#include "SceneManager.h"
#include "Service/Shop/ShopService.h"
#include <algorithm>

using namespace engine;

// The tutorial's shop: the player buys the first piece of furniture with tickets from the guide. Nothing else is for
// sale.
class TutorialShopScene : public TutorialBaseScene<ShopScene> {
public:
    using TutorialBaseScene::TutorialBaseScene;

protected:
    void initUI() override {
        ShopScene::initUI();
        getShop()->lockButtonsOutsideList();
    }
    void listenToPhaseEvents() override {
        listen(GameEvent::tutorialPurchaseFurniture, [this] {
            tutorial()->setTicketsOfPhase();
            getShop()->updatePurchaseList();
            pointAtFurniture();
        });
    }

    void showPurchasePopup(const MakeOverItemDTO& item) override {
        if (!isForSale(item)) return;
        ShopScene::showPurchasePopup(item);
        pointAt(need(getDescription()->getBtnDescription()->getCsb(), "btn_buy"));
    }
    void onTapPurchaseItem(const MakeOverItemDTO& item) override {
        if (!shop()->canPurchaseByTicket(item)) return;
        Transaction transaction;
        ShopScene::onTapPurchaseItem(item);
        tutorial()->proceedTutorial(TutorialPhase::BuyFurniture);
        transaction.commit();
    }
    void onTapDeployPurchasePopup(const MakeOverItemDTO& item) override {
        constexpr int firstRoom = 1;
        const bool isWallpaper = item.type == MakeOverItemType::Bg;
        if (isWallpaper) rooms()->changeBg(firstRoom, item.bg.id);
        using enum RoomScene::StartType;
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialRoom, TransitionPW::Type::Cut,
                                                         isWallpaper ? Ordinary : PlacementWithItem, item));
    }

private:
    bool isForSale(const MakeOverItemDTO& item) const { return tutorial()->isTutorialItem(item); }

    // Wallpapers and posters are listed below all furniture.
    void scrollTo(Node* cell) {
        auto* list = need<ListView>(getShop()->getCsb(), "//ListView");
        const float hiddenHeight = list->innerSize().height - list->size().height;
        const float distanceBelow = list->toWorld({}).y - cell->toWorld({}).y;
        if (distanceBelow <= 0) return;
        const float margin = list->size().height / 3;
        list->jumpTo(std::min(100.f, 100 * (distanceBelow + margin) / hiddenHeight));
    }
    void pointAtFurniture() {
        auto* wanted = getShop()->findPurchaseItem([this](const MakeOverItemDTO& item) { return isForSale(item); });
        if (!wanted) return;
        Node* cell = wanted->parent();
        scrollTo(cell);
        cell->setZ(topmost);  // so that the hand is drawn over the neighbouring cells
        // The hand points at the right edge of the picture, so that it hides neither the item nor the price.
        constexpr float fingertip = 16;
        Node* picture = need(wanted->getCsb(), "//collision");
        showHand(picture, cell, {picture->size().width - fingertip, picture->size().height / 2})->playTapAnimation();
    }
};

static const SceneManager::Builder builder(SceneType::TutorialShop, {.parameters = 1}, [](const SceneStackInfo& entry) {
    return make<TutorialShopScene>(entry.get<ShopScene::ListType>(0));
});
