#pragma once
#include "GameManager.h"
#include "Service/Event/EventService.h"

// As the event's screen does. The first visit creates the player's progress.
inline PlayerEventEntity& visitEvent(int event) {
    if (!events()->getPlayerEventInfo(event)) events()->cachePlayerEventInfo(event);
    return events()->getProgress(event);
}
