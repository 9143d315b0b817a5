#pragma once
#include "Csb/EventScene/CSEventMiniInfoItem.h"
#include "Csb/EventScene/EventPage.h"

// The page of a mini event. It has no ranking, and so only the list of rewards.
class CSEventMiniInfoScene : public EventPage {
public:
    explicit CSEventMiniInfoScene(int eventId) : EventPage(eventId, "eve_scene_mini.csb") {}
    bool init() override;
    void updateUserName(const std::string& name) override { _panel->updateUserName(name); }

private:
    CSEventMiniInfoItem* _panel = nullptr;  // has the player's name and event items, but is always hidden
};
