#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// An item's cell in the drawer from which the player furnishes a room. Moving the finger upwards drags the item out,
// unless all copies are in rooms already.
class CSRoomFurniture : public CSMakeOverItem {
public:
    std::function<void(const MakeOverItemDTO&, engine::Vec2 finger)> onDrag;
    void setDTO(const MakeOverItemDTO& item) override;
    void playListInAnimation();
    // Makes the cell translucent while it is over the room, and red where it cannot be placed.
    void showDeployMask(bool isPlaceable);
    void hideDeployMask();

protected:
    void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase) override;

private:
    bool _isDragEnabled = false;
};
