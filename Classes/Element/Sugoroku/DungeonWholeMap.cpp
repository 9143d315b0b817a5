#include "Element/Sugoroku/DungeonWholeMap.h"
#include "Element/Sugoroku/DungeonBossChara.h"
#include "Element/Sugoroku/EventSugorokuMap.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"

using namespace engine;

DungeonWholeMap::DungeonWholeMap(int eventId)
    : WholeMap(EventSugorokuMap::eventArea, dungeon()->getCurrMapTmxPath(eventId), BoardDesign::ofDungeon(eventId)),
      _eventId(eventId) {}

// A floor's roads are in the middle, so the map's empty corners may be cut off.
float DungeonWholeMap::getScaleToFitScreen() const {
    constexpr float enlargement = 1.5f;
    return WholeMap::getScaleToFitScreen() * enlargement;
}

void DungeonWholeMap::addObjectToSquare(IntVec2, const SquareInfo& square, Vec2 place, float) {
    const bool hasBoss = square.kind == GimmickGID::DungeonMiddleBoss || square.kind == GimmickGID::DungeonLargeBoss;
    if (!hasBoss) return;
    if (auto* boss = make<DungeonBossChara>(_eventId)) addChildToMap(boss, place + Vec2{0, 100}, 0.3f);
}

void DungeonWholeMap::initCaravan() {
    addLeader(sugoroku()->getEventCaravanPos(_eventId), sugoroku()->getEventCaravanDir(_eventId));
}
