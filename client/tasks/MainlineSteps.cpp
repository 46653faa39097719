// The steps of a jump.
#include "client/characters/IndoorRoleSystem.h"
#include "client/city/CityMap.h"
#include "client/config/ExploreConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/HeroConfig.h"
#include "client/config/MakingRules.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/Tips.h"
#include "client/game/ManagerBinder.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/steps/GoOperationManager.h"
#include "client/steps/GuideManager.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/ShopperDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/tasks/MainlineTaskSystem.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/ViewPrefabName.h"
#include "engine/ui/Scroll.h"

namespace game {
namespace {

using Tasks = GameEventType::MainlineTaskEvent;
using Roles = GameEventType::RoleEvent;

GoOperationManager& Jump() { return *GoOperationManager::inst(); }

// Until the place has loaded and no pop-up lies above it, nobody gets impatient.
bool IsUnderWay() { return ManagerBinder::inst()->stateIsChanging || ReceiveAwardUIMediator::ismsguishow; }

// The buttons for a piece of furniture lie over the main screen, and so does the design.
void LeaveFurniture() {
  using Design = GameEventType::ShopDesignEvent;
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  // Without a design system there is nothing to leave.
  if (!design) return;
  // Whoever holds a new piece puts it back first: alone that would lead to the catalogue.
  if (design->isDesigning())
    Trigger(Design::EDITMODE_CHANGE, DesignMode::modeSelection, IndoorMap::tempItemUid);
  // The design is asked again, since the event above may have changed its mode. A selected piece
  // alone, outside the design, also has to be let go.
  if (design->isDesigning() || design->currEntityUid() > 0)
    Trigger(Design::EDITMODE_CHANGE, DesignMode::normal, IndoorMap::tempItemUid);
}

// A drawing that the player lacks he learns by making another one. 0 when he has to get it elsewhere.
int ToMake(int drawingId) {
  // The limit ends the search when drawings teach each other in a circle.
  constexpr int kLongestWay = 10;
  for (int way = 0; way < kLongestWay; ++way) {
    if (EquipDataProxy::inst()->GetEquipData(drawingId)) return drawingId;
    const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId);
    // The assignment steps to the teacher. If 30 is taught by 20 and 20 by 10, and the player has
    // only 10, the rounds try 30, 20 and 10, and 10 is returned. No row or no teacher ends it with
    // 0.
    if (!row || !(drawingId = TaughtBy(*row))) return 0;
  }
  return 0;
}

// A list makes only the rows that are seen.
Node* LookThroughLists(Node* window, const std::function<Node*()>& find) {
  if (!window) return nullptr;
  for (ListView* list : window->GetAll<ListView>()) {
    // The place is kept so that a list without the thing returns to where the player left it; a
    // list that has it stays scrolled to that row.
    Vec2 place = list->Position();
    for (int row = 0; row < list->Count(); ++row) {
      // The search has to run again after each scroll, because the row may not have existed before
      // it.
      list->ScrollTo(row);
      if (Node* found = find()) return found;
    }
    list->SetPosition(place);
  }
  return nullptr;
}

kFurnitureDisplayType TabOf(kTileGroupType type) {
  using Tab = kFurnitureDisplayType;
  switch (type) {
    case kTileGroupType::Carpet:
      return Tab::Carpet;
    case kTileGroupType::WallFurniture:
    case kTileGroupType::Furniture:
      return Tab::Furniture;
    case kTileGroupType::Shelf:
    case kTileGroupType::Trunk:
      return Tab::ShelfAndTrunk;
    case kTileGroupType::ResourceBin:
      return Tab::ResourceBin;
    case kTileGroupType::OutdoorFurniture:
      return Tab::OutdoorFurniture;
    // Types without a tab of their own fall back to None.
    default:
      return Tab::None;
  }
}

}  // namespace

