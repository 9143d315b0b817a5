#pragma once
#include "Module/UI/BaseCsb.h"

// Lies over the whole game while its servers are being looked after. One button leads to the news outside.
class CSMaintenanceScene : public BaseCsb {
public:
    CSMaintenanceScene() : BaseCsb("maintenance_scene.csb") {}
    bool init() override;
};
