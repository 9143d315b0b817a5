#pragma once
#include "Csb/EventScene/CSEventMiniInfoItem.h"
#include "Csb/EventScene/EventPage.h"

// A mini event has no ranking, so this page only lists the rewards.
class CSEventMiniInfoScene : public EventPage {
public:
    explicit CSEventMiniInfoScene(int eventId) : EventPage(eventId, "eve_scene_mini.csb") {}
    bool init() override;
    void updateUserName(const std::string& name) override { _panel->updateUserName(name); }

private:
    CSEventMiniInfoItem* _panel = nullptr;  // belongs to the layout, but this page hides it
};
