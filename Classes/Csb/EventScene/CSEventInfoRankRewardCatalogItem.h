#pragma once
#include "Module/UI/BaseCsb.h"

// Shows some of the dolls that the player can buy after an event. A doll is a piece of furniture for the player's
// rooms. Dolls cost doll tickets, which the player receives for a good rank in the event.
class CSEventInfoRankRewardCatalogItem : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogItem(int eventId) : BaseCsb("eve_list_2_3.csb"), _eventId(eventId) {}
    bool init() override;

private:
    void addDolls();

    int _eventId;
};
