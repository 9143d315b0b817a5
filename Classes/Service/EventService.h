#pragma once
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Ref.h"

// Events: which one is open, and how far the player is in it.
class EventService : public engine::Ref {
public:
    void clearCB() {}
    void savePlayerEventInfo() {}
    void savePlayerEventCharaInfoList() {}
    bool isLatestEventMapOpen() const { return false; }
    void validateDollCount() { engine::dispatchEvent("EVENT_CUSTOM_VALIDATE_DOLL_TICKET_COUNT"); }
};
