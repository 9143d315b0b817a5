#pragma once
#include "Module/UI/BaseCsb.h"

class CSEventMaintenanceScene : public BaseCsb {
public:
    CSEventMaintenanceScene() : BaseCsb("eve_maintenance.csb") {}
    bool init() override;
    std::function<void()> onTapBackBtn;
};
