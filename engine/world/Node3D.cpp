#include "engine/world/Node3D.h"
#include "engine/draw/Canvas.h"

namespace engine {

void Node3D::setPosition3D(Vec3 position) {
    setPosition({position.x, position.y});
    _elevation = position.z;
}

void Node3D::setRotation3D(Vec3 degrees) {
    _degrees = degrees;
    _orientation = Rotation::byDegrees(degrees);
}

void Node3D::visit(Canvas& canvas, const Transform& parentToWorld, Color tint) {
    auto* parent3D = dynamic_cast<Node3D*>(parent());
    const Placement parentPlacement = parent3D ? parent3D->_placement : Placement(parentToWorld, /*elevation=*/0);
    _placement = parentPlacement * Placement(toParent(), _elevation) * Placement(_orientation, /*origin=*/{});
    Node::visit(canvas, parentToWorld, tint);
}

Lights Node3D::lightsInWorld() const {
    const Node3D* owner = this;
    while (owner && !owner->_lights) owner = dynamic_cast<Node3D*>(owner->parent());
    if (!owner) return {};  // no node has lights: returns the usual ones
    Lights lights = *owner->_lights;
    const Placement& ownerInWorld = owner->_placement;
    lights.direction = ownerInWorld.axes.apply(lights.direction);  // the lights turn together with their owner
    return lights;
}

// ---- Actions ----

namespace {

// Adds a part of `total` in each frame, so that several actions can change the same node.
class AddVector : public IntervalAction {
public:
    using Add = void (*)(Node3D& node, Vec3 step);
    AddVector(float duration, Vec3 total, Add add) : IntervalAction(duration), _total(total), _add(add) {}

    void start(Node* target) override {
        IntervalAction::start(target);
        _added = {};
    }
    void update(float progress) override {
        auto* node = dynamic_cast<Node3D*>(target());
        if (!node) return;
        const Vec3 step = _total * progress - _added;
        _added = _added + step;
        _add(*node, step);
    }

private:
    Vec3 _total, _added;
    Add _add;
};

void moveNode(Node3D& node, Vec3 step) { node.setPosition3D(node.position3D() + step); }
void rotateNode(Node3D& node, Vec3 step) { node.setRotation3D(node.rotation3D() + step); }

}  // namespace

IntervalAction* moveBy3D(float duration, Vec3 distance) { return make<AddVector>(duration, distance, moveNode); }
IntervalAction* rotateBy3D(float duration, Vec3 degrees) { return make<AddVector>(duration, degrees, rotateNode); }

}  // namespace engine
