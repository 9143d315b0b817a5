#pragma once
#include "Module/UI/BaseCsb.h"

// A mark over somebody in the room who can be photographed.
class CSRoomCameraSelect : public BaseCsb {
public:
    CSRoomCameraSelect() : BaseCsb("room_camera_select.csb") {}
    bool init() override;
    void update(float seconds) override;         // keeps its size on the screen
    std::function<void(engine::Vec2)> onSelect;  // the mark's position, in design coordinates
};
