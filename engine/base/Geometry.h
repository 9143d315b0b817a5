#pragma once
#include <cmath>
#include <cstdint>

namespace engine {

// Throughout the engine the origin is the bottom left corner, y points up, and angles are in degrees, clockwise.
struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::hypot(x, y); }
    float distance(Vec2 o) const { return (*this - o).length(); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    bool operator==(const Vec3&) const = default;
    float length() const { return std::sqrt(x * x + y * y + z * z); }
};

struct Size {
    float width = 0, height = 0;

    Size operator*(float f) const { return {width * f, height * f}; }
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float right() const { return x + width; }
    float top() const { return y + height; }
    Vec2 centre() const { return {x + width / 2, y + height / 2}; }
    bool contains(Vec2 p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
    bool intersects(const Rect& o) const { return x <= o.right() && o.x <= right() && y <= o.top() && o.y <= top(); }
    Rect unite(const Rect& o) const {
        float left = std::fmin(x, o.x), bottom = std::fmin(y, o.y);
        return {left, bottom, std::fmax(right(), o.right()) - left, std::fmax(top(), o.top()) - bottom};
    }
    bool operator==(const Rect&) const = default;
};

struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    bool operator==(const Color&) const = default;
    Color operator*(Color o) const { return {times(r, o.r), times(g, o.g), times(b, o.b), times(a, o.a)}; }  // tints
    static constexpr Color fromFloats(float r, float g, float b, float a = 1) {
        return {byte(r), byte(g), byte(b), byte(a)};
    }

private:
    static std::uint8_t times(int x, int y) { return static_cast<std::uint8_t>(x * y / 255); }
    static constexpr std::uint8_t byte(float f) {
        return static_cast<std::uint8_t>(f <= 0 ? 0 : f >= 1 ? 255 : f * 255 + 0.5f);
    }
};

struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    Rect apply(const Rect& r) const;  // the smallest upright rectangle around the result
    // Applies `inner` first.
    Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    Transform inverse() const;  // all 0 if this transform scales by 0, which cannot be undone
    bool operator==(const Transform&) const = default;
};

}  // namespace engine
