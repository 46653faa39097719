/*
 * Dresses the figure of one job seeker, stands it on a fixed cell beside the door and lets it
 * speak and fidget until a tap reports its worker id. SetData starts the dressing; when that ends,
 * the figure is put in place and speaks its first line. From then on Update drives two clocks, one
 * for idle movements and one for talk.
 */
#include "client/characters/IndoorCanLockWorker.h"

#include "client/characters/Shopper.h"
#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/WorkerConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/stores/ShopperDataProxy.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

constexpr float otherIdleAnimTime = 5;
// Beside the door, where nobody walks.
constexpr MapCell kPlace{3, 18};

}  // namespace

void IndoorCanLockWorker::Init() {
  // Has to come first: it finds `_attacher`, which the following lines use without a check.
  IndoorRole::Init();
  SetBubbleClickHandler(Bind(this, [this] { onClickHandler(); }));
  _attacher->TouchBody();
  talkTimeSpacing = WorldPar(Par::JobSeekerPause);
  SetTalkSpacing(WorldPar(Par::JobSeekerLine));
}

void IndoorCanLockWorker::SetData(int workerId) {
  // The new id is stored even while a figure is being dressed. No second dressing starts beside
  // the first; the callback in Dress notices the change.
  if (workerId != std::exchange(_workerId, workerId) && !isDressing_) Dress();
}

void IndoorCanLockWorker::Dress() {
  const WorkerConfig* row = WorkerConfigManager::inst()->GetConfig(_workerId);
  if (!row) return;
  isDressing_ = true;
  // `dressed` holds the id this dressing began with. If SetData brings 7 while 5 is being dressed,
  // 5 differs from 7 and Dress runs again for 7.
  auto ready = [this, dressed = _workerId] {
    isDressing_ = false;
    // He may have been hired meanwhile.
    dressed == _workerId ? onCharacterCreated() : Dress();
  };
  CharacterManager* figures = CharacterManager::inst();
  if (!_character) return CreateFigure(figures->LooksOfModel(row->model), ready);
  figures->ReSetFullCharacterByModel(_character, row->model, true,
                                     Bind(this, [ready](DressUpBase*) { ready(); }));
}

void IndoorCanLockWorker::onCharacterCreated() {
  GetNode()->SetName(Concat("canlockWorker_", _workerId));
  SetCellPos(kPlace);
  UpdateSortingOrder();
  _character->SetDirection(RoleDirectionType::Negative);
  // SetVisible(false) may have come before there was a figure to fade, so the hidden state is
  // applied here.
  if (!isVisible) _character->SetSkeletonAlpha(0);
  PlayRandom(kIndoorRoleActionType::normal_standby);
  Speak();
}

void IndoorCanLockWorker::Speak() {
  constexpr int kWorkers = 6, kFirstCondition = 100;
  // Reset even if the line below ends the call, so a covered worker tries again only after a full
  // `talkTimeSpacing`.
  talkTimer = 0;
  if (IsCovered(*this)) return;
  // Worker 3 asks for a line of kind 6 with condition 3 + 100 = 103.
  Talk(LocalText(AITalkConfigManager::inst()->GetRanomTalkMsg(kWorkers, _workerId + kFirstCondition)));
}

void IndoorCanLockWorker::Update() {
  if (!_character || !isVisible) return;
  // He does not talk into a deal.
  if (ShopperDataProxy::inst()->isDealing) {
    // Both clocks stand still during a deal and go on afterwards from where they stopped.
    if (isTalking()) HidePopup();
    return;
  }
  otherIdleAnimTimer += Clock::Delta();
  if (otherIdleAnimTimer >= otherIdleAnimTime) {
    otherIdleAnimTimer = 0;
    if (randomResult(50))
      PlayOnce(kIndoorRoleActionType::special_standby,
               [this] { PlayRandom(kIndoorRoleActionType::normal_standby); });
  }
  talkTimer += Clock::Delta();
  if (talkTimer >= talkTimeSpacing) Speak();
}

void IndoorCanLockWorker::onClickHandler() {
  if (_character && isVisible && _workerId != -1)
    Trigger(GameEventType::WorkerCompEvent::Worker_ClickToRecruit, _workerId, false, [] {});
}

}  // namespace game
