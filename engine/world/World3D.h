#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <array>

namespace engine {

// How a body lies: the columns are its own axes in the world's.
using Rotation = std::array<Vec3, 3>;

struct Material3D {
    float restitution = 0.5f, friction = 0.5f;
};

// A small world of solid bodies, stepped at 1/120 s whatever the frame rate, so that a throw always settles the same
// way.
class World3D : public Ref {
public:
    // One moving box.
    struct Body {
        Vec3 position, velocity, spin;
        Rotation rotation;
    };

    explicit World3D(Vec3 gravity);
    ~World3D() override;

    void addFixedBox(Vec3 size, Vec3 position, Vec3 degrees, Material3D material);
    void addFixedCylinder(float radius, float height, Vec3 position, Material3D material);  // upright
    // Its number. `angularFactor` below 1 makes it turn less.
    int addBox(Vec3 size, float mass, Vec3 position, Vec3 degrees, Material3D material, float angularFactor = 1);
    Body body(int box) const;
    void setBody(int box, const Body& body);
    void setActive(int box, bool active);  // an inactive one neither moves nor is hit

    void step(float seconds);

private:
    struct Bullet;
    std::unique_ptr<Bullet> _bullet;
};

}  // namespace engine
