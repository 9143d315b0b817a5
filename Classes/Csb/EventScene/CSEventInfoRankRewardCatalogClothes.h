#pragma once
#include "Module/UI/BaseCsb.h"

// The catalogue of the clothes that an event's doll tickets will buy, shown on their wearers; as many as the layout has
// room for.
class CSEventInfoRankRewardCatalogClothes : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogClothes(int eventId) : BaseCsb("eve_list_2_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};
