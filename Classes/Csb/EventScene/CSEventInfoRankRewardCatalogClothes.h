#pragma once
#include "Module/UI/BaseCsb.h"

// Shows some characters in the clothes that the player can buy after an event. The clothes cost doll tickets, which the
// player receives for a good rank in the event.
class CSEventInfoRankRewardCatalogClothes : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogClothes(int eventId) : BaseCsb("eve_list_2_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    void addWearers();

    int _eventId;
};
