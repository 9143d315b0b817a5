#pragma once
#include "Module/UI/BaseCsb.h"

// The clothes that an event's doll tickets will buy, on their wearers; as many as the layout has places.
class CSEventInfoRankRewardCatalogClothes : public BaseCsb {
public:
    explicit CSEventInfoRankRewardCatalogClothes(int eventId) : BaseCsb("eve_list_2_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};
