#pragma once
#include "Module/UI/BaseCsb.h"

// The panel of a mini event: the player's name and event items, and the bonus that furniture adds to them. A mini event
// has no ranking.
class CSEventMiniInfoItem : public BaseCsb {
public:
    CSEventMiniInfoItem(int eventId, engine::Node* layoutNode)
        : BaseCsb("eve_ranking_mini.csb", layoutNode), _eventId(eventId) {}
    bool init() override;
    void updateUserName(const std::string& name);

private:
    int _eventId;
};
