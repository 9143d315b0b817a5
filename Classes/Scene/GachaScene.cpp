#include "Scene/GachaScene.h"
#include "Csb/Common/CSPopupBonus.h"
#include "Csb/Common/ItemSale.h"
#include "Csb/InteriorScene/CSPopupInterior.h"
#include "Csb/ShopScene/CSShopScene.h"
#include "GameManager.h"
#include "Scene/RoomSelectScene.h"
#include "SceneManager.h"

using namespace engine;

static const SceneManager::Builder gacha(SceneType::Gacha, 0, [](const SceneStackInfo&) { return make<GachaScene>(); });

static GameManager* game() { return GameManager::getInstance(); }

void GachaScene::initUI() {
    SceneWick::initUI();
    auto* gachas = game()->getGachaSvc();
    _screen = make<CSGachaScene>(gachas->lastDraw);
    _screen->onFinished = [this] { showBonuses(); };
    _screen->onReturn = [this] {
        // Whatever tab the shop was entered on.
        moveBack([](const SceneStackInfo&) {
            return SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, CSShopScene::ListType::Gacha);
        });
    };
    _screen->onSelect = [this](const MakeOverItemDTO& item) { showInterior(item); };
    _screen->onDeploy = [this](const MakeOverItemDTO& item) { deploy(item); };
    _screen->onSell = [this](const MakeOverItemDTO& item) {
        askToSell(this, item, whileAlive(this, [this](auto&) { _screen->updateItem(); }));
    };
    addChild(_screen);
    gachas->resetNonpurchasableDisplayCount(gachas->lastDraw.gachaId);
}

void GachaScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    _screen->show();
}

// What came on top of the draw lies in the gift box.
void GachaScene::showBonuses() {
    auto& bonuses = game()->getGachaSvc()->lastDraw.bonuses;
    if (bonuses.empty()) return;
    auto* popup = make<CSPopupBonus>("", bonuses);
    addChild(popup, topmost);
    popup->show();
}

void GachaScene::showInterior(const MakeOverItemDTO& item) {
    auto* popup = make<CSPopupInterior>(item);
    popup->onDecide = [this, item] { deploy(item); };
    popup->onTapSell = [this, popup, item] {
        askToSell(this, item, whileAlive(popup, [popup](const MakeOverItemDTO& left) { popup->updateDTO(left); }));
    };
    addChild(popup, 1);
    popup->show();
}

void GachaScene::deploy(const MakeOverItemDTO& item) {
    using Type = RoomSelectScene::Type;
    Type type = item.type == MakeOverItemType::Bg ? Type::Wallpaper : Type::Placing;
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::RoomSelect, TransitionPW::Type::White, type, item));
}
