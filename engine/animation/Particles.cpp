/*
 * Lets particles come on a clock of its own and draws them as quads. Update moves the clock on,
 * adds what fell due since the last call, each with its exact time of birth, and drops what has
 * outlived its life. Particles are not moved step by step: Add draws their random values once, and
 * Draw works out place, angle, size and color from the age, so a path does not depend on the frame
 * rate.
 */
#include "engine/animation/Particles.h"

#include "engine/base/Clock.h"

namespace engine {

static constexpr float kPixelsPerUnit = 100;
// Nodes in windows that are larger than this are things of the world, scaled up to be seen there.
static constexpr float kWorldThing = 20;
static constexpr size_t kMost = 1000;

void Particles::OnEnable() {
  Renderer::OnEnable();
  if (playAtStart && !paused_) Restart();
}

void Particles::Play() {
  paused_ = false;
  // IsPlaying is false during a pause, so the flag has to be cleared first, or going on would
  // begin anew.
  if (!IsPlaying()) Restart();
}

void Particles::Restart() {
  all_.clear();
  // Seeded by the node's id, so a restart repeats the same random numbers.
  random_.seed(GetNode()->Id() * 7919 + 1);
  time_ = 0;
  round_ = next_ = delay;
  lastOrigin_ = GetNode()->WorldPosition();
  coming_ = true;
  paused_ = hasBurst_ = false;
}

float Particles::Between(Vec2 range) {
  return Lerp(range.x, range.y, std::uniform_real_distribution<float>()(random_));
}

void Particles::Add(double born, const Vec3& origin, float around) {
  // Above the limit new ones are dropped. A `share` of 0.3 lets each come with a chance of 0.3.
  // Draw divides by the life, hence its lower bound below.
  if (all_.size() >= kMost || (share < 1 && Between({0, 1}) >= share)) return;
  One one{.born = born,
          .life = std::max(Between(life), 1e-3f),
          .size = Between(size),
          .turn = Between(turn),
          .spin = Between(spin),
          .flips = Between(flips),
          .swirl = Between(swirl),
          .origin = origin,
          .picture = uint32_t(random_())};
  if (!colors.empty()) one.color = colors[random_() % colors.size()];
  // With `evenly`, a burst of 4 stands at 0, 90, 180 and 270 degrees. The square root spreads the
  // others evenly over the area; without it they would crowd in the middle.
  float place = 2 * kPi * (evenly ? around : Between({0, 1})), far = onRim ? 1 : std::sqrt(Between({0, 1}));
  Vec2 out{std::cos(place), std::sin(place)};
  one.from = out * area * (far / 2);
  float way = Radians(Between(direction));
  one.velocity = (outward ? out : Vec2{std::cos(way), std::sin(way)}) * Between(velocity);
  all_.push_back(one);
}

void Particles::Update() {
  if (!IsPlaying()) return;
  double before = time_;
  time_ += double(Clock::Delta() * speed);
  Vec3 origin = GetNode()->WorldPosition();
  auto add = [&](double born, float around) {
    // Puts a birth on the node's way since the last step: between times 1.0 and 1.1, one born at
    // 1.05 begins halfway. If no time has passed, the present place is taken.
    float share = time_ > before ? float((born - before) / (time_ - before)) : 1;
    Add(born, Lerp(lastOrigin_, origin, std::clamp(share, 0.0f, 1.0f)), around);
  };
  // One long step can run through several rounds; the least length of 0.01 keeps them from being
  // endless. At length 1 and rate 4, births fall at 0, 0.25, 0.5 and 0.75, and the one at 1
  // belongs to the next round.
  while (coming_ && round_ <= time_) {
    if (!hasBurst_)
      for (int i = 0; i < burst; ++i) add(round_, float(i) / float(burst));
    hasBurst_ = true;
    double end = round_ + std::max(length, 0.01f);
    for (; rate > 0 && next_ <= time_ && next_ < end; next_ += 1 / rate) add(next_, 0);
    if (end > time_) break;
    round_ = end;
    coming_ = loop;
    hasBurst_ = false;
  }
  lastOrigin_ = origin;
  std::erase_if(all_, [&](const One& one) { return time_ - one.born >= one.life; });
}

DrawPlace Particles::Place() const {
  DrawPlace place = Renderer::Place();
  const ScopeState& scope = Scope::Of(GetNode());
  if (!scope.hasCanvas || GetSortingLayer() != SortingLayer("Default")) return place;
  place.layer = scope.layer;
  if (Order() == 0) place.order = scope.order;
  return place;
}

float Particles::Unit() const {
  bool inWindow = Scope::Of(GetNode()).hasCanvas && GetNode()->ToWorld().ax.Length() < kWorldThing;
  return inWindow ? 1 : 1 / kPixelsPerUnit;
}

Vec2 Particles::Place(const One& one, float age, Vec2* way) const {
  Vec2 at = one.from;
  if (drag > 0) {
    // The air slows it down to the velocity at which the pull holds it.
    Vec2 last = pull / drag;
    float left = std::exp(-drag * age);
    *way = last + (one.velocity - last) * left;
    at += last * age + (one.velocity - last) * ((1 - left) / drag);
  } else {
    *way = one.velocity + pull * age;
    // The mean of first and last velocity times the age: 100 with a pull of -50 is at 0 after 2
    // seconds, having gone 100.
    at += (one.velocity + *way) * (age / 2);
  }
  if (one.swirl == 0) return middle + at;
  float turned = Radians(one.swirl * age), cosine = std::cos(turned), sine = std::sin(turned);
  // Swirling runs along the oval: y is stretched to a circle, turned and pressed flat again. In an
  // area of 200 by 100, the point (100, 0) turned by 90 degrees comes to (0, 50).
  float flat = area.x > 0 && area.y > 0 ? area.y / area.x : 1;
  return middle + Vec2{at.x * cosine - at.y / flat * sine, at.x * sine * flat + at.y * cosine};
}

void Particles::Draw(const DrawContext& context, const Brush& brush) {
  if (sprites.empty()) return;
  Affine toScreen = context.toScreen * GetNode()->ToWorld();
  float unit = Unit();
  Vec2 right = toScreen.ax.xy() * unit, up = toScreen.ay.xy() * unit;

  auto spriteOf = [&](const One& one) {
    uint32_t shown = pictureRate > 0 ? uint32_t((time_ - one.born) * pictureRate) : 0;
    return sprites[(one.picture + shown) % sprites.size()].get();
  };
  auto textureOf = [&](size_t i) {
    const Sprite* sprite = spriteOf(all_[i]);
    return sprite ? sprite->texture : nullptr;
  };
  // Only neighbours of the same texture share a batch, which keeps the order of drawing. A run
  // without a texture is skipped, so the sprites used below are not null.
  for (size_t first = 0, next = 0; first < all_.size(); first = next) {
    auto texture = textureOf(first);
    while (next < all_.size() && textureOf(next) == texture) ++next;
    if (!texture) continue;
    Vertex* corner = context.list.Add(brush.place, texture, int(next - first));
    for (size_t i = first; i < next; ++i) {
      const One& one = all_[i];
      const Sprite& sprite = *spriteOf(one);
      float age = float(time_ - one.born), share = age / one.life;
      Vec2 way, at = Place(one, age, &way);
      float angle = Radians(one.turn + one.spin * age);
      if (alongWay) angle += std::atan2(way.y, way.x);
      // Makes the longer side `size` long: 200 by 100 at size 50 becomes 50 by 25. The 1 prevents
      // a division by zero.
      float scale = one.size / std::max({sprite.size.x, sprite.size.y, 1.0f});
      if (!grow.empty()) scale *= ValueAt(grow, share);
      Vec2 half = sprite.size * shape * (scale / 2);
      if (one.flips != 0) half.x *= std::cos(one.flips * age * kPi);
      Color tinted = brush.color * one.color;
      if (!fade.empty()) tinted.a *= ValueAt(fade, share);
      uint32_t packed = PackColor(tinted);

      // Only the origin stays behind; `right` and `up` still follow the node as it is now.
      Vec2 origin = staysBehind ? context.toScreen.Point(one.origin).xy() : toScreen.origin.xy();
      Vec2 x{std::cos(angle), std::sin(angle)}, y{-x.y, x.x};
      x = x * half.x, y = y * half.y;
      auto put = [&](Vec2 point, float u, float v) {
        Vec2 screen = origin + right * point.x + up * point.y;
        *corner++ = {screen.x, screen.y, u, v, packed, brush.look};
      };
      put(at - x - y, sprite.u0, sprite.v1);
      put(at + x - y, sprite.u1, sprite.v1);
      put(at + x + y, sprite.u1, sprite.v0);
      put(at - x + y, sprite.u0, sprite.v0);
    }
  }
}

}  // namespace engine
