#pragma once
#include "Module/UI/BaseCsb.h"

// Shows the dolls that can be bought after an event for doll tickets, which the ranking pays. They look as in a room.
// There are as many as the layout has room for.
class CSEventInfoRankRewardCatalogItem : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogItem(int eventId) : BaseCsb("eve_list_2_3.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};
