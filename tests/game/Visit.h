#pragma once
#include "GameManager.h"
#include "Service/Event/EventService.h"

// Lets the player open this event's screen, and returns the progress there. The first visit creates it.
inline PlayerEventEntity& visitEvent(int event) {
    if (!events()->getPlayerEventInfo(event)) events()->cachePlayerEventInfo(event);
    return events()->getProgress(event);
}
