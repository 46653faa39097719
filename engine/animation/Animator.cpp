/*
 * Plays one clip at a time on the nodes below an animator and moves it from state to state. The
 * ways into a state meet in Enter, which picks the clip, sets the clock and shows the first
 * moment. Each later frame goes through Advance: time passes, the clip is shown, its operations
 * are called, and only then is a step to another state looked for. As the data can be exchanged
 * between calls, Enter and Advance bind again before they use it. ClipPlayer does without states
 * and runs a single clip in either direction.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/DataFile.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/Scope.h"

namespace engine {

// Time as the clip's keys know it: with a length of 2, a time of 5 is 1 in a loop and 2 otherwise.
// A loop without length takes the second way, as fmod by zero gives no number.
static double Wrapped(const Clip& clip, double time) {
  return clip.loop && clip.length > 0 ? std::fmod(time, double(clip.length))
                                      : std::min(time, double(clip.length));
}

void Animator::SetController(const std::string& name) { data = LoadData<AnimatorData>("animators", name); }

void Animator::OnEnable() {
  Bind();
  if (!state_.empty()) motions_.Restore();
  state_.clear();
  clip_ = nullptr;
  if (data && !data->start.empty()) Enter(data->start, 0, 0);
}

// The data may have been exchanged since the last call.
void Animator::Bind() {
  if (*bound_ == data) return;
  // The nodes must be put back before motions_ is emptied, since afterwards nothing here knows
  // what was moved. clip_ points into the old data and has to go with it.
  if (*bound_) motions_.Restore();
  motions_ = {};
  *bound_ = data;
  state_.clear();
  clip_ = nullptr;
  if (data)
    for (auto& [name, clip] : data->clips) motions_.Bind(GetNode(), clip);
}

bool Animator::Enter(const std::string& state, float from, float fade) {
  Bind();
  if (!data) return false;
  auto known = data->states.find(state);
  // A name without a state is tried as a clip and runs at speed 1. A known state without a clip is
  // entered too, with clip_ null.
  auto clip = data->clips.find(known == data->states.end() ? state : known->second.clip);
  if (known == data->states.end() && clip == data->clips.end()) {
    LogWarning(GetNode()->Name(), ": its animator has no state ", state);
    return false;
  }
  if (fade > 0) motions_.Hold();
  state_ = state;
  clip_ = clip == data->clips.end() ? nullptr : &clip->second;
  clipSpeed_ = known == data->states.end() ? 1 : known->second.speed;
  time_ = clip_ ? from * clip_->length : 0;
  if (clip_ && instant && !clip_->loop && Scope::Of(GetNode()).hasCanvas) time_ = clip_->length;
  // A little before the start, so that an operation due at exactly that moment still lies ahead.
  called_ = time_ - 1e-4;
  fade_ = fadeLeft_ = fade;
  entered_ = Clock::Frame();
  isOver_ = false;
  motions_.Restore(clip_);
  Show();
  return true;
}

void Animator::Show() {
  // The weight of the new clip: with 0.1 left of a fade of 0.4 it is 0.75.
  if (clip_) motions_.Show(*clip_, float(Wrapped(*clip_, time_)), fade_ > 0 ? 1 - fadeLeft_ / fade_ : 1);
}

void Animator::Play(const std::string& state) {
  if (state != state_ || *bound_ != data) Enter(state, 0, 0);
}
void Animator::Play(const std::string& state, float from) { Enter(state, from, 0); }
void Animator::CrossFade(const std::string& state, float seconds) { Enter(state, 0, seconds); }

void Animator::LateUpdate() { Advance(entered_ == Clock::Frame() ? 0 : Clock::Delta()); }

void Animator::Advance(float seconds) {
  Bind();
  if (clip_ && !isOver_) {
    time_ += seconds * speed * clipSpeed_;
    // The fade runs in plain seconds, whatever the speeds are. A clip shorter than its fade is not
    // over until the fade is.
    fadeLeft_ = std::max(fadeLeft_ - seconds, 0.0f);
    // At its end a clip lets go of what it moved.
    isOver_ = !clip_->loop && time_ >= clip_->length && fadeLeft_ == 0;
    Show();
    CallOperations();
  }
  Follow();
}

void Animator::CallOperations() {
  const Clip& clip = *clip_;
  // called_ moves on before any operation runs, so one that advances this animator again does not
  // repeat the same stretch.
  double from = std::exchange(called_, time_);
  if (clip.calls.empty()) return;
  double last = Wrapped(clip, time_), length = clip.length;
  auto keep = data;
  if (!clip.loop || length <= 0 || std::floor(from / length) == std::floor(time_ / length))
    return Motions::Call(GetNode(), clip, float(from < 0 ? from : Wrapped(clip, from)), float(last));
  // Past the end of a round the stretch is cut in two: from 0.9 to 1.2 with length 1 it is 0.9 to
  // 1, then -1 to 0.2. The -1 takes in operations at 0.
  Motions::Call(GetNode(), clip, float(Wrapped(clip, std::max(from, 0.0))), float(length));
  Motions::Call(GetNode(), clip, -1, float(last));
}

void Animator::Follow() {
  if (!data) return;
  auto keep = data;
  for (const AnimatorData::Step& step : keep->steps) {
    if (!step.from.empty() && step.from != state_) continue;
    bool usesTrigger = false;
    // A step into the present state needs a trigger; with lasting conditions alone it would start
    // the state anew each frame.
    if (!Holds(step.when, usesTrigger) || (step.to == state_ && !usesTrigger)) continue;
    for (std::string_view name : Split(step.when, ' ')) triggers_.erase(std::string(name));
    Enter(step.to, 0, step.fade);
    return;
  }
}

bool Animator::Holds(std::string_view when, bool& usesTrigger) const {
  for (std::string_view part : Split(when, ' ')) {
    if (part == "end") {
      // A loop counts as ended once its first round is through, and a state without a clip at
      // once.
      if (clip_ && (clip_->loop ? time_ < clip_->length : !isOver_)) return false;
    } else if (triggers_.count(part)) {
      usesTrigger = true;
    } else if (size_t sign = part.find_first_of("<>="); sign != part.npos) {
      float now = Get(part.substr(0, sign)), limit = ToNumber<float>(part.substr(sign + 1)).value_or(0);
      if (part[sign] == '<' ? now >= limit : part[sign] == '>' ? now <= limit : now != limit) return false;
    } else {
      bool wanted = part.substr(0, 1) != "!";
      if ((Get(wanted ? part : part.substr(1)) != 0) != wanted) return false;
    }
  }
  return true;
}

void Animator::Set(const std::string& parameter, float value) { parameters_[parameter] = value; }
float Animator::Get(std::string_view parameter) const {
  auto found = parameters_.find(parameter);
  return found == parameters_.end() ? 0 : found->second;
}
void Animator::SetTrigger(const std::string& trigger) { triggers_.insert(trigger); }

float Animator::StateTime() const { return clip_ && clip_->length > 0 ? float(time_ / clip_->length) : 1; }
float Animator::StateLength() const { return clip_ ? clip_->length / std::max(clipSpeed_, 1e-3f) : 0; }

float Animator::ClipLength(const std::string& clip) const {
  if (!data) return 0;
  auto found = data->clips.find(clip);
  return found == data->clips.end() ? 0 : found->second.length;
}

void ClipPlayer::OnEnable() {
  if (playAtStart) Restart();
}

void ClipPlayer::Run(int way) {
  motions_.Bind(GetNode(), clip);
  way_ = way;
  if (way < 0 && time_ <= 0) time_ = clip.length;
  if (way > 0 && time_ >= clip.length) time_ = 0;
  motions_.Show(clip, time_);
}

void ClipPlayer::Restart() {
  time_ = 0;
  Run(1);
}

void ClipPlayer::LateUpdate() {
  if (way_ == 0) return;
  motions_.Bind(GetNode(), clip);  // it may be the copy of one that runs
  time_ += Clock::Delta() * float(way_);
  bool isOver = way_ > 0 ? time_ >= clip.length : time_ <= 0;
  if (isOver && clip.loop) {
    time_ -= clip.length * float(way_);
    isOver = false;
  }
  motions_.Show(clip, std::clamp(time_, 0.0f, clip.length));
  if (!isOver) return;
  Signal<>& over = way_ > 0 ? completed : rewound;
  // Cleared before the signal, so that a listener can start the player again.
  way_ = 0;
  over.Fire();
}

}  // namespace engine
