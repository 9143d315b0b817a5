#pragma once
#include "Module/UI/BaseCsb.h"

// The player's plate in a small event: name and items, and what the rooms add, but no place.
class CSEventMiniInfoItem : public BaseCsb {
public:
    CSEventMiniInfoItem(int eventId, engine::Node* drawn) : BaseCsb("eve_ranking_mini.csb", drawn), _eventId(eventId) {}
    bool init() override;
    void updateUserName(const std::string& name);

private:
    int _eventId;
};
