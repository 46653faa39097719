/*
 * Fills the cards of the tutorial: dialog, tip, task, new task, unlocked furniture and unlocked
 * worker. Their show methods look up the running step and take texts, pictures and numbers from
 * its numbered parameters, which mean something else on each card. The dialog and the two unlock
 * cards also move the guide on when the player is through with them. The dialog and both task
 * cards ask IsMainScreenFree each frame and move or hide parts while another window is open.
 */
#include "client/guide/GuideCards.h"

#include "client/config/GameFacts.h"
#include "client/config/GuideConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/localisation/SetTextByLanguageType.h"
#include "client/steps/GuideManager.h"
#include "client/stores/EquipDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Sounds.h"
#include "client/workers/WorkerNewsViews.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

using Guide = GameEventType::GuideEvent;

const GuideConfigData* CurStep() { return GuideDataProxy::inst()->CurInfo().Running(); }
// Text that is not a number counts as 0, as does an empty one.
int Whole(const std::string& text) { return ToNumber<int>(text).value_or(0); }

std::string DrawingName(const std::string& id) {
  const EquipDrawingsConfig* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(Whole(id));
  return row ? row->name : "";
}

}  // namespace

// The scripts know the windows: they are asked only now and then.
bool IsMainScreenFree() {
  // The callers ask in every frame and share one answer, which may be a tenth of a second old. The
  // start value of -1 lies far enough back for the first call to ask. No window at all counts as
  // free.
  constexpr double kPause = 0.1;
  static double asked = -1;
  static bool isFree = true;
  double now = Clock::RealNow();
  if (now - asked < kPause) return isFree;
  asked = now;
  std::string top = GUIManager::GetCurrWindowViewID();
  return isFree = top.empty() || GUIManager::IsMainScreen(top);
}

// ---- GFullDialog

void GFullDialog::Awake() {
  TalkBox::Awake();
  onEnd.Add(this, [this] { Finish(); });
  // Update adds to this size in every frame; adding to the current one would let the box grow
  // without end.
  usualSize_ = box->GetBox()->Size();
}

// Upright, a customer's buttons stand a little lower than the bar of the main screens, and would look out below. On a lying
// screen they stand on the right: what is said of them leaves them free.
void GFullDialog::Update() {
  constexpr float kLower = 50, kAside = -150;
  bool isUsual = IsMainScreenFree(), isLying = gameFacts.isLandscape();
  box->GetBox()->SetSize(usualSize_ + Vec2{0, isUsual || isLying ? 0 : kLower});
  float middle = isLying && !isUsual ? kAside : 0;
  auto put = [](Node* part, float x) { part->GetBox()->SetPosition({x, part->GetBox()->Position().y}); };
  put(box, middle);
  // speaker_ is 330 to one side or the other, as Say has set it. With the shift of -150 the figure
  // stands at 180 or -480.
  for (Node* part : {graphicDressUp->GetNode(), nameBg.Get()}) put(part, middle + speaker_);
}

void GFullDialog::showFullDialog() {
  const GuideConfigData* step = CurStep();
  if (!step) return;
  float& pause = GuideDataProxy::inst()->needWaitTime;
  // Ends a wait that is still running: 2 becomes 0, while a negative value stays.
  pause = std::min(pause, 0.0f);
  Trigger(Guide::WAITPREMASK, false);
  setContentData();
}

void GFullDialog::setContentData() {
  constexpr float kPictureSeconds = 0.5f;
  if (!CurStep()) return;
  const GuideConfigData& step = *CurStep();
  shade->color = {0, 0, 0, float(step.mask_color) / 100};
  // Wrong rows are only logged. The dialog still opens, without a figure and a name if the speaker
  // is unknown.
  if (!ArtisanNPCConfigManager::inst()->GetConfig(step.character_id))
    LogError("workerCfg是空的   guideid = ", step.id, " desc = ", step.desc,
             "   npcId = ", step.character_id);
  if (!step.conditon_param_1.empty() && !ToNumber<int>(step.conditon_param_1))
    LogError("int parse error : cfg.conditon_param_1 = ", step.conditon_param_1);
  bool hasPicture = !step.conditon_param_2.empty();
  if (hasPicture) {
    qipaoIcon->SetSpriteURL(step.conditon_param_2);
    Tween::Scale(qipaoRect, 1, kPictureSeconds).From(0.0).Ease(Ease::kOutBack);
  }
  Say(step.character_id, Whole(step.conditon_param_1), step.conditon_param_5, false);
  // Comes after Say, which hides the picture for the sake of dialogs that have none.
  qipaoRect->SetActive(hasPicture);
}

