#pragma once
#include "Module/UI/BaseCsb.h"

// Says that events are under maintenance. The rest of the game can still be played.
class CSEventMaintenanceScene : public BaseCsb {
public:
    CSEventMaintenanceScene() : BaseCsb("eve_maintenance.csb") {}
    bool init() override;
    std::function<void()> onTapBackBtn;
};
