/*
 * Keeps the hole of the tutorial's mask on the thing that the running step wants touched. The show
 * methods hand LookFor a search function, and Update has Look run it again every tenth of a
 * second; when the result changes, Take moves the hole, the finger and the hook that reports the
 * click. The search belongs to one step: once another runs, Look hides the mask, and it has to be
 * shown anew. Beside this, Update runs down the cover of setPreMask and counts taps that hit the
 * mask, enough of which ask to skip the guide.
 */
#include "client/guide/GMask.h"

#include "client/characters/IndoorRoleSystem.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/shop/IndoorMap.h"
#include "client/steps/GuideManager.h"
#include "client/stores/ShopperDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/MiddleIn.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

using Guide = GameEventType::GuideEvent;

const GuideConfigData* Step() { return GuideDataProxy::inst()->CurInfo().Running(); }

void LookAt(const Vec3& place) {
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->LookToPosition(place, {});
}

}  // namespace

void GMask::Awake() { hideGMask(); }

// ---- What it points at

void GMask::LookFor(const std::function<Node*()>& find) {
  // Drops the former search, target and cleaning before the new ones are set. The step's id is
  // kept so that Look can tell when the step is over.
  hideGMask();
  if (!Step()) return;
  step_ = Step()->id;
  find_ = find;
  Look();
}

void GMask::showGMask() {
  const GuideConfigData* step = Step();
  // A btn_name of "0" asks for no mask, and the search of before is left as it is.
  if (!step || step->btn_name == "0") return;
  LookFor([this] { return FindWidget(); });
}

Node* GMask::FindWidget() {
  // Look has made sure that a step runs before it calls the search.
  const GuideConfigData& step = *Step();
  Node* found = FGUI::inst()->uiRootTF->Find(step.btn_view);
  if (!found || step.btn_name.empty()) return nullptr;
  if (step.btn_name == "1") {
    // Asks again whenever the slot is gone or hidden. An answer that comes late is picked up by
    // the next look.
    if (!slot_ || !slot_->IsActive())
      Trigger(GameEventType::EquipEvent::SET_GUIDETARGET);  // setSlotTarget answers
    return slot_;
  }
  // The name is a path: "a-b" finds a in the window and then b below a.
  for (std::string_view name : Split(step.btn_name, '-')) found = GUIHelper::FindShown(found, name);
  return found;
}

// A making ends its step when the piece is taken: the crafting tells.
void GMask::setSlotTarget(Node* target) {
  if (!target) return;
  GuideDataProxy::inst()->curMakeSlotName = target->Name();
  slot_ = target;
}

// Here the hole alone keeps fingers from the rest of the shop.
void GMask::showGMaskShopper() {
  GuideManager::inst()->shieldShop(false);
  LookFor([this] { return FindCustomer(); });
}

// Three things have to agree: the customer wants the item of the step, his record has him at the
// counter, and his figure is queuing. Until then there is no target, and the search goes on.
Node* GMask::FindCustomer() {
  int wish = ToNumber<int>(Step()->conditon_param_1).value_or(0);
  for (auto& customer : ShopperDataProxy::inst()->GetShopperList()) {
    const OneShopper& record = customer->data;
    if (record.targetEquipId != wish || record.shopperState != kShopperAtCounter) continue;
    Shopper* figure =
        IndoorRoleSystem::inst() ? IndoorRoleSystem::inst()->GetShopperByUid(record.shopperUid) : nullptr;
    if (figure && figure->GetCurState() == MachineShopperState::queuing)
      return figure->Attacher()->mouseListener->GetNode();
  }
  return nullptr;
}

void GMask::showGMaskNpc(Node* head) {
  GuideManager::inst()->shieldShop(false);
  LookFor([head = Ref<Node>(head)] { return head.Get(); });
}

void GMask::showGWhiteMask() {
  const GuideConfigData* step = Step();
  IndoorMap* map = IndoorMap::inst();
  int uid = step ? ToNumber<int>(step->conditon_param_1).value_or(0) : 0;
  if (step && !uid) LogError("引导修复家具 当前步骤id是", step->id);
  Furniture* piece = map ? map->GetFunitures(uid) : nullptr;
  // Reports the full number of taps at once. It is also called when the piece or the mask is
  // missing, so that the tutorial does not wait for taps that cannot come.
  auto over = [taps = step ? step->end_param : 0] {
    GuideDataProxy::inst()->CurInfo().val = taps;
    GuideManager::inst()->GuideManager_OnCheckGuide(K_Guide_End::ClickCountArrive, 0);
  };
  if (!piece || !map->indoorMask) {
    LogError("引导修复家具 没有找到uid是", uid, "的家具");
    return over();
  }
  auto cleaning = std::make_unique<Cleaning>(piece, step->end_param, over);
  LookFor([thing = Ref<Node>(cleaning->Touched())] { return thing.Get(); });
  // Handed over only after LookFor, whose hideGMask resets cleaning_ and would end the new
  // cleaning at once.
  cleaning_ = std::move(cleaning);
}

// One finished piece is as good as another.
bool GMask::Hit(Vec2 point) const {
  // True means that the mask keeps the touch. While a slot is the target, its shown neighbours let
  // touches through as well.
  if (!GuideTriggerMask::Hit(point)) return false;
  if (!slot_ || inner_trans != slot_) return true;
  return std::ranges::none_of(slot_->Parent()->Children(), [&](const Node* slot) {
    return slot->ActiveSelf() && TouchedIn(GetNode(), slot).Contains(point);
  });
}

