#pragma once
#include "GameManager.h"
#include "Service/Event/EventService.h"

// As when the player opens the event's screen. The first visit creates the progress.
inline PlayerEventEntity& visitEvent(int event) {
    if (!events()->getPlayerEventInfo(event)) events()->cachePlayerEventInfo(event);
    return events()->getProgress(event);
}
