#pragma once
#include "Csb/GachaScene/CSGachaScene.h"
#include "Scene/SceneWick.h"

// The screen that shows the items that the player has drawn in a gacha, one by one. Then the player can look at them,
// place or sell them, draw again, or go back to the shop.
class GachaScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void showBonuses(const std::vector<BonusItemDTO>& bonuses);  // shows the gifts that came with the draw
    void onAllItemsSeen();                                       // lets the player pay for another draw from now on
    void showItem(const MakeOverItemDTO& item);                  // describes the item, and offers to place or sell it
    void moveToRoomToPlace(const MakeOverItemDTO& item);  // moves to the room, where the player can place the item
    void chooseRoom(const MakeOverItemDTO& item);         // lets the player choose a room for the item

    CSGachaScene* _screen = nullptr;
};
