#include "Element/Sugoroku/BoardCamera.h"
#include "engine/base/Frame.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <algorithm>
#include <cmath>

using namespace engine;

static const std::string inertia = "move_image_inertia";
static constexpr float smallest = 0.5f, largest = 2;

static Vec2 screenCenter() { return {viewSize().width / 2, viewSize().height / 2}; }

bool BoardCamera::init() {
    setAnchor({0.5f, 0.5f});
    initGestureDetector(this);
    return true;
}

void BoardCamera::setMap(SugorokuMap* map) {
    if (_map) _map->removeFromParent();
    _map = map;
    addChild(map);
    setSize(map->size());
    setAnchor({0.5f, 0.5f});
    setScale(1);
    setPosition(screenCenter() - map->getCaravanPosFromCenter());
}

void BoardCamera::setPosition(Vec2 position) {
    Node::setPosition(position);
    if (onMoved) onMoved();
}

Vec2 BoardCamera::getCaravanOnScreen() const {
    return boardCenter(position()) + _map->getCaravanPosFromCenter() * scale();
}

bool BoardCamera::isCaravanOutOfScreen() const { return _map->isCaravanOutOfScreen(boardCenter(position()), scale()); }

void BoardCamera::follow(const std::vector<CameraMoveInfo>& moves) {
    std::vector<IntervalAction*> way;
    for (auto& move : moves) way.push_back(moveBy(move.seconds, move.offset * scale()));
    if (!way.empty()) run(sequence(std::move(way)));
}

void BoardCamera::doZoomOutToCenter(float seconds, std::function<void()> then) {
    constexpr float pause = 0.5f;
    Vec2 center = boardCenter(position());
    setAnchor({0.5f, 0.5f});
    setPosition(center);
    stopAllActions();
    run(sequence({together({moveTo(seconds, screenCenter() - _map->getCaravanPosFromCenter()), scaleTo(seconds, 1)}),
                  delay(seconds > 0 ? pause : 0), call([then = std::move(then)] {
                      if (then) then();
                  })}));
}

// ---- The player's fingers ----

Vec2 BoardCamera::boardCenter(Vec2 position) const {
    Vec2 fromAnchor{size().width * (0.5f - anchor().x), size().height * (0.5f - anchor().y)};
    return position + fromAnchor * scale();
}

void BoardCamera::onFingerDown() {
    stopAllActions();
    unschedule(this, inertia);
}

// The board is a diamond; the middle of the screen stays inside it, and 15 tiles away from its edges.
bool BoardCamera::moveIfPossible(Vec2 position) {
    constexpr float slope = 0.6f, border = 0.78f;
    Vec2 away = boardCenter(position) - screenCenter();
    float reach = size().height / 2 * scale() * border;
    float beyond = std::abs(away.y) + std::abs(away.x) * slope - reach;
    if (beyond > 0) {
        // Slides along the edge.
        unschedule(this, inertia);
        position.y -= std::copysign(std::min(beyond, std::abs(away.y)), away.y);
        away = boardCenter(position) - screenCenter();
        beyond = std::abs(away.y) + std::abs(away.x) * slope - reach;
        if (beyond > 0) position.x -= std::copysign(beyond / slope, away.x);
    }
    setPosition(position);
    return beyond <= 0;
}

void BoardCamera::onSwipeMoved(Vec2 delta) { moveIfPossible(position() + delta); }

void BoardCamera::onSwipeEnded(Vec2 way, Vec2 lastDelta, double seconds) {
    constexpr float leastDelta = 4, leastSpeed = 800, frames = 40;
    unschedule(this, inertia);
    float speed = seconds > 0 ? way.length() / static_cast<float>(seconds) : 0;
    if (lastDelta.length() < leastDelta || speed < leastSpeed) return;
    _velocity = Vec2{way.x, -way.y} / way.length() * (speed / frames);
    schedule(this, inertia, [this](float) {
        moveIfPossible(position() + _velocity);
        if (_velocity.length() < 1) unschedule(this, inertia);
        _velocity = _velocity * 0.9f;
    });
}

void BoardCamera::onPinchScaled(Vec2 center, float ratio) {
    if (canZoom && !canZoom()) return;
    anchorAt({center.x, viewSize().height - center.y});
    setScale(std::clamp(ratio * _scaleAtPinch, smallest, largest));
    moveIfPossible(position());
}

// The board then grows and shrinks around that place of the screen.
void BoardCamera::anchorAt(Vec2 place) {
    Vec2 inside = fromWorld(place);
    setAnchor({inside.x / size().width, inside.y / size().height});
    Node::setPosition(parent()->fromWorld(place));
}
