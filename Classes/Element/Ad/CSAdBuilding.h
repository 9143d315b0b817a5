#pragma once
#include "DataModel/Board/AdBuildingEntity.h"
#include "Module/UI/BaseCsb.h"

// A tap on the layout's node "collision", if there is one, opens a description with a link.
class CSAdBuilding : public BaseCsb {
public:
    explicit CSAdBuilding(const AdBuildingEntity& ad) : BaseCsb(ad.csb_name), _ad(ad) {}
    bool init() override;
    float getHeight() const;

private:
    AdBuildingEntity _ad;
};
