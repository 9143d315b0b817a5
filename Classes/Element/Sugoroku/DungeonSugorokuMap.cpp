#include "Element/Sugoroku/DungeonSugorokuMap.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"

DungeonSugorokuMap::DungeonSugorokuMap(int eventId)
    : EventSugorokuMap(eventId, dungeon()->getCurrMapTmxPath(eventId), BoardDesign::ofDungeon(eventId)) {}

bool DungeonSugorokuMap::isFirstMoveAfterRoulette() const {
    return events()->isEventMapOpen(eventId()) && isStartMove(progress().curr_steps);
}

void DungeonSugorokuMap::setStartPos() {
    dungeon()->returnInitPosInCurrMap(eventId());
    if (getCurrSquareGID() == GimmickGID::None) SugorokuMap::setStartPos();
    game()->savePlayerData();
}
