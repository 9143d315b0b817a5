#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// A thing in the drawer. Flicked upwards it comes out, as long as there is one that is not in a room yet.
class CSRoomFurniture : public CSMakeOverItem {
public:
    std::function<void(const MakeOverItemDTO&)> onDrag;
    void setDTO(const MakeOverItemDTO& item) override;
    void playListInAnimation();
    // Over the room it lets that show through, and is red where it cannot go.
    void showDeployMask(bool isPlaceable);
    void hideDeployMask();

protected:
    void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase) override;

private:
    bool _isDragEnabled = false;
};
