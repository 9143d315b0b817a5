#pragma once
#include "Module/UI/BaseCsb.h"

// The panel with the player's name, event items and furniture bonus in a mini event, which has no ranking.
class CSEventMiniInfoItem : public BaseCsb {
public:
    CSEventMiniInfoItem(int eventId, engine::Node* drawn) : BaseCsb("eve_ranking_mini.csb", drawn), _eventId(eventId) {}
    bool init() override;
    void updateUserName(const std::string& name);

private:
    int _eventId;
};