void MainlineTaskSystem::AddListeners_Steps() {
  // Each step arrives as an event. A handler ends in PointAt, whose touch leads through Used to
  // the next operation, or in FailJump, or it moves on by itself as selectTargetEquipPage does.
  // The two Reset events take up requests that were put off until their list had opened.
  EventController* events = EventController::inst();
  events->AddListener(Tasks::FINDTARGETTRANSFORM, this, &MainlineTaskSystem::waitTargetPanelOpen);
  events->AddListener(Tasks::SELECTSCENEFUR, this, &MainlineTaskSystem::selectSceneFurn);
  events->AddListener(Tasks::SELECTUIFURN, this, &MainlineTaskSystem::selectUIFurn);
  events->AddListener(Tasks::RECRUITHERO, this, &MainlineTaskSystem::recruitHero);
  events->AddListener(Tasks::ADDHEROSLOT, this, &MainlineTaskSystem::addHeroSlot);
  events->AddListener(Tasks::CLICKHEROINFO, this, &MainlineTaskSystem::clickHeroInfo);
  events->AddListener(Tasks::CLICKSHOPPERPOP, this, &MainlineTaskSystem::clickShopperPop);
  events->AddListener(Tasks::OPENTARGETTBOX, this, &MainlineTaskSystem::openTargetTbox);
  events->AddListener(Tasks::BUILDINVEST, this, &MainlineTaskSystem::buildInvest);
  events->AddListener(Tasks::SCIENCEBUILDINVEST, this, &MainlineTaskSystem::scienceBuildInvest);
  events->AddListener(Tasks::SELECTCANRECRUITHERO, this, &MainlineTaskSystem::selectCanRecruitHero);
  events->AddListener(Tasks::SELECTTARGETEQUIPPAGE, this, &MainlineTaskSystem::selectTargetEquipPage);
  events->AddListener(Tasks::SELECTTARGETWORKER, this, &MainlineTaskSystem::selectTargetWorker);
  events->AddListener(Tasks::SELECTTARGETTRANSFERHERO, this, &MainlineTaskSystem::selectTargetTransferHero);
  events->AddListener(Tasks::SELECTTARGETEXPLORE, this, &MainlineTaskSystem::selectTargetExplore);
  events->AddListener(Tasks::SELECTTARGETTRANSFERTOGGLE, this,
                      &MainlineTaskSystem::selectTargetTransferToggle);
  events->AddListener(Tasks::SELECTTARGETEQUIP, this, &MainlineTaskSystem::selectTargetEquip);
  events->AddListener(Tasks::Reset_TargetExplore, this, &MainlineTaskSystem::resetTargetExplore);
  events->AddListener(Tasks::Reset_TargetEquipType, this, &MainlineTaskSystem::resetSelectTargetEquipType);
  Jump().onBegin.Add(Stay(), LeaveFurniture);
}

// ---- What the steps have in common

void MainlineTaskSystem::EndStep() {
  // The poll of TryUntil runs on this object, so dropping it gives up the search. Requests that
  // still wait for a list are forgotten below as well, or they would wake up in a later step.
  step_.reset();
  LetGo();
  isBelowNews_ = false;
  resetEquipId = -1;
  exploreData.reset();
}

bool MainlineTaskSystem::IsBelowNews() {
  // Without a target there is nothing to cover, so both tests begin with it.
  if (target && GuideManager::inst()->isInTriggerGuide) return true;
  uiWindow* top = target && ReceiveAwardUIMediator::ismsguishow ? GUIManager::CurrWindow() : nullptr;
  // A main screen does not count as a cover, nor does a window that holds the target itself, since
  // the finger can still be followed there.
  return top && !GUIManager::IsMainScreen(top->viewID()) && !target->IsBelow(top->GetRootTf());
}

// The player reads them, or hears a short guide, first; then the finger shows him the way again.
void MainlineTaskSystem::OnUpdate() {
  bool isCovered = IsBelowNews();
  // Work is done on a change alone. A cover that comes while the finger is not leading is not
  // recorded, so its end does not repeat an operation.
  if (isCovered == isBelowNews_ || (isCovered && !(IsBarShown() && mainlineTaskView->IsLeading()))) return;
  isBelowNews_ = isCovered;
  isCovered ? setFingerActive(false) : Jump().RepeatOperation();
}

void MainlineTaskSystem::FailJump() {
  // The step ends first, so that its poll cannot run on and fail the jump again.
  EndStep();
  Jump().DissatisfactionDialog();
  setTimerReset(false);
}

