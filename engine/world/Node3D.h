#pragma once
#include "engine/draw/Texture.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "engine/world/Space.h"

namespace engine {

struct Lights {
    Vec3 direction{0, -1, -1};  // of the rays, in the coordinates of the node that has the lights
    Color color{255, 255, 255}, ambient{80, 80, 80};
};

// A node that also has a rotation in space, and an elevation: how far it is in front of the screen, towards the player.
// At elevation 0, it has the same size on the screen as other nodes. When the node moves or turns, its Node3D children
// move and turn with it.
class Node3D : public Node {
public:
    Vec3 position3D() const { return {position().x, position().y, _elevation}; }
    void setPosition3D(Vec3 position);
    Vec3 rotation3D() const { return _degrees; }  // not changed by setOrientation()
    void setRotation3D(Vec3 degrees);             // about the x, then the y, then the z axis
    const Rotation& orientation() const { return _orientation; }
    void setOrientation(const Rotation& orientation) { _orientation = orientation; }
    // Also for all descendants that have no lights of their own.
    void setLights(const Lights& lights) { _lights = std::make_unique<Lights>(lights); }

    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

    // For a node that has passed itself to Canvas::drawNode3D(). Nearer nodes cover the others. `worldToClip` turns
    // world coordinates at elevation 0 into those that GL needs.
    virtual void draw3D([[maybe_unused]] const Transform& worldToClip) const {}

protected:
    // ---- For draw3D() ----
    const Placement& placement() const { return _placement; }  // in the world
    Lights lightsInWorld() const;                              // those that shine on the node

private:
    float _elevation = 0;
    Vec3 _degrees;
    Rotation _orientation;
    Placement _placement;
    std::unique_ptr<Lights> _lights;
};

// A cube with rounded edges and a picture on each face, in the order +x, -x, +y, -y, +z, -z.
class Cube : public Node3D {
public:
    Cube(float edge, std::array<SpriteFrame, 6> faces) : _edge(edge), _faces(std::move(faces)) {}
    void draw3D(const Transform& worldToClip) const override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    float _edge;
    std::array<SpriteFrame, 6> _faces;
    Color _tint;
};

// These actions are for a Node3D. If several run on the same node at once, their movements add up.
IntervalAction* moveBy3D(float duration, Vec3 distance);
IntervalAction* rotateBy3D(float duration, Vec3 degrees);

}  // namespace engine
