#include "GameManager.h"
#include "Scene/ShopScene.h"
#include "Scene/TutorialScene.h"
#include "SceneManager.h"
#include <algorithm>

using namespace engine;

// A new player buys the first piece of furniture, with tickets that the guide gives her. Nothing else is for sale.
class TutorialShopScene : public TutorialScene<ShopScene> {
public:
    using TutorialScene::TutorialScene;

protected:
    void initUI() override {
        ShopScene::initUI();
        getShop()->clearBtnFunc();
    }
    void listenToSteps() override {
        listen("PURCHASE_FURNITURE", [this](void*) {
            GameManager::getInstance()->_playerEntity.ticket = static_cast<int>(tutorial()->getCurrPhaseInfo().param_1);
            getShop()->updateHeaderCountText();
            getShop()->updatePurchaseList();
            pointAtFurniture();
        });
    }

    void showPurchasePopup(const MakeOverItemDTO& item) override {
        if (!isForSale(item)) return;
        ShopScene::showPurchasePopup(item);
        pointAt(getDescription()->getBtnDescription()->getCsb());
    }
    void finishPurchase(const MakeOverItemDTO& item) override {
        ShopScene::finishPurchase(item);
        tutorial()->proceedTutorial(TutorialService::BuyFurniture);
    }
    void onTapDeployPurchasePopup(const MakeOverItemDTO& item) override {
        constexpr int placing = 1;
        moveToNextSceneWithSceneStackInfo(
            SceneStackInfo(SceneType::TutorialRoom, TransitionPW::Type::Cut, placing, item));
    }

private:
    bool isForSale(const MakeOverItemDTO& item) const { return item.isTarget(tutorial()->getTutorialFurniture()); }

    void pointAtFurniture() {
        const auto items = getShop()->getPurchaseItems();
        auto wanted = std::ranges::find_if(items, [this](auto* item) { return isForSale(item->getDTO()); });
        if (wanted == items.end()) return;
        Node* cell = (*wanted)->parent();
        cell->setZ(topmost);  // the hand reaches over the next ones
        pointAt((*wanted)->getCsb(), cell);
    }
};

static const SceneManager::Builder shop(SceneType::TutorialShop, 1, [](const SceneStackInfo& entry) {
    return make<TutorialShopScene>(entry.get<ShopScene::ListType>(0));
});
