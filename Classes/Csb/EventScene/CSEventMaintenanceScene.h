#pragma once
#include "Module/UI/BaseCsb.h"

// The notice that events are under maintenance, while the rest of the game goes on.
class CSEventMaintenanceScene : public BaseCsb {
public:
    CSEventMaintenanceScene() : BaseCsb("eve_maintenance.csb") {}
    bool init() override;
    std::function<void()> onTapBackBtn;
};
