/*
 * Plays a fight back from a finished report; who wins is not worked out here. An event or a reply
 * stores the report, and Enter asks for the battle state. COMBAT_INITSCENE then loads the scene,
 * opens the view and starts BattleUpdate, a routine that goes through waves, rounds and actions
 * and waits for each action to end. The steps share the fighters in allFighterList and look at
 * isSkip in between. HandOver only announces what follows: the fight is cleared away when
 * COMBAT_EXIT reaches EndComBat.
 */
#include "client/combat/CombatSystem.h"

#include "client/combat/CombatDataProxy.h"
#include "client/config/ExploreConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/core/AudioManager.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/Logger.h"
#include "client/game/ManagerBinder.h"
#include "client/net/NetworkManager.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "engine/base/Settings.h"
#include "engine/ui/LayoutFile.h"

namespace game {
namespace {

using Events = GameEventType::CombatEvent;

enum Sounds { kWon = 60, kLost = 61, kFightMusic = 66 };
constexpr int kFramesBefore = 10;

}  // namespace

void CombatSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Events::COMBAT_SETANDINTOCOMBAT, this, &CombatSystem::SetAndPlayCombatReport);
  events->AddListener(Events::COMBAT_PLAY_REPORT, this, &CombatSystem::StartComBat);
  events->AddListener(Events::COMBAT_INITSCENE, this, &CombatSystem::InitCombatScene);
  events->AddListener(Events::COMBAT_EXIT, this, &CombatSystem::EndComBat);
  events->AddListener(Events::COMBAT_VIEW_HPUPDATE, this, &CombatSystem::updateUICard);
  events->AddListener(Events::COMBAT_PLAYSPEED_CHANGE, this, &CombatSystem::setPlaySpeed);
  events->AddListener(Events::COMBAT_USE_ANGER, this, &CombatSystem::UseAngerSkill);
  events->AddListener(Events::COMBAT_USE_SKIP, this, &CombatSystem::SkipCombat);
  OnReply(this, &CombatSystem::CombatInfoUpdate);
}

// ---- A fight begins

void CombatSystem::SetAndPlayCombatReport(int levelid, int type, const std::string& sceneName,
                                          const CombatReport& report) {
  // An answer that comes late does not break into another fight: the player sees what this one has brought.
  if (gameFacts.state() == kGameState::Battle) {
    if (type == CombatView::kExplore) AnnounceFinds();
    return;
  }
  // SceneName, LoadScene and HandOver read these once the state has changed, so they must be set
  // before Enter.
  currComBatSceneId = levelid;
  combatType = type;
  curCombatSceneName = sceneName;
  combatReport = report;
  isTest = false;
  Enter();
}

void CombatSystem::CombatInfoUpdate(const Reply<Response_Gm_Command>& msg) {
  CombatDataProxy::inst()->CombatInfoUpdate(msg);
  if (msg->errorCode || msg->testReport.waves.empty() || gameFacts.state() == kGameState::Battle) return;
  combatReport = msg->testReport;
  isTest = true;
  // It takes place where its monsters live.
  const std::vector<CombatFighter>& enemies = combatReport->info.adversarys;
  // The first enemy's job is looked for among the monsters of each journey. The loop runs on after
  // a match, so of several journeys the last one gives the scene; without a match type and id keep
  // their values.
  for (const ExploreInstanceConfigData* journey : ExploreInstanceConfigManager::inst()->GetAllConfig())
    if (!enemies.empty() && std::ranges::count(journey->monster1_id, enemies[0].job)) {
      combatType = CombatView::kExplore;
      currComBatSceneId = journey->id;
    }
  Enter();
}

void CombatSystem::StartComBat() {
  if (combatReport && gameFacts.state() == kGameState::Town) Enter();
}

void CombatSystem::Enter() {
  constexpr float kUntilItLoads = 1;
  kGameState here = gameFacts.state();
  // Loading is no state to come back to, so Shop stands in for it. Only a developer's fight uses
  // cameFrom.
  cameFrom = here == kGameState::Loading ? kGameState::Shop : here;
  isPlaying = true;
  // A tap that leads elsewhere, or collects the next party, would end this one unseen.
  FGUI::inst()->showGlobalMask(kUntilItLoads);
  NetworkManager::inst()->PauseKeepAlive(true);
  HotfixBridge::inst()->ChangeState({kGameState::Battle, true});
}

