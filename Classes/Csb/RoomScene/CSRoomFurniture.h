#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// An item's cell in the drawer from which the player furnishes a room. Moving the finger upwards drags the item out,
// unless all copies are in rooms already.
class CSRoomFurniture : public CSMakeOverItem {
public:
    // Called while the player drags the item out of the drawer.
    std::function<void(const MakeOverItemDTO&, engine::Touch& finger)> onDrag;
    void setDTO(const MakeOverItemDTO& item) override;
    void playListInAnimation();  // lets the cell hop into view when the drawer opens
    // Makes the cell translucent while the player drags the item over the room. If the item cannot be placed there, the
    // cell also becomes red.
    void showDeployMask(bool isPlaceable);
    void hideDeployMask();  // gives the cell its usual colours

protected:
    void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase) override;

private:
    bool _isDragEnabled = false;
};
