/*
 * Runs small effects from their components' Update, mostly by comparing Clock::Now or adding up
 * Clock::Delta, and hands a recolouring and a delayed call to Tween. Start reads what Update
 * relies on later, such as the animator, the upright angle or the first time stamp. The typewriter
 * and the light of the day carry a small state from frame to frame: isStartShow and the animator's
 * speed tell what the next Update does. Counting frames goes by Clock::RealNow instead.
 */
#include "client/core/SceneParts.h"

#include <numbers>

#include "client/core/AudioManager.h"
#include "client/core/TimeUtils.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"

namespace game {

// ---- Typewriter

// Tags take no time.
int Typewriter::Length() const { return GetNode()->Get<Text>()->Layout().Length(); }

// An empty text starts nothing, calls no endCallback and lets a running text go on. Any other
// replaces the running text with its callbacks, so the end of the old one is not reported.
void Typewriter::StartTweenString(const std::string& str, float time,
                                  const std::function<void()>& endCallback,
                                  const std::function<void(float)>& stepCallback) {
  if (str.empty()) return;
  Text* text = GetNode()->Get<Text>();
  text->text = str;
  text->shown = 0;
  m_TimeSpace = time < 0 ? 0.02f : time;
  m_TimeCount = Clock::Now();
  _endCompeleteCallback = endCallback;
  _stepCallback = stepCallback;
  isStartShow = true;
}

void Typewriter::StopTweenString() {
  isStartShow = false;
  GetNode()->Get<Text>()->shown = -1;
}

// The next Update that is due shows the last letter and calls the step callback with 1; the one
// after it ends the text, so the end callback still comes.
void Typewriter::GoToEnd() {
  if (isStartShow) GetNode()->Get<Text>()->shown = Length() - 1;
}

void Typewriter::Update() {
  if (!isStartShow || Clock::Now() - m_TimeCount <= m_TimeSpace) return;
  m_TimeCount = Clock::Now();
  int& shown = GetNode()->Get<Text>()->shown;
  if (shown < Length()) {
    ++shown;
    if (_stepCallback) _stepCallback(float(shown) / float(Length()));
    return;
  }
  // Everything is put away before the end callback runs, since that may start the next text, whose
  // callbacks a later clearing would wipe out.
  StopTweenString();
  _stepCallback = {};
  if (auto end = std::exchange(_endCompeleteCallback, {})) end();
}

// ---- ScenesLightTimeAnimi

int ScenesLightTimeAnimi::Quarter() const {
  // At minute 50, with a day of 20 minutes, 10 / 20 * 4 gives quarter 2.
  float minute = float(TimeUtils::getDateTimeBySecs(TimeUtils::GetNowSeconds()).minute);
  return int(std::fmod(minute, oneDayTimeLen) / oneDayTimeLen * 4);
}

void ScenesLightTimeAnimi::playanim(float from, float speed) {
  _animator->speed = speed;
  _animator->Play(_animator->State(), from);
}

void ScenesLightTimeAnimi::PlayMusicOf(int quarter) {
  int music = quarter < 2 ? 1 : 2;
  if (music == musicId) return;
  musicId = music;
  if (AudioManager* audio = AudioManager::inst()) audio->PlayMusic(music);
}

// The light of a quarter is what its part of the clip ends with.
void ScenesLightTimeAnimi::Start() {
  _animator = GetNode()->Get<Animator>();
  state = Quarter();
  // Quarter 1 stands still at 2/4. Quarter 3 would end at the end of the clip, for which its
  // beginning is taken.
  if (_animator) playanim(state < 3 ? float(state + 1) / 4 : 0, 0);
  PlayMusicOf(state);
}

void ScenesLightTimeAnimi::Update() {
  if (!_animator || !_animator->Enabled()) return;
  // A speed above 0 means that a change is under way; only a light that stands looks for a new
  // quarter.
  if (_animator->speed > 0) {
    if (Clock::Now() >= standsAt_) stop();
  } else if (Clock::Now() > nextLook_) {
    nextLook_ = Clock::Now() + 10;
    updateLightState();
  }
}

void ScenesLightTimeAnimi::updateLightState() {
  int quarter = Quarter();
  if (quarter == state) return;
  state = quarter;
  // The clip runs on for changeTime, so a quarter of it has to last that long at speed 1 for the
  // light to stop where Start would put it.
  standsAt_ = Clock::Now() + changeTime;
  playanim(float(quarter) / 4, 1);
  PlayMusicOf(quarter);
}

// ---- The others

void HotfixSplashUI::Start() {
  Tween::Recolor(img_splash, {1, 1, 1}, 1).From(Color{0, 0, 0}).Ease(Ease::kLinear);
}

void SetRendererOrder::setOrder(int order, bool isExtension) {
  Awake();  // it may not have woken yet
  if (_renderer) _renderer->SetOrder(order + noneOrder);
  if (Canvas* canvas = GetNode()->Get<Canvas>()) canvas->SetOrder(order + noneOrder);
  if (isExtension) setLayer("Actors_PickUp");
}

void SetRendererOrder::setLayer(const std::string& sortingLayerName) {
  Awake();
  if (_renderer) _renderer->SetSortingLayer(sortingLayerName);
  if (Canvas* canvas = GetNode()->Get<Canvas>()) canvas->SetLayer(sortingLayerName);
}

void TFRotate::Update() {
  if (rotateTF) rotateTF->SetAngles(rotateTF->Angles() - Vec3{0, 0, rotSpeed * Clock::Delta()});
}

// Neighbours follow each other, as a gust comes by.
void Sway::Start() {
  constexpr Vec2 kGust{0.13f, 0.29f};
  Vec3 place = GetNode()->WorldPosition();
  begin_ = place.x * kGust.x + place.y * kGust.y;
  upright_ = GetNode()->Angles().z;
}

void Sway::Update() {
  constexpr double kRattles = 3;
  // Both count swings. With seconds 0.5 and every 10 a cycle has 20 of them: 3 are swung, then min
  // holds the count at 3, where the sine is about 0 and the node stands upright for 8.5 seconds.
  double round = Clock::Now() / seconds + begin_, rounds = every / seconds;
  if (every > 0) round = std::min(round - std::floor(round / rounds) * rounds, kRattles);
  float turn = upright_ + degrees * float(std::sin(round * 2 * std::numbers::pi));
  Vec3 angles = GetNode()->Angles();
  if (angles.z != turn) GetNode()->SetAngles({angles.x, angles.y, turn});
}

void BGMove::Update() {
  constexpr float kEnd = -4096;
  Vec3 place = GetNode()->Position();
  GetNode()->SetPosition(place.x < kEnd ? Vec3{} : place + movespeed * Clock::Delta());
}

void ObjDestroy::Update() {
  // Tested before the frame is taken off: a lifeTime of 1 with frames of 0.4 seconds ends in the
  // fourth Update.
  if (lifeTime <= 0) GetNode()->Destroy();
  lifeTime -= Clock::Delta();
}

void ShowFPS::Start() { lastInterval = Clock::RealNow(); }

void ShowFPS::Update() {
  ++frames;
  double passed = Clock::RealNow() - lastInterval;
  if (passed <= updateInterval) return;
  fps = float(std::exchange(frames, 0) / passed);
  lastInterval = Clock::RealNow();
}

void LineRenderMgr::Update() {
  // Once a node is gone the line keeps its last points.
  if (!_lineRenderer || std::ranges::any_of(Trans, [](const Ref<Node>& node) { return !node; })) return;
  _lineRenderer->points.clear();
  for (Node* node : Trans) _lineRenderer->points.push_back(node->WorldPosition());
}

void LineRenderMgr::DelayAction(float delay, const std::function<void()>& action) {
  Tween::Wait(this, delay).OnEnd(this, [action] {
    if (action) action();
  });
}

void MonoUpdater::Start() {
  if (mUpdater) return;
  // setUpdater has to come before Start. The updater is not owned here, so it has to outlive this
  // component or be taken out first.
  SetEnabled(false);
  throw std::logic_error("[MonoUpdater] updater not set !!!");
}

void liuguangcrl::SetShine(bool shines) {
  for (Image* shown : {image.Get(), rawImage.Get()})
    if (shown) shown->material = shines ? liuguangMaterial : nullptr;
}

}  // namespace game
