#pragma once
#include "Csb/InteriorScene/CSInteriorScene.h"
#include "Scene/SceneWick.h"

// The player's room items, to place or sell them.
class FurnitureListScene : public SceneWick {
protected:
    void initUI() override;

private:
    void showMakeOverItemPopup(const MakeOverItemDTO& item);
    void moveToRoomToPlace(const MakeOverItemDTO& item);

    CSInteriorScene* _list = nullptr;
};
