#include "Element/Sugoroku/BoardCamera.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <algorithm>
#include <cmath>

using namespace engine;

static constexpr float minScale = 0.5f, maxScale = 2;

static Vec2 screenCenter() { return {viewSize().width / 2, viewSize().height / 2}; }

bool BoardCamera::init() {
    setAnchor({0.5f, 0.5f});
    initGestureDetector(this);
    return true;
}

// Shows another board, in its usual size and with the party in the middle of the screen.
void BoardCamera::setMap(SugorokuMap* map) {
    if (_map) _map->removeFromParent();
    _map = map;
    stopAllActions();  // else a movement of the previous board would go on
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

// Called when the party begins to walk. Moves the board against the walk, so that the party stays where it is on the
// screen.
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

// Scrolls back to the party, and shows the board in its usual size. Calls `then` half a second after the movement, or
// at once if the movement takes no time.
void BoardCamera::doZoomOutToCenter(float seconds, std::function<void()> then) {
    centerAnchor();  // a pinch may have moved the anchor
    stopMovement();
    const float pause = seconds > 0 ? 0.5f : 0;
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

// Returns where the board's middle is on the screen, if the board is at this position.
Vec2 BoardCamera::getBoardCenter(Vec2 position) const {
    const Vec2 fromAnchor{size().width * (0.5f - anchor().x), size().height * (0.5f - anchor().y)};
    return position + fromAnchor * scale();
}

void BoardCamera::stopMovement() {
    stopAllActions();
    stopGliding();
}

// Returns how far the player would look past each limit of the board, if the board were at this position. A negative
// number is the distance that is left.
BoardCamera::DiffInfo BoardCamera::getDiffFromBoundary(Vec2 position) const {
    constexpr Vec2 fromCornerToLimit{1500, 900};  // the player cannot look at the corners of the board
    const Vec2 board = getBoardCenter(position), screen = screenCenter();
    const Vec2 toLimit = (Vec2{size().width / 2, size().height / 2} - fromCornerToLimit) * scale();
    const float leftLimit = board.x - toLimit.x, rightLimit = board.x + toLimit.x;
    const float bottomLimit = board.y - toLimit.y, topLimit = board.y + toLimit.y;
    return {.left = leftLimit - screen.x,
            .right = screen.x / 2 - rightLimit,  // the player may look a quarter of the screen further to the right
            .top = screen.y - topLimit,
            .bottom = bottomLimit - screen.y};
}

// Returns how far the board would be too high at `target`, or too low if the number is negative. 0 means that the board
// can go there.
float BoardCamera::getExcessAtEdges(Vec2 target) const {
    constexpr float slope = 0.6f;  // the board is a diamond, and this is how steep its edges are
    const DiffInfo diff = getDiffFromBoundary(target);
    const float distanceToLeftCorner = std::abs(diff.left);
    // The right corner is half a screen beyond the limit.
    const float distanceToRightCorner = std::abs(screenCenter().x - diff.right);
    // How far the middle of the board would be above the middle of the screen.
    const float height = getBoardCenter(target).y - screenCenter().y;
    const float beyondLeftEdge = std::max(std::abs(height) - distanceToLeftCorner * slope, 0.f);
    const float beyondRightEdge = std::max(std::abs(height) - distanceToRightCorner * slope, 0.f);
    return std::copysign(beyondLeftEdge + beyondRightEdge, height);
}

// Called before the board moves to `target`. Returns false if the board cannot go there, and then may itself have moved
// the board along its edge.
bool BoardCamera::canMoveMaptip(Vec2 target) {
    const DiffInfo diff = getDiffFromBoundary(target);
    const bool isBeyondCorner = std::max({diff.left, diff.right, diff.top, diff.bottom}) > 0;
    if (isBeyondCorner) return false;  // the board stays where it is
    const float excess = getExcessAtEdges(target);
    if (excess == 0) return true;
    stopGliding();
    setPosition({target.x, target.y - excess});  // moves the board along its slanting edge
    return false;
}

// Moves a board that is at a limit, or past it, a little back inside.
void BoardCamera::correctMapPos() {
    constexpr float distanceInside = 20;
    auto correction = [](float diff) { return std::max(diff + distanceInside, 0.f); };
    const DiffInfo diff = getDiffFromBoundary(position());
    setPosition(position() +
                Vec2{correction(diff.right) - correction(diff.left), correction(diff.top) - correction(diff.bottom)});
}

void BoardCamera::moveImageIfPossible(Vec2 target) {
    if (canMoveMaptip(target)) setPosition(target);
    _map->sendNativeAdIvwIfNeeded();
}

void BoardCamera::onSwipeMoved(Vec2 delta) { moveImageIfPossible(position() + delta); }

// Called while two fingers pinch the board. `ratio` compares their distance with that at the beginning.
void BoardCamera::onPinchScaled(Vec2 center, float ratio) {
    if (canZoom && !canZoom()) return;                      // the player can only zoom between two turns
    const bool isInsideLimits = canMoveMaptip(position());  // may already have moved the board back to its edge
    if (isInsideLimits) {
        setScalingCenter({center.x, viewSize().height - center.y});  // gestures count y from the top
        setScale(std::clamp(ratio * _scaleAtPinch, minScale, maxScale));
    } else {
        correctMapPos();  // moves the board back inside its limits
    }
    _map->sendNativeAdIvwIfNeeded();  // reports the ads on the board that can be read now
}

// Sets the point that stays where it is on the screen when the board's scale changes.
void BoardCamera::setScalingCenter(Vec2 pointOnScreen) {
    const Vec2 pointOnBoard = fromWorld(pointOnScreen);
    setAnchor({pointOnBoard.x / size().width, pointOnBoard.y / size().height});
    Node::setPosition(parent()->fromWorld(pointOnScreen));
}
