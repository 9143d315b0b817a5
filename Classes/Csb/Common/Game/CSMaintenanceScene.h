#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the whole game during the server's maintenance. Its only button opens the official news page.
class CSMaintenanceScene : public BaseCsb {
public:
    CSMaintenanceScene() : BaseCsb("maintenance_scene.csb") {}
    bool init() override;
};
