#include "Element/Sugoroku/BoardCamera.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr float minScale = 0.5f, maxScale = 2;

static Vec2 screenCenter() { return {viewSize().width / 2, viewSize().height / 2}; }

bool BoardCamera::init() {
    setAnchor({0.5f, 0.5f});
    initGestureDetector(this);
    return true;
}

void BoardCamera::setMap(SugorokuMap* map) {
    if (_map) _map->removeFromParent();
    _map = map;
    stopAllActions();  // a movement may still run on the previous board
    addChild(map);
    setSize(map->size());
    setAnchor({0.5f, 0.5f});
    setScale(1);
    setPosition(screenCenter() - map->getCaravanPosFromCenter());
}

void BoardCamera::setPosition(Vec2 position) {
    Node::setPosition(position);
    notify(onMoved);
}

Vec2 BoardCamera::getCaravanOnScreen() const {
    return getBoardCenter(position()) + _map->getCaravanPosFromCenter() * scale();
}

bool BoardCamera::isCaravanOutOfScreen() const {
    return _map->isCaravanOutOfScreen(getBoardCenter(position()), scale());
}

// Moves the board against the party's walk, so that the party stays where it is on the screen.
void BoardCamera::followParty(const std::vector<CameraMoveInfo>& moves) {
    constexpr float easeSeconds = 0.25f;
    std::vector<IntervalAction*> actions;
    for (std::size_t i = 0; i < moves.size(); ++i) {
        const bool isFirst = i == 0, isLast = i + 1 == moves.size();
        const float speedUpSeconds = isFirst ? easeSeconds : 0, slowDownSeconds = isLast ? easeSeconds : 0;
        IntervalAction* move = moveBy(moves[i].seconds, moves[i].offset * scale());
        actions.push_back(easeEnds(move, speedUpSeconds, slowDownSeconds));
    }
    if (!actions.empty()) run(sequence(std::move(actions)));
}

// Shows the party in the middle of the screen, not the middle of the board.
void BoardCamera::doZoomOutToCenter(float seconds, std::function<void()> then) {
    centerAnchor();  // a pinch may have moved the anchor
    stopMovement();
    const float pause = seconds > 0 ? 0.5f : 0;  // lets the player find the party before it walks on
    const Vec2 target = screenCenter() - _map->getCaravanPosFromCenter();
    IntervalAction* zoom = together({moveTo(seconds, target), scaleTo(seconds, 1)});
    run(sequence({zoom, delay(pause), call([then = std::move(then)] { notify(then); })}));
}

void BoardCamera::centerAnchor() {
    const Vec2 center = getBoardCenter(position());
    setAnchor({0.5f, 0.5f});
    setPosition(center);
}

// ---- Gestures ----

Vec2 BoardCamera::getBoardCenter(Vec2 position) const {
    const Vec2 fromAnchor{size().width * (0.5f - anchor().x), size().height * (0.5f - anchor().y)};
    return position + fromAnchor * scale();
}

void BoardCamera::stopMovement() {
    stopAllActions();
    stopGliding();
}

// Keeps the player from scrolling the board out of sight: its left, upper and lower edge can come to the middle of the
// screen, and its right edge a little further. Returns how far each edge is past this limit if the board is at
// `position`; negative: how far it still is from the limit.
BoardCamera::DiffInfo BoardCamera::getDiffFromBoundary(Vec2 position) const {
    constexpr Vec2 border{1500, 900};  // the board's margin, which does not count: its edge is further inside
    const Vec2 halfSize = (Vec2{size().width / 2, size().height / 2} - border) * scale();
    const Vec2 lowerLeft = getBoardCenter(position) - halfSize, upperRight = getBoardCenter(position) + halfSize;
    const Vec2 middle = screenCenter();
    const float limitForRightSide = middle.x / 2;
    // The left edge is past its limit if it is on the right of the middle, where x is larger. The upper edge is past
    // its limit if it is below the middle, where y is smaller.
    return {.left = lowerLeft.x - middle.x,
            .right = limitForRightSide - upperRight.x,
            .top = middle.y - upperRight.y,
            .bottom = lowerLeft.y - middle.y};
}

bool BoardCamera::isBeyondLimits(Vec2 position) const {
    const DiffInfo pastLimit = getDiffFromBoundary(position);
    return std::max({pastLimit.left, pastLimit.right, pastLimit.top, pastLimit.bottom}) > 0;
}

