#pragma once
#include "Csb/GachaScene/CSGachaScene.h"
#include "Scene/SceneWick.h"

// Here the last draw that was paid for is played out. Then the player looks at what it gave, places or sells it, draws
// again, or goes back to the shop.
class GachaScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void showBonuses();
    void showInterior(const MakeOverItemDTO& item);
    void placeInRoom(const MakeOverItemDTO& item);
    void chooseRoom(const MakeOverItemDTO& item);

    CSGachaScene* _screen = nullptr;
};
