#include "engine/world/Node3D.h"
#include "engine/draw/Canvas.h"

namespace engine {

void Node3D::setPosition3D(Vec3 position) {
    setPosition({position.x, position.y});
    _depth = position.z;
}

void Node3D::setRotation3D(Vec3 degrees) {
    _degrees = degrees;
    _orientation = Rotation::byDegrees(degrees);
}

void Node3D::visit(Canvas& canvas, const Transform& parentToWorld, Color tint) {
    auto* above = dynamic_cast<Node3D*>(parent());
    Placement outside = above ? above->_placement : Placement(parentToWorld, 0);
    _placement = outside * Placement(toParent(), _depth) * Placement(_orientation, {});
    Node::visit(canvas, parentToWorld, tint);
}

Lights Node3D::lightsInWorld() const {
    const Node3D* holder = this;
    while (holder && !holder->_lights) holder = dynamic_cast<Node3D*>(holder->parent());
    if (!holder) return {};
    Lights lights = *holder->_lights;
    lights.direction = holder->_placement.axes.apply(lights.direction);
    return lights;
}

// ---- Actions ----

namespace {

// Adds to a node's position or angles step by step, so that other actions can move them at the same time.
class By3D : public IntervalAction {
public:
    using Read = Vec3 (Node3D::*)() const;
    using Write = void (Node3D::*)(Vec3);
    By3D(float duration, Vec3 way, Read read, Write write)
        : IntervalAction(duration), _way(way), _read(read), _write(write) {}

    void start(Node* target) override {
        IntervalAction::start(target);
        _gone = {};
    }
    void update(float progress) override {
        auto* node = dynamic_cast<Node3D*>(target());
        if (!node) return;
        Vec3 step = _way * progress - _gone;
        _gone = _gone + step;
        (node->*_write)((node->*_read)() + step);
    }

private:
    Vec3 _way, _gone;
    Read _read;
    Write _write;
};

}  // namespace

IntervalAction* moveBy3D(float duration, Vec3 way) {
    return make<By3D>(duration, way, &Node3D::position3D, &Node3D::setPosition3D);
}

IntervalAction* rotateBy3D(float duration, Vec3 degrees) {
    return make<By3D>(duration, degrees, &Node3D::rotation3D, &Node3D::setRotation3D);
}

}  // namespace engine