// Serves steps and scripts alike; isFromScript decides in Finish whether the guide moves on.
void GFullDialog::Say(int speakerId, int side, const std::string& text, bool isFromScript) {
  constexpr int kSpeakSound = 28;
  constexpr float kAside = 330;
  PlaySound(kSpeakSound);
  isTrigger = isFromScript;
  qipaoRect->SetActive(false);
  const ArtisanNPCConfigData* speaker = ArtisanNPCConfigManager::inst()->GetConfig(speakerId);
  if (speaker) model = speaker->model, figure = speaker->pic;
  for (Node* part : {graphicDressUp->GetNode(), nameBg.Get()}) part->SetActive(speaker);
  // Side 1 puts the speaker at +330 and mirrors him; every other value, also the 0 of an empty
  // parameter, puts him at -330.
  speaker_ = side == 1 ? kAside : -kAside;
  graphicDressUp->SetMirrored(side == 1);
  nameText->text = speaker ? LocalText(speaker->name) : "";
  setData(text);
}

void GFullDialog::nextContentData() {
  if (gameFacts.isChangingState()) return;
  // A tap during the typing only completes the text; the next one goes on.
  if (typing_.IsPlaying()) return typing_.Complete();
  TalkBox::nextContentData();
}

void GFullDialog::Finish() {
  // A script's dialog is only reported to the scripts. The card stays open and the guide stays
  // where it is.
  if (isTrigger) return Tell("GuideDialogRead");
  const GuideConfigData* step = CurStep();
  if (!step || !step->Is(K_Guide_Type::FullScreenDialog)) return hideFullDialog();
  // Marked before the guide moves on, while CurInfo still stands for this step.
  GuideDataProxy::inst()->CurInfo().isDialogFinish = true;
  if (!step->conditon_param_6.empty()) Trigger(Guide::NPCLEAVE);
  GuideManager::inst()->GuideManager_OnNextGuide();
}

void GFullDialog::hideFullDialog() {
  index = 0;
  typing_.Complete();
  GetNode()->SetActive(false);
}

// ---- GTips

void GTips::showGTips() {
  const GuideConfigData* step = CurStep();
  if (!step || step->conditon_param_5.empty()) return;
  GetNode()->SetActive(true);
  const ArtisanNPCConfigData* speaker = ArtisanNPCConfigManager::inst()->GetConfig(step->character_id);
  contentText->text = LocalText(step->conditon_param_5);
  // A parameter that is not a number keeps the distance of the tip before.
  below_ = ToNumber<int>(step->conditon_param_3).value_or(below_);
  Update();
  // The exchange stores the new model in any case and the call below stores the figure, so a model
  // is shown anew only when one of the two has changed.
  if (speaker && (std::exchange(model_, speaker->model) != speaker->model || figure_ != speaker->pic))
    modelPos->ShowModel(speaker->model, figure_ = speaker->pic);
  modelPos->Stand();
}

// Also after a turn of the screen.
void GTips::Update() {
  constexpr int kLying = 190;
  // While below_ is 0 the place from the layout stands. On a lying screen any other value gives
  // 190.
  if (below_) tipsBgRect->GetBox()->SetPosition({0, -float(gameFacts.isLandscape() ? kLying : below_)});
}

// ---- GTask

void GTask::showGTask() {
  constexpr int kUsualTask = 3102;
  const GuideConfigData* step = CurStep();
  GuideDataProxy::inst()->taskIsShowing = true;
  GetNode()->SetActive(true);
  bool isOwn = step && (step->Is(K_Guide_Type::Task) || step->Is(K_Guide_Type::WeakGuideAndTask));
  // A step that is no task itself borrows the texts and numbers of this fixed row.
  if (!isOwn) step = GuideConfigManager::inst()->GetConfig(kUsualTask);
  if (!step) return;
  const ArtisanNPCConfigData* speaker = ArtisanNPCConfigManager::inst()->GetConfig(step->character_id);
  icon->SetSprite(StaticConstants::roleHeadIconAtlasName, speaker ? speaker->icon : "");
  const std::string& text = step->conditon_param_5;
  // There are two kinds of text. Without {1} it holds one fixed number, end_param; with {1} it is
  // a countdown that also names one or two drawings.
  if (text.find("{1}") == std::string::npos) {
    contentText->text = LocalText(text, {Grouped(step->end_param)});
    return;
  }
  GuideDataProxy::inst()->curTargetId = Whole(step->conditon_param_2);
  remainCount = Whole(step->conditon_param_1);
  // Only the borrowed task takes off what has been made already: of 10 wanted with 4 made, 6
  // remain. A step's own task starts from its full number.
  if (auto made = isOwn ? nullptr : EquipDataProxy::inst()->GetEquipData(Whole(step->conditon_param_2)))
    remainCount -= made->beenMake;
  taskContent = text;
  param_1 = DrawingName(step->conditon_param_2);
  param_2 = DrawingName(step->conditon_param_3);
  ShowCount();
}

void GTask::ShowCount() {
  contentText->text = LocalText(taskContent, {Grouped(remainCount), LocalText(param_1), LocalText(param_2)});
}

void GTask::refreshTaskData() {
  // taskContent is filled only for a countdown and emptied by hideGTask, so there is nothing to
  // count otherwise.
  if (taskContent.empty()) return;
  remainCount = std::max(remainCount - 1, 0);
  ShowCount();
}

void GTask::hideGTask() {
  GuideDataProxy::inst()->taskIsShowing = false;
  GuideDataProxy::inst()->curTargetId = 0;
  taskContent.clear();
  GetNode()->SetActive(false);
}

