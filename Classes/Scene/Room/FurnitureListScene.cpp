#include "Scene/Room/FurnitureListScene.h"
#include "Csb/Common/Shop/ItemSale.h"
#include "Csb/InteriorScene/CSPopupInterior.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Scene/Room/RoomScene.h"
#include "SceneManager.h"
#include "Service/Room/RoomService.h"

using namespace engine;

using RoomStart = RoomScene::StartType;

static const SceneManager::Builder furnitureList(SceneType::FurnitureList, {},
                                                 [](const SceneStackInfo&) { return make<FurnitureListScene>(); });

void FurnitureListScene::initUI() {
    SceneWick::initUI();
    _list = make<CSInteriorScene>();
    _list->onTapBackBtn = [this] { moveToNextSceneWithSceneStackInfo(RoomScene::at(RoomStart::Ordinary)); };
    _list->onSelect = [this](const MakeOverItemDTO& item) { showMakeOverItemPopup(item); };
    addChild(_list);
}

void FurnitureListScene::showMakeOverItemPopup(const MakeOverItemDTO& item) {
    auto* popup = make<CSPopupInterior>(item);
    popup->setExpansiondButtonVisible(true);
    popup->onDecide = [this, item] { moveToRoomToPlace(item); };
    popup->onTapSell = [this, item] { askToSell(this, item); };
    openPopup(this, popup, 1);
}

void FurnitureListScene::moveToRoomToPlace(const MakeOverItemDTO& item) {
    const bool isWallpaper = item.type == MakeOverItemType::Bg;
    if (isWallpaper) rooms()->changeBg(player().current_room_id, item.bg.id);
    moveToNextSceneWithSceneStackInfo(RoomScene::at(RoomStart::PlacementWithItem, item));
}
