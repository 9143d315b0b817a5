#include "engine/base/Geometry.h"
#include <algorithm>

namespace engine {

Rect Transform::apply(const Rect& r) const {
    Vec2 corners[] = {apply(Vec2{r.x, r.y}), apply(Vec2{r.right(), r.y}), apply(Vec2{r.x, r.top()}),
                      apply(Vec2{r.right(), r.top()})};
    auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, bottom, right - left, top - bottom};
}

Transform Transform::inverse() const {
    float determinant = a * d - b * c;
    if (determinant == 0) return {0, 0, 0, 0, 0, 0};
    float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

}  // namespace engine
