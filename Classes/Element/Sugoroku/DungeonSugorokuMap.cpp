#include "Element/Sugoroku/DungeonSugorokuMap.h"
#include "GameManager.h"
#include "Service/DungeonService.h"
#include "Service/EventService.h"

static GameManager* game() { return GameManager::getInstance(); }

DungeonSugorokuMap::DungeonSugorokuMap(int eventId)
    : EventSugorokuMap(eventId, game()->getDungeonSvc()->getCurrMapTmxPath(eventId), BoardDesign::ofDungeon(eventId)) {}

bool DungeonSugorokuMap::isFirstMoveAfterRoulette() const {
    return game()->getEventSvc()->isEventMapOpen(eventId()) && isStartMove(progress().curr_steps);
}

void DungeonSugorokuMap::setStartPos() {
    game()->getDungeonSvc()->returnInitPosInCurrMap(eventId());
    if (getCurrSquareGID() == GimmickGID::None) SugorokuMap::setStartPos();
    game()->savePlayerData();
}
