#pragma once
#include "GameManager.h"
#include "Service/Event/EventService.h"

// The player's progress in an event, which begins with this visit if it is the first.
inline PlayerEventEntity& visit(int event) {
    if (!events()->getPlayerEventInfo(event)) events()->cachePlayerEventInfo(event);
    return events()->getProgress(event);
}
