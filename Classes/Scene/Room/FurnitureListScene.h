#pragma once
#include "Csb/InteriorScene/CSInteriorScene.h"
#include "Scene/SceneWick.h"

// The screen that lists the player's room items. From here they are placed or sold.
class FurnitureListScene : public SceneWick {
protected:
    void initUI() override;

private:
    void showMakeOverItemPopup(const MakeOverItemDTO& item);
    void place(const MakeOverItemDTO& item);

    CSInteriorScene* _list = nullptr;
};
