#pragma once
#include "engine/base/Ref.h"
#include "engine/world/Space.h"

namespace engine {

// How a body behaves in a collision: how much of its speed it keeps when it bounces, and how hard it is to make it
// slide.
struct Surface {
    float restitution = 0.5f, friction = 0.5f;
};

// Simulates rigid bodies, such as dice that fall on a board. The same start always has the same result.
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

    void addFixedBox(Vec3 size, Vec3 position, const Rotation& rotation = {}, Surface surface = {});  // never moves
    void addFixedCylinder(float radius, float height, Vec3 position, Surface surface = {});           // stands upright

    // Adds a box that can move, and returns its number: pass that to body(). With an `angularFactor` below 1,
    // collisions make it spin less.
    int addBox(Vec3 size, float mass, const Body& start, Surface surface = {}, float angularFactor = 1);
    Body body(int box) const;  // the present state of a box

    void step(float seconds);  // simulates that much time

private:
    struct Bullet;
    std::unique_ptr<Bullet> _bullet;
};

}  // namespace engine
