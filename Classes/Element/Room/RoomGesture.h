#pragma once
#include "Module/UI/GestureDetector.h"

// A drag or a flick moves the room, a pinch or a double tap zooms it. The room always covers the screen.
class RoomGesture : public engine::Node, public GestureDetector {
public:
    void setZoomEnabled(bool enabled) { _zoomEnabled = enabled; }
    void doZoomIn();
    void doZoomOut();
    void moveImage(engine::Vec2 place);
    void moveImageByOffset(engine::Vec2 offset) { moveImage(_zoomRoot->position() + offset); }
    engine::Vec2 getCurrentScrollPos() const;  // the position of the room's lower left corner
    void scrollToPos(engine::Vec2 place);

protected:
    static constexpr engine::Size screen{640, 1136};  // the same as viewSize()
    void setContentZoomRoot(engine::Node* root);
    engine::Node* getContentZoomRoot() const { return _zoomRoot; }
    // Called if the current touch turns out to be a single tap.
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
    void keepRoomOverWholeScreen() { moveImageByOffset({}); }
    void setCurrentImageAnchorWithoutMove(engine::Vec2 place);

    engine::Node* _zoomRoot = nullptr;
    bool _zoomEnabled = true, _isZoomedIn = false;
    float _scaleAtPinchStart = 1;
    std::function<void()> _onTap;
};
