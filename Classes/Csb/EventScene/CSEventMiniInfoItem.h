#pragma once
#include "Module/UI/BaseCsb.h"

// The player's name and event items in a mini event, and the bonus that furniture adds to them.
class CSEventMiniInfoItem : public BaseCsb {
public:
    CSEventMiniInfoItem(int eventId, engine::Node* layoutNode)
        : BaseCsb("eve_ranking_mini.csb", layoutNode), _eventId(eventId) {}
    bool init() override;
    void updateUserName(const std::string& name);

private:
    int _eventId;
};
