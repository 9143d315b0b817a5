#pragma once
#include "engine/base/Ref.h"
#include "engine/world/Space.h"

namespace engine {

// How a solid answers a hit.
struct Surface {
    float restitution = 0.5f, friction = 0.5f;
};

// A small world of solids. It moves in steps of 1/120 s whatever the frame rate, so the same throw always ends the same
// way.
class World3D : public Ref {
public:
    // Where a moving box is and where it goes, in units and radians a second.
    struct Body {
        Vec3 position;
        Rotation rotation;
        Vec3 velocity, spin;
    };

    explicit World3D(Vec3 gravity);
    ~World3D() override;

    void addFixedBox(Vec3 size, Vec3 position, const Rotation& rotation = {}, Surface surface = {});
    void addFixedCylinder(float radius, float height, Vec3 position, Surface surface = {});  // upright

    // Moving boxes go by the number that addBox() gives them. An angular factor below 1 makes a box turn less.
    int addBox(Vec3 size, float mass, const Body& start, Surface surface = {}, float angularFactor = 1);
    Body body(int box) const;
    void setBody(int box, const Body& body);
    void setActive(int box, bool active);  // an inactive one neither moves nor is hit

    void step(float seconds);

private:
    struct Bullet;
    std::unique_ptr<Bullet> _bullet;
};

}  // namespace engine
