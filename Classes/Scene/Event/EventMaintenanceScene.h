#pragma once
#include "Scene/SceneWick.h"

// The screen shown instead of an event while events are under maintenance. It leads back to the land's board.
class EventMaintenanceScene : public SceneWick {
protected:
    void initUI() override;
};
