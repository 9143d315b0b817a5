#include "Scene/Board/MapDetailedScene.h"
#include "Csb/MapDetailedScene/CSPopupMap.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"

using namespace engine;

static const SceneManager::Builder map(SceneType::MapDetailed, {.isLarge = true},
                                       [](const SceneStackInfo&) { return make<MapDetailedScene>(); });

// Here, the player sees the whole board on which the party is. A button shows the map of the world.
void MapDetailedScene::initUI() {
    SceneWick::initUI();
    game()->getSugorokuMapSvc()->initMapList();  // a restarted tutorial comes here before any board
    _screen = make<CSMapDetailedScene>();
    _screen->onTapReturn = [this] {
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
    };
    _screen->onTapWholeMap = [this] { showPopupWholeMap(); };  // of the world
    addChild(_screen);
}

void MapDetailedScene::showPopupWholeMap() {
    auto* popup = make<CSPopupMap>();
    popup->setDistanceToGoal(game()->getSugorokuMapSvc()->getDistanceToGoal(
        player().area_id, sugoroku()->getCaravanPos(), sugoroku()->getCaravanDir()));
    openPopup(this, popup, 0);
}
