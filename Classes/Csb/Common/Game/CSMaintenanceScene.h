#pragma once
#include "Module/UI/BaseCsb.h"

// The screen that covers the whole game during server maintenance. Its one button opens the news in the browser.
class CSMaintenanceScene : public BaseCsb {
public:
    CSMaintenanceScene() : BaseCsb("maintenance_scene.csb") {}
    bool init() override;
};
