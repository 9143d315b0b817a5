#pragma once
#include "Module/UI/BaseCsb.h"

// The frame for a photo of a visitor, which the player can drag, and resize at its corner.
class CSRoomCamera : public BaseCsb {
public:
    CSRoomCamera() : BaseCsb("room_camera.csb") {}
    bool init() override;

    std::function<void(const engine::Rect& worldFrame)> onTapCapture;  // called once
    std::function<void()> onTapClose;                                  // called once

    // `worldRect`: getWorldRect(). `distance`: how far the frame has moved to the right since the last call.
    std::function<void(const engine::Rect& worldRect, float distance)> onMoved;
    std::function<void()> onReleased;

    void setPosition(engine::Vec2 position) override;  // not beyond the edge of the screen or over the footer
    engine::Rect getWorldPanelRect() const;            // what will be on the photo
    engine::Rect getWorldRect() const;                 // what the frame and its buttons cover

private:
    struct CornerButton {
        engine::Widget* button;
        engine::Vec2 corner;  // {0, 0} is the lower left corner, {1, 1} the upper right one
        engine::Vec2 offset;  // from that corner to the button
    };
    engine::Widget* addCornerButton(const char* buttonName, engine::Vec2 corner);
    engine::Vec2 getCornerPosition(engine::Vec2 corner) const;
    void onDrag(engine::TouchPhase phase);
    void moveWithFinger();
    void onTapScale(const engine::Widget* button, engine::TouchPhase phase);
    void changePanelSize(engine::Vec2 dragged);
    void moveButtonsToCorners();

    engine::Widget* _frame = nullptr;
    std::vector<CornerButton> _cornerButtons;
    engine::Size _sizeBeforeDrag;
    engine::Size _smallestSize;
    engine::RefPtr<engine::Touch> _finger;  // the one that came down last
};