// The board is a diamond, and the player cannot scroll the middle of the screen out of it. Returns by how much a board
// at `position` is too high for that; negative: too low; 0: the middle is inside.
float BoardCamera::getVerticalOvershoot(Vec2 position) const {
    // The board is a diamond: how far are its left and right corner from the middle of the screen? `pastLimit.left` is
    // 0 when the left corner is there. The right one counts as further away than it is, so that the player can scroll
    // further to that side.
    const DiffInfo pastLimit = getDiffFromBoundary(position);
    const float toLeftCorner = -pastLimit.left, toRightCorner = screenCenter().x - pastLimit.right;
    constexpr float slope = 0.6f;  // of the diamond's edges
    // Half the diamond's height at the middle of the screen. It shrinks towards the left and right corner.
    const float halfHeight = std::min(toLeftCorner, toRightCorner) * slope;
    const float centerAboveScreenCenter = getBoardCenter(position).y - screenCenter().y;
    if (centerAboveScreenCenter > halfHeight) return centerAboveScreenCenter - halfHeight;
    if (centerAboveScreenCenter < -halfHeight) return centerAboveScreenCenter + halfHeight;
    return 0;
}

bool BoardCamera::canMoveMaptip(Vec2 position) const {
    return !isBeyondLimits(position) && getVerticalOvershoot(position) == 0;
}

// Moves the board to `target`. As it is a diamond, its edges slant. If the middle of the screen would cross one of
// them, the board slides along this edge instead.
void BoardCamera::moveWithinLimits(Vec2 target) {
    if (isBeyondLimits(target)) return;  // these limits are a box around the diamond, where the board just stops
    const float excess = getVerticalOvershoot(target);
    if (excess != 0) stopGliding();
    setPosition({target.x, target.y - excess});
}

void BoardCamera::moveImageIfPossible(Vec2 target) {
    moveWithinLimits(target);
    _map->sendNativeAdIvwIfNeeded();
}

void BoardCamera::onSwipeMoved(Vec2 delta) { moveImageIfPossible(position() + delta); }

// Two fingers zoom the board, but only between two turns. `ratio` compares their distance with that at the beginning.
void BoardCamera::onPinchScaled(Vec2 center, float ratio) {
    const bool isZoomPrevented = canZoom && !canZoom();
    if (isZoomPrevented) return;
    // A walk or an earlier pinch may have passed the limits. Then this pinch only brings the view back.
    const bool isWithinLimits = canMoveMaptip(position());
    if (isWithinLimits) {
        setScalingCenter({center.x, viewSize().height - center.y});  // gestures count y from the top
        setScale(std::clamp(ratio * _scaleAtPinch, minScale, maxScale));
    } else {
        correctMapPos();
    }
    _map->sendNativeAdIvwIfNeeded();  // billboards that are large enough now react to taps
}

// How far the board has to move back until it is a little inside a limit for scrolling. `pastLimit`: how far it is past
// this limit; negative: how far inside.
static float getWayBack(float pastLimit) {
    constexpr float distanceInside = 20;
    return std::max(pastLimit + distanceInside, 0.f);
}

// During a walk, the view follows the party, even to places where the player cannot scroll. The next pinch calls this,
// which moves the board until the view is within the limits again.
void BoardCamera::correctMapPos() {
    moveWithinLimits(position());  // moves the board up or down if the view is past one of its slanting edges
    // If the left edge of the board has come too far to the right, the board moves to the left, and so on. For edges
    // that are far from their limits, getWayBack() returns 0.
    const DiffInfo pastLimit = getDiffFromBoundary(position());
    const float toTheRight = getWayBack(pastLimit.right) - getWayBack(pastLimit.left);
    const float up = getWayBack(pastLimit.top) - getWayBack(pastLimit.bottom);
    setPosition(position() + Vec2{toTheRight, up});
}

void BoardCamera::setScalingCenter(Vec2 pointOnScreen) {
    const Vec2 pointOnBoard = fromWorld(pointOnScreen);
    setAnchor({pointOnBoard.x / size().width, pointOnBoard.y / size().height});
    Node::setPosition(parent()->fromWorld(pointOnScreen));
}
