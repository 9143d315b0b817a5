#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// An item in the drawer from which the player furnishes a room. A finger that moves upwards drags it out, unless all
// copies are in rooms already.
class CSRoomFurniture : public CSMakeOverItem {
public:
    // Called at each movement of the finger, not only at the first.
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
