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

    // Called while the frame is dragged, with getWorldRect() and the distance moved to the right.
    std::function<void(const engine::Rect& worldRect, float way)> onMoved;
    std::function<void()> onReleased;

    void setPosition(engine::Vec2 place) override;  // the frame stays on the screen
    engine::Rect getWorldPanelRect() const;
    engine::Rect getWorldRect() const;  // including the buttons

private:
    struct Handle {
        engine::Widget* button;
        engine::Vec2 corner, offset;  // a corner of the frame (0 to 1), and the offset from it
    };
    void onDrag(engine::TouchPhase phase);
    void onTapScale(engine::TouchPhase phase);
    void changePanelSize(engine::Vec2 dragged);
    void placeHandles();

    engine::Widget* _panel = nullptr;
    std::vector<Handle> _handles;
    engine::Size _size, _smallestSize;
    engine::Vec2 _start, _finger;
};
