#pragma once
#include "engine/base/Ref.h"
#include "engine/world/Space.h"

namespace engine {

// `restitution`: how much of its speed a body keeps when it bounces, from 0 to 1.
struct Surface {
    float restitution = 0.5f, friction = 0.5f;
};

// Simulates rigid bodies, such as falling dice. The same start always has the same result.
class World3D : public Ref {
public:
    // Velocity is in units a second, spin in radians a second.
    struct Body {
        Vec3 position;
        Rotation rotation;
        Vec3 velocity = {}, spin = {};
    };

    explicit World3D(Vec3 gravity);  // in units a second squared
    ~World3D() override;

    void addFixedBox(Vec3 size, Vec3 position, const Rotation& rotation = {}, Surface surface = {});
    void addFixedCylinder(float radius, float height, Vec3 position, Surface surface = {});  // along the y axis

    // Returns the box's number, for body(). With an `angularFactor` below 1, collisions make it spin less.
    int addBox(Vec3 size, float mass, const Body& start, Surface surface = {}, float angularFactor = 1);
    Body body(int box) const;

    void step(float seconds);

private:
    struct Bullet;
    std::unique_ptr<Bullet> _bullet;
};

}  // namespace engine
