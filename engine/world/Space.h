#pragma once
#include "engine/base/Geometry.h"
#include <array>

namespace engine {

// The orientation of a solid: its own x, y and z axes, expressed in the surrounding space. Space is right-handed: x to
// the right, y up, z towards the player.
struct Rotation {
    std::array<Vec3, 3> axes{Vec3{1, 0, 0}, Vec3{0, 1, 0}, Vec3{0, 0, 1}};

    // Turned about x, then about y, then about z.
    static Rotation byDegrees(Vec3 angles);
    Vec3 apply(Vec3 v) const { return axes[0] * v.x + axes[1] * v.y + axes[2] * v.z; }
    // First `inner`, then this.
    Rotation operator*(const Rotation& inner) const {
        return {{apply(inner.axes[0]), apply(inner.axes[1]), apply(inner.axes[2])}};
    }
    bool operator==(const Rotation&) const = default;
};

// An affine transform in 3D: a rotation, whose axes may be scaled, and an origin.
struct Placement {
    Rotation axes;
    Vec3 origin;

    Placement() = default;
    Placement(const Rotation& axes, Vec3 origin) : axes(axes), origin(origin) {}
    // Lifts a 2D transform to `depth`. Depths are scaled as the plane is.
    Placement(const Transform& flat, float depth);
    Vec3 apply(Vec3 p) const { return axes.apply(p) + origin; }
    // First `inner`, then this.
    Placement operator*(const Placement& inner) const { return {axes * inner.axes, apply(inner.origin)}; }
};

// The face of a cube that points most nearly in a direction, and the angle in degrees between the two. Faces are
// numbered 0 to 5: +x, -x, +y, -y, +z, -z.
struct Facing {
    int face;
    float tilt;
};
Facing facing(const Rotation& cube, Vec3 direction);

}  // namespace engine
