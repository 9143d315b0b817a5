#pragma once
#include "Csb/MapDetailedScene/CSMapDetailedScene.h"
#include "Scene/SceneWick.h"

// The overview maps, which the player opens from the board.
class MapDetailedScene : public SceneWick {
protected:
    void initUI() override;
    CSMapDetailedScene* getScreen() const { return _screen; }

private:
    void showPopupWholeMap();

    CSMapDetailedScene* _screen = nullptr;
};
