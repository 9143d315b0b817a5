#pragma once
#include "engine/base/Geometry.h"
#include <array>

namespace engine {

// How an object is turned: the directions of its own x, y and z axes in the world. There, x points to the right, y up,
// and z towards the player.
struct Rotation {
    std::array<Vec3, 3> axes{Vec3{1, 0, 0}, Vec3{0, 1, 0}, Vec3{0, 0, 1}};

    // First about the x axis, then about the y axis, then about the z axis.
    static Rotation byDegrees(Vec3 angles);
    Vec3 apply(Vec3 v) const { return axes[0] * v.x + axes[1] * v.y + axes[2] * v.z; }
    // Applies `inner` first.
    Rotation operator*(const Rotation& inner) const {
        return {{apply(inner.axes[0]), apply(inner.axes[1]), apply(inner.axes[2])}};
    }
    bool operator==(const Rotation&) const = default;
};

// The axes of a scaled object are longer or shorter than 1.
struct Placement {
    Rotation axes;
    Vec3 origin;

    Placement() = default;
    Placement(const Rotation& axes, Vec3 origin) : axes(axes), origin(origin) {}
    // Lifts a 2D node by `elevation` towards the viewer. If the node is scaled, the elevations of its children are
    // scaled, too.
    Placement(const Transform& flat, float elevation);
    Vec3 apply(Vec3 p) const { return axes.apply(p) + origin; }  // from the object's space to the world
    // Applies `inner` first.
    Placement operator*(const Placement& inner) const { return {axes * inner.axes, apply(inner.origin)}; }
};

// Which face of a cube points upwards, for example.
struct Facing {
    int face;    // 0 to 5: the face towards +x, -x, +y, -y, +z or -z of the cube
    float tilt;  // between the face's direction and the wanted direction, in degrees
};
Facing faceTowards(const Rotation& cube, Vec3 direction);

}  // namespace engine