void CombatSystem::InitCombatScene() { LoadScene(); }

std::string CombatSystem::SceneName() {
  if (combatType == CombatView::kRuins) return curCombatSceneName;
  if (combatType != CombatView::kExplore) return "";
  const ExploreInstanceConfigData* journey =
      ExploreInstanceConfigManager::inst()->GetConfig(currComBatSceneId);
  if (journey) return journey->scenes;
  LogError("没有对应副本配置 instanceCfg==", currComBatSceneId);
  return "";
}

// Without a scene the player is led to what came of the fight.
void CombatSystem::LoadScene() {
  loadedScene = SceneName();
  if (loadedScene.empty() || !HasLayout(loadedScene) || !combatReport) {
    // The empty name tells EndComBat that there is no scene to unload, and OnUpdate that there is
    // no camera to place.
    loadedScene.clear();
    Trigger(Events::COMBAT_SCENE_LOADED);
    return HandOver();
  }
  ManagerBinder::inst()->mSceneMgr.loadSceneAsync(
      loadedScene, Bind(this, [this] {
        // The object outlives the fight, but its sites belong to the scene and are looked up again
        // after each loading.
        if (!combatMapInfo) combatMapInfo = Make<CombatMapInfo>();
        combatMapInfo->initMapInfo();
        LoadSkills();
        GUIManager::OpenView<CombatView>(Bind(this, [this](CombatView* view) {
          // A further call with the same view must not start a second replay, and without a view
          // none starts.
          if (!view || combatView == view) return;
          view->setState(combatType);
          view->setRound(1);
          combatView = view;
          replay = StartRoutine(this, BattleUpdate());
        }));
        Trigger(Events::COMBAT_SCENE_LOADED);
      }));
}

// All that this fight can need, while the shutters are closed.
void CombatSystem::LoadSkills() {
  // Kind 0 and bare hands are tried for every skill, besides the kinds that the attackers carry.
  // Two further kinds and five skills make 4 x 5 = 20 lookups; pairs without a row are passed
  // over.
  std::set<int> skills, weapons{0, FighterClr::kBareHandsKind};
  for (const CombatFighter& fighter : combatReport->info.attackers)
    if (auto* weapon = EquipConfigManager::inst()->GetEquipDrawingsCfg(fighter.weapon))
      weapons.insert(weapon->sub_type);
  for (const CombatWave& wave : combatReport->waves)
    for (const CombatRound& round : wave.rounds)
      for (const CombatAction& action : round.actions) skills.insert(action.skillId);
  for (int skill : skills)
    for (int weapon : weapons)
      if (auto* looks = HeroSkillShowConfigManager::inst()->GetCombatSkillsConfig(weapon, skill))
        LoadLooks(*looks);
}

// ---- The replay

void CombatSystem::ToBattle() {
  AudioManager::inst()->PlayMusic(kFightMusic);
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->SetVolumeBloomActive(true, true);
  combatActionCrl = Make<CombatActionCrl>();
  allFighterList.clear();
  isSkip = false;
  // Read before anyone is placed: AddFighter passes this speed on, and Pause divides by it.
  playSpeed = GameSettingManager::combatPlaySpeed;
  FGUI::inst()->showGlobalMask(3);
}

Routine CombatSystem::BattleUpdate() {
  co_await Frames(kFramesBefore);
  ToBattle();
  co_await Seconds(0.5f);
  auto isSeen = [this] { return !combatView || combatView->isShowing; };
  // Without a view the fight goes on unseen instead of waiting for one.
  co_await Until(isSeen);
  if (combatView && combatReport) combatView->InitFighter(combatReport->info.attackers);
  for (size_t i = 0; combatReport && i < combatReport->waves.size() && !isSkip; ++i) co_await PlayWave(i);
  // Pause follows the speed, Seconds does not: at a playSpeed of 2 this takes 0.25 seconds.
  co_await Pause(0.5f);
  // A script's error keeps nobody in the fight.
  if (combatReport) Guarded("outcome", [this] { ShowOutcome(); });
  co_await Pause(1);
  AudioManager* audio = AudioManager::inst();
  audio->stopAll();
  // Cleared before hiding, so that an event that arrives while the view goes finds none, and
  // EndComBat does not hide it again.
  combatView = nullptr;
  GUIManager::HideView<CombatView>();
  audio->PlaySound(combatReport && combatReport->result.winSide == 1 ? kWon : kLost);
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->SetVolumeBloomActive(false, true);
  HandOver();
}

