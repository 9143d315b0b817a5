#pragma once
#include "Module/UI/BaseCsb.h"

// The player's plate in a mini event: name, item count and furniture bonus, but no rank.
class CSEventMiniInfoItem : public BaseCsb {
public:
    CSEventMiniInfoItem(int eventId, engine::Node* drawn) : BaseCsb("eve_ranking_mini.csb", drawn), _eventId(eventId) {}
    bool init() override;
    void updateUserName(const std::string& name);

private:
    int _eventId;
};
