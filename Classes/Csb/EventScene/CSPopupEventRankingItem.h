#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// A row of a ranking: the rank, name and score of one of the event's players, and in a dungeon the level of the party.
// The row of this game's own player is highlighted.
class CSPopupEventRankingItem : public BaseCsb {
public:
    CSPopupEventRankingItem(int eventId, EventService::RankingList entry);
    bool init() override;

private:
    void showRank();

    int _eventId;
    EventService::RankingList _entry;
};
