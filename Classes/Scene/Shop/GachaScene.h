#pragma once
#include "Csb/GachaScene/CSGachaScene.h"
#include "Scene/SceneWick.h"

// Shows the items of a gacha's draw one by one. Then the player can place or sell them, draw again, or go back to the
// shop.
class GachaScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void showBonuses(const std::vector<BonusItemDTO>& bonuses);
    void onAllItemsSeen();
    void showItem(const MakeOverItemDTO& item);
    void moveToRoomToPlace(const MakeOverItemDTO& item);
    void chooseRoom(const MakeOverItemDTO& item);

    CSGachaScene* _screen = nullptr;
};
