#pragma once
#include "Csb/InteriorScene/CSInteriorScene.h"
#include "Scene/SceneWick.h"

// The screen that lists the player's room items, to place or sell them.
class FurnitureListScene : public SceneWick {
protected:
    void initUI() override;

private:
    void showMakeOverItemPopup(const MakeOverItemDTO& item);  // offers to place or sell the item
    void moveToRoomToPlace(const MakeOverItemDTO& item);      // moves to the room, where the player can place the item

    CSInteriorScene* _list = nullptr;
};
