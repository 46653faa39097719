#pragma once
#include <deque>

#include "engine/animation/Tween.h"
#include "engine/reflect/Type.h"

namespace engine {

// All tweens that run, and how they go on from frame to frame. Tween is the way to them.
class NOT_REFLECTED Tweens {
 public:
  static Tweens& Get();

  // Something of an object as up to four numbers; one that is not a number leaves its part alone.
  struct Property {
    void (*read)(Object*, float*);
    void (*write)(Object*, const float*);
  };

  // A way through points; `at` tells how far along it each one lies.
  struct Way {
    explicit Way(std::vector<Vec3> points);
    Vec3 Place(float share) const;

    std::vector<Vec3> points;
    std::vector<float> at;
    size_t next = 0;
  };

  struct Slot {
    uint32_t number = 0;
    uint32_t turn = 1;  // counts the tweens that used this slot
    bool alive = false, paused = false, begun = false, ending = false;
    bool hasFrom = false, thereAndBack = false, shortestWay = false;
    Ease ease = Ease::kOutQuad;
    Ref<Object> target;
    const Property* property = nullptr;
    float from[4] = {}, to[4] = {};
    float duration = 0, delay = 0, time = 0;
    int loops = 1, loop = 0;
    int64_t born = 0, wholeFrom = 0, wholeTo = 0;
    std::function<void()> onStart, onStep, onLoop, onEnd;
    std::function<void(int)> onPoint;
    std::function<void(float)> set;
    std::function<void(int64_t)> setWhole;
    std::unique_ptr<Way> way;
    Curve curve;
    std::string id;

    void Put(const float* values) {
      if (property) property->write(target, values);
      if (set) set(values[0]);
      if (setWhole) setWhole(wholeFrom);
    }
  };

  // No tween at all without a target.
  Tween Add(Object* target, float seconds, const Property* property = nullptr,
            std::initializer_list<float> to = {});
  // Null when it is over.
  Slot* Find(const Tween& tween);
  void StepAll();
  // Jumps to its end, with all callbacks.
  void Complete(Slot& slot);
  // Where it stands, without callbacks.
  void End(Slot& slot);
  void Clear();

  // Calls `use` for each living tween of a target or of a name, and for some of those that begin meanwhile.
  template <class Use>
  void Each(const Object* target, std::string_view id, Use use, size_t more = 0) {
    Inside inside(*this);
    for (size_t i = 0, most = running_.size() + more; i < std::min(running_.size(), most); ++i) {
      Running entry = running_[i];
      if (target && entry.target != target) continue;
      Slot& slot = slots_[entry.slot];
      if (slot.turn == entry.turn && slot.target && (target || (!id.empty() && slot.id == id))) use(slot);
    }
  }

 private:
  struct Running {
    const Object* target;
    uint32_t slot, turn;
  };
  // What ended is freed when none of its callbacks can be running any more.
  struct Inside {
    explicit Inside(Tweens& t) : tweens(t) { ++tweens.depth_; }
    ~Inside() {
      if (--tweens.depth_ == 0) tweens.FreeEnded();
    }
    Tweens& tweens;
  };

  void FreeEnded();
  void Begin(Slot& slot);
  void Step(Slot& slot, float seconds);
  void Apply(Slot& slot, float t);
  void Change(Slot& slot, float share);
  void Travel(Slot& slot, float share);

  std::deque<Slot> slots_;
  std::vector<uint32_t> free_, ended_;
  std::vector<Running> running_;
  int depth_ = 0;
};

}  // namespace engine
