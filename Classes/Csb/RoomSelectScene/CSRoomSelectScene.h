#pragma once
#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"

// A door for each room.
class CSRoomSelectScene : public BaseCsb {
public:
    CSRoomSelectScene() : BaseCsb("extension_scene.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onTapBackBtn;
    std::function<void(const RoomDTO&)> onTapRoom, onTapExtend, onTapLock, onTapName;

    void updateListView();  // call this when a room or its visitors have changed
    void hideBackButton() { getButton("//btn_Return")->setVisible(false); }

private:
    void addRooms();
    CSRoomSelectListItem* makeDoor(const RoomDTO& room);
    void updateVisitorHearts();

    std::vector<CSRoomSelectListItem*> _doors;
};