// ---- Following it

// A finished piece has a sign above it too.
void GMask::PointAt(Node* target) {
  constexpr int kWidget = 140, kInShop = 150;
  Trigger(Guide::SETFINGERPOS, target, IsInWindow(target) ? kWidget : kInShop, false);
  Trigger(Guide::SETPROMPTPOS, target, target == slot_.Get());
}

void GMask::Take(Node* target) {
  inner_trans = target;
  missing_ = 0;
  // Dropped before the test for null, so that a target that is gone no longer reports clicks.
  hook_.reset();
  if (!target) return;
  PointAt(target);
  if (IsInWindow(target)) {
    // The way out of the design: the whole shop is seen again.
    if (D2DragCamera* camera = D2DragCamera::inst(); camera && target->Name() == "btn_done")
      camera->RestoreOrthgraphicSize();
    if (target != slot_.Get())
      hook_ = std::make_unique<UseHook>(target, [] { GuideManager::inst()->Clicked(); });
    return;
  }
  // A thing in the shop may be out of view, so the camera goes to it; widgets have returned above.
  LookAt(target->WorldPosition());
  // Furniture to be unlocked gets no hook: a click on it is not reported from here.
  if (!Step()->Is(K_Guide_Type::ClickUnlockFurn))
    hook_ = std::make_unique<UseHook>(target, [] { GuideManager::inst()->Clicked(); });
}

void GMask::Look() {
  constexpr float kPause = 0.1f, kPatience = 5;
  pause_ = kPause;
  const GuideConfigData* step = Step();
  if (!step || step->id != step_) return hideGMask();
  if (cleaning_) cleaning_->DimMenus();
  GuideManager* guide = GuideManager::inst();
  if (Node* window = guide->WindowInTheWay(step->btn_view)) {
    // The player closes it first.
    Node* out = guide->WayOut(window);
    // The mask lets every touch through here and the finger only points at the way out. There is
    // no hook, so closing the window does not count as the step's click.
    Cover(false);
    if (inner_trans != out) {
      inner_trans = out;
      hook_.reset();
      if (out) PointAt(out);
    }
    // Time spent behind the window does not use up the patience below.
    missing_ = 0;
    return;
  }
  Node* target = find_();
  // The search may raise an event, and if its handlers hide this mask, find_ is empty now.
  if (!find_) return;
  if (target != inner_trans.Get()) Take(target);
  Cover(true);
  if (target) {
    // The target is there, so the cover of setPreMask can go before its time is up.
    covered_ = 0;
    return;
  }
  Trigger(Guide::FINGERACTIVEFALSE);
  // Each look in vain adds a tenth of a second; after some fifty in a row the step begins anew.
  missing_ += kPause;
  if (missing_ <= kPatience) return;
  if (step->btn_name.find('-') != std::string::npos) LogError("没有找到按钮名称是", step->btn_name, "的按钮");
  guide->BeginAnew();
}

// Leaves covered_ alone, so a cover set by setPreMask outlasts the change of steps.
void GMask::hideGMask() {
  find_ = {};
  hook_.reset();
  inner_trans = slot_ = nullptr;
  missing_ = seen_ = 0;
  clickSum = 0;
  Cover(false);
  if (cleaning_) cleaning_.reset();
}

void GMask::Cover(bool isOn) {
  const GuideConfigData* step = Step();
  touchable = isOn;
  // mask_color is a percentage: 60 gives black with an alpha of 0.6.
  color = {0, 0, 0, isOn && step ? float(step->mask_color) / 100 : 0};
}

void GMask::setPreMask(bool activeState) {
  constexpr float kLongest = 6;  // whatever happens, the player can go on then
  covered_ = activeState ? kLongest : 0;
  preMask->SetActive(activeState);
}

void GMask::Update() {
  // What the player has to close first takes fingers, and he may take his time.
  bool isOverWindow = covered_ > 0 && GuideManager::inst()->WindowInTheWay(Step() ? Step()->btn_view : "");
  // The time stands still while a window is in the way, so the cover comes back for the rest of
  // it.
  if (!isOverWindow) covered_ -= Clock::RealDelta();
  preMask->SetActive(!isOverWindow && covered_ > 0);
  if (!find_) return;
  seen_ += Clock::RealDelta();
  CountTap();
  pause_ -= Clock::Delta();
  if (pause_ <= 0) Look();
}

// Whoever taps everywhere in vain wants to get out of here.
void GMask::CountTap() {
  constexpr float kFirst = 5, kQuick = 0.4f, kSlow = 0.5f;
  constexpr int kTaps = 10;
  if (seen_ < kFirst || Touches::Now().size() != 1 || Touches::Now()[0].phase != TouchPhase::kBegan) return;
  auto place = ScreenToLocal(GetNode(), Touches::Now()[0].position);
  if (!place || !Hit(*place)) return;
  // The time of this tap replaces that of the last one, whether or not it counts.
  double now = Clock::RealNow(), pause = now - std::exchange(intervalTime, now);
  // A tap within 0.4 seconds of the last counts on, one after more than 0.5 sets the count to 0,
  // and between the two it stays. The first tap counts whatever its pause.
  if (!clickSum || pause <= kQuick)
    ++clickSum;
  else if (pause > kSlow)
    clickSum = 0;
  if (clickSum < kTaps) return;
  clickSum = 0;
  Trigger(Guide::REQUEST_SKIPGUIDE);
}

}  // namespace game
