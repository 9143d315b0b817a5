#include "Element/Sugoroku/DungeonSugorokuMap.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"

DungeonSugorokuMap::DungeonSugorokuMap(int eventId)
    : EventSugorokuMap(eventId, dungeon()->getCurrMapTmxPath(eventId), BoardDesign::ofDungeon(eventId)) {}

std::optional<int> DungeonSugorokuMap::getTotalSteps() const {
    return events()->isEventMapOpen(eventId()) ? std::optional(progress().curr_steps) : std::nullopt;
}

void DungeonSugorokuMap::setStartPos() {
    dungeon()->returnInitPosInCurrMap(eventId());
    if (getCurrSquareGID() == GimmickGID::None) SugorokuMap::setStartPos();
}
