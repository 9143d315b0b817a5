#pragma once
#include "GameManager.h"
#include "Service/Event/EventService.h"

// Does what the game does when the player opens the event's screen. The first visit creates the player's progress.
inline PlayerEventEntity& visitEvent(int event) {
    if (!events()->getPlayerEventInfo(event)) events()->cachePlayerEventInfo(event);
    return events()->getProgress(event);
}
