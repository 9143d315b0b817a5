#pragma once
#include "Module/UI/BaseCsb.h"

// The screen that covers the whole game during server maintenance. Its only button opens the official news page in the
// browser.
class CSMaintenanceScene : public BaseCsb {
public:
    CSMaintenanceScene() : BaseCsb("maintenance_scene.csb") {}
    bool init() override;
};
