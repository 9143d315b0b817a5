#pragma once
#include "Module/UI/BaseCsb.h"

// Shows some of the dolls that the player can buy after an event. Dolls cost doll tickets, which are the rewards of the
// event's ranking.
class CSEventInfoRankRewardCatalogItem : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogItem(int eventId) : BaseCsb("eve_list_2_3.csb"), _eventId(eventId) {}
    bool init() override;

private:
    void addDolls();  // adds the dolls that the layout has room for

    int _eventId;
};
