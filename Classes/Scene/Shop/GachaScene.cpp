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

// The player has paid for a draw, and now sees which items it has brought.
void GachaScene::initUI() {
    SceneWick::initUI();
    gachas()->loadOldestUnseenDraw();  // sets lastDraw
    const GachaDraw& draw = gachas()->lastDraw;
    _screen = make<CSGachaScene>(draw);
    _screen->onFinished = [this, bonuses = draw.bonuses] { showBonuses(bonuses); };
    _screen->onReturn = [this] { moveToBackScene(); };
    _screen->onSelect = [this](const MakeOverItemDTO& item) { showItem(item); };
    _screen->onDeploy = [this](const MakeOverItemDTO& item) { chooseRoom(item); };
    _screen->onSell = [this](const MakeOverItemDTO& item) {
        askToSell(this, item, /*sold=*/whileAlive(this, [this] { _screen->updateAfterSale(); }));
    };
    addChild(_screen);
    // When only a few coins are missing for another draw, a character in the shop says so, but only at every n-th look
    // at this gacha. The looks are counted anew from now on, and the character appears at the first one.
    gachas()->resetNonpurchasableDisplayCount(draw.gachaId);
}

void GachaScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    _screen->show();
}

// The bonuses are in the gift box already.
void GachaScene::showBonuses(const std::vector<BonusItemDTO>& bonuses) {
    if (bonuses.empty()) return onAllItemsSeen();
    auto* popup = make<CSPopupBonus>("", bonuses);
    popup->onClose = [this] { onAllItemsSeen(); };
    openPopup(this, popup);
}

// If the player pays for another draw now, the screen opens again for it.
void GachaScene::onAllItemsSeen() {
    gachas()->markDrawSeen();
    listen(GameEvent::updateCoinCount, [this] {
        const bool hasNewDraw = gachas()->loadOldestUnseenDraw();
        if (hasNewDraw) moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Gacha));
    });
}

void GachaScene::showItem(const MakeOverItemDTO& item) {
    auto* popup = make<CSPopupInterior>(item);
    popup->onDecide = [this, item] { moveToRoomToPlace(item); };
    popup->onTapSell = [this, item] { _screen->onSell(item); };
    openPopup(this, popup, 1);
}

// ---- Into a room ----

void GachaScene::moveToRoomToPlace(const MakeOverItemDTO& item) {
    const bool isWallpaper = item.type == MakeOverItemType::Bg;
    if (isWallpaper) rooms()->changeBg(player().current_room_id, item.bg.id);
    moveToNextSceneWithSceneStackInfo(RoomScene::at(RoomScene::StartType::PlacementWithItem, item));
}

void GachaScene::chooseRoom(const MakeOverItemDTO& item) {
    moveToNextSceneWithSceneStackInfo(RoomSelectScene::at(item));
}
