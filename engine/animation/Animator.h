#pragma once
#include <set>

#include "engine/animation/Motions.h"
#include "engine/base/Signal.h"
#include "engine/base/Uncopied.h"

namespace engine {

// The states of an animator, as data in a layout or in a file of data/animators/.
struct AnimatorData {
  struct State {
    std::string clip;  // none: everything as the layout has it
    float speed = 1;
  };
  // A change of state that comes by itself.
  struct Step {
    std::string from;  // empty: any state
    std::string to;
    // "end" of the clip, and parameters: "open", "!open", "level>2"; several must all hold.
    std::string when = "end";
    float fade = 0;
  };
  // Entered whenever the animator is switched on.
  std::string start;
  std::map<std::string, Clip> clips;
  // A clip that has no state of its own is one of the same name.
  std::map<std::string, State> states;
  std::vector<Step> steps;
};

// Plays clips on the nodes below its own, one state at a time. What a state does not move stands as the
// layout has it.
class Animator : public Component {
 public:
  std::shared_ptr<const AnimatorData> data;
  float speed = 1;
  // Exchanges the data for that of a file in data/animators/.
  void SetController(const std::string& name);

  // Goes on when it is in that state already. An unknown state changes nothing.
  void Play(const std::string& state);
  // From a share of its length, anew.
  void Play(const std::string& state, float from);
  // Anew from the start, out of what is seen now.
  void CrossFade(const std::string& state, float seconds);
  // Lets time pass at once; 0 only shows what holds now.
  void Advance(float seconds);

  void Set(const std::string& parameter, float value);
  float Get(std::string_view parameter) const;
  // Holds until a change of state has used it.
  void SetTrigger(const std::string& trigger);

  const std::string& State() const { return state_; }
  // Times gone through; 1 and more when a clip that does not loop is over.
  float StateTime() const;
  float StateLength() const;
  // 0 when there is none.
  float ClipLength(const std::string& clip) const;

  // Clips in windows are at their end at once: the player wants no animations.
  static inline bool instant = false;

  void OnEnable() override;
  void LateUpdate() override;

 private:
  void Bind();
  bool Enter(const std::string& state, float from, float fade);
  void Show();
  void CallOperations();
  void Follow();
  bool Holds(std::string_view when, bool& usesTrigger) const;

  Uncopied<std::shared_ptr<const AnimatorData>> bound_;
  std::string state_;
  const Clip* clip_ = nullptr;
  double time_ = 0, called_ = 0;
  float clipSpeed_ = 1, fade_ = 0, fadeLeft_ = 0;
  int64_t entered_ = 0;
  bool isOver_ = false;
  std::map<std::string, float, std::less<>> parameters_;
  std::set<std::string, std::less<>> triggers_;
  Motions motions_;
};

// One clip of a layout that is played forward and backward.
class ClipPlayer : public Component {
 public:
  Clip clip;
  bool playAtStart = false;
  Signal<> completed, rewound;

  void Play() { Run(1); }
  void PlayBackward() { Run(-1); }
  void Restart();

  void OnEnable() override;
  void LateUpdate() override;

 private:
  void Run(int way);

  float time_ = 0;
  int way_ = 0;
  Motions motions_;
};

}  // namespace engine
