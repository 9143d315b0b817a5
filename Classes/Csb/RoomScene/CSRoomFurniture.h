#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// An item's cell in the placement drawer. A flick upwards takes the item out, as long as a copy is not yet in a room.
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