Routine CombatSystem::PlayWave(size_t number) {
  // This reference and those to rounds and actions point into combatReport across the waits, so
  // the report may not be replaced or reset while the routine runs.
  const CombatWave& wave = combatReport->waves[number];
  Logger::Debug("当前第", wave.waveId, "波战斗");
  if (combatView) combatView->refreshState(CombatView::kWaveBegins, wave.waveId);
  PlaceFighters(number);
  combatActionCrl->FighterList = allFighterList;
  co_await Seconds(0.2f);
  if (combatView) combatView->showBtn();
  FGUI::inst()->showGlobalMask(0.2f);
  for (const CombatRound& round : wave.rounds) {
    if (isSkip) co_return;
    Logger::Debug("第", round.roundId, "回合");
    if (combatView) combatView->setRound(round.roundId);
    co_await Pause(0.5f);
    co_await BattleAction(&round);
  }
}

// Seats the fighters of one wave. Enemies that fell before are told to delete themselves but stay
// in the list, so a later wave and EndComBat call DeletSelf on them again.
void CombatSystem::PlaceFighters(size_t number) {
  if (!combatReport || number >= combatReport->waves.size()) return;
  const CombatWave& wave = combatReport->waves[number];
  const CombatInfo& info = combatReport->info;
  // Who has just been killed may still be about to fall.
  for (auto& fighter : allFighterList)
    if (!fighter->isLeft && (fighter->isDeath || fighter->currHp < 1)) fighter->DeletSelf();
  // Attackers are added with the first wave only; the enemies follow wave by wave, and a key
  // without an entry in the report adds nobody.
  if (number == 0)
    for (const CombatFighter& fighter : info.attackers)
      if (!FindFighter(allFighterList, fighter.key)) AddFighter(fighter, true);
  for (int key : wave.adversaryKeys) {
    auto fighter = std::ranges::find(info.adversarys, key, &CombatFighter::key);
    if (fighter != info.adversarys.end()) AddFighter(*fighter, false);
  }
}

void CombatSystem::AddFighter(const CombatFighter& data, bool isLeft) {
  // GetSiteTF asks whether the side is the adversary's, hence the negation. A fighter without a
  // seat is left out, and later lookups by his key find nobody.
  Node* seat = combatMapInfo ? combatMapInfo->GetSiteTF(data.site, !isLeft) : nullptr;
  if (!seat) return LogError("no place ", data.site, " in ", loadedScene);
  auto fighter = FighterClr::CreatFighter(data, seat, isLeft);
  fighter->SetSpeedRatio(playSpeed);
  if (fighter->isMonster)
    fighter->onFallen.Add(this, [this] {
      if (combatView) combatView->refreshState(CombatView::kEnemiesFell, 1);
    });
  allFighterList.push_back(fighter);
}

Routine CombatSystem::BattleAction(const CombatRound* round) {
  co_await Pause(0.5f);
  co_await PlayActions(&round->beforeActions);
  if (isSkip) co_return;
  co_await Pause(0.5f);
  co_await PlayActions(&round->actions);
  co_await PlayActions(&round->endActions);
}

Routine CombatSystem::PlayActions(const std::vector<CombatAction>* actions) {
  for (const CombatAction& action : *actions) {
    // A skip takes effect here, between two actions; the one that is playing still runs to its
    // end.
    if (isSkip) co_return;
    combatActionCrl->PlayAction(action);
    auto isOver = [this, id = action.actionId] { return combatActionCrl->ActionEnd(id); };
    if (!isOver()) co_await Until(isOver);
    // UseAngerSkill darkens the scene, and the end of the action makes it bright again.
    // combatMapInfo exists by now, as LoadScene makes it before the replay starts.
    if (combatMapInfo->skillBlackPlane) combatMapInfo->skillBlackPlane->SetActive(false);
  }
}

