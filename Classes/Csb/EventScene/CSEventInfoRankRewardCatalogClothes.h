#pragma once
#include "Module/UI/BaseCsb.h"

// Shows the clothes that can be bought after an event for doll tickets, which the ranking pays. Characters wear them.
// There are as many as the layout has room for.
class CSEventInfoRankRewardCatalogClothes : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogClothes(int eventId) : BaseCsb("eve_list_2_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};
