#pragma once
#include "Scene/SceneWick.h"

// Replaces an event while events are in maintenance, and leads back to the main board.
class EventMaintenanceScene : public SceneWick {
protected:
    void initUI() override;
};