void GTask::Update() { bgObj->SetActive(IsMainScreenFree()); }

// The place from the layout, read before the routine moves the card; the routine and OnDisable
// both return to it.
void GTask::Awake() { place_ = bgObj->GetBox()->Position().x; }

void GTask::OnEnable() {
  // A round takes 15 seconds: 8 in place, 1 on the way out, 5 outside and 1 on the way back. The
  // lambda takes the task as a parameter because parameters are copied into the coroutine, while
  // captures would be gone with the lambda at the first wait.
  Run([](GTask* self) -> Routine {
    constexpr float kSeen = 8, kAside = 5, kWay = 1, kOutside = 550;
    for (;;) {
      co_await Seconds(kSeen);
      Tween::MoveBox(self->bgObj, {self->place_ + kOutside, kKeep}, kWay);
      co_await Seconds(kWay + kAside);
      Tween::MoveBox(self->bgObj, {self->place_, kKeep}, kWay);
      co_await Seconds(kWay);
    }
  }(this));
}

// It may be aside now; the next task begins where it is seen.
void GTask::OnDisable() {
  // The loop has no end of its own and would move the card again after the reset below.
  StopRoutines(this);
  if (!bgObj) return;
  Tween::Kill(bgObj);
  Box& card = *bgObj->GetBox();
  card.SetPosition({place_, card.Position().y});
}

// ---- GNewTask

void GNewTask::Awake() {
  Sure->clicked.Add(this, [this] { hideGNewTask(); });
}

void GNewTask::showGNewTask(bool isOk) {
  constexpr float kOutside = -900, kSeconds = 0.5f;
  const GuideConfigData* step = CurStep();
  const GuideTaskConfigData* task = step ? GuideTaskConfigManager::inst()->GetConfig(step->task_id) : nullptr;
  if (!task) return hideGNewTask();
  contentText->text = LocalText(task->desc);
  for (Node* sign : {glow.Get(), doneSign.Get()}) sign->SetActive(isOk);
  openSign->SetActive(!isOk);
  Sure->interactable = isOk;
  Sure->greyWhenOff = false;
  // A card that is already open only changes its text and signs; the slide is for one that was
  // hidden.
  if (GetNode()->ActiveSelf()) return;
  GetNode()->SetActive(true);
  // Read before the tween moves the card: from a place of 0 it slides in from -900.
  float place = GetNode()->GetBox()->Position().x;
  Tween::MoveBox(GetNode(), {place, kKeep}, kSeconds).From(Vec2{place + kOutside, kKeep});
}

void GNewTask::Update() { Sure->GetNode()->SetActive(IsMainScreenFree()); }

// ---- GUnlockFurniture

void GUnlockFurniture::Awake() {
  okBtn->clicked.Add(this, [] {
    PlaySound(kNextSound);
    GuideDataProxy::inst()->CurInfo().isClickTarget = true;
    GuideManager::inst()->GuideManager_OnNextGuide();
  });
}

void GUnlockFurniture::showGUnlockFurniture() {
  const GuideConfigData* step = CurStep();
  if (!step) return;
  PlaySound(kRewardListSound);
  GetNode()->SetActive(true);
  icon->SetSpriteURL(step->conditon_param_1);
  upperText->text = LocalText(step->conditon_param_2);
  lowerText->text = LocalText(step->conditon_param_3);
}

// ---- GUnlockWorker

void GUnlockWorker::showGUnlockWorker() {
  if (!CurStep()) return;
  PlaySound(kRewardListSound);
  GetNode()->SetActive(true);
  Build();
}

void GUnlockWorker::Update() {
  if (lies_ != FGUI::inst()->isLandscape) Build();
}

void GUnlockWorker::Build() {
  // Remembers what was built; otherwise Update would build the window again in every frame after a
  // turn.
  lies_ = FGUI::inst()->isLandscape;
  GetNode()->DestroyChildren();
  Node* window = BuildLayout(lies_ ? "UnlockWorkerUIL" : "UnlockWorkerUI", GetNode());
  window->MakeBox().SetAnchors({0, 0}, {1, 1});
  window->GetBox()->Fill(0, 0, 0, 0);
  window->GetOrAdd<SetTextByLanguageType>();
  auto* card = window->Get<UnlockWorekrUIComp>();
  // Connected before the worker is looked up, so that the player can go on even if there is none.
  card->continueBtn->clicked.Add(this, [] {
    PlaySound(kNextSound);
    GuideManager::inst()->GuideManager_OnNextGuide();
  });
  const GuideConfigData* step = CurStep();
  // Here character_id is a worker's id, not that of a speaker as on the other cards.
  const WorkerConfig* worker = step ? WorkerConfigManager::inst()->GetConfig(step->character_id) : nullptr;
  if (!worker) return LogError("没有工匠", step ? step->character_id : 0);
  card->person->Show(*worker);
  card->contentText->text = LocalText(worker->desc);
  card->unlockItems->Show(worker->equipment_id, [](int) {});
}

}  // namespace game
