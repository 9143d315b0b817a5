#include "Element/Sugoroku/DungeonWholeMap.h"
#include "Element/Sugoroku/DungeonBossChara.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"

using namespace engine;

DungeonWholeMap::DungeonWholeMap(int eventId)
    : WholeMap(11, dungeon()->getCurrMapTmxPath(eventId), BoardDesign::ofDungeon(eventId)), _eventId(eventId) {}

// Zooms in further than on the land: a floor is a few roads amid rock, whose far corners may be cut off.
float DungeonWholeMap::getScaleToFitScreen() const {
    constexpr float closer = 1.5f;
    return WholeMap::getScaleToFitScreen() * closer;
}

void DungeonWholeMap::fillSquare(IntVec2, const SquareInfo& square, Vec2 place, float) {
    if (square.kind != GimmickGID::DungeonMiddleBoss && square.kind != GimmickGID::DungeonLargeBoss) return;
    if (auto* boss = make<DungeonBossChara>(_eventId)) addChildToMap(boss, place + Vec2{0, 100}, 0.3f);
}

void DungeonWholeMap::initCaravan() {
    placeLeader(sugoroku()->getEventCaravanPos(_eventId), sugoroku()->getEventCaravanDir(_eventId));
}
