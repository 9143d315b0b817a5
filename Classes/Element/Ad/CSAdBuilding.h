#pragma once
#include "DataModel/Board/AdBuildingEntity.h"
#include "Module/UI/BaseCsb.h"

// An ad in the form of a building on the board. If its layout has a node "collision", a tap there opens a description
// with a link.
class CSAdBuilding : public BaseCsb {
public:
    explicit CSAdBuilding(const AdBuildingEntity& ad) : BaseCsb(ad.csb_name), _ad(ad) {}
    bool init() override;
    float getHeight() const;

private:
    AdBuildingEntity _ad;
};
