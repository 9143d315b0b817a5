#include "engine/ui/ScrollView.h"
#include <algorithm>

namespace engine {

namespace {

constexpr float resistance = 0.4f;      // the share of a drag that applies beyond the ends
constexpr float inertiaSeconds = 1.4f;  // how long the content goes on by itself, at any speed
constexpr float overshoot = 50;         // points that the content of a bouncing view goes beyond its ends
constexpr float returnSeconds = 0.3f;   // how long the content takes to return to its end from there

// An ease-out curve from 0 to 1, which starts `startSlope` times as fast as a linear one.
constexpr float startSlope = 4;
float eased(float t) { return 1 - (1 - t) * (1 - t) * (1 - t) * (1 - t); }

}  // namespace

// Notifies its view whenever it is moved, also by code or by an action.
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
    Node::attach(_content, /*z=*/0, /*name=*/"");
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
    fitContent(offsetBefore);
}

void ScrollView::setInnerSize(Size size) {
    const float offsetBefore = offset();
    _innerSize = size;
    fitContent(offsetBefore);
}

// Makes the content at least as large as the view, and scrolls to the offset or the nearest possible one.
void ScrollView::fitContent(float offset) {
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
Node* ScrollView::lookUp(const std::string& name) const { return _content->child(name); }

void ScrollView::detach(Node* child, bool cleanUp) {
    if (child == _content)
        _content->removeAllChildren(cleanUp);
    else
        _content->removeChild(child, cleanUp);
}

void ScrollView::setScrollBar(std::optional<Color> color) {
    if (_bar) Node::detach(_bar, /*cleanUp=*/true);
    _bar = nullptr;
    if (!color) return;
    auto* bar = make<Panel>();
    bar->setBackground(*color);
    _bar = bar;
    Node::attach(bar, /*z=*/1, /*name=*/"");  // to the view itself; attach() would add it to the content, which scrolls
    updateBar();
}

void ScrollView::updateBar() {
    if (!_bar) return;
    constexpr float thickness = 8, border = 4;
    const float trackLength = length() - 2 * border, innerLength = length() + maxOffset();
    const float barLength = innerLength > 0 ? trackLength * length() / innerLength : 0;
    const float start = border + (trackLength - barLength) * std::clamp(percent() / 100, 0.f, 1.f);
    _bar->setVisible(maxOffset() > 0);
    if (_axis == Axis::Vertical) {
        _bar->setSize({thickness, barLength});
        _bar->setPosition({size().width - border - thickness, size().height - start - barLength});
    } else {
        _bar->setSize({barLength, thickness});
        _bar->setPosition({start, border});
    }
}

// ---- Motion ----

void ScrollView::report(ScrollEvent event) { notify(onScroll, this, event); }

void ScrollView::onContentMoved() {
    updateBar();
    report(ScrollEvent::Moved);
}

void ScrollView::moveTo(float offset) {
    const float before = this->offset(), end = maxOffset();
    setOffset(offset);
    if (before > 0 && offset <= 0) report(ScrollEvent::ReachedStart);
    if (before < end && offset >= end) report(ScrollEvent::ReachedEnd);
}

float ScrollView::Animation::offset() const { return from + (to - from) * eased(elapsed / seconds); }

// The slope of eased(), in points a second.
float ScrollView::Animation::speed() const {
    const float remaining = 1 - elapsed / seconds;
    return startSlope * (to - from) / seconds * remaining * remaining * remaining;
}

void ScrollView::onEnter() {
    Panel::onEnter();
    setUpdating(true);
}

void ScrollView::update(float seconds) {
    if (_touch && seconds > 0) {
        // The finger's mean speed over the last few frames. A finger that rests before it lifts thus has no speed left.
        constexpr float meanSeconds = 0.04f;
        const float weight = 1 - std::exp(-seconds / meanSeconds);
        _speed += (_newlyDragged / seconds - _speed) * weight;
        _newlyDragged = 0;
    }
    if (_touch && _touch->isOver()) releaseContent();  // the view did not get the end of the touch
    if (_animation) stepAnimation(seconds);
}

void ScrollView::stepAnimation(float seconds) {
    _animation->elapsed += seconds;
    if (_animation->elapsed < _animation->seconds) {
        moveTo(_animation->offset());
        return;
    }
    const float end = _animation->to;
    _animation.reset();
    moveTo(end);
    if (_animation) return;  // the onScroll callback started another scroll
    const bool isBeyondEnds = end < 0 || end > maxOffset();
    if (isBeyondEnds)
        scrollToOffset(end, returnSeconds);  // returns to the nearest end, since it never scrolls beyond one
    else
        report(ScrollEvent::Settled);
}

void ScrollView::startInertia(float speed) {
    const float from = offset(), end = maxOffset();
    const bool isBeyondEnds = from < 0 || from > end;
    if (isBeyondEnds) {
        scrollToOffset(from, returnSeconds);  // returns to the nearest end, since it never scrolls beyond one
        return;
    }
    const float margin = _bouncing ? overshoot : 0;
    const float to = std::clamp(from + speed * inertiaSeconds / startSlope, -margin, end + margin);
    const float seconds = speed == 0 ? 0 : startSlope * (to - from) / speed;  // begins as fast as the finger was
    _animation = Animation{from, to, seconds, 0, /*isInertia=*/true};
}

// ---- Touches ----

// Where nothing can scroll, a finger that taps may move more.
float ScrollView::dragStart() const { return maxOffset() > 0 ? 20 : 40; }

void ScrollView::handleTouch(Touch& touch, TouchPhase phase) {
    RefPtr<ScrollView> alive = this;  // a callback may remove the view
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
    if (isDraggedByOther) return;
    _touch = &touch;
    _newlyDragged = _speed = 0;
    if (_animation && _animation->isInertia) stopInertia(touch);
}

void ScrollView::endTouch(Touch& touch, TouchPhase phase) {
    if (_touch != &touch) return;
    const bool hasMoved = touch.start().distance(touch.location()) >= dragStart();
    const bool isTap = phase == TouchPhase::Ended && !touch.claimer() && !hasMoved;
    releaseContent();
    if (isTap) handleTap(touch.start());
}

void ScrollView::claim(Touch& touch) {
    if (_claimingTouches)
        claimTouch(touch, this);
    else
        touch.setClaimer(this);  // the children still get the touch
}

// If the content was fast, the view claims the touch: the player wanted to stop it, not to tap an item.
void ScrollView::stopInertia(Touch& touch) {
    constexpr float noticeableSpeed = 60;
    if (std::abs(_animation->speed()) > noticeableSpeed) claim(touch);
    _animation.reset();
    _wasStopped = true;
}

// How far the finger has moved since it came down, in the direction in which the offset grows.
float ScrollView::dragDistance(const Touch& touch) const {
    const Vec2 moved = fromWorld(touch.location()) - fromWorld(touch.start());
    return _axis == Axis::Vertical ? moved.y : -moved.x;
}

// Whether the finger has moved far enough, and more along the view's axis than across it.
bool ScrollView::isDragStarted(const Touch& touch) const {
    const Vec2 moved = fromWorld(touch.location()) - fromWorld(touch.start());
    const float along = std::abs(dragDistance(touch));
    const float across = std::abs(_axis == Axis::Vertical ? moved.x : moved.y);
    return along >= dragStart() && along >= across;
}

// The content follows the finger from the point where the drag is recognised, so that it does not jump there. A second
// finger that goes on with a drag may be much farther already: then it follows from that finger's last position.
void ScrollView::beginDrag(Touch& touch) {
    _touch = &touch;
    _dragging = true;
    const Vec2 movedBefore = fromWorld(touch.previous()) - fromWorld(touch.start());
    const float distanceBefore = std::abs(_axis == Axis::Vertical ? movedBefore.y : movedBefore.x);
    _dragged = std::copysign(std::max(dragStart(), distanceBefore), dragDistance(touch));
    _animation.reset();
    claim(touch);
}

void ScrollView::drag(Touch& touch) {
    const bool isDraggedByOther = _dragging && _touch != &touch;
    const bool isClaimedByOther = touch.claimer() && touch.claimer() != this;
    if (isDraggedByOther || isClaimedByOther) return;
    if (!_dragging && !isDragStarted(touch)) return;
    if (!_dragging) beginDrag(touch);

    const float distance = dragDistance(touch) - _dragged;
    _dragged = dragDistance(touch);
    _newlyDragged += distance;
    const float from = offset(), to = from + distance, end = maxOffset();
    if (_bouncing) {
        // Beyond its ends, the content follows the finger more slowly.
        const float withinEnds = std::clamp(to, std::min(from, 0.f), std::max(from, end));
        moveTo(withinEnds + (to - withinEnds) * resistance);
    } else {
        moveTo(std::clamp(to, 0.f, end));
    }
    report(ScrollEvent::Scrolling);
}

// Called when the finger has lifted. Content that the finger has dragged or stopped then goes on by inertia.
void ScrollView::releaseContent() {
    const bool wasHeld = _dragging || _wasStopped;
    _touch = nullptr;
    _dragging = false;
    _wasStopped = false;
    if (wasHeld && !_animation) startInertia(_speed);
}

}  // namespace engine
