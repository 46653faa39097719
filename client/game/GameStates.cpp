#include "client/game/GameStates.h"

#include "client/core/AudioManager.h"
#include "client/core/Daylight.h"
#include "client/core/EventController.h"
#include "client/game/ManagerBinder.h"
#include "client/ui/FGUI.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// Rows of "music_req".
enum PlaceMusic { kShopMusic = 2, kEveningMusic = 3, kTownMusic = 4, kHallMusic = 5, kRuinsMusic = 7 };

static PlaceMusic MusicOf(kGameState place) {
  switch (place) {
    case kGameState::Town:
      return kTownMusic;
    case kGameState::Union:
      return kHallMusic;
    case kGameState::Ruins:
      return kRuinsMusic;
    default:
      return Daylight::IsNight() ? kEveningMusic : kShopMusic;
  }
}

void PlayMusicOf(kGameState place) {
  if (AudioManager* audio = AudioManager::inst()) audio->PlayMusic(MusicOf(place));
}

void IStateBase::TriggerAll(std::initializer_list<std::string_view> events) {
  for (std::string_view event : events) Guarded(event, [event] { Trigger(event); });
}

void IStateBase::OpenShutters() { FGUI::inst()->StartExcessAnimation(false, false, {}); }

void SceneState::onEnter(const StateTransition&) {
  routine_ = StartRoutine(this, [](SceneState* self) -> Routine {
    auto load = ManagerBinder::inst()->mSceneMgr.loadScene(self->scene_, self->beside_);
    co_await Until([&load] { return load->isDone; });
    PlayMusicOf(self->state_);
    self->onLoaded();
  }(this));
  AskForData();
}

void SceneState::onExit() {
  StopRoutine(routine_);
  onLeaving();
  ManagerBinder::inst()->mSceneMgr.UnLoadScene(scene_);
}

bool SceneState::canEnter() const { return HasLayout(scene_); }

}  // namespace game
