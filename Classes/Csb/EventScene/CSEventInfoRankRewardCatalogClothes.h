#pragma once
#include "Module/UI/BaseCsb.h"

// Shows some characters in the clothes that the player can buy after an event. Clothes cost doll tickets, which are the
// rewards of the event's ranking.
class CSEventInfoRankRewardCatalogClothes : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogClothes(int eventId) : BaseCsb("eve_list_2_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    void addWearers();  // adds the characters who wear the clothes

    int _eventId;
};
