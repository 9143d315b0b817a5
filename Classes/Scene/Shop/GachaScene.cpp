#include "Scene/Shop/GachaScene.h"
#include "Csb/Common/Shop/CSPopupBonus.h"
#include "Csb/Common/Shop/ItemSale.h"
#include "Csb/InteriorScene/CSPopupInterior.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/Room/RoomSelectScene.h"
#include "SceneManager.h"
#include "Service/Room/RoomService.h"

using namespace engine;

static const SceneManager::Builder gacha(SceneType::Gacha, {.canReturn = SceneManager::never},
                                         [](const SceneStackInfo&) { return make<GachaScene>(); });

void GachaScene::initUI() {
    SceneWick::initUI();
    gachas()->takeUpUnseenDraw();  // the oldest; if another was paid for meanwhile, setSeen() goes on with it
    _screen = make<CSGachaScene>(gachas()->lastDraw);
    _screen->onFinished = [this, bonuses = gachas()->lastDraw.bonuses] { finish(bonuses); };
    _screen->onReturn = [this] { moveToBackScene(); };
    _screen->onSelect = [this](const MakeOverItemDTO& item) { showInterior(item); };
    _screen->onDeploy = [this](const MakeOverItemDTO& item) { chooseRoom(item); };
    _screen->onSell = [this](const MakeOverItemDTO& item) {
        askToSell(this, item, whileAlive(this, [this] { _screen->updateAfterSale(); }));
    };
    addChild(_screen);
    gachas()->resetNonpurchasableDisplayCount(gachas()->lastDraw.gachaId);
}

void GachaScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    _screen->show();
}

// Called when all items have been shown. Shows the draw's bonuses, which are in the gift box already.
void GachaScene::finish(const std::vector<BonusItemDTO>& bonuses) {
    if (bonuses.empty()) return setSeen();
    auto* popup = make<CSPopupBonus>("", bonuses);
    popup->onClose = [this] { setSeen(); };
    openPopup(this, popup);
}

// Now the player can draw again on this screen. A new draw opens it anew.
void GachaScene::setSeen() {
    gachas()->setDrawSeen();
    listen(GameEvent::updateCoinCount, [this] {
        const bool hasNewDraw = gachas()->takeUpUnseenDraw();
        if (hasNewDraw) moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Gacha));
    });
}

void GachaScene::showInterior(const MakeOverItemDTO& item) {
    auto* popup = make<CSPopupInterior>(item);
    popup->onDecide = [this, item] { placeInRoom(item); };
    popup->onTapSell = [this, item] { _screen->onSell(item); };
    openPopup(this, popup, 1);
}

// ---- Into a room ----

void GachaScene::placeInRoom(const MakeOverItemDTO& item) {
    const bool isWallpaper = item.type == MakeOverItemType::Bg;
    if (isWallpaper) rooms()->changeBg(player().current_room_id, item.bg.id);
    moveToNextSceneWithSceneStackInfo(RoomScene::at(RoomScene::StartType::PlacementWithItem, item));
}

void GachaScene::chooseRoom(const MakeOverItemDTO& item) {
    moveToNextSceneWithSceneStackInfo(RoomSelectScene::at(item));
}
