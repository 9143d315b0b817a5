#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// One row of a ranking. The player's own is highlighted; in a dungeon it also shows the party's level.
class CSPopupEventRankingItem : public BaseCsb {
public:
    CSPopupEventRankingItem(int eventId, EventService::RankingList place);
    bool init() override;

private:
    void showRank();

    int _eventId;
    EventService::RankingList _place;
};
