#include "Csb/DungeonSugorokuScene/CSDungeonMapDetailedScene.h"
#include "Element/Sugoroku/DungeonWholeMap.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"

using namespace engine;

void CSDungeonMapDetailedScene::initMap() {
    need(getCsb(), "btn_map")->setVisible(false);
    need(getCsb(), "cave")->setVisible(true);
    if (auto* map = make<DungeonWholeMap>(_eventId)) showMap(map, dungeon()->getCurrAreaName(_eventId));
}
