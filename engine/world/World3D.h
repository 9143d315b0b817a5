#pragma once
#include "engine/base/Ref.h"
#include "engine/world/Space.h"

namespace engine {

// How a solid bounces and slides in a collision.
struct Surface {
    float restitution = 0.5f, friction = 0.5f;
};

// A small rigid-body simulation. It advances in steps of 1/120 s whatever the frame rate, so the same throw always ends
// the same way.
class World3D : public Ref {
public:
    // The state of a moving box. Velocity is in units a second, spin in radians a second.
    struct Body {
        Vec3 position;
        Rotation rotation;
        Vec3 velocity, spin;
    };

    explicit World3D(Vec3 gravity);
    ~World3D() override;

    void addFixedBox(Vec3 size, Vec3 position, const Rotation& rotation = {}, Surface surface = {});
    void addFixedCylinder(float radius, float height, Vec3 position, Surface surface = {});  // upright

    // Adds a moving box and returns its number, for body(). With an `angularFactor` below 1, collisions turn it less.
    int addBox(Vec3 size, float mass, const Body& start, Surface surface = {}, float angularFactor = 1);
    Body body(int box) const;

    void step(float seconds);

private:
    struct Bullet;
    std::unique_ptr<Bullet> _bullet;
};

}  // namespace engine
