#include "Element/Sugoroku/BoardCamera.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <algorithm>
#include <cmath>

using namespace engine;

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
    stopAllActions();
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
    return boardCenter(position()) + _map->getCaravanPosFromCenter() * scale();
}

bool BoardCamera::isCaravanOutOfScreen() const { return _map->isCaravanOutOfScreen(boardCenter(position()), scale()); }

// Each move takes as long as the party's; only the first one starts softly, and the last one ends so.
void BoardCamera::follow(const std::vector<CameraMoveInfo>& moves) {
    constexpr float soft = 0.25f;
    std::vector<IntervalAction*> way;
    for (std::size_t i = 0; i < moves.size(); ++i)
        way.push_back(easeEnds(moveBy(moves[i].seconds, moves[i].offset * scale()), i == 0 ? soft : 0,
                               i + 1 == moves.size() ? soft : 0));
    if (!way.empty()) run(sequence(std::move(way)));
}

void BoardCamera::doZoomOutToCenter(float seconds, std::function<void()> then) {
    constexpr float pause = 0.5f;
    Vec2 center = boardCenter(position());
    setAnchor({0.5f, 0.5f});
    setPosition(center);
    stopMoving();
    run(sequence({together({moveTo(seconds, screenCenter() - _map->getCaravanPosFromCenter()), scaleTo(seconds, 1)}),
                  delay(seconds > 0 ? pause : 0), call([then = std::move(then)] {
                      if (then) then();
                  })}));
}

// ---- Gestures ----

Vec2 BoardCamera::boardCenter(Vec2 position) const {
    Vec2 fromAnchor{size().width * (0.5f - anchor().x), size().height * (0.5f - anchor().y)};
    return position + fromAnchor * scale();
}

void BoardCamera::stopMoving() {
    stopAllActions();
    stopGliding();
}

// The middle of the screen stays 15 tiles inside the board's corners; towards the right the player may look further.
BoardCamera::DiffInfo BoardCamera::getDiffFromBoundary(Vec2 position) const {
    constexpr Vec2 margin{1500, 900};
    const Vec2 center = boardCenter(position), middle = screenCenter();
    const Vec2 reach = (Vec2{size().width / 2, size().height / 2} - margin) * scale();
    return {.left = center.x - reach.x - middle.x,
            .right = middle.x / 2 - (center.x + reach.x),
            .top = middle.y - (center.y + reach.y),
            .bottom = center.y - reach.y - middle.y};
}

// Between its corners the board is a diamond: a move across a slanting edge slides along it.
bool BoardCamera::canMoveMaptip(Vec2 target) {
    constexpr float slope = 0.6f;
    const DiffInfo past = getDiffFromBoundary(target);
    if (std::max({past.left, past.right, past.top, past.bottom}) > 0) return false;
    const float above = boardCenter(target).y - screenCenter().y;
    const float beyond = std::max(std::abs(above) - std::abs(screenCenter().x - past.right) * slope, 0.f) +
                         std::max(std::abs(above) - std::abs(past.left) * slope, 0.f);
    if (beyond == 0) return true;
    stopGliding();
    setPosition({target.x, target.y - std::copysign(beyond, above)});
    return false;
}

void BoardCamera::correctMapPos() {
    constexpr float inside = 20;
    auto back = [](float past) { return std::max(past + inside, 0.f); };
    const DiffInfo past = getDiffFromBoundary(position());
    setPosition(position() + Vec2{back(past.right) - back(past.left), back(past.top) - back(past.bottom)});
}

void BoardCamera::moveImageIfPossible(Vec2 target) {
    if (canMoveMaptip(target)) setPosition(target);
    _map->sendNativeAdIvwIfNeeded();
}

void BoardCamera::onSwipeMoved(Vec2 delta) { moveImageIfPossible(position() + delta); }

void BoardCamera::onPinchScaled(Vec2 center, float ratio) {
    if (canZoom && !canZoom()) return;
    if (canMoveMaptip(position())) {
        anchorAt({center.x, viewSize().height - center.y});
        setScale(std::clamp(ratio * _scaleAtPinch, smallest, largest));
    } else {
        correctMapPos();
    }
    _map->sendNativeAdIvwIfNeeded();
}

// Makes later zooming centre on this place of the screen.
void BoardCamera::anchorAt(Vec2 place) {
    Vec2 inside = fromWorld(place);
    setAnchor({inside.x / size().width, inside.y / size().height});
    Node::setPosition(parent()->fromWorld(place));
}
