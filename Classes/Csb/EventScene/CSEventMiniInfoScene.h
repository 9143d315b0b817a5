#pragma once
#include "Csb/EventScene/CSEventMiniInfoItem.h"
#include "Csb/EventScene/EventPage.h"

// The page of a mini event. Mini events have no ranking, so the only list on the page is that of the rewards.
class CSEventMiniInfoScene : public EventPage {
public:
    explicit CSEventMiniInfoScene(int eventId) : EventPage(eventId, "eve_scene_mini.csb") {}
    bool init() override;
    void updateUserName(const std::string& name) override { _panel->updateUserName(name); }

private:
    CSEventMiniInfoItem* _panel = nullptr;  // never visible, although updateUserName() writes the player's name on it
};
