#pragma once
#include "Csb/InteriorScene/CSInteriorScene.h"
#include "Scene/SceneWick.h"

// The list of what the player owns for the rooms. From here it is placed, or sold.
class FurnitureListScene : public SceneWick {
protected:
    void initUI() override;

private:
    void showMakeOverItemPopup(const MakeOverItemDTO& item);
    void place(const MakeOverItemDTO& item);

    CSInteriorScene* _list = nullptr;
};
