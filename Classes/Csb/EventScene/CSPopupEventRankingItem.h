#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// A row of a ranking: a player's rank, name and score; in a dungeon, also the level of their party. The row of the
// game's own player is highlighted.
class CSPopupEventRankingItem : public BaseCsb {
public:
    CSPopupEventRankingItem(int eventId, EventService::RankingList entry);
    bool init() override;

private:
    void showRank();

    int _eventId;
    EventService::RankingList _entry;
};
