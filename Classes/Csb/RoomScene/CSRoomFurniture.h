#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// An item's cell in the drawer from which the player furnishes a room. Moving the finger upwards drags the item out,
// unless all copies are in rooms already.
class CSRoomFurniture : public CSMakeOverItem {
public:
    // Called for each movement of the finger that drags the item out of the drawer.
    std::function<void(const MakeOverItemDTO&, engine::Touch& finger)> onDrag;
    void setDTO(const MakeOverItemDTO& item) override;
    void playListInAnimation();
    // For the item that the player drags over the room: translucent, and red where the item cannot be placed.
    void showDeployMask(bool isPlaceable);
    void hideDeployMask();

protected:
    void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase) override;

private:
    bool _isDragEnabled = false;
};
