#pragma once
#include "Module/UI/BaseCsb.h"

// The mark above a visitor who can be photographed.
class CSRoomCameraSelect : public BaseCsb {
public:
    CSRoomCameraSelect() : BaseCsb("room_camera_select.csb") {}
    bool init() override;
    void update(float seconds) override;         // keeps its size while the room is zoomed
    std::function<void(engine::Vec2)> onSelect;  // gets this node's position on the screen
};
