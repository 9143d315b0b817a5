#include "Element/Room/RoomGesture.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr float largestScale = 3, zoomSeconds = 0.3f;

void RoomGesture::setContentZoomRoot(Node* root) {
    _zoomRoot = root;
    initGestureDetector(root);
}

// ---- Moving ----

void RoomGesture::moveImage(Vec2 place) {
    _zoomRoot->setPosition(place);
    Rect shown = _zoomRoot->boundingBox();
    auto gap = [](float from, float to, float length) { return from > 0 ? -from : std::max(length - to, 0.f); };
    _zoomRoot->setPosition(place +
                           Vec2{gap(shown.x, shown.right(), screen.width), gap(shown.y, shown.top(), screen.height)});
}

Vec2 RoomGesture::getCurrentScrollPos() const {
    Rect shown = _zoomRoot->boundingBox();
    return {shown.x, shown.y};
}

void RoomGesture::scrollToPos(Vec2 place) { moveImageByOffset(place - getCurrentScrollPos()); }

// A tap may drift in a room that cannot move, since all of it shows.
float RoomGesture::shortestSwipe() const {
    const bool canMove = _isZoomedIn || _zoomRoot->size().width > screen.width;
    return canMove ? GestureDetector::shortestSwipe() : 40;
}

void RoomGesture::onFingerDown() {
    _onTap = {};
    // With zooming disabled, a running zoom must finish: the player could not complete it by hand.
    if (_zoomEnabled) _zoomRoot->stopAllActions();
}

void RoomGesture::onSwipeMoved(Vec2 delta) {
    _onTap = {};
    moveImageByOffset(delta);
}

// A single tap is reported late, to tell it from a double one. Meanwhile a popup may have covered the room.
void RoomGesture::onOnceTapped(Vec2 place) {
    auto tap = std::exchange(_onTap, {});
    if (std::ranges::count(nodesAt({place.x, viewSize().height - place.y}), _zoomRoot) > 0) notify(tap);
}

// ---- Zooming ----

void RoomGesture::onDoubleTapped(Vec2 place) {
    _onTap = {};
    if (_isZoomedIn) return doZoomOut();
    setCurrentImageAnchorWithoutMove(place);
    doZoomIn();
}

void RoomGesture::onPinchBegan(Vec2) {
    _onTap = {};
    _scaleAtPinchStart = _zoomRoot->scale();
}

void RoomGesture::onPinchScaled(Vec2 center, float ratio) {
    if (!_zoomEnabled) return;
    float scale = std::clamp(ratio * _scaleAtPinchStart, 1.f, largestScale);
    _isZoomedIn = scale > 1;
    setCurrentImageAnchorWithoutMove(center);
    _zoomRoot->setScale(scale);
    moveImageByOffset({});
}

void RoomGesture::doZoomIn() {
    _onTap = {};
    if (!_zoomEnabled) return;
    _isZoomedIn = true;
    _zoomRoot->stopAllActions();
    _zoomRoot->run(easeCubicInOut(scaleTo(zoomSeconds, largestScale)));
}

void RoomGesture::doZoomOut() {
    _onTap = {};
    if (!_zoomEnabled) return;
    _isZoomedIn = false;
    _zoomRoot->stopAllActions();
    _zoomRoot->run(easeCubicInOut(tween(zoomSeconds, [this, from = _zoomRoot->scale()](float progress) {
        _zoomRoot->setScale(from + (1 - from) * progress);
        moveImageByOffset({});
    })));
}

// Makes later zooming centre on `place`, given in view coordinates.
void RoomGesture::setCurrentImageAnchorWithoutMove(Vec2 place) {
    Vec2 point{place.x - (viewSize().width - screen.width) / 2, screen.height - place.y};
    Rect shown = _zoomRoot->boundingBox();
    Vec2 anchor{(point.x - shown.x) / shown.width, (point.y - shown.y) / shown.height};
    Vec2 moved{(anchor.x - _zoomRoot->anchor().x) * shown.width, (anchor.y - _zoomRoot->anchor().y) * shown.height};
    _zoomRoot->setAnchor(anchor);
    moveImageByOffset(moved);
}