// Brings the field to the end that the report gives, also after a skip. Fighters who were never
// placed are passed over.
void CombatSystem::ShowOutcome() {
  const CombatResult& result = combatReport->result;
  bool isFinish = true;
  for (const CombatResultFighter& end : result.attacker)
    if (FighterClr* fighter = FindFighter(allFighterList, end.key)) {
      if (end.dead)
        fighter->Death();
      else if (result.winSide == 1)
        fighter->Cheer();
    }
  // One placed adversary who lives on makes isFinish false. The cast gives both branches the type
  // void, which the operator needs.
  for (const CombatResultFighter& end : result.adversary)
    if (FighterClr* fighter = FindFighter(allFighterList, end.key))
      end.dead ? fighter->Death() : void(isFinish = false);
  if (combatView) combatView->endState(isFinish);
}

// The windows that follow lead the player out of the battle.
void CombatSystem::HandOver() {
  isPlaying = false;
  // A developer's fight passes by these windows, even one in the ruins, and goes back to cameFrom.
  if (combatType == CombatView::kRuins && !isTest) return Tell("OpenUI_RuinsFinishUI");
  if (isTest) return HotfixBridge::inst()->ChangeState({cameFrom, true});
  AnnounceFinds();
}

// First what broke.
void CombatSystem::AnnounceFinds() {
  if (ExploreDataProxy::inst()->HasDamagedEquip())
    AnnouncePopUp(std::make_shared<PopUIInfoBase>(ReceiveInfoUIType::ExploreEquipDamaged));
  AnnouncePopUp(std::make_shared<PopUIInfoBase>(ReceiveInfoUIType::ExploreAward));
}

void CombatSystem::EndComBat() {
  // The routine goes first, because it still reads the report and the fighters that are dropped
  // below.
  StopRoutine(replay);
  isPlaying = false;
  if (combatView) GUIManager::HideView<CombatView>();
  combatView = nullptr;
  combatReport.reset();
  if (combatActionCrl) combatActionCrl->ExitCombat();
  for (auto& fighter : allFighterList) fighter->DeletSelf();
  allFighterList.clear();
  Trigger(GameEventType::UI_TopRes_Update);
  if (!loadedScene.empty()) ManagerBinder::inst()->mSceneMgr.UnLoadScene(loadedScene);
  loadedScene.clear();
  NetworkManager::inst()->PauseKeepAlive(false);
}

void CombatSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  combatReport.reset();
  isPlaying = false;
}

// ---- Meanwhile

// The player may turn the screen at any time.
void CombatSystem::OnUpdate() {
  if (!combatMapInfo || loadedScene.empty() || gameFacts.state() != kGameState::Battle) return;
  // PlaceCamera may move the seats, so the fighters are brought back to them after it.
  combatMapInfo->PlaceCamera();
  for (auto& fighter : allFighterList) fighter->KeepSeat();
}

void CombatSystem::setPlaySpeed(float speed) {
  if (speed == playSpeed) return;
  // The static value is where ToBattle finds the speed for the next fight, and the view the one to
  // show.
  playSpeed = GameSettingManager::combatPlaySpeed = speed;
  DeviceSettings().SetFloat("combatPlaySpeed", speed);
  if (combatActionCrl) combatActionCrl->setSpeedRatio(speed);
  for (auto& fighter : allFighterList) fighter->SetSpeedRatio(speed);
}

void CombatSystem::UseAngerSkill(int key) {
  if (combatView) combatView->UseAngerSkill(key);
  if (combatMapInfo && combatMapInfo->skillBlackPlane) combatMapInfo->skillBlackPlane->SetActive(true);
}

void CombatSystem::updateUICard(int key) {
  // The event brings only the key, so the fighter must already hold the new values when it is
  // triggered.
  FighterClr* fighter = FindFighter(allFighterList, key);
  if (!fighter || !combatView) return;
  combatView->updateAnger(key, fighter->currAnger);
  combatView->updateHp(key, fighter->currHp);
}

}  // namespace game
