#pragma once
#include "GameManager.h"
#include "Service/Event/EventService.h"

// Does what happens when the player opens the event's screen. On the first visit, this creates the progress.
inline PlayerEventEntity& visitEvent(int event) {
    if (!events()->getPlayerEventInfo(event)) events()->cachePlayerEventInfo(event);
    return events()->getProgress(event);
}
