#pragma once
#include "DataModel/PlayerEventCharaEntity.h"
#include "DataModel/PlayerEventEntity.h"
#include "SceneStackInfo.h"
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
    // Runs `onStory` once for each event; its first story then leads to that screen.
    void moveToEventStoryIfNeed(int, SceneType, std::function<void()>, std::function<void()> onNoStory) { onNoStory(); }
    void validateDollCount() { engine::dispatchEvent("EVENT_CUSTOM_VALIDATE_DOLL_TICKET_COUNT"); }
    bool getIsEventMapMode() const { return false; }
    int getOpenEventId() const { return 0; }
    PlayerEventEntity getPlayerEventInfo(int) const { return {}; }
    void setPlayerEventInfo(const PlayerEventEntity&) {}
    std::vector<PlayerEventCharaEntity> getPlayerEventCharaInfo() const { return {}; }
    void setPlayerEventCharaInfo(const std::vector<PlayerEventCharaEntity>&) {}
};
