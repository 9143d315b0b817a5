#pragma once
#include "Module/UI/BaseCsb.h"

// The frame for a photo of a visitor. The player drags it, resizes it at its corner, and presses its shutter button.
class CSRoomCamera : public BaseCsb {
public:
    CSRoomCamera() : BaseCsb("room_camera.csb") {}
    bool init() override;

    // Each of these two is called at most once.
    std::function<void(const engine::Rect& worldFrame)> onTapCapture;
    std::function<void()> onTapClose;

    // Called while the frame is dragged, with getWorldRect() and the distance to the right since the last call.
    std::function<void(const engine::Rect& worldRect, float distance)> onMoved;
    std::function<void()> onReleased;

    void setPosition(engine::Vec2 position) override;  // keeps the frame on the screen
    engine::Rect getWorldPanelRect() const;
    engine::Rect getWorldRect() const;  // including the buttons

private:
    // A button at a corner of the frame.
    struct Handle {
        engine::Widget* button;
        engine::Vec2 corner;  // from {0, 0}, the lower left, to {1, 1}
        engine::Vec2 offset;  // from that corner to the button
    };
    engine::Widget* addHandle(const char* button, engine::Vec2 corner);
    engine::Vec2 getPosition(engine::Vec2 corner) const;
    void onDrag(engine::TouchPhase phase);
    void onTapScale(const engine::Widget* handle, engine::TouchPhase phase);
    void changePanelSize(engine::Vec2 dragged);
    void placeHandles();

    engine::Widget* _panel = nullptr;
    std::vector<Handle> _handles;
    engine::Size _size;  // before the current change of size
    engine::Size _smallestSize;
    engine::Vec2 _touchStart, _finger;
};
