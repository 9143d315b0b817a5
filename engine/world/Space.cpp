#include "engine/world/Space.h"
#include <algorithm>

namespace engine {

namespace {

float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

}  // namespace

Rotation Rotation::byDegrees(Vec3 angles) {
    constexpr float radians = static_cast<float>(M_PI / 180);
    const float cosX = std::cos(angles.x * radians), sinX = std::sin(angles.x * radians);
    const float cosY = std::cos(angles.y * radians), sinY = std::sin(angles.y * radians);
    const float cosZ = std::cos(angles.z * radians), sinZ = std::sin(angles.z * radians);
    // Each rotation lists the new directions of the x, y and z axes.
    const Rotation aboutX{{Vec3{1, 0, 0}, Vec3{0, cosX, sinX}, Vec3{0, -sinX, cosX}}};
    const Rotation aboutY{{Vec3{cosY, 0, -sinY}, Vec3{0, 1, 0}, Vec3{sinY, 0, cosY}}};
    const Rotation aboutZ{{Vec3{cosZ, sinZ, 0}, Vec3{-sinZ, cosZ, 0}, Vec3{0, 0, 1}}};
    return aboutZ * aboutY * aboutX;  // turns about the x axis first
}

Placement::Placement(const Transform& flat, float elevation) : origin{flat.tx, flat.ty, elevation} {
    float scale = std::sqrt(std::abs(flat.a * flat.d - flat.b * flat.c));
    axes = {{Vec3{flat.a, flat.b, 0}, Vec3{flat.c, flat.d, 0}, Vec3{0, 0, scale}}};
}

// Finds the face of the cube that points most nearly in this direction, and by how many degrees it misses it. When a
// die has come to rest, this tells which face is on top, and whether the die is tilted.
Facing faceTowards(const Rotation& cube, Vec3 direction) {
    int face = 0;
    float largestCosine = -1;
    for (int axis = 0; axis < 3; ++axis) {
        const float cosine = dot(cube.axes[axis], direction) / direction.length();
        if (std::abs(cosine) <= largestCosine) continue;
        largestCosine = std::abs(cosine);
        // Each axis points out of one face, and away from the opposite one. Their order is +x, -x, +y, -y, +z, -z.
        const int positiveFace = axis * 2, negativeFace = positiveFace + 1;
        face = cosine < 0 ? negativeFace : positiveFace;
    }
    return {face, std::acos(std::min(largestCosine, 1.f)) * static_cast<float>(180 / M_PI)};
}

}  // namespace engine
