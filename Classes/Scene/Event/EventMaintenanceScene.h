#pragma once
#include "Scene/SceneWick.h"

// Where the way to an event ends while events are being looked after. Only the main board lies behind it.
class EventMaintenanceScene : public SceneWick {
protected:
    void initUI() override;
};
