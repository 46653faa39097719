/*
 * Runs the tutorial, one step at a time. The store keeps which step runs, and its news brings
 * `waitNetworkBack`, which waits for what the step needs; `proceedGuide` then puts up the masks
 * and `FollowUp` does the rest for that kind of step. Events from the game come to
 * `GuideManager_OnCheckGuide`, and `GuideManager_OnNextGuide` tests the end, clears the screen and
 * requests the next step, whose news starts the round again. `GoTo` leaves that order for branches
 * and restarts. `step_` owns the waits of the running step, `weak_` those of the hint.
 */
#include "client/steps/GuideManager.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/GuideNews.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/ShopperDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/PopUIInfo.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/ViewPrefabName.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Widget.h"

namespace game {
namespace {

using Guide = GameEventType::GuideEvent;
using Type = K_Guide_Type;
using End = K_Guide_End;
using Panel = K_Guide_UI;

// Text that is not a number counts as 0.
int Number(const std::string& text) { return ToNumber<int>(text).value_or(0); }

bool WaitsForClick(const GuideConfigData& step) {
  return step.RestrictsClicks() || step.Is(Type::RestrictAndJudgeHeroTime);
}

// Until the next step has found its target, fingers could only go astray. Two steps leave the player time to look.
void KeepFingersOff(const GuideConfigData& next) {
  constexpr int kRecruit = 4201, kGuest = 4902;
  bool isFree = next.id == kRecruit || next.id == kGuest;
  // The two free ids are excused only from the rule for clicks and NPCs; an item panel or a
  // full-screen dialog brings the mask whatever the id.
  if (next.Is(Type::GetItemPanel) || next.Is(Type::FullScreenDialog) ||
      (!isFree && (WaitsForClick(next) || next.Is(Type::NPCCreat))))
    Trigger(Guide::WAITPREMASK, true);
}

void ShowTask(const GuideConfigData& step) {
  // A step without a task also takes away the panel that an earlier one may have left.
  if (step.task_id)
    Trigger(Guide::SETGNEWTASK, step.btn_name == "Sure");
  else
    Trigger(Guide::HIDEGUIDEUI, Panel::GNewTask);
}

bool HasIdleSlot() { return EquipDataProxy::inst()->GetIdleEquipMakeSlotNum() > 0; }

// Without one in the making there is nothing to wait for.
bool IsPieceReady() {
  auto isIn = [](int state) {
    return std::ranges::count(EquipDataProxy::inst()->equipSlotList, state,
                              [](auto& slot) { return slot->makeState; }) > 0;
  };
  // One piece done is enough. With one in the making and none done the answer is no; with neither
  // it is yes.
  return isIn(MakingSlot::kDone) || !isIn(MakingSlot::kMaking);
}

}  // namespace

void GuideManager::init() {
  // Points into the store, so that what the store changes there is seen here at once.
  m_gInfo = &GuideDataProxy::inst()->CurInfo();
  EventController* events = EventController::inst();
  events->AddListener(GuideNews::kStored, this, &GuideManager::StepIsStored);
  events->AddListener(GuideNews::kBegins, this, &GuideManager::waitNetworkBack);
  events->AddListener(GuideNews::kOver, this, &GuideManager::TutorialIsOver);
  events->AddListener(GuideNews::kAnswered, this, &GuideManager::Clicked);
  events->AddListener(GameEventType::RoleEvent::RESPONSE_SETHEROINFODATA, this,
                      &GuideManager::HeroHasChanged);
  UserDataProxy::inst()->onLevelUp.Add(this,
                                       [this](uint32_t) { GuideManager_OnCheckGuide(End::ArriveLevel, 0); });
}

void GuideManager::StepIsStored() { isLoop = false; }

void GuideManager::TutorialIsOver() {
  isLoop = false;
  RemoveAllTime();
}

void GuideManager::HeroHasChanged(int heroUid) {
  constexpr int kFirstHero = 10101;
  auto hero = heroUid == kFirstHero ? Heroes().GetHeroDataByUid(heroUid) : nullptr;
  // Less than 1 left counts as rested. Changes of other heroes have ended above with a null
  // `hero`.
  if (hero) SetWaitHeroTimeNext(hero->remainTime() < 1);
}

bool GuideManager::levelCheck(int targetLv) const { return gameFacts.playerLevel() >= targetLv; }

// ---- The beginning of a step

void GuideManager::BeginWhen(float pause, float patience, const std::function<bool()>& met) {
  // The new object takes the place of the old one and of a wait that still hangs on it, so two
  // waits cannot both begin a step.
  step_ = std::make_unique<Object>();
  // The lambda captures nothing and gets its values as parameters, since a coroutine keeps its
  // parameters in its own frame, while captures would die with the lambda.
  StartRoutine(step_.get(),
               [](GuideManager* self, float pause, float patience, std::function<bool()> met) -> Routine {
                 float waited = 0;
                 while (!met()) {
                   co_await Seconds(pause);
                   // Time under an open window does not count, so a player who reads one does not
                   // use up the patience.
                   if (!self->WindowInTheWay("")) waited += pause;
                   if (waited <= patience) continue;
                   self->BeginAnew();
                   co_return;
                 }
                 self->proceedGuide(false);
               }(this, pause, patience, met));
}

void GuideManager::waitNetworkBack() {
  const GuideConfigData* step = m_gInfo->Running();
  // The answer may come late, twice, or before there is a shop to play in.
  if (!step || waitStart || step->id == begun_) return;
  constexpr float kPause = 0.2f, kPatience = 5, kLongWay = 40;
  auto trigger = K_Guide_Trigger(step->trigger_type);
  // Leaves before `begun_` is set, so that later news can try the same step again.
  if (trigger == K_Guide_Trigger::ArriveLevel && !levelCheck(Number(step->trigger_param))) return;
  if (trigger == K_Guide_Trigger::ArriveEquipNum && !equipNumCheck(Number(step->trigger_param))) return;
  // From here on, further news of this step is ignored until the step ends or is begun anew.
  begun_ = step->id;
  if (trigger == K_Guide_Trigger::TargetPanelOpen)
    return BeginWhen(kPause, kPatience, [=] {
      // Either sign will do: the window on top has the wanted id, or the view of the button is
      // already on the screen.
      return GUIManager::GetCurrWindowViewID() == step->trigger_param ||
             GUIHelper::FindShown(FGUI::inst()->uiRootTF, step->btn_view);
    });
  if (trigger == K_Guide_Trigger::WaitTargetShopper) {
    // The mask stays up while the customer comes. He has to walk, hence the longer patience.
    Trigger(Guide::WAITPREMASK, true);
    ShopkeeperMoveToCounter();
    return BeginWhen(kPause, kLongWay,
                     [this, wish = Number(step->conditon_param_1)] { return IsCustomerThere(wish); });
  }
  if (step->btn_name == "1") {
    ShowTask(*step);
    Trigger(Guide::WAITPREMASK, false);  // it takes a while
    return BeginWhen(kPause, kLongWay, IsPieceReady);
  }
  // Looks back at the step before: only one that ended with a new level makes this one wait.
  const GuideConfigData* last = GuideConfigManager::inst()->GetConfig(step->last_id);
  if (!last || last->end_type != int(End::ArriveLevel)) return proceedGuide(false);
  // The new level is celebrated first; that takes a moment to begin.
  constexpr int kCalm = 8;
  BeginWhen(kPause, kLongWay, [this, calm = 0]() mutable {
    // Counts the quiet checks in a row, and a window or an award sets it back to 0. The ninth one
    // lets the step begin, which takes about 1.6 seconds at 0.2 between checks.
    calm = ReceiveAwardUIMediator::ismsguishow || WindowInTheWay("") ? 0 : calm + 1;
    return calm > kCalm;
  });
}

bool GuideManager::IsCustomerThere(int equipId) const {
  ShopperDataProxy* customers = ShopperDataProxy::inst();
  return std::ranges::any_of(customers->GetShopperList(), [&](const std::shared_ptr<ShopperData>& customer) {
    const OneShopper& record = customer->data;
    IShopperFigure* figure = customers->findFigure(record.shopperUid);
    // The record alone is not enough: his figure must exist and stand in the queue too.
    return record.targetEquipId == equipId && record.shopperState == kShopperAtCounter && figure &&
           figure->GetCurState() == MachineShopperState::queuing;
  });
}

// With all slots at work there is nothing to begin.
bool GuideManager::IsNeedless(const GuideConfigData& step) const {
  return step.RestrictsClicks() && !HasIdleSlot() &&
         (step.btn_name == "makeBtn" || step.btn_view == ViewPrefabName::EquipMakeUI);
}

void GuideManager::proceedGuide(bool) {
  const GuideConfigData* step = m_gInfo->Running();
  if (!step) return;
  // Taken as if the player had clicked, so the step leaves by its usual end and not by a second
  // way.
  if (IsNeedless(*step)) return Clicked();
  ShowTask(*step);
  // Set for this kind alone and cleared for the others, so that a rested hero cannot move a step
  // that does not wait for him.
  isWaitHeroRestingTime = step->Is(Type::RestrictAndJudgeHeroTime);
  // Holds for all kinds at first; `FollowUp` lifts it again for the weak guides and at the end.
  shieldShop(true);
  // These kinds show something at once. What the others show comes after the pause, in `FollowUp`.
  switch (Type(step->guide_type)) {
    case Type::RestrictClick:
    case Type::RestrictAndJudgeHeroTime:
      Trigger(Guide::SHOWGUIDEUI, Panel::GMask);
      break;
    case Type::TipsAndRestrictClick:
      Trigger(Guide::SHOWGUIDEUI, Panel::GMaskTips);
      break;
    case Type::ResearchEquip:
      AnnouncePopUp(std::make_shared<queueItem>(ReceiveInfoUIType::ActivateDrawing, "",
                                                Number(step->conditon_param_1), 0, 1));
      Trigger(Guide::WAITPREMASK, false);
      break;
    case Type::GetItemPanel:
      AnnouncePopUp(std::make_shared<queueItem>(
          ReceiveInfoUIType::GetItem, "", 0, Number(step->conditon_param_1), Number(step->conditon_param_2)));
      Trigger(Guide::WAITPREMASK, false);
      break;
    default:
      break;
  }
  constexpr float kPause = 0.2f;
  step_ = std::make_unique<Object>();
  StartRoutine(step_.get(), [](GuideManager* self, Type type, float pause) -> Routine {
    // The pause comes first, then the end of a change of scene, so that `FollowUp` does not act
    // between two scenes.
    co_await Seconds(pause);
    while (gameFacts.isChangingState()) co_await NextFrame();
    self->FollowUp(type);
  }(this, Type(step->guide_type), kPause));
}

void GuideManager::FollowUp(Type type) {
  // Fetched anew, because the step may have ended during the wait.
  const GuideConfigData* step = m_gInfo->Running();
  if (!step) return;
  auto show = [](Panel panel) { Trigger(Guide::SHOWGUIDEUI, panel); };
  switch (type) {
    case Type::FullScreenDialog:
      // Scripts read it.
      GuideDataProxy::inst()->needWaitTime = step->last_id ? 0.3f : -1;
      return show(Panel::GDialog);
    case Type::Tip:
      return show(Panel::GTips);
    case Type::UnlockFurniture:
      return show(Panel::GUnlockNewFurniture);
    case Type::UnlockWorker:
      return show(Panel::GUnlockWorker);
    case Type::Task:
      return show(Panel::GTask);
    case Type::NPCCreat:
      return Trigger(Guide::NPCCREAT);
    case Type::NPCState:
      // With other values nothing happens here, and the step waits for its end.
      if (Number(step->conditon_param_1) != 1) return;
      Trigger(Guide::WAITPREMASK, false);
      return Trigger(Guide::SETNPCMOVE);
    case Type::ClickNpcPrompt:
      return Trigger(Guide::NPCSTATE);
    case Type::ClickUnlockFurn:
      Trigger(Guide::WAITPREMASK, false);
      show(Panel::GTips);
      return show(Panel::GWhiteMask);
    case Type::WeakGuideAndTask:
      show(Panel::GTask);
      [[fallthrough]];
    case Type::WeakGuide:
      // The player acts freely in a weak guide, so the shield and the mask must both go before the
      // hint starts to wait.
      shieldShop(false);
      Trigger(Guide::WAITPREMASK, false);
      return WeakGuidance();
    case Type::GiveEquip:
    case Type::EmptyOperation:
      // Nothing to show, so the end is tried at once. The condition in the row still has to be
      // met.
      return GuideManager_OnNextGuide();
    case Type::RestrictShopper:
      show(Panel::GTips);
      return show(Panel::GShopperMask);
    case Type::End:
      shieldShop(false);
      return m_gInfo->End();
    case Type::JudgeExploreTime: {
      auto slot = ExploreDataProxy::inst()->GetSlotDataById(1);
      // With a parameter of 60, 90 left on the way leads to `next_id` and 30 to `wait_id`. An
      // empty slot counts as not long.
      bool isLong = slot && slot->exploringRemainTime() > Number(step->conditon_param_1);
      // Once set here it stays set. Together with `secondIsNotWait` it leads to `next_id` even
      // when little time is left.
      firstIsNotWait = firstIsNotWait || (isLong && step->next_id);
      return GoTo(isLong || (firstIsNotWait && secondIsNotWait) ? step->next_id : step->wait_id);
    }
    case Type::JudgeMakeEquipSlot:
      return GoTo(HasIdleSlot() ? step->next_id : step->wait_id);
    default:
      return;
  }
}

// ---- Its end

void GuideManager::GuideManager_OnCheckGuide(End type, int val) {
  const GuideConfigData* step = m_gInfo->Running();
  // News of another kind than the step waits for is dropped, so callers may report freely.
  if (!step || step->end_type != int(type)) return;
  if (type == End::ArriveEquipNum) m_gInfo->val = val;
  // The number of pieces is checked here, because the switch in `GuideManager_OnNextGuide` has no
  // case for it and would let it pass.
  if (type != End::ArriveEquipNum || equipNumCheck(step->end_param)) GuideManager_OnNextGuide();
}

void GuideManager::Clicked() {
  // Set before the check, which ends in the test that takes this flag.
  m_gInfo->isClickTarget = true;
  GuideManager_OnCheckGuide(End::ClickTarget, 0);
}

void GuideManager::GuideManager_OnNextGuide() {
  const GuideConfigData* step = m_gInfo->Running();
  if (!step) return;
  // Reads a flag and clears it, so that one click or one arrival cannot end two steps.
  auto take = [](bool& flag) { return std::exchange(flag, false); };
  bool isDone = true;
  switch (End(step->end_type)) {
    case End::ClickTarget:
      isDone = take(m_gInfo->isClickTarget);
      break;
    case End::MoveToTarget:
      isDone = take(m_gInfo->isArriveTarget);
      break;
    case End::CreatNpcFinish:
      isDone = take(m_gInfo->isCreatFinish);
      break;
    case End::DialogFinish:
      isDone = take(m_gInfo->isDialogFinish);
      break;
    case End::ArriveLevel:
      isDone = levelCheck(step->end_param);
      break;
    case End::ClickCountArrive:
      // With 3 wanted, a count of 2 stays as it is for the next try; at 3 the step ends and the
      // count goes back to 0.
      isDone = m_gInfo->val >= step->end_param;
      if (isDone) m_gInfo->val = 0;
      break;
    default:
      break;
  }
  if (!isDone) return;
  const GuideConfigData* next =
      GuideConfigManager::inst()->GetNextConfiData(m_gInfo->m_curGroup, m_gInfo->m_curIndex);
  // Two steps of one kind in a row share their overlay, which then does not blink. A step that
  // waited for a click gives its mask up even so.
  if (!next || next->guide_type != step->guide_type || WaitsForClick(*step)) HideOverlay(*step);
  if (next) KeepFingersOff(*next);
  step_.reset();
  // Cleared before the next step is requested, or its news could be taken for a repeat.
  begun_ = 0;
  m_gInfo->completeCheck();
  if (m_gInfo->Running()) Trigger(Guide::REQUEST_SETGUIDE, m_gInfo->m_curCfg->id);
}

void GuideManager::HideOverlay(const GuideConfigData& step) {
  auto hide = [](Panel panel) { Trigger(Guide::HIDEGUIDEUI, panel); };
  switch (Type(step.guide_type)) {
    case Type::FullScreenDialog:
      return hide(Panel::GDialog);
    case Type::Tip:
      return hide(Panel::GTips);
    case Type::UnlockFurniture:
      return hide(Panel::GUnlockNewFurniture);
    case Type::UnlockWorker:
      return hide(Panel::GUnlockWorker);
    case Type::ClickUnlockFurn:
    case Type::RestrictShopper:
    case Type::TipsAndRestrictClick:
      return hide(Panel::GMaskTips);
    case Type::WeakGuide:
    case Type::WeakGuideAndTask:
      hide(Panel::GTask);
      // The finger goes together with the task, as the hint would otherwise keep waiting and point
      // into the next step.
      return RemoveWeakGuidance();
    case Type::ClickNpcPrompt:
    case Type::RestrictClick:
      return hide(Panel::GMask);
    case Type::RestrictAndJudgeHeroTime:
      // A hero who is rested after this no longer causes a jump.
      isWaitHeroRestingTime = false;
      return hide(Panel::GMask);
    default:
      return;
  }
}

// ---- Other ways than to the next step

void GuideManager::GoTo(int stepId) {
  // An id without a row changes nothing, and the running step goes on.
  if (!GuideConfigManager::inst()->GetConfig(stepId)) return;
  // Cleans up without asking for the step's end, as this way is taken whether or not it was
  // reached.
  if (const GuideConfigData* step = m_gInfo->Running()) HideOverlay(*step);
  step_.reset();
  begun_ = m_gInfo->val = 0;
  // The end of the tutorial is a request of its own, and no step is set for it.
  if (stepId == GuideDataProxy::kFinished) return Trigger(Guide::REQUEST_SKIPGUIDE);
  m_gInfo->setGuideData(stepId);
  WaitTargetPanel();
}

void GuideManager::WaitTargetPanel() {
  step_.reset();
  begun_ = m_gInfo->val = 0;
  const GuideConfigData* next = m_gInfo->m_curCfg;
  if (!next) return;
  // The mask is put up before the request, so that no touch gets through while the answer is on
  // its way.
  if (m_gInfo->Running() && next->RestrictsClicks()) KeepFingersOff(*next);
  Trigger(Guide::REQUEST_SETGUIDE, next->id);
}

void GuideManager::BeginAnew() {
  const GuideConfigData* step = m_gInfo->Running();
  if (!step) return;
  auto* steps = GuideConfigManager::inst();
  int scene = step->sort;
  LogWarning("The tutorial does not find what its step ", step->id, " needs");
  // The first loss in a scene goes back to its step 1. A second one in the same scene follows
  // `next_id` to the first step with another `sort`, and if there is none the tutorial ends. A
  // loss in another scene in between gives the first scene its new try back.
  if (std::exchange(lostScene_, scene) != scene)
    step = steps->GetConfigByGroupAndIndex(scene, 1);
  else
    while (step && step->sort == scene) step = steps->GetConfig(step->next_id);
  GoTo(step ? step->id : GuideDataProxy::kFinished);
}

void GuideManager::SetWaitHeroTimeNext(bool isArrive) {
  // `isArrive` is asked first, so the flag is used up only when the hero is really rested.
  if (isArrive && std::exchange(isWaitHeroRestingTime, false) && m_gInfo->Running())
    GoTo(m_gInfo->m_curCfg->wait_id);
}

void GuideManager::ShopkeeperMoveToCounter() { Tell("GuideManager_ShopkeeperMoveToCounter"); }

void GuideManager::RemoveAllTime() {
  // Also takes the finger off the screen if a hint was running.
  RemoveWeakGuidance();
  step_.reset();
  begun_ = lostScene_ = 0;
  isWaitHeroRestingTime = false;
}

// ---- Windows

Node* GuideManager::WindowInTheWay(const std::string& wanted) const {
  uiWindow* top = GUIManager::CurrWindow();
  std::string id = top ? top->viewID() : "";
  // Null means a free way: no window, the wanted one, or a main screen. With "" no particular
  // window is excused.
  bool isFree = !top || id == wanted || GUIManager::IsMainScreen(id);
  return isFree ? nullptr : top->GetRootTf();
}

Node* GuideManager::WayOut(Node* window) const {
  // The order is the preference: the first name that is shown wins, so a button that confirms goes
  // before one that cancels or leads back.
  for (const char* name : {"okBtn", "continueBtn", "btn_continue", "getBtn", "closeBtn", "confirmBtn",
                           "btn_done", "btn_cancel", "checkoutBtn", "cancelBtn", "btn_back"})
    if (Node* button = GUIHelper::FindShown(window, name)) return button;
  return nullptr;
}

// ---- A hint for who does not go on by himself

Node* GuideManager::Help() const {
  uiWindow* top = GUIManager::CurrWindow();
  if (!top) return nullptr;
  std::string id = top->viewID();
  if (id != ViewPrefabName::MainUI) {
    // Outside the main screen the only advice is to leave: by the close button, or else by what
    // `WayOut` finds.
    Node* close = GUIHelper::FindShown(top->GetRootTf(), "closeBtn");
    return close ? close : WayOut(top->GetRootTf());
  }
  ShopperDataProxy* customers = ShopperDataProxy::inst();
  // Customers come before making: the first one who stands in the queue is pointed at, and the
  // button for making is tried only if there is none.
  for (auto& customer : customers->GetShopperList()) {
    IShopperFigure* figure = customers->findFigure(customer->data.shopperUid);
    if (figure && figure->GetCurState() == MachineShopperState::queuing)
      return GUIHelper::FindShown(dynamic_cast<Component*>(figure)->GetNode(), "mouseListener");
  }
  return HasIdleSlot() ? GUIHelper::FindShown(top->GetRootTf(), "makeBtn") : nullptr;
}

// A note lies over that part of a window.
static bool IsCovered(Node* target, uiWindow* window) {
  // A target outside the window, such as a customer, never counts as covered.
  if (!target || !window || !target->IsBelow(window->GetRootTf())) return false;
  Node* met = Pointers::WidgetAt(ScreenArea(target).Center());
  // What a touch at the target's centre would meet decides: something from outside the window
  // covers it, while nothing at all does not.
  return met && !met->IsBelow(window->GetRootTf());
}

void GuideManager::WeakGuidance() {
  weak_ = std::make_unique<Object>();
  StartRoutine(weak_.get(), [](GuideManager* self) -> Routine {
    constexpr float kPause = 0.2f, kPatience = 10;
    float waited = 0;
    // Both may be destroyed during a pause, hence `Ref` and not plain pointers.
    Ref<uiWindow> seen;
    Ref<Node> shown;
    for (;; waited += kPause) {
      uiWindow* top = GUIManager::CurrWindow();
      // Another window, or a note over the target, hides the finger and starts the count from 0.
      if (top != seen.Get() || IsCovered(shown, top)) {
        shown = nullptr;
        Trigger(Guide::FINGERACTIVEFALSE);
        waited = 0;
      }
      seen = top;
      // After about fifty quiet rounds of 0.2 seconds the finger appears. The count starts over,
      // so the target is chosen afresh ten seconds later.
      if (waited >= kPatience) {
        waited = 0;
        shown = self->Help();
        // Tested before the finger is shown, or it would appear over the note and vanish a round
        // later.
        if (IsCovered(shown, top)) shown = nullptr;
        if (shown) Trigger(Guide::SETFINGERPOS, shown.Get(), 140, false);
      }
      co_await Seconds(kPause);
    }
  }(this));
}

void GuideManager::RemoveWeakGuidance() {
  // The event goes out only if a hint was there, so this may be called at any time and more than
  // once.
  if (std::exchange(weak_, nullptr)) Trigger(Guide::FINGERACTIVEFALSE);
}

}  // namespace game
