#pragma once
#include "Module/UI/GestureDetector.h"

// The gestures that move a room: a drag moves it, a flick lets it glide on, a pinch zooms, and a double tap zooms in or
// out. The room always covers the whole screen.
class RoomGesture : public engine::Node, public GestureDetector {
public:
    void setZoomEnabled(bool enabled) { _zoomEnabled = enabled; }  // whether the player can magnify the room
    void doZoomIn();                                               // magnifies the room
    void doZoomOut();                                              // shows the room in its usual size
    void moveImage(engine::Vec2 place);  // moves the room to this position, or as near as it still covers the screen
    void moveImageByOffset(engine::Vec2 offset) { moveImage(_zoomRoot->position() + offset); }
    engine::Vec2 getCurrentScrollPos() const;  // where the room's lower left corner is
    void scrollToPos(engine::Vec2 place);      // moves the room's lower left corner there

protected:
    static constexpr engine::Size screen{640, 1136};
    void setContentZoomRoot(engine::Node* root);  // the gestures move and scale this node
    engine::Node* getContentZoomRoot() const { return _zoomRoot; }
    // Sets a function to call if the current touch turns out to be a single tap.
    void setOnTouchEndCallOnce(std::function<void()> function) { _onTap = std::move(function); }

    float shortestSwipe() const override;
    float doubleTapInterval() const override { return _zoomEnabled ? GestureDetector::doubleTapInterval() : 0; }
    void onFingerDown() override;
    void onSwipeMoved(engine::Vec2 delta) override;
    void onOnceTapped(engine::Vec2 place) override;
    void onDoubleTapped(engine::Vec2 place) override;
    void onPinchBegan(engine::Vec2 center) override;
    void onPinchScaled(engine::Vec2 center, float ratio) override;

private:
    void setCurrentImageAnchorWithoutMove(engine::Vec2 place);  // lets the room grow and shrink around this point

    engine::Node* _zoomRoot = nullptr;
    bool _zoomEnabled = true, _isZoomedIn = false;
    float _scaleAtPinchStart = 1;
    std::function<void()> _onTap;
};
