#include "engine/world/Space.h"
#include <algorithm>

namespace engine {

namespace {

float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

}  // namespace

Rotation Rotation::byDegrees(Vec3 angles) {
    constexpr float radians = static_cast<float>(M_PI / 180);
    float cx = std::cos(angles.x * radians), sx = std::sin(angles.x * radians);
    float cy = std::cos(angles.y * radians), sy = std::sin(angles.y * radians);
    float cz = std::cos(angles.z * radians), sz = std::sin(angles.z * radians);
    Rotation aboutX{{Vec3{1, 0, 0}, Vec3{0, cx, sx}, Vec3{0, -sx, cx}}};
    Rotation aboutY{{Vec3{cy, 0, -sy}, Vec3{0, 1, 0}, Vec3{sy, 0, cy}}};
    Rotation aboutZ{{Vec3{cz, sz, 0}, Vec3{-sz, cz, 0}, Vec3{0, 0, 1}}};
    return aboutZ * aboutY * aboutX;
}

Placement::Placement(const Transform& flat, float depth) : origin{flat.tx, flat.ty, depth} {
    float scale = std::sqrt(std::abs(flat.a * flat.d - flat.b * flat.c));
    axes = {{Vec3{flat.a, flat.b, 0}, Vec3{flat.c, flat.d, 0}, Vec3{0, 0, scale}}};
}

Facing facing(const Rotation& cube, Vec3 direction) {
    int face = 0;
    float largestCosine = -1;  // of the angle between the direction and an axis
    for (int axis = 0; axis < 3; ++axis) {
        const float cosine = dot(cube.axes[axis], direction) / direction.length();
        if (std::abs(cosine) <= largestCosine) continue;
        largestCosine = std::abs(cosine);
        const int positiveFace = axis * 2, negativeFace = positiveFace + 1;
        face = cosine < 0 ? negativeFace : positiveFace;
    }
    return {face, std::acos(std::min(largestCosine, 1.f)) * static_cast<float>(180 / M_PI)};
}

}  // namespace engine
