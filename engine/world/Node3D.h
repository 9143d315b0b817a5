#pragma once
#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "engine/world/World3D.h"

namespace engine {

// A node with a depth: a place, three angles and a scale in space. It is drawn over the 2D scene through a perspective
// camera in which a unit at depth 0 is a point of the screen.
class Node3D : public Node {
public:
    Vec3 position3D() const { return _position; }
    void setPosition3D(Vec3 position) { _position = position; }
    // About x, then y, then z.
    Vec3 rotation3D() const { return _degrees; }
    void setRotation3D(Vec3 degrees);
    void setRotation(const Rotation& rotation) { _rotation = rotation; }
    const Rotation& rotationMatrix() const { return _rotation; }
    float scale3D() const { return _scale; }
    void setScale3D(float scale) { _scale = scale; }

    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

private:
    Vec3 _position, _degrees;
    Rotation _rotation{Vec3{1, 0, 0}, Vec3{0, 1, 0}, Vec3{0, 0, 1}};
    float _scale = 1;
};

// A cube with a picture on each face, in the order +x, -x, +y, -y, +z, -z.
class Cube : public Node3D {
public:
    Cube(float edge, std::array<SpriteFrame, 6> faces) : _edge(edge), _faces(std::move(faces)) {}
    float edge() const { return _edge; }
    const std::array<SpriteFrame, 6>& faces() const { return _faces; }

private:
    float _edge;
    std::array<SpriteFrame, 6> _faces;
};

struct Lights {
    Vec3 direction{0, -1, 0};
    Color color{255, 255, 255}, ambient{80, 80, 80};
};
void setLights(Lights lights);

IntervalAction* moveBy3D(float duration, Vec3 way);
IntervalAction* rotateBy3D(float duration, Vec3 degrees);

}  // namespace engine