void MainlineTaskSystem::TryUntil(const std::function<bool()>& act, bool isInWindow) {
  // One step runs at a time. An act may itself start another step, which replaces this one; it
  // then has to return true so that the old routine finishes.
  EndStep();
  step_ = std::make_unique<Object>();
  // What the routine needs is passed as arguments, not captured: arguments are copied into the
  // coroutine, whereas the captures of this temporary lambda would be gone after the first pause.
  StartRoutine(step_.get(),
               [](MainlineTaskSystem* self, std::function<bool()> found, bool staysAwake) -> Routine {
                 // That makes about fifty tries. Time spent in loading or under a pop-up is not
                 // counted, so a slow change of place does not use up the patience.
                 constexpr float kPause = 0.1f, kPatience = 5;
                 bool wasFound = false;
                 co_await NextFrame();  // what the last touch does comes first
                 for (float waited = 0; wasFound || waited < kPatience; waited += IsUnderWay() ? 0 : kPause) {
                   // The finger belongs to the bar, which comes after its screen.
                   if ((wasFound || !IsUnderWay()) && self->IsBarShown() && found()) {
                     // In a window the poll goes on after the first success, without a time limit,
                     // because the thing may move to another node or vanish and return.
                     if (!staysAwake) co_return;
                     wasFound = true;
                   }
                   co_await Seconds(kPause);
                 }
                 // Reached when nothing was found in time; after one success the loop has no end
                 // of its own.
                 self->FailJump();
               }(this, act, isInWindow));
}

bool MainlineTaskSystem::PointAt(Node* thing, Node* shown) {
  auto hook = std::make_unique<UseHook>(thing, [this] { Used(); });
  // A thing that cannot be hooked leaves the earlier hook and the finger as they were, and the
  // caller may try again.
  if (!*hook) return false;
  hook_ = std::move(hook);
  // The node that takes the press may differ from the thing that was looked for. Both are kept:
  // target for the finger and the cover test, found_ so that waitTargetPanelOpen can tell whether
  // the thing has changed.
  target = hook_->Pressed();
  found_ = thing;
  // The finger may rest on another node than the one that is pressed, such as the root of a
  // bubble.
  setTargetTrans(shown ? shown : target.Get(), true);
  return true;
}

void MainlineTaskSystem::LetGo() {
  // Without a hook the finger is left alone, so ending an empty step does not hide a finger that
  // rests at the task.
  if (!std::exchange(hook_, nullptr)) return;
  target = found_ = nullptr;
  setFingerActive(false);
}

void MainlineTaskSystem::Used() {
  // The name is taken now, because EndStep clears the target.
  std::string name = target ? target->Name() : "";
  EndStep();
  setTimerReset(false);
  // The touch ends in another place.
  if (name == "cityBtn" || name == "shopBtn") Jump().operationIsStart = 2;
  Jump().nextOperation(true);
}

void MainlineTaskSystem::BringIntoView(const Vec3& place) {
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->LookToPosition(place, {});
}

// ---- Something in a window

void MainlineTaskSystem::waitTargetPanelOpen(const MainLineData& curOperationData) {
  // Looks, not seconds: at one look per 0.1 seconds the lists are searched after about half a
  // second, which gives the window time to fill itself.
  constexpr int kPatience = 5;
  TryUntil(
      [this, where = curOperationData, looks = 0, wasSeen = false]() mutable {
        // The top player panel is exempt, as it need not be the current window. For the others a
        // wait begins here without using up looks.
        if (where.panelName != ViewPrefabName::TopPlayerInfoPanel &&
            GUIManager::GetCurrWindowViewID() != where.panelName)
          return false;
        auto find = [&] { return findTargetTrans(where); };
        Node* found = find();
        // The equality lets the lists be scrolled once, at the fifth look. Later looks search what
        // is shown, so the lists do not jump about under the player's hand.
        if (!found && !wasSeen && ++looks == kPatience) {
          Node* panel = FGUI::inst()->uiRootTF->Find(where.panelName);
          if (!panel) LogError("没有找到当前操作的按钮", where.panelName, "   ", where.btnName);
          found = LookThroughLists(panel, find);
        }
        // A list gives the card of one row to another one.
        if (found != found_.Get()) LetGo();
        // In the middle of a drawing the hand would lie on what that takes.
        Node* corner = found ? found->Find("selfBtn/levelTf") : nullptr;
        // A thing that is already hooked is not hooked again at every look; a new one is, and a
        // failed hook means another try.
        if (!found || (found != found_.Get() && !PointAt(found, corner))) return false;
        // The scroll view moves to the thing at the first sight alone; after that the player may
        // scroll as he likes.
        auto* list = std::exchange(wasSeen, true) ? nullptr : found->GetInParents<ScrollView>();
        if (list) list->Show(found);
        return true;
      },
      true);
}

