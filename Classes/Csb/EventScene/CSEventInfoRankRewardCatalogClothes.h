#pragma once
#include "Module/UI/BaseCsb.h"

// Some of the clothes that the player can buy after an event, for the doll tickets that a good rank brings.
class CSEventInfoRankRewardCatalogClothes : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogClothes(int eventId) : BaseCsb("eve_list_2_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    void addWearers();

    int _eventId;
};
