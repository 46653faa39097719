#pragma once
#include <random>

#include "engine/animation/Clip.h"
#include "engine/render/Renderer.h"

namespace engine {

// Small pictures that come, fly and go: sparks, coins, smoke. Everything is data, as in the layouts of
// data/effects/. Lengths are pixels of a window; in the world 100 of them make a unit. Where two numbers
// stand, each particle gets one between them. `color` is that of all, whenever it is set.
class Particles : public Renderer {
 public:
  // ---- When they come
  bool playAtStart = true;  // anew each time the node is switched on
  float delay = 0;
  float length = 1;  // of a round, in seconds
  bool loop = false;
  int burst = 0;   // at the start of each round
  float rate = 0;  // each second
  float speed = 1;

  // ---- Where, and which way
  Vec2 middle, area;         // the place, width and height of the oval in which they begin
  bool onRim = false;        // only on its edge
  bool evenly = false;       // those of a burst stand all around it
  Vec2 direction{0, 360};    // degrees from the right, counter-clockwise
  bool outward = false;      // away from the middle in place of a direction
  Vec2 velocity;             // in a second
  Vec2 pull;                 // what the velocity grows by in a second
  float drag = 0;            // the share of it that the air takes in a second
  Vec2 swirl;                // degrees in a second round the middle, along the oval
  bool staysBehind = false;  // flies on by itself when the node moves

  // ---- How they look
  std::vector<std::shared_ptr<const Sprite>> sprites;  // each particle is one of them,
  float pictureRate = 0;                               // or shows all in turn, so many in a second
  std::vector<Color> colors;                           // each has one of them
  Vec2 life{1, 1};
  Vec2 size{50, 50};      // the longer side of the picture
  Vec2 shape{1, 1};       // makes it wider or higher
  Vec2 turn, spin;        // degrees, and degrees in a second
  Vec2 flips;             // how often in a second it is seen from the edge, as falling paper
  bool alongWay = false;  // its right side points where it flies
  // Factors of size and alpha over its life, which lasts from 0 to 1.
  std::vector<NumberKey> grow, fade;

  // Of all that should come, in every effect: slow devices do with fewer.
  static inline float share = 1;

  // Goes on after a pause, and begins anew when all is over.
  void Play();
  void Pause() { paused_ = true; }
  void Restart();
  // No more come; those that are there live on.
  void Stop() { coming_ = false; }
  bool IsPlaying() const { return !paused_ && (coming_ || !all_.empty()); }
  int Count() const { return int(all_.size()); }

  void OnEnable() override;
  void Update() override;
  void Draw(const DrawContext& context, const Brush& brush) override;
  // In a window it follows the canvas until it is given a sorting layer of its own.
  DrawPlace Place() const override;

 private:
  struct One {
    double born;
    float life, size, turn, spin, flips, swirl;
    Vec2 from, velocity;
    Vec3 origin;  // of the node at that time, in the world
    uint32_t picture;
    Color color;
  };

  float Between(Vec2 range);
  void Add(double born, const Vec3& origin, float around);
  // Lengths of the data in the node's own space.
  float Unit() const;
  Vec2 Place(const One& one, float age, Vec2* way) const;

  std::vector<One> all_;
  std::minstd_rand random_;
  double time_ = 0, round_ = 0, next_ = 0;
  Vec3 lastOrigin_;
  bool coming_ = false, paused_ = false, hasBurst_ = false;
};

}  // namespace engine
