#include "Element/Room/RoomGesture.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr float zoomedInScale = 3, zoomSeconds = 0.3f;

void RoomGesture::setContentZoomRoot(Node* root) {
    _zoomRoot = root;
    initGestureDetector(root);
}

// ---- Moving ----

// How far a room from `start` to `end` must move to cover the screen, from 0 to `length`.
static float correctionToCover(float start, float end, float length) {
    if (start > 0) return -start;
    return std::max(length - end, 0.f);
}

void RoomGesture::moveImage(Vec2 place) {
    _zoomRoot->setPosition(place);
    const Rect room = _zoomRoot->boundingBox();
    const Vec2 correction{correctionToCover(room.x, room.right(), screen.width),
                          correctionToCover(room.y, room.top(), screen.height)};
    _zoomRoot->setPosition(place + correction);
}

Vec2 RoomGesture::getCurrentScrollPos() const {
    const Rect room = _zoomRoot->boundingBox();
    return {room.x, room.y};
}

void RoomGesture::scrollToPos(Vec2 place) { moveImageByOffset(place - getCurrentScrollPos()); }

// A less steady touch still counts as a tap if there is nothing to scroll.
float RoomGesture::shortestSwipe() const {
    constexpr float unsteadyTap = 40;
    const bool canMove = _isZoomedIn || _zoomRoot->size().width > screen.width;
    return canMove ? GestureDetector::shortestSwipe() : unsteadyTap;
}

void RoomGesture::onFingerDown() {
    _onTap = {};
    // A touch stops a running zoom, but not while zooming is disabled: the player could not mend a half zoomed room.
    if (_zoomEnabled) _zoomRoot->stopAllActions();
}

void RoomGesture::onSwipeMoved(Vec2 delta) {
    _onTap = {};
    moveImageByOffset(delta);
}

// Called a moment after the tap, so a popup may cover the room by now.
void RoomGesture::onOnceTapped(Vec2 place) {
    const std::function<void()> onTap = _onTap;
    _onTap = {};
    const Vec2 worldPlace{place.x, viewSize().height - place.y};
    const bool isCovered = std::ranges::count(nodesAt(worldPlace), _zoomRoot) == 0;
    if (!isCovered) notify(onTap);
}

// ---- Zooming ----

void RoomGesture::onDoubleTapped(Vec2 place) {
    // The first of the two taps may have hit a visitor, and was to be reported later. But a double tap only zooms.
    _onTap = {};
    if (_isZoomedIn) {
        doZoomOut();
    } else {
        setCurrentImageAnchorWithoutMove(place);  // lets the room grow around the tapped place
        doZoomIn();
    }
}

void RoomGesture::onPinchBegan(Vec2) {
    _onTap = {};
    _scaleAtPinchStart = _zoomRoot->scale();
}

// Two fingers zoom the room. `ratio` compares their distance with that at the beginning of the pinch.
void RoomGesture::onPinchScaled(Vec2 center, float ratio) {
    if (!_zoomEnabled) return;
    float scale = std::clamp(ratio * _scaleAtPinchStart, 1.f, zoomedInScale);
    _isZoomedIn = scale > 1;
    setCurrentImageAnchorWithoutMove(center);  // lets the room grow and shrink around the fingers
    _zoomRoot->setScale(scale);
    keepRoomOverWholeScreen();
}

void RoomGesture::doZoomIn() {
    _onTap = {};
    if (!_zoomEnabled) return;
    _isZoomedIn = true;
    _zoomRoot->stopAllActions();
    _zoomRoot->run(easeCubicInOut(scaleTo(zoomSeconds, zoomedInScale)));
}

void RoomGesture::doZoomOut() {
    _onTap = {};  // else a tap just before, which is reported a moment later, could still open a popup
    if (!_zoomEnabled) return;
    _isZoomedIn = false;
    _zoomRoot->stopAllActions();
    _zoomRoot->run(easeCubicInOut(tween(zoomSeconds, [this, from = _zoomRoot->scale()](float progress) {
        _zoomRoot->setScale(from + (1 - from) * progress);
        keepRoomOverWholeScreen();
    })));
}

// From now on, the room zooms around `place`.
void RoomGesture::setCurrentImageAnchorWithoutMove(Vec2 place) {
    const Vec2 finger{place.x, screen.height - place.y};  // gestures count y from the top, nodes from the bottom
    const Rect room = _zoomRoot->boundingBox();
    // An anchor is measured in parts of the room's size.
    _zoomRoot->setAnchor({(finger.x - room.x) / room.width, (finger.y - room.y) / room.height});
    scrollToPos({room.x, room.y});  // moves the room back after setAnchor()
}
