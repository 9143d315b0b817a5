#pragma once
#include "DataModel/Board/AdBuildingEntity.h"
#include "Module/UI/BaseCsb.h"

// A building on a board that advertises what the master data says. If its layout has a "collision", a tap tells more
// and offers its web page.
class CSAdBuilding : public BaseCsb {
public:
    explicit CSAdBuilding(const AdBuildingEntity& ad) : BaseCsb(ad.csb_name), _ad(ad) {}
    bool init() override;
    float getHeight() const;  // the height of its picture

private:
    AdBuildingEntity _ad;
};
