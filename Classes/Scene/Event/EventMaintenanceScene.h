#pragma once
#include "Scene/SceneWick.h"

// The screen that replaces an event while events are in maintenance. It leads back to the main board.
class EventMaintenanceScene : public SceneWick {
protected:
    void initUI() override;
};