// Null for what is not to be seen.
Node* MainlineTaskSystem::findTargetTrans(const MainLineData& curOperationData) {
  Node* found = FGUI::inst()->uiRootTF->Find(curOperationData.panelName);
  // The name is a path: "hero2-recruitBtn" finds hero2 under the panel and then recruitBtn under
  // hero2.
  for (std::string_view name : Split(curOperationData.btnName, '-'))
    found = GUIHelper::FindShown(found, name);
  return found;
}

// ---- The shop

void MainlineTaskSystem::selectSceneFurn(int furnId) {
  TryUntil([this, furnId] {
    IndoorMap* map = IndoorMap::inst();
    // An unfinished map may lack pieces that are still to come, so this waits instead of failing.
    if (!map || !map->isInit) return false;
    std::vector<int> kinds = FurnitureConfigManager::inst()->getSameTypeFurnitureId(furnId);
    // The wanted id goes first, and the outer loop runs over the kinds: a piece of exactly this id
    // wins over a similar one that stands earlier in the list.
    kinds.insert(kinds.begin(), furnId);
    for (int kind : kinds)
      for (Furniture* piece : map->IndoorFunituresList())
        if (piece->id == kind) {
          if (!PointAt(piece->GetNode(), piece->PopUIRoot)) return false;
          BringIntoView(piece->PopUIRoot->WorldPosition());
          return true;
        }
    // The map is ready and has no such piece, so waiting would not help. True ends the poll, which
    // FailJump has already given up.
    FailJump();
    return true;
  });
}

void MainlineTaskSystem::selectUIFurn(const MainLineData& data) {
  // Here the button's name is the id of the furniture; a text that is no number becomes 0.
  int id = ToNumber<int>(data.btnName).value_or(0);
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(id);
  if (!row) {
    LogError("not find id is", id, " cfgData");
    return FailJump();
  }
  // The button that has led here opens the design first.
  TryUntil([this, data, tab = short(TabOf(kTileGroupType(row->type_1))), id] {
    // The event goes out once, at the first try that finds the bar shown; the search for the
    // button then replaces this step.
    Trigger(GameEventType::SHOWUI_TARGETFURN, tab, id);
    waitTargetPanelOpen(data);
    return true;
  });
}

void MainlineTaskSystem::clickShopperPop(int targetEquipId) {
  const auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(targetEquipId);
  auto wants = [=](const ShopperData& shopper) {
    // An id of 0 or less accepts any buyer.
    if (targetEquipId <= 0) return true;
    const auto* piece = EquipConfigManager::inst()->GetEquipInfoConfig(shopper.data.targetEquipId);
    const auto* wish = piece ? piece->equipDrawingsConfig : nullptr;
    // The number means a drawing if the table has one by that id, otherwise a sub_type. The
    // shopper names a piece of equipment, so his wish is compared by way of its drawing.
    return wish && (drawing ? wish->id == targetEquipId : wish->sub_type == targetEquipId);
  };
  TryUntil([this, wants] {
    IndoorRoleSystem* people = IndoorRoleSystem::inst();
    if (!people || !Jump().isInitShopperData) return false;
    // Tells a buyer who cannot be touched yet from none at all: the first is worth waiting for,
    // the second fails the jump at once.
    bool isComing = false;
    for (auto& data : ShopperDataProxy::inst()->GetShopperList()) {
      if (!data->Is(EShopperType::Buy) || data->data.shopperState != kShopperAtCounter || !wants(*data))
        continue;
      Shopper* shopper = people->GetShopperByUid(data->data.shopperUid);
      isComing = true;
      // One who still walks, or has no figure or listener yet, is passed over in this round, and
      // another may be taken.
      if (!shopper || shopper->isMoving() || !shopper->Attacher()->mouseListener) continue;
      CharacterAttacher* bubble = shopper->Attacher();
      if (!PointAt(bubble->mouseListener->GetNode(), bubble->spRoot)) continue;
      BringIntoView(shopper->GetNode()->WorldPosition());
      return true;
    }
    if (!isComing) FailJump();
    // False keeps the poll going while somebody suitable is on his way.
    return !isComing;
  });
}

