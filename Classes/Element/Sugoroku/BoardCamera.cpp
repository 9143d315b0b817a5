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

// How far each side of the board's inner part is past the limit for scrolling; negative: not there yet. The limit for
// the left, upper and lower side is the middle of the screen.
BoardCamera::DiffInfo BoardCamera::getDiffFromBoundary(Vec2 position) const {
    constexpr Vec2 border{1500, 900};
    const Vec2 halfSize = (Vec2{size().width / 2, size().height / 2} - border) * scale();
    const Vec2 lowerLeft = getBoardCenter(position) - halfSize, upperRight = getBoardCenter(position) + halfSize;
    const Vec2 middle = screenCenter();
    // The right side can pass the middle, up to a quarter of the screen from the left edge.
    const float limitForRightSide = middle.x / 2;
    return {.left = lowerLeft.x - middle.x,
            .right = limitForRightSide - upperRight.x,
            .top = middle.y - upperRight.y,
            .bottom = lowerLeft.y - middle.y};
}

bool BoardCamera::isBeyondLimits(Vec2 position) const {
    const DiffInfo pastLimit = getDiffFromBoundary(position);
    return std::max({pastLimit.left, pastLimit.right, pastLimit.top, pastLimit.bottom}) > 0;
}

// The player can only scroll within a diamond on the board: the middle of the screen must stay inside. Returns how much
// too high a board at `position` is for that; negative: too low.
float BoardCamera::getVerticalOvershoot(Vec2 position) const {
    // How far the diamond's left and right corner are from the middle of the screen. Scrolling ends when the left
    // corner has reached the middle, but already half a screen before the right corner would.
    const DiffInfo pastLimit = getDiffFromBoundary(position);  // negative: how far the board can still be scrolled
    const float toLeftCorner = -pastLimit.left, toRightCorner = screenCenter().x - pastLimit.right;
    constexpr float slope = 0.6f;
    // The nearer one of these corners is, the less the board can move up and down.
    const float halfHeight = std::min(toLeftCorner, toRightCorner) * slope;
    const float centerAboveScreenCenter = getBoardCenter(position).y - screenCenter().y;
    if (centerAboveScreenCenter > halfHeight) return centerAboveScreenCenter - halfHeight;
    if (centerAboveScreenCenter < -halfHeight) return centerAboveScreenCenter + halfHeight;
    return 0;
}

bool BoardCamera::canMoveMaptip(Vec2 position) const {
    return !isBeyondLimits(position) && getVerticalOvershoot(position) == 0;
}

// The board slides along slanting edges.
void BoardCamera::moveWithinLimits(Vec2 target) {
    if (isBeyondLimits(target)) return;  // the board does not slide along straight edges
    const float excess = getVerticalOvershoot(target);
    if (excess != 0) stopGliding();
    setPosition({target.x, target.y - excess});
}

void BoardCamera::moveImageIfPossible(Vec2 target) {
    moveWithinLimits(target);
    _map->sendNativeAdIvwIfNeeded();
}

void BoardCamera::onSwipeMoved(Vec2 delta) { moveImageIfPossible(position() + delta); }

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
    _map->sendNativeAdIvwIfNeeded();  // reports the ads that have come into view
}

// `pastLimit` is negative inside the limit.
static float getWayBack(float pastLimit) {
    constexpr float distanceInside = 20;
    return std::max(pastLimit + distanceInside, 0.f);
}

// Brings the view back when it shows too much of the board's margin, as after a walk there.
void BoardCamera::correctMapPos() {
    // Scrolling has a limit on each side of the board, and slanting limits across its corners. This call brings the
    // view back from the slanting ones, and the lines below from the others.
    moveWithinLimits(position());
    const DiffInfo pastLimit = getDiffFromBoundary(position());
    // A side that has come too far into the screen moves back out: the right one to the right, the upper one up.
    const float toTheRight = getWayBack(pastLimit.right) - getWayBack(pastLimit.left);
    const float up = getWayBack(pastLimit.top) - getWayBack(pastLimit.bottom);
    setPosition(position() + Vec2{toTheRight, up});
}

void BoardCamera::setScalingCenter(Vec2 pointOnScreen) {
    const Vec2 pointOnBoard = fromWorld(pointOnScreen);
    setAnchor({pointOnBoard.x / size().width, pointOnBoard.y / size().height});
    Node::setPosition(parent()->fromWorld(pointOnScreen));
}
