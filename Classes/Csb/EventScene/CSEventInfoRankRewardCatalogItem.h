#pragma once
#include "Module/UI/BaseCsb.h"

// The catalogue of the dolls that an event's tickets will buy, shown as in a room; as many as the layout has room for.
class CSEventInfoRankRewardCatalogItem : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogItem(int eventId) : BaseCsb("eve_list_2_3.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};