void MainlineTaskSystem::openTargetTbox(int boxId, const MainLineData& data) {
  auto boxes = TreasureBoxDataProxy::inst()->boxList();
  // An entry with a count of 0 is as good as none.
  if (std::ranges::none_of(boxes, [boxId](auto& box) { return box->boxItemId == boxId && box->count > 0; }))
    return FailJump();
  // The box is chosen before the event, so that the choice is in place when the window is opened.
  TreasureBoxDataProxy::inst()->newBoxGroupId = boxId;
  Trigger(GameEventType::TreasureBoxEvent::OPENTBOXUINOTPARA);
  waitTargetPanelOpen(data);
}

// ---- The town

void MainlineTaskSystem::buildInvest(int buildId) {
  constexpr int kFirstMine = 1200;
  // -1 asks for no particular building and takes 1200.
  TryUntil([this, wanted = buildId == -1 ? kFirstMine : buildId] {
    CityMap* town = CityMap::inst();
    // An empty list means that the town is not ready, so this waits; a filled list without the
    // house fails below.
    if (!town || town->houseList.empty()) return false;
    for (auto& house : town->houseList)
      if (house && house->houseID == wanted) {
        if (!PointAt(house->GetNode())) return false;
        BringIntoView(house->GetNode()->WorldPosition());
        return true;
      }
    FailJump();
    return true;
  });
}

void MainlineTaskSystem::scienceBuildInvest() {
  constexpr int kLaboratory = 2300;
  buildInvest(kLaboratory);
}

// ---- Heroes and workers

void MainlineTaskSystem::recruitHero(const MainLineData& data) {
  Trigger(Roles::RESPONSE_HEROTYPECHANGE, 0);
  // A new hero needs a free place, so fewer than 1 left ends the jump before anything is pointed
  // at.
  RoleDataProxy::inst()->FieldNumAbtractHeroNum() < 1 ? FailJump() : waitTargetPanelOpen(data);
}

void MainlineTaskSystem::addHeroSlot(const MainLineData& data) {
  Trigger(Roles::RESPONSE_HEROTYPECHANGE, 0);
  // The reverse of recruitHero: here the jump fails when no more places can be added.
  RoleDataProxy::inst()->JudgeHeroFieldIsMax() ? FailJump() : waitTargetPanelOpen(data);
}

void MainlineTaskSystem::clickHeroInfo(const MainLineData& data) {
  Trigger(Roles::RESPONSE_HEROTYPECHANGE, 0);
  auto& heroes = RoleDataProxy::inst()->HeroList;
  // The cards are named by uid. The first hero will do, and the button's name in the data is not
  // used.
  heroes.empty() ? FailJump() : waitTargetPanelOpen({data.panelName, ToText(heroes[0]->uid)});
}

void MainlineTaskSystem::selectTargetWorker(const MainLineData& data) {
  TryUntil([this, data] {
    // The change to type 1 is sent once, so it waits for the window to be in front.
    if (GUIManager::GetCurrWindowViewID() != data.panelName) return false;
    Trigger(Roles::RESPONSE_HEROTYPECHANGE, 1);
    waitTargetPanelOpen(data);
    return true;
  });
}

void MainlineTaskSystem::selectCanRecruitHero(const MainLineData& data) {
  // While others cost nothing, the cards lie face down.
  if (RoleDataProxy::inst()->costValue < 1) return waitTargetPanelOpen({data.panelName, "freeRefreshBtn"});
  auto& offers = RoleDataProxy::inst()->recruitList;
  // State 0 marks an offer that can still be taken.
  auto free = std::ranges::find_if(offers, [](auto& offer) { return offer->recruitState == 0; });
  if (free == offers.end()) return FailJump();
  // The cards are counted from 1: the second offer, at index 1, gives "hero2-recruitBtn".
  waitTargetPanelOpen({data.panelName, Concat("hero", free - offers.begin() + 1, "-recruitBtn")});
}

