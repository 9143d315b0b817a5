#pragma once
#include "Csb/GachaScene/CSGachaScene.h"
#include "Scene/SceneWick.h"

// The screen that plays out the last paid draw. The player then looks at the items, places or sells them, draws again,
// or goes back to the shop.
class GachaScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void finish(const std::vector<BonusItemDTO>& bonuses);
    void setSeen();
    void showInterior(const MakeOverItemDTO& item);
    void placeInRoom(const MakeOverItemDTO& item);
    void chooseRoom(const MakeOverItemDTO& item);

    CSGachaScene* _screen = nullptr;
};
