// Floors, their maps, and bonus areas.
#include "Service/DungeonService.h"
#include "DataModel/EventBaseEntity.h"
#include "DataModel/Rows.h"
#include "Service/EventService.h"

static GameManager* game() { return GameManager::getInstance(); }

bool DungeonService::init() { return _battles.load() && _history.load(); }

bool DungeonService::isDungeonMapMode(int eventId) const {
    constexpr int dungeon = 2;
    return rowById<EventBaseEntity>(eventId).value_or(EventBaseEntity()).event_type == dungeon;
}

bool DungeonService::isInDungeonMap(int eventId) const {
    return game()->getEventSvc()->getIsEventMapMode() && isDungeonMapMode(eventId);
}

void DungeonService::initEventInfoIfNeeded(int) {}
