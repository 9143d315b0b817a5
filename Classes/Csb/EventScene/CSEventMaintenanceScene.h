#pragma once
#include "Module/UI/BaseCsb.h"

// Only events are under maintenance, not the whole game.
class CSEventMaintenanceScene : public BaseCsb {
public:
    CSEventMaintenanceScene() : BaseCsb("eve_maintenance.csb") {}
    bool init() override;
    std::function<void()> onTapBackBtn;
};
