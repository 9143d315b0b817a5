#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// One place of a ranking. The player's own stands out; in a dungeon it also tells the level of the party.
class CSPopupEventRankingItem : public BaseCsb {
public:
    CSPopupEventRankingItem(int eventId, EventService::RankingList place);
    bool init() override;

private:
    void showRank();

    int _eventId;
    EventService::RankingList _place;
};
