#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// Lets its node slide in, stay for a while and slide out again; it is active for as long. All of them pass the same place,
// one after another.
//   banner->GetNode()->GetOrAdd<PassingSign>()->Pass({.from = {-1000, kKeep}, .at = {0, kKeep}, .to = {1000, kKeep}});
// One that would lie on the name of an open window passes below that.
class PassingSign : public Component {
 public:
  struct NOT_REFLECTED Way {
    Vec2 from, at, to;             // places of its box; kKeep leaves an axis alone
    float slide = 0.3f, stay = 2;  // seconds
  };
  // Begins anew when it is on its way already. `over` is called once, whatever ends it: also when the window goes or the
  // screen is turned.
  void Pass(const Way& way, const std::function<void()>& over = {});

  static bool IsAnyPassing() { return !turns_.empty(); }

  void Update() override;
  void OnDisable() override;

 private:
  // Where it passes by now.
  float Height() const;

  static inline std::vector<PassingSign*> turns_;  // the first one passes
  std::function<void()> over_;
  std::optional<float> usual_;  // y of its box in the layout
  float rest_ = 0;              // where it would pass without a window
};

// So far down something has to pass that would lie on the name of the open window.
float DownFromTitle(const Node* space, const Rect& place);

}  // namespace game
