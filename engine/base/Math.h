#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

inline constexpr float kPi = 3.14159265358979f;
inline float Radians(float degrees) { return degrees * (kPi / 180.0f); }
inline float Degrees(float radians) { return radians * (180.0f / kPi); }
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }

// A point or a direction; x runs right, y up.
struct Vec2 {
  float x = 0, y = 0;

  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator-() const { return {-x, -y}; }
  Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  Vec2 operator*(float f) const { return {x * f, y * f}; }
  Vec2 operator/(float f) const { return {x / f, y / f}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  Vec2& operator*=(float f) { return *this = *this * f; }
  bool operator==(const Vec2&) const = default;
  float Length() const { return std::sqrt(x * x + y * y); }
};

// A place in the world; larger z lies farther away.
struct Vec3 {
  float x = 0, y = 0, z = 0;

  Vec3() = default;
  Vec3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
  explicit Vec3(Vec2 v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}
  Vec2 xy() const { return {x, y}; }
  Vec3 operator+(const Vec3& o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(const Vec3& o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 Lerp(const Vec3& a, const Vec3& b, float t) { return a + (b - a) * t; }

// Red, green, blue and alpha from 0 to 1, not multiplied by alpha.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  bool operator==(const Color&) const = default;
  Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

inline Color Lerp(const Color& a, const Color& b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// An upright rectangle; (x, y) is its lower left corner.
struct Rect {
  float x = 0, y = 0, w = 0, h = 0;

  float Right() const { return x + w; }
  float Top() const { return y + h; }
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + w, y + h}; }
  Vec2 Center() const { return {x + w / 2, y + h / 2}; }
  Vec2 Size() const { return {w, h}; }
  bool Contains(Vec2 p) const { return p.x >= x && p.x < x + w && p.y >= y && p.y < y + h; }
  bool Overlaps(const Rect& o) const { return x < o.x + o.w && o.x < x + w && y < o.y + o.h && o.y < y + h; }
  bool operator==(const Rect&) const = default;
};

// The part that two rectangles share; empty (w and h 0) when they do not meet.
inline Rect Intersection(const Rect& a, const Rect& b) {
  float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
          std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

// A place in space with scale and turn: three axes and an origin.
struct Affine {
  Vec3 ax{1, 0, 0}, ay{0, 1, 0}, az{0, 0, 1}, origin;

  // Angles in degrees, applied about z, then x, then y.
  static Affine From(const Vec3& position, const Vec3& angles, const Vec3& scale);

  Vec3 Point(const Vec3& p) const { return Direction(p) + origin; }
  Vec3 Direction(const Vec3& d) const { return ax * d.x + ay * d.y + az * d.z; }
  Affine operator*(const Affine& o) const {
    return {Direction(o.ax), Direction(o.ay), Direction(o.az), Point(o.origin)};
  }
  // A place scaled to nothing has no way back: everything reads as (0, 0, 0).
  Affine Inverse() const;
};

// The upright rectangle around a rectangle that is moved to another place.
Rect Bounds(const Affine& place, const Rect& area);

}  // namespace engine
