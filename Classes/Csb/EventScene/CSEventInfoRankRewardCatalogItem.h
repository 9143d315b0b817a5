#pragma once
#include "Module/UI/BaseCsb.h"

// Some of the dolls that the player can buy with doll tickets after the event.
class CSEventInfoRankRewardCatalogItem : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogItem(int eventId) : BaseCsb("eve_list_2_3.csb"), _eventId(eventId) {}
    bool init() override;

private:
    void addDolls();

    int _eventId;
};
