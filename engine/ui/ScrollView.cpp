#include "engine/ui/ScrollView.h"
#include <algorithm>

namespace engine {

namespace {

constexpr float resistance = 0.4f;     // the share of a drag that applies beyond the ends
constexpr float runOutSeconds = 1.4f;  // for a free run-out, at any speed
constexpr float overshoot = 50;        // points that a bouncing view runs beyond its ends
constexpr float returnSeconds = 0.3f;

// An ease-out curve, which starts `startSlope` times as fast as a linear one.
constexpr float startSlope = 4;
float eased(float t) { return 1 - (1 - t) * (1 - t) * (1 - t) * (1 - t); }

}  // namespace

// Tells its view whenever it is moved, also by code or by an action.
class ScrollView::Content : public Node {
public:
    void setPosition(Vec2 position) override {
        if (position == this->position()) return;
        Node::setPosition(position);
        if (auto* view = static_cast<ScrollView*>(parent())) view->contentMoved();
    }
};

ScrollView::ScrollView() : _content(make<Content>()) {
    setTouchEnabled(true);
    setClipping(true);
    _content->setCascading(true);
    Node::attach(_content, 0, "");
}

// ---- Positions ----

float ScrollView::length() const { return _axis == Axis::Vertical ? size().height : size().width; }

float ScrollView::lastOffset() const {
    return _axis == Axis::Vertical ? innerSize().height - size().height : innerSize().width - size().width;
}

float ScrollView::offset() const {
    Vec2 place = _content->position();
    return _axis == Axis::Vertical ? place.y + lastOffset() : -place.x;
}

void ScrollView::place(float offset) {
    _content->setPosition(_axis == Axis::Vertical ? Vec2{0, offset - lastOffset()} : Vec2{-offset, 0});
}

void ScrollView::setAxis(Axis axis) {
    _axis = axis;
    place(0);
}

void ScrollView::setSize(Size size) {
    float kept = offset();
    Panel::setSize(size);
    fitContent(kept);
}

void ScrollView::setInnerSize(Size size) {
    float kept = offset();
    _innerSize = size;
    fitContent(kept);
}

void ScrollView::fitContent(float offset) {
    _content->setSize({std::max(_innerSize.width, size().width), std::max(_innerSize.height, size().height)});
    place(std::clamp(offset, 0.f, lastOffset()));
    placeBar();
}

float ScrollView::percent() const { return lastOffset() > 0 ? offset() / lastOffset() * 100 : 0; }
void ScrollView::jumpTo(float percent) { jumpToOffset(lastOffset() * percent / 100); }
void ScrollView::scrollTo(float percent, float seconds) { scrollToOffset(lastOffset() * percent / 100, seconds); }

void ScrollView::jumpToOffset(float offset) {
    _glide.reset();
    place(std::clamp(offset, 0.f, lastOffset()));
}

void ScrollView::scrollToOffset(float offset, float seconds) {
    _glide = Glide{this->offset(), std::clamp(offset, 0.f, lastOffset()), seconds};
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
    if (_bar) Node::detach(std::exchange(_bar, nullptr), true);
    if (!color) return;
    auto* bar = make<Panel>();
    bar->setBackground(*color);
    Node::attach(_bar = bar, 1, "");
    placeBar();
}

void ScrollView::placeBar() {
    if (!_bar) return;
    constexpr float thickness = 8, border = 4;
    float whole = length() - 2 * border, inner = length() + lastOffset();
    float part = inner > 0 ? whole * length() / inner : 0;
    float start = border + (whole - part) * std::clamp(percent() / 100, 0.f, 1.f);
    _bar->setVisible(lastOffset() > 0);
    if (_axis == Axis::Vertical) {
        _bar->setSize({thickness, part});
        _bar->setPosition({size().width - border - thickness, size().height - start - part});
    } else {
        _bar->setSize({part, thickness});
        _bar->setPosition({start, border});
    }
}

// ---- Motion ----

void ScrollView::tell(ScrollEvent event) { notify(onScroll, this, event); }

void ScrollView::contentMoved() {
    placeBar();
    tell(ScrollEvent::Moved);
}

void ScrollView::moveTo(float offset) {
    float before = this->offset(), last = lastOffset();
    place(offset);
    if (before > 0 && offset <= 0) tell(ScrollEvent::ReachedStart);
    if (before < last && offset >= last) tell(ScrollEvent::ReachedEnd);
}

float ScrollView::Glide::speed() const {
    float left = 1 - elapsed / seconds;
    return startSlope * (to - from) / seconds * left * left * left;
}

void ScrollView::onEnter() {
    Panel::onEnter();
    setUpdating(true);
}

void ScrollView::update(float seconds) {
    if (_touch && seconds > 0) {
        // Evened out over a few frames; a finger that rests loses its speed.
        float weight = 1 - std::exp(-seconds / 0.04f);
        _speed += (std::exchange(_newlyDragged, 0.f) / seconds - _speed) * weight;
    }
    if (_touch && _touch->isOver()) letGo();
    if (_glide) glide(seconds);
}

void ScrollView::glide(float seconds) {
    _glide->elapsed += seconds;
    if (_glide->elapsed < _glide->seconds)
        return moveTo(_glide->from + (_glide->to - _glide->from) * eased(_glide->elapsed / _glide->seconds));
    float end = _glide->to;
    _glide.reset();
    moveTo(end);
    if (_glide) return;  // the onScroll callback started another scroll
    if (end < 0 || end > lastOffset())
        scrollToOffset(end, returnSeconds);
    else
        tell(ScrollEvent::Settled);
}

void ScrollView::runOut(float speed) {
    float from = offset(), last = lastOffset(), beyond = _bouncing ? overshoot : 0;
    if (from < 0 || from > last) return scrollToOffset(from, returnSeconds);
    float to = std::clamp(from + speed * runOutSeconds / startSlope, -beyond, last + beyond);
    float seconds = speed == 0 ? 0 : startSlope * (to - from) / speed;
    _glide = Glide{from, to, seconds, 0, true};
}

// ---- Touches ----

// Where nothing can scroll, a tap may drift.
float ScrollView::dragStart() const { return lastOffset() > 0 ? 20 : 40; }

void ScrollView::handleTouch(Touch& touch, TouchPhase phase) {
    RefPtr<ScrollView> alive = this;
    if (phase == TouchPhase::Began && (!_dragging || _touch->isOver())) {  // a thumb may rest there already
        _touch = &touch;
        _newlyDragged = _speed = 0;
        if (_glide && _glide->isRunOut) catchRunOut(touch);
    } else if (phase == TouchPhase::Moved) {
        if (!_dragging || _touch == &touch) drag(touch);
    } else if (_touch == &touch) {
        bool isTap =
            phase == TouchPhase::Ended && !touch.claimer() && touch.start().distance(touch.location()) < dragStart();
        letGo();
        if (isTap) tapped(touch.start());
    }
    Panel::handleTouch(touch, phase);
}

void ScrollView::claim(Touch& touch) {
    if (_claimingTouches)
        claimTouch(touch, this);
    else
        touch.setClaimer(this);
}

// A touch stops a moving list. If the list was fast, the view claims the touch, so that it does not tap an item.
void ScrollView::catchRunOut(Touch& touch) {
    constexpr float noticed = 60;
    if (std::abs(_glide->speed()) > noticed) claim(touch);
    _glide.reset();
    _wasCaught = true;
}

// Whether the finger has gone far enough in the view's direction. The view then follows it from there, or from where it
// was when another finger let go.
bool ScrollView::beginDrag(Touch& touch) {
    Vec2 way = fromWorld(touch.location()) - fromWorld(touch.start());
    float own = along(way), across = _axis == Axis::Vertical ? way.x : way.y;
    if (std::abs(own) < dragStart() || std::abs(own) < std::abs(across)) return false;
    _touch = &touch;
    _dragging = true;
    const float before = along(fromWorld(touch.previous()) - fromWorld(touch.start()));
    _dragged = std::copysign(std::max(dragStart(), std::abs(before)), own);
    _glide.reset();
    claim(touch);
    return true;
}

void ScrollView::drag(Touch& touch) {
    bool isTaken = touch.claimer() && touch.claimer() != this;
    if (isTaken || (!_dragging && !beginDrag(touch))) return;
    float whole = along(fromWorld(touch.location()) - fromWorld(touch.start()));
    float way = whole - std::exchange(_dragged, whole);
    _newlyDragged += way;
    float from = offset(), to = from + way, last = lastOffset();
    float inside = std::clamp(to, std::min(from, 0.f), std::max(from, last));
    moveTo(_bouncing ? inside + (to - inside) * resistance : std::clamp(to, 0.f, last));
    tell(ScrollEvent::Scrolling);
}

void ScrollView::letGo() {
    _touch = nullptr;
    const bool wasDragged = std::exchange(_dragging, false), wasCaught = std::exchange(_wasCaught, false);
    if ((wasDragged || wasCaught) && !_glide) runOut(_speed);
}

}  // namespace engine
