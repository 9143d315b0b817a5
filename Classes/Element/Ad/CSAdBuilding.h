#pragma once
#include "DataModel/Board/AdBuildingEntity.h"
#include "Module/UI/BaseCsb.h"

// A building on a board with an advertisement from the master data. If its layout has a node "collision", a tap there
// opens a description with a link to a web page.
class CSAdBuilding : public BaseCsb {
public:
    explicit CSAdBuilding(const AdBuildingEntity& ad) : BaseCsb(ad.csb_name), _ad(ad) {}
    bool init() override;
    float getHeight() const;

private:
    AdBuildingEntity _ad;
};
