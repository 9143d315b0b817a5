#pragma once
#include "Module/UI/BaseCsb.h"

// Some of the dolls (a kind of furniture) that the player can buy after an event, for the doll tickets that a good rank
// brings.
class CSEventInfoRankRewardCatalogItem : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogItem(int eventId) : BaseCsb("eve_list_2_3.csb"), _eventId(eventId) {}
    bool init() override;

private:
    void addDolls();

    int _eventId;
};
