/*
 * Builds, inverts and applies places in space. The axes are the columns of a matrix and already
 * contain the scale, so Point and Direction need no separate scaling.
 */
#include "engine/base/Math.h"

namespace engine {

Affine Affine::From(const Vec3& position, const Vec3& angles, const Vec3& scale) {
  Affine m;
  m.origin = position;
  float cz = 1, sz = 0;
  if (angles.z != 0) cz = std::cos(Radians(angles.z)), sz = std::sin(Radians(angles.z));
  // The usual flat case: the formulas below give the same with cosines of 1 and sines of 0.
  if (angles.x == 0 && angles.y == 0) {
    m.ax = {cz * scale.x, sz * scale.x, 0};
    m.ay = {-sz * scale.y, cz * scale.y, 0};
    m.az = {0, 0, scale.z};
    return m;
  }
  float cx = std::cos(Radians(angles.x)), sx = std::sin(Radians(angles.x));
  float cy = std::cos(Radians(angles.y)), sy = std::sin(Radians(angles.y));
  m.ax = Vec3{cy * cz + sy * sx * sz, cx * sz, cy * sx * sz - sy * cz} * scale.x;
  m.ay = Vec3{sy * sx * cz - cy * sz, cx * cz, sy * sz + cy * sx * cz} * scale.y;
  m.az = Vec3{sy * cx, -sx, cy * cx} * scale.z;
  return m;
}

Affine Affine::Inverse() const {
  auto cross = [](const Vec3& a, const Vec3& b) {
    return Vec3{a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
  };
  auto dot = [](const Vec3& a, const Vec3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; };
  // A place flattened in z can still be inverted in x and y when a unit depth stands in.
  Vec3 depth = az.Length() > 0 ? az : Vec3{0, 0, 1};
  // Divided by the determinant, these cross products are the rows of the inverse; they are turned
  // into columns below.
  Vec3 rx = cross(ay, depth), ry = cross(depth, ax), rz = cross(ax, ay);
  float det = dot(ax, rx);
  float f = det != 0 ? 1 / det : 0;
  rx = rx * f, ry = ry * f, rz = rz * f;
  Affine m;
  m.ax = {rx.x, ry.x, rz.x};
  m.ay = {rx.y, ry.y, rz.y};
  m.az = {rx.z, ry.z, rz.z};
  // Needs the new axes first. With scale 2 and origin x 10, the axis becomes 0.5 and the origin
  // -5.
  m.origin = m.Direction(origin) * -1.0f;
  return m;
}

// A turn can make any corner the outermost, so all four are moved. {0, 0, 2, 1} turned by 90
// degrees about z gives about {-1, 0, 1, 2}.
Rect Bounds(const Affine& place, const Rect& area) {
  Vec2 corner = place.Point(Vec3(area.Min())).xy();
  Vec2 min = corner, max = corner;
  for (Vec2 p : {Vec2{area.Right(), area.y}, area.Max(), Vec2{area.x, area.Top()}}) {
    corner = place.Point(Vec3(p)).xy();
    min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
    max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace engine