void MainlineTaskSystem::selectTargetTransferHero(const MainLineData& data) {
  Trigger(Roles::RESPONSE_HEROTYPECHANGE, 0);
  auto* row = HeroProfessionConfigManager::inst()->GetConfig(ToNumber<int>(data.btnName).value_or(0));
  auto& heroes = RoleDataProxy::inst()->HeroList;
  // The button's name is the wanted profession, while the hero to tap is the one who has the
  // profession before it. Without a row nobody matches and the jump fails.
  auto hero = std::ranges::find_if(heroes, [&](auto& one) { return row && one->id == row->pre_profession; });
  hero == heroes.end() ? FailJump() : waitTargetPanelOpen({data.panelName, ToText((*hero)->uid)});
}

void MainlineTaskSystem::selectTargetTransferToggle(int heroId, const MainLineData& data) {
  TryUntil([this, heroId, data] {
    // The panel has to be showing, though not in front, before it is told which toggle to open.
    if (!GUIManager::GetViewIsShowingByViewID(ViewPrefabName::RoleTransferPanel)) return false;
    Trigger(Roles::ROLETRANSFERJUMPTOTOGGLE, heroId);
    waitTargetPanelOpen(data);
    return true;
  });
}

// ---- Drawings and areas: their lists may still have to open

void MainlineTaskSystem::selectTargetEquipPage(int equipId) {
  if (!GUIManager::GetViewIsShowingByViewID(ViewPrefabName::EquipMakeUI)) {
    // The id is put aside until the list opens; resetSelectTargetEquipType then calls this method
    // again.
    resetEquipId = equipId;
    return;
  }
  int made = ToMake(equipId);
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(equipId);
  std::string lesson = row ? row->unlock_dec : "";
  if (!made) {
    ShowRefusal("该图纸尚未解锁");
    // The lesson goes into the jump before FailJump, which brings up the dialogue.
    if (auto jump = Jump().CurData()) jump->dialog = lesson;
    return FailJump();
  }
  // The page shows another drawing than the task names, so the player is told how the two belong
  // together.
  if (made != equipId) ShowTip(lesson);
  Trigger(GameEventType::EquipEvent::EQUIP_SHOWTARGETTYPE, made);
  // Turning the page needs no touch, so the step moves on by itself.
  Jump().nextOperation(false);
}

void MainlineTaskSystem::selectTargetEquip(const MainLineData& data) {
  // The same way through ToMake as for the page, so that the finger lands on the drawing whose
  // page was opened.
  waitTargetPanelOpen({data.panelName, ToText(ToMake(ToNumber<int>(data.btnName).value_or(0)))});
}

void MainlineTaskSystem::resetSelectTargetEquipType() {
  // Taken out before the call, because selectTargetEquipPage may put it aside again. A request
  // whose jump is over is dropped.
  int equipId = std::exchange(resetEquipId, -1);
  if (Jump().isDoing && equipId != -1) selectTargetEquipPage(equipId);
}

void MainlineTaskSystem::selectTargetExplore(const MainLineData& data) {
  if (!GUIManager::GetViewIsShowingByViewID(ViewPrefabName::ExplorePanelUI)) {
    // As with the drawings, the request waits until resetTargetExplore finds the panel open.
    exploreData = data;
    return;
  }
  int item = ToNumber<int>(data.btnName).value_or(0);
  // The button's name is an item here, and the row is the area that drops it.
  const auto* row = ExploreInstanceConfigManager::inst()->GetConfigByDropid(item);
  if (!row) {
    LogError("输出 副本是空");
    return FailJump();
  }
  constexpr int kJourney = 1;
  Trigger(GameEventType::ExploreEvent::Explore_JumpToTargetExplore, row->instance_group);
  // Type 1 has its buttons named by item, the others by boss, so the name to look for depends on
  // the row.
  waitTargetPanelOpen({data.panelName, row->instance_type == kJourney ? data.btnName : ToText(row->boss_id)});
}

void MainlineTaskSystem::resetTargetExplore() {
  // Cleared first, so that an old request cannot answer a later opening of the panel.
  auto data = std::exchange(exploreData, {});
  if (Jump().isDoing && data) selectTargetExplore(*data);
}

}  // namespace game
