#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// One player's rank, name and score, and in a dungeon the party's level. This game's own player is highlighted.
class CSPopupEventRankingItem : public BaseCsb {
public:
    CSPopupEventRankingItem(int eventId, EventService::RankingList entry);
    bool init() override;

private:
    void showRank();

    int _eventId;
    EventService::RankingList _entry;
};
