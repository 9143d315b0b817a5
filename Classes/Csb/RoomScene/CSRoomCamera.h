#pragma once
#include "Module/UI/BaseCsb.h"

// The frame for a photo of a visitor. The player drags the frame over the visitor, resizes the frame at its corner, and
// presses a button to take the photo.
class CSRoomCamera : public BaseCsb {
public:
    CSRoomCamera() : BaseCsb("room_camera.csb") {}
    bool init() override;

    std::function<void(const engine::Rect& worldFrame)> onTapCapture;  // called once, by the button for the photo
    std::function<void()> onTapClose;  // called once, by the button that closes the frame

    // Called while the player drags the frame. `worldRect` is getWorldRect(), and `distance` is how far the frame has
    // moved to the right since the last call.
    std::function<void(const engine::Rect& worldRect, float distance)> onMoved;
    std::function<void()> onReleased;  // called when the player lets the frame go

    void setPosition(engine::Vec2 position) override;  // moves the frame, but not over the edge of the screen
    engine::Rect getWorldPanelRect() const;            // returns the part of the screen that will be on the photo
    engine::Rect getWorldRect() const;  // returns the part of the screen that the frame and its buttons cover

private:
    // A button at a corner of the frame.
    struct CornerButton {
        engine::Widget* button;
        engine::Vec2 corner;  // {0, 0} is the lower left corner, {1, 1} the upper right one
        engine::Vec2 offset;  // the distance from that corner to the button
    };
    // Adds a button, which from now on stays at this corner of the frame.
    engine::Widget* addCornerButton(const char* buttonName, engine::Vec2 corner);
    engine::Vec2 getCornerPosition(engine::Vec2 corner) const;  // returns where this corner of the frame is
    void onDrag(engine::TouchPhase phase);  // called when a finger on the frame comes down, moves or is lifted
    void moveWithFinger();                  // moves the frame as far as the finger has moved, and calls onMoved
    // Resizes the frame while the player drags its corner.
    void onTapScale(const engine::Widget* button, engine::TouchPhase phase);
    void changePanelSize(engine::Vec2 dragged);  // resizes the frame by how far the finger has moved
    void moveButtonsToCorners();                 // keeps each button at its corner of the frame

    engine::Widget* _frame = nullptr;
    std::vector<CornerButton> _cornerButtons;
    engine::Size _sizeBeforeDrag;  // the frame's size when the finger began to change it
    engine::Size _smallestSize;
    engine::RefPtr<engine::Touch> _finger;  // the finger that drags the frame: the one that came down last
};
