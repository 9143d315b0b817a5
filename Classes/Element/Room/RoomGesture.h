#pragma once
#include "Module/UI/GestureDetector.h"

// Lets fingers move a room: a drag pans it, a quick one sends it gliding, two fingers zoom, and a double tap brings it
// near or far. It never leaves the screen's edges.
class RoomGesture : public engine::Node, public GestureDetector {
public:
    void setZoomEnabled(bool enabled) { _zoomEnabled = enabled; }
    void doZoomIn();
    void doZoomOut();
    void moveImage(engine::Vec2 place);
    void moveImageByOffset(engine::Vec2 way) { moveImage(_zoomRoot->position() + way); }
    engine::Vec2 getCurrentScrollPos() const;
    void scrollToPos(engine::Vec2 place);

protected:
    void setContentZoomRoot(engine::Node* root);  // covers the screen at scale 1; it is what moves
    engine::Node* getContentZoomRoot() const { return _zoomRoot; }
    // Runs if the touch that is under way turns out to be a single tap.
    void setOnTouchEndCallOnce(std::function<void()> function) { _onTap = std::move(function); }

    void onFingerDown() override;
    void onSwipeMoved(engine::Vec2 delta) override;
    void onSwipeEnded(engine::Vec2 way, engine::Vec2 lastDelta, double seconds) override;
    void onOnceTapped(engine::Vec2 place) override;
    void onDoubleTapped(engine::Vec2 place) override;
    void onPinchBegan(engine::Vec2 center) override;
    void onPinchScaled(engine::Vec2 center, float ratio) override;

private:
    void setCurrentImageAnchorWithoutMove(engine::Vec2 place);
    void glide(float seconds);

    engine::Node* _zoomRoot = nullptr;
    bool _zoomEnabled = true, _isZoomedIn = false;
    engine::Vec2 _velocity;  // in points a frame
    float _scaleAtPinchStart = 1;
    std::function<void()> _onTap;
};
