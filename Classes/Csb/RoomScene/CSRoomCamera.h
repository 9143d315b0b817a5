#pragma once
#include "Module/UI/BaseCsb.h"

// The frame for a photo of somebody in the room. The player moves it, makes it larger at its corner, and presses its
// shutter.
class CSRoomCamera : public BaseCsb {
public:
    CSRoomCamera() : BaseCsb("room_camera.csb") {}
    bool init() override;

    // Each comes once.
    std::function<void(const engine::Rect& worldFrame)> onTapCapture;
    std::function<void()> onTapClose;

    // While a finger moves it: where it is with its buttons, and how far it went to the right.
    std::function<void(const engine::Rect& worldRect, float way)> onMoved;
    std::function<void()> onReleased;

    void setPosition(engine::Vec2 place) override;  // the frame stays on the screen
    engine::Rect getWorldPanelRect() const;
    engine::Rect getWorldRect() const;  // with its buttons

private:
    struct Handle {
        engine::Widget* button;
        engine::Vec2 corner, offset;  // of the frame, from 0 to 1, and how far it stands from there
    };
    void onDrag(engine::TouchPhase phase);
    void onTapScale(engine::TouchPhase phase);
    void changePanelSize(engine::Vec2 dragged);

    engine::Widget* _panel = nullptr;
    std::vector<Handle> _handles;
    engine::Size _size, _smallestSize;
    engine::Vec2 _finger;
};
