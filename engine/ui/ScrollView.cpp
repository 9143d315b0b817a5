#include "engine/ui/ScrollView.h"
#include <algorithm>

namespace engine {

namespace {

constexpr float shareBeyondEnds = 0.4f;  // dragged out beyond an end, the content moves only by this share of the way
constexpr float inertiaSeconds = 1.4f;   // how long the content moves on after a drag, whether that was fast or slow
constexpr float overshoot = 50;          // how many points inertia can move the content beyond its ends
constexpr float returnSeconds = 0.3f;

// The course of an animated scroll, from 0 to 1.
float eased(float t) { return 1 - (1 - t) * (1 - t) * (1 - t) * (1 - t); }
constexpr float startSlope = 4;  // eased() begins with 4 times its average speed
float distanceOfScroll(float speed, float seconds) { return speed * seconds / startSlope; }
float secondsOfScroll(float speed, float distance) { return speed == 0 ? 0 : startSlope * distance / speed; }

// The content follows the finger, but more slowly while it is dragged farther beyond an end (0 or `end`).
float slowedBeyondEnds(float from, float to, float end) {
    const float unslowed = std::clamp(to, std::min(from, 0.f), std::max(from, end));
    const float wayBeyond = to - unslowed;
    return unslowed + wayBeyond * shareBeyondEnds;
}

}  // namespace

// Notifies its ScrollView of each movement, whatever has caused it.
class ScrollView::Content : public Node {
public:
    void setPosition(Vec2 position) override {
        if (position == this->position()) return;
        Node::setPosition(position);
        if (auto* view = static_cast<ScrollView*>(parent())) view->onContentMoved();
    }
};

ScrollView::ScrollView() : _content(make<Content>()) {
    setTouchEnabled(true);
    setClipping(true);
    _content->setCascading(true);
    addFixedChild(_content, /*z=*/0);
}

// ---- Positions ----

float ScrollView::length() const { return _axis == Axis::Vertical ? size().height : size().width; }

float ScrollView::maxOffset() const {
    return _axis == Axis::Vertical ? innerSize().height - size().height : innerSize().width - size().width;
}

float ScrollView::offset() const {
    const Vec2 position = _content->position();
    return _axis == Axis::Vertical ? position.y + maxOffset() : -position.x;
}

void ScrollView::setOffset(float offset) {
    _content->setPosition(_axis == Axis::Vertical ? Vec2{0, offset - maxOffset()} : Vec2{-offset, 0});
}

void ScrollView::setAxis(Axis axis) {
    _axis = axis;
    setOffset(0);
}

void ScrollView::setSize(Size size) {
    const float offsetBefore = offset();
    Panel::setSize(size);
    updateContentSize(offsetBefore);
}

void ScrollView::setInnerSize(Size size) {
    const float offsetBefore = offset();
    _innerSize = size;
    updateContentSize(offsetBefore);
}

// Keeps the scroll position as far as possible: `offset` is the one before the change.
void ScrollView::updateContentSize(float offset) {
    _content->setSize({std::max(_innerSize.width, size().width), std::max(_innerSize.height, size().height)});
    setOffset(std::clamp(offset, 0.f, maxOffset()));
    updateBar();
}

float ScrollView::percent() const { return maxOffset() > 0 ? offset() / maxOffset() * 100 : 0; }
void ScrollView::jumpTo(float percent) { jumpToOffset(maxOffset() * percent / 100); }
void ScrollView::scrollTo(float percent, float seconds) { scrollToOffset(maxOffset() * percent / 100, seconds); }

void ScrollView::jumpToOffset(float offset) {
    _animation.reset();
    setOffset(std::clamp(offset, 0.f, maxOffset()));
}

void ScrollView::scrollToOffset(float offset, float seconds) {
    _animation = Animation{this->offset(), std::clamp(offset, 0.f, maxOffset()), seconds};
}

// ---- Children ----

void ScrollView::attach(Node* child, int z, const std::string& name) { _content->addChild(child, z, name); }
Node* ScrollView::lookUpChild(const std::string& name) const { return _content->child(name); }

// Without "Node::", the child would be added to the content, and scroll.
void ScrollView::addFixedChild(Node* child, int z) { Node::attach(child, z, /*name=*/""); }

void ScrollView::detach(Node* child, bool stopActions) {
    if (child == _content)
        _content->removeAllChildren(stopActions);
    else
        _content->removeChild(child, stopActions);
}

void ScrollView::setScrollBar(std::optional<Color> color) {
    if (_bar) _bar->removeFromParent();
    _bar = nullptr;
    if (!color) return;
    auto* bar = make<Panel>();
    bar->setBackground(*color);
    _bar = bar;
    addFixedChild(bar, /*z=*/1);
    updateBar();
}

void ScrollView::updateBar() {
    if (!_bar) return;
    constexpr float thickness = 8, border = 4;
    const float trackLength = length() - 2 * border;
    const float contentLength = length() + maxOffset();
    const float barLength = contentLength > 0 ? trackLength * length() / contentLength : 0;
    const float scrolledShare = std::clamp(percent() / 100, 0.f, 1.f);
    const float start = border + (trackLength - barLength) * scrolledShare;
    const bool canScroll = maxOffset() > 0;
    _bar->setVisible(canScroll);
    if (_axis == Axis::Vertical) {
        _bar->setSize({thickness, barLength});
        _bar->setPosition({size().width - border - thickness, size().height - start - barLength});
    } else {
        _bar->setSize({barLength, thickness});
        _bar->setPosition({start, border});
    }
}

// ---- Motion ----

void ScrollView::sendEvent(ScrollEvent event) { notify(onScroll, this, event); }

void ScrollView::onContentMoved() {
    updateBar();
    sendEvent(ScrollEvent::Moved);
}

void ScrollView::moveTo(float offset) {
    const float before = this->offset(), end = maxOffset();
    setOffset(offset);
    if (before > 0 && offset <= 0) sendEvent(ScrollEvent::ReachedStart);
    if (before < end && offset >= end) sendEvent(ScrollEvent::ReachedEnd);
}

float ScrollView::Animation::offset() const { return from + (to - from) * eased(elapsed / seconds); }

// The slope of eased() at this time.
float ScrollView::Animation::speed() const {
    if (seconds <= 0) return 0;  // inertia that does not move the content takes no time
    const float remaining = 1 - elapsed / seconds;
    return startSlope * (to - from) / seconds * remaining * remaining * remaining;
}

void ScrollView::onEnter() {
    Panel::onEnter();
    setUpdating(true);
}

// Called in each frame: measures how fast a finger drags the content, and moves the content while it glides on.
void ScrollView::update(float seconds) {
    if (_touch && seconds > 0) {
        // The finger's speed, with which the content moves on when the finger lifts. It is an average over the last few
        // frames, and 0 if the finger rests before it lifts. followFinger() has added up the distance.
        constexpr float meanSeconds = 0.04f;
        const float weight = 1 - std::exp(-seconds / meanSeconds);
        _speed += (_distanceInFrame / seconds - _speed) * weight;
        _distanceInFrame = 0;
    }
    // If the finger lifts while the view is not in the running scene, the view is not told.
    const bool wasEndMissed = _touch && _touch->isOver();
    if (wasEndMissed) releaseContent();
    if (_animation) stepAnimation(seconds);
}

// Moves the content while it glides on after a swipe, or while code scrolls it.
void ScrollView::stepAnimation(float seconds) {
    _animation->elapsed += seconds;
    if (_animation->elapsed < _animation->seconds) {
        moveTo(_animation->offset());
        return;
    }
    const float stop = _animation->to;
    _animation.reset();  // before moveTo(), since that calls onScroll, which may start another animation
    moveTo(stop);
    const bool hasStartedAnother = _animation.has_value();
    if (hasStartedAnother) return;
    const float nearestInside = std::clamp(stop, 0.f, maxOffset());
    if (stop != nearestInside)
        scrollToOffset(nearestInside, returnSeconds);
    else
        sendEvent(ScrollEvent::Settled);
}

// When the player lets go, the content glides on, or returns if it was dragged beyond its end.
void ScrollView::startInertia(float speed) {
    const float from = offset(), end = maxOffset();
    const float nearestInside = std::clamp(from, 0.f, end);
    if (from != nearestInside) {
        scrollToOffset(nearestInside, returnSeconds);
        return;
    }
    const float unlimited = from + distanceOfScroll(speed, inertiaSeconds);
    // The content may move a little beyond its ends. stepAnimation() then brings it back.
    const float margin = _bouncing ? overshoot : 0;
    const float to = std::clamp(unlimited, -margin, end + margin);
    const float seconds = secondsOfScroll(speed, to - from);  // less than inertiaSeconds if an end stops the content
    _animation = Animation{from, to, seconds, /*elapsed=*/0, /*isInertia=*/true};
}

// ---- Touches ----

float ScrollView::minDragDistance() const {
    constexpr float usualDistance = 20, distanceIfAllIsVisible = 40;
    const bool canScroll = maxOffset() > 0;
    return canScroll ? usualDistance : distanceIfAllIsVisible;
}

void ScrollView::handleTouch(Touch& touch, TouchPhase phase) {
    RefPtr<ScrollView> keptAlive = this;  // a callback may remove the view
    switch (phase) {
    case TouchPhase::Began: beginTouch(touch); break;
    case TouchPhase::Moved: drag(touch); break;
    case TouchPhase::Ended:
    case TouchPhase::Cancelled: endTouch(touch, phase); break;
    }
    Panel::handleTouch(touch, phase);
}

void ScrollView::beginTouch(Touch& touch) {
    const bool isDraggedByOther = _dragging && !_touch->isOver();
    if (isDraggedByOther) return;  // drag() lets this finger take over when the other one has lifted
    _touch = &touch;
    _distanceInFrame = _speed = 0;
    if (_animation && _animation->isInertia) stopInertia(touch);
}

void ScrollView::endTouch(Touch& touch, TouchPhase phase) {
    if (_touch != &touch) return;
    const bool hasMoved = touch.start().distance(touch.location()) >= minDragDistance();
    const bool isTap = phase == TouchPhase::Ended && !touch.claimer() && !hasMoved;
    releaseContent();
    if (isTap) tapItemAt(touch.start());
}

void ScrollView::claim(Touch& touch) {
    if (_claimingTouches)
        claimTouch(touch, this);
    else
        touch.setClaimer(this);
}

// If the content was fast, the player wanted to stop it, and not to tap a button in it.
void ScrollView::stopInertia(Touch& touch) {
    constexpr float noticeableSpeed = 60;
    if (std::abs(_animation->speed()) > noticeableSpeed) claim(touch);
    _animation.reset();
    _wasStopped = true;  // if the content is beyond one of its ends now, releaseContent() moves it back
}

// Positive if this scrolls towards the end of the content.
float ScrollView::dragDistance(Vec2 from, Vec2 to) const {
    const Vec2 moved = fromWorld(to) - fromWorld(from);
    return _axis == Axis::Vertical ? moved.y : -moved.x;
}

bool ScrollView::isDragStarted(const Touch& touch) const {
    const Vec2 moved = fromWorld(touch.location()) - fromWorld(touch.start());
    const float along = std::abs(_axis == Axis::Vertical ? moved.y : moved.x);
    const float across = std::abs(_axis == Axis::Vertical ? moved.x : moved.y);
    return along >= minDragDistance() && along >= across;
}

void ScrollView::beginDrag(Touch& touch) {
    _touch = &touch;
    _dragging = true;
    _distanceSoFar = ignoredDistance(touch);
    _animation.reset();
    claim(touch);
}

// A drag ignores this distance: otherwise, the content would jump when the drag begins. If minDragDistance() is 20, and
// the finger is 23 points from its start, the content moves by 3.
float ScrollView::ignoredDistance(const Touch& touch) const {
    // While another finger dragged the content, this one may have moved farther than minDragDistance().
    const float distanceBefore = dragDistance(touch.start(), touch.previous());
    if (std::abs(distanceBefore) > minDragDistance()) return distanceBefore;
    return std::copysign(minDragDistance(), dragDistance(touch.start(), touch.location()));
}

void ScrollView::drag(Touch& touch) {
    const bool isClaimedByOther = touch.claimer() && touch.claimer() != this;  // such as by a slider in the view
    if (isClaimedByOther) return;
    if (!_dragging && isDragStarted(touch)) beginDrag(touch);
    const bool isDragging = _dragging && _touch == &touch;  // not if another finger drags the content
    if (isDragging) followFinger(touch);
}

void ScrollView::followFinger(const Touch& touch) {
    const float distance = dragDistance(touch.start(), touch.location());
    const float newDistance = distance - _distanceSoFar;
    _distanceSoFar = distance;
    _distanceInFrame += newDistance;  // update() measures the finger's speed by this
    const float from = offset(), to = from + newDistance, end = maxOffset();
    moveTo(_bouncing ? slowedBeyondEnds(from, to, end) : std::clamp(to, 0.f, end));
    sendEvent(ScrollEvent::Scrolling);
}

void ScrollView::releaseContent() {
    const bool wasHeld = _dragging || _wasStopped;
    _touch = nullptr;
    _dragging = false;
    _wasStopped = false;
    if (wasHeld && !_animation) startInertia(_speed);
}

}  // namespace engine
