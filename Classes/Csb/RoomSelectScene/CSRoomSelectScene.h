#pragma once
#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"

// The view of all rooms, with a door for each room, below the player's coins and tickets.
class CSRoomSelectScene : public BaseCsb {
public:
    CSRoomSelectScene() : BaseCsb("extension_scene.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onTapBackBtn;  // called when the player wants to leave the screen
    // Called when the player wants to enter a room, to make it wider, to lock or unlock it, or to rename it.
    std::function<void(const RoomDTO&)> onTapRoom, onTapExtend, onTapLock, onTapName;

    void updateListView();  // updates all doors; call this when a room or its visitors have changed
    void hideBackButton() { getButton("//btn_Return")->setVisible(false); }  // hides the button that leaves the screen

private:
    void addRooms();  // adds a door for each room
    CSRoomSelectListItem* makeDoor(const RoomDTO& room);
    void updateVisitorHearts();  // called every second; shows a heart on each door whose room has a visitor

    std::vector<CSRoomSelectListItem*> _doors;
};
