#include "engine/scene/Node.h"
#include "engine/base/Frame.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Material.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include <algorithm>

namespace engine {

Node::Node() = default;

Node::~Node() {
    stopAllActions();
    for (auto& child : _children) child->_parent = nullptr;
}

// ---- Position and look ----

void Node::setPosition(Vec2 position) {
    _position = position;
    _transformDirty = true;
}

void Node::setRotation(float degrees) {
    _rotation = degrees;
    _transformDirty = true;
}

void Node::setScale(float x, float y) {
    _scaleX = x;
    _scaleY = y;
    _transformDirty = true;
}

void Node::setAnchor(Vec2 anchor) {
    _anchor = anchor;
    _transformDirty = true;
}

void Node::setSize(Size size) {
    _size = size;
    _transformDirty = true;
}

void Node::setColor(Color color) { _color = color; }
void Node::setMaterial(Material* material) { _material = material; }

void Node::setOpacity(int opacity) {
    _opacity = static_cast<std::uint8_t>(std::clamp(opacity, 0, 255));
    _fadedOut = false;
}

void Node::finishFadeOut() {
    setOpacity(0);
    _fadedOut = true;
}

// Cached, as every frame needs it for every node, and most nodes have not moved.
const Transform& Node::toParent() const {
    if (!_transformDirty) return _toParent;
    float cosine = 1, sine = 0;
    if (_rotation != 0) {
        const float angle = -_rotation * static_cast<float>(M_PI / 180);  // negative, since _rotation is clockwise
        cosine = std::cos(angle);
        sine = std::sin(angle);
    }
    Transform t{cosine * _scaleX, sine * _scaleX, -sine * _scaleY, cosine * _scaleY, 0, 0};
    const Vec2 anchor = t.apply(Vec2{_anchor.x * _size.width, _anchor.y * _size.height});
    t.tx = _position.x - anchor.x;
    t.ty = _position.y - anchor.y;
    _toParent = t;
    _transformDirty = false;
    return _toParent;
}

Rect Node::boundingBox() const { return toParent().apply(Rect{0, 0, _size.width, _size.height}); }

Transform Node::toWorld() const {
    Transform world = toParent();
    for (const Node* above = _parent; above; above = above->_parent) world = above->toParent() * world;
    return world;
}

// ---- Tree ----

void Node::setZ(int z) {
    _z = z;
    if (_parent) _parent->_orderDirty = true;
}

const std::vector<RefPtr<Node>>& Node::children() const {
    if (!_orderDirty) return _children;
    std::sort(_children.begin(), _children.end(), [](const RefPtr<Node>& a, const RefPtr<Node>& b) {
        return a->_z != b->_z ? a->_z < b->_z : a->_insertionNumber < b->_insertionNumber;
    });
    _orderDirty = false;
    return _children;
}

void Node::attach(Node* child, int z, const std::string& name) {
    static unsigned lastAdded = 0;
    RefPtr<Node> owned = child;  // keeps the child alive: its old parent may be its only owner
    child->removeFromParent(/*stopActions=*/false);
    child->_parent = this;
    child->_z = z;
    child->_insertionNumber = ++lastAdded;
    child->_name = name;
    const bool isOutOfOrder = !_children.empty() && _children.back()->_z > z;
    if (isOutOfOrder) _orderDirty = true;
    _children.push_back(owned);
    if (isRunning()) letChildEnter(child);
}

void Node::detach(Node* child, bool stopActions) {
    if (!child || child->_parent != this) return;
    // Keeps the child alive until the end of the frame: often, one of its own functions removes it, and then continues.
    child->retain();
    child->autorelease();
    if (child->isRunning()) {
        const bool isLeaving = child->_stage == Stage::Leaving;  // onExitTransitionDidStart() was called already
        if (!isLeaving) child->onExitTransitionDidStart();
        child->onExit();
    }
    if (stopActions) child->stopActionsAndTimers();
    // The calls above may already have removed the child, or moved it to another parent.
    const bool isStillHere = child->_parent == this;
    if (!isStillHere) return;
    child->_parent = nullptr;
    std::erase(_children, child);
}

void Node::removeFromParent(bool stopActions) {
    if (_parent) _parent->Node::detach(this, stopActions);
}

void Node::removeAllChildren(bool stopActions) {
    for (auto& child : std::vector(children())) removeChild(child.get(), stopActions);
}

Node* Node::lookUpChild(const std::string& name) const {
    for (auto& child : children())
        if (child->_name == name) return child.get();
    return nullptr;
}

void Node::stopActionsAndTimers() {
    stopAllActions();
    unscheduleAll(this);
    // Loops over a copy: the end of an action may destroy an object, which then removes a child.
    for (auto& child : std::vector(_children)) child->stopActionsAndTimers();
}

// ---- Entering and leaving a scene ----

void Node::letChildEnter(Node* child) {
    child->onEnter();
    // Its onEnter() may have removed it again, or called onEnterTransitionDidFinish() already.
    const bool isStillEntering = child->_stage == Stage::Entering;
    const bool isTransitionOver = _stage == Stage::Inside;
    if (isTransitionOver && isStillEntering) child->onEnterTransitionDidFinish();
}

// Loops over a copy of the children, since `hook` may add and remove some.
template <class Hook> void Node::callOnChildren(Stage stage, Hook hook) {
    for (auto& child : std::vector(children()))
        if (child->_parent == this && child->_stage == stage) (child.get()->*hook)();
}

void Node::onEnter() {
    _stage = Stage::Entering;
    callOnChildren(Stage::Outside, &Node::onEnter);
}

void Node::onEnterTransitionDidFinish() {
    _stage = Stage::Inside;
    callOnChildren(Stage::Entering, &Node::onEnterTransitionDidFinish);
}

void Node::onExitTransitionDidStart() {
    const Stage stageBefore = _stage;  // usually Inside; Entering, if the node is removed during a transition
    _stage = Stage::Leaving;
    _eventListeners.clear();
    callOnChildren(stageBefore, &Node::onExitTransitionDidStart);
}

void Node::onExit() {
    _stage = Stage::Outside;
    for (auto& child : std::vector(children()))
        if (child->_parent == this && child->isRunning()) child->onExit();
}

Scene* Node::scene() const {
    const Node* top = this;
    while (top->_parent) top = top->_parent;
    return dynamic_cast<Scene*>(const_cast<Node*>(top));
}

void Node::setUpdating(bool updating) {
    constexpr const char* key = "update";
    if (updating)
        schedule(this, key, [this](float seconds) { update(seconds); });
    else
        unschedule(this, key);
}

void Node::update(float) {}

// ---- Touches ----

void Node::setTouchListener(std::unique_ptr<TouchListener> listener) { _touchListener = std::move(listener); }

// ---- Drawing ----

Color Node::tintForChildren(Color tint) const { return _cascading ? tint : Color{}; }

void Node::visit(Canvas& canvas, const Transform& parentToWorld, Color tint) {
    if (!_visible) return;
    const Color ownTint = Color{_color.r, _color.g, _color.b, _opacity} * tint;
    const Color childTint = tintForChildren(ownTint);
    const Transform toWorld = parentToWorld * toParent();

    const auto& sorted = children();
    // Children with a negative z lie behind the node, so they are drawn before it.
    auto child = sorted.begin();
    for (; child != sorted.end() && (*child)->_z < 0; ++child) (*child)->visit(canvas, toWorld, childTint);
    if (_material) canvas.setMaterial(_material);
    draw(canvas, toWorld, ownTint);
    if (_material) canvas.setMaterial(nullptr);
    for (; child != sorted.end(); ++child) (*child)->visit(canvas, toWorld, childTint);
}

}  // namespace engine
