#include "client/crafting/EquipSystem.h"

#include "client/city/CityDataProxy.h"
#include "client/config/GuideConfig.h"
#include "client/config/ShopConfig.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/crafting/MakingRules.h"
#include "client/heroes/RoleDataProxy.h"
#include "client/items/ItemBagProxy.h"
#include "client/net/NetworkManager.h"
#include "client/net/Refused.h"
#include "client/platform/PlatformManager.h"
#include "client/player/UserDataProxy.h"
#include "client/prizes/TreasureBoxDataProxy.h"
#include "client/shop/ShopDataProxy.h"
#include "client/tasks/GuideDataProxy.h"
#include "client/tasks/GuideManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Sounds.h"
#include "client/ui/Tips.h"

namespace game {
namespace {

using Production = GameEventType::ProductionEvent;
using Equip = GameEventType::EquipEvent;

enum { kStartSound = 38, kRefusedSound = 39 };
enum HelpType { kNoBuilding = 1, kNoBin, kNoShelf };

constexpr Color kWarningColor{1, 0xD9 / 255.0f, 7 / 255.0f, 1};
constexpr int kOutOfStep = int(Refused::kOutOfStep);
constexpr float kBatchSeconds = 1, kSecondsToAskAgain = 5;

// The stacks that a component may come from, in the order in which they are used up.
std::vector<std::shared_ptr<EquipItem>> StacksFor(int equipId) {
  std::vector<std::shared_ptr<EquipItem>> stacks;
  EquipConfigManager* rows = EquipConfigManager::inst();
  const EquipQualityConfig* wanted = rows->GetEquipQualityConfig(equipId);
  if (!wanted) return stacks;
  for (int quality : QualitiesFor(wanted->quality))
    if (auto* row = rows->GetEquipQualityConfig(wanted->equip_id, quality))
      if (auto stack = ItemBagProxy::inst()->GetEquipItem(row->id)) stacks.push_back(stack);
  return stacks;
}

void StartWork(const MakingSlot& record) {
  auto slot = Crafting().GetMakeSlot(record.slotId);
  if (!slot) return;
  if (record.equipDrawingId > 0)
    slot->StartWork(record.equipDrawingId, record.remainTime, record.endTime - record.startTime,
                    record.makingState);
  else
    slot->EndMake();
}

void AnnounceDrawing(ReceiveInfoUIType type, int drawingId, int count = 1) {
  AnnouncePopUp(std::make_shared<queueItem>(type, "", drawingId, 0, count));
}

// The row about a material whose workshop in the town is still locked.
const helpConfig* MissingBuilding(int itemId) {
  const helpConfig* row = GameHelpNavigationConfigManager::inst()->GetHelpConfigBytyp(kNoBuilding, itemId);
  if (!row || row->triggered_val_2.empty()) return nullptr;
  auto building = CityDataProxy::inst()->GetBuildingData(row->triggered_val_2.front());
  return building && building->IsLocked() ? row : nullptr;
}

// The row for which none of its furniture stands in the shop.
const helpConfig* MissingFurniture(HelpType type, int subject) {
  const helpConfig* row = GameHelpNavigationConfigManager::inst()->GetHelpConfigBytyp(type, subject);
  auto& shop = ShopDataProxy::inst()->shopData;
  if (!row || !shop) return nullptr;
  return std::ranges::any_of(row->triggered_val_2, [&](int id) { return shop->hasFurnitureInShop(id); })
             ? nullptr
             : row;
}

}  // namespace

void EquipSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_EQUIPLIST, this, &EquipSystem::openEquipListUI);
  events->AddListener(GameEventType::HIDEUI_EQUIPLIST, this, &EquipSystem::hideEquipListUI);
  events->AddListener(Equip::EQUIP_PRODUCTION_SELECT, this, &EquipSystem::SelectEquip);
  events->AddListener(Equip::EQUIP_UPDATEINFO, this, &EquipSystem::getEquipInfo);
  events->AddListener(Production::EQUIP_PRODUCTIONLIST_MAKED, this, &EquipSystem::Equipmaked);
  events->AddListener(Production::EQUIP_PRODUCTIONLIST_START, this, &EquipSystem::EquipMakeStart);
  events->AddListener(Production::EQUIP_PRODUCTIONLIST_UPDATE, this, &EquipSystem::EquipSlotUpdate);
  events->AddListener(Production::UIRefresh_CheckMakeEquipRes, this, &EquipSystem::_checkMakeEquipRes);
  events->AddListener(Production::RES_PRODUCTIONLIST_REFRESHUI, this, &EquipSystem::RefreshResProductionBar);
  events->AddListener(Production::UIHandle_BuyMakeSlot, this, &EquipSystem::BuyMakingSlot);
  events->AddListener(Production::UIHandle_SHOW_MAKINGSLOTINFO, this, &EquipSystem::ShowMakingSlotInfo);
  events->AddListener(Production::EQUIP_PRODUCTIONLIST_Faster, this, &EquipSystem::EquipMakeFaster);
  events->AddListener(GameEventType::BagEvent::BAG_RES_UPDATE, this, &EquipSystem::OnResItemChange);
  events->AddListener(GameEventType::SHOWUI_EQUIPINFOUI, this, &EquipSystem::showEquipDrawingsInfoUI);
  events->AddListener(GameEventType::SHOWUI_EQUIPINFOUIBYDRAWINGID, this,
                      &EquipSystem::showEquipInfoByEquipDrawingId);
  events->AddListener(GameEventType::HIDEUI_EQUIPINFOUI, this, &EquipSystem::hideEquipDrawingsInfoUI);
  events->AddListener(Equip::EQUIP_FAVORITE, this, &EquipSystem::EquipFavorite);
  events->AddListener(Equip::EQUIP_Required, this, &EquipSystem::OpenRequiredUI);
  events->AddListener(Equip::EQUIP_SHOWMAKELIST, this, &EquipSystem::ShowMakeEquipList);
  events->AddListener(Equip::EQUIP_SHOWTARGETTYPE, this, &EquipSystem::showTargetEquipType);
  events->AddListener(Equip::EQUIP_SHOWREFRESH, this, &EquipSystem::RefreshEquipListUI);
  events->AddListener(GameEventType::RefreshUI_EquipInfoUIStarUp, this,
                      &EquipSystem::refreshEquipInfoUIStarUp);
  events->AddListener(GameEventType::BagEvent::ShopDesign_Resource_BuyProduction, this,
                      &EquipSystem::showResourceBuyProductionUI);
  events->AddListener(Equip::EQUIP_STARUP, this, &EquipSystem::request_equipStarUP);
  events->AddListener(Production::SyncUpdateProductionData, this, &EquipSystem::SyncEquipMakerData);
  events->AddListener(GameEventType::NETWORK_RELINK, this,
                      [this] { isOutOfStep_ ? Resync() : AskForAll(); });

  OnReply(this, &EquipSystem::OnEquipDataResp,
          [] { Trigger(GameEventType::SHOWUI_MSGBOX, LocalText("更新装备数据失败!")); });
  OnReply(this, &EquipSystem::EquipMakeStartResp, [this] {
    if (!startsOnTheWay_.empty()) startsOnTheWay_.pop_front();
    isOutOfStep_ = true;
    AskAgain();
  });
  OnReply(this, &EquipSystem::EquipMakeEndResp);
  OnReply(this, &EquipSystem::EquipMakeRefreshResp, [this] { AskAgain(); });
  OnReply(this, &EquipSystem::EquipInfoChange);
  OnReply(this, &EquipSystem::EquipBuySlotResp);
  OnReply(this, &EquipSystem::EquipMakeFasterResp);
  OnReply(this, &EquipSystem::OnEquipMakingListUpdate);
  OnReply(this, &EquipSystem::equipStarUpResp);
}

void EquipSystem::ReInitSystem() {
  _makeStartList.clear();
  lackResItems.clear();
  startsOnTheWay_.clear();
  isOutOfStep_ = false;
  currSlotHandler = -1;
  ++question_;
}

void EquipSystem::getEquipInfo() { Send(Request_Equip_Data()); }

// ---- The start of a making

bool EquipSystem::ChooseSlot() {
  auto chosen = Crafting().GetMakeSlot(currSlotHandler);
  if (!chosen || chosen->makeState != EquipMakerSlot::kIdle)
    currSlotHandler = Crafting().GetIdleEquipMakeSlot(-1);
  if (currSlotHandler != -1) return true;
  PlaySound(kRefusedSound);
  ShowTip("没有空的槽");
  return false;
}

void EquipSystem::EquipMakeStart(int equipDrawingId) {
  if (!ChooseSlot() || !CheckMakeEquipRes(equipDrawingId)) return;
  auto warnings = GetWarnings(*Crafting().GetEquipData(equipDrawingId));
  if (warnings.empty()) return requestEquipMake(equipDrawingId);
  // The answer counts once. By then the slot may be taken and a material gone.
  std::function<void()> agreed = Bind(this, [this, equipDrawingId, question = ++question_] {
    if (question != question_) return;
    ++question_;
    if (ChooseSlot() && CheckMakeEquipRes(equipDrawingId)) requestEquipMake(equipDrawingId);
  });
  Tell("UseAdvancedOrLockEquipTipsEvent.UseAdvancedOrLockEquipFromCS", warnings, agreed);
}

void EquipSystem::requestEquipMake(int equipDrawingId) {
  if (!NetworkManager::inst()->isOnline) return ShowTip("无法链接服务器");
  PlaySound(kStartSound);
  MakeStartSlot start{currSlotHandler, equipDrawingId, ServerNow()};
  _makeStartList.push_back(start);
  LocalMakeEquip(start);
  if (Crafting().GetIdleEquipMakeSlot(currSlotHandler) == -1) {
    hideEquipListUI();
    Trigger(GameEventType::MainlineTaskEvent::SETTIMERRESET, true);
    hideLackResUI();
  }
  currSlotHandler = -1;
  CheckEquipMakerList();
}

void EquipSystem::LocalMakeEquip(const MakeStartSlot& start) {
  auto drawing = Crafting().GetEquipData(start.equipDrawingId);
  auto slot = Crafting().GetMakeSlot(start.slotId);
  if (!drawing || !slot) return;
  UseComponent(drawing->specialRes_1);
  UseComponent(drawing->specialRes_2);
  for (const needMaterialsInfo& need : drawing->needRes) {
    ItemBagProxy::inst()->UseItem(need.needId, need.needCount);
    RefreshResProductionBar(need.needId);
  }
  drawing->isNew = false;
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(start.equipDrawingId);
  Trigger(GameEventType::SHOWUI_TEXTMSGTIP, LocalText("开始制作") + LocalText(row->name), kWarningColor);
  slot->StartWork(start.equipDrawingId, drawing->makeTime, drawing->makeTime, EquipMakerSlot::kMaking);
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Normal);
}

void EquipSystem::UseComponent(const needMaterialsInfo& need) {
  if (need.needId <= 0) return;
  if (need.type == need.kItem) ItemBagProxy::inst()->UseItem(need.needId, need.needCount);
  if (need.type != need.kEquipment) return;
  int left = need.needCount;
  for (auto& stack : StacksFor(need.needId)) {
    if (left < 1) break;
    int used = std::min(left, stack->count);
    ItemBagProxy::inst()->UseEquip(stack->itemUid, used);
    left -= used;
  }
}

// ---- Telling the server

void EquipSystem::CheckEquipMakerList() {
  if (SendMakeidTimerId > 0) GameTimer::inst()->RemoveTimer(std::exchange(SendMakeidTimerId, 0));
  if (Crafting().GetIdleEquipMakeSlot(-1) == -1) return SyncEquipMakerData();
  SendMakeidTimerId = GameTimer::inst()->AddTimer(this, kBatchSeconds, 1, [this] {
    SendMakeidTimerId = 0;
    SyncEquipMakerData();
  });
}

void EquipSystem::SyncEquipMakerData() {
  if (_makeStartList.empty()) return;
  Request_Equip_MakeStart request;
  request.makeStartList = startsOnTheWay_.emplace_back(std::exchange(_makeStartList, {}));
  Send(request);
}

void EquipSystem::EquipMakeStartResp(const Reply<Response_Equip_MakeStart>& reply) {
  if (!startsOnTheWay_.empty()) startsOnTheWay_.pop_front();  // answers come in the order of their requests
  if (reply->errorCode) return Resync();
  for (const MakingSlot& record : reply->makingList) StartWork(record);
  LetBagFollow();
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Refresh);
}

void EquipSystem::LetBagFollow() {
  if (startsOnTheWay_.empty() && _makeStartList.empty()) ItemBagProxy::inst()->ServerKnowsUses();
}

void EquipSystem::Resync() {
  isOutOfStep_ = false;
  LetBagFollow();
  ShowTip("数据异常，已重新同步");
  AskForAll();
}

void EquipSystem::AskForAll() {
  getEquipInfo();
  Trigger(GameEventType::BagEvent::BAG_GET_DATA);
}

void EquipSystem::EquipSlotUpdate(int slotId) {
  Request_Equip_MakeRefresh request;
  request.slotId = slotId;
  Send(request);
}

void EquipSystem::EquipMakeRefreshResp(const Reply<Response_Equip_MakeRefresh>& reply) {
  const MakingSlot& record = reply->makingSlot;
  if (!reply->errorCode && Crafting().GetMakeSlot(record.slotId)) {
    StartWork(record);
    RefreshMakingView(record.slotId, record.makingState);
    if (DropStart(record.slotId)) Resync();
  }
  if (reply->errorCode) AskAgain();
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Refresh);
}

// A slot asks once when its time is over; without an answer it would never be done. While there is no server, all waits
// until it is back.
void EquipSystem::AskAgain() {
  if (askAgainTimer_ > 0) return;
  askAgainTimer_ = GameTimer::inst()->AddTimer(this, kSecondsToAskAgain, 1, [this] {
    askAgainTimer_ = 0;
    if (!NetworkManager::inst()->isOnline) return;
    if (isOutOfStep_) return Resync();
    for (auto& slot : Crafting().equipSlotList)
      if (slot->makeState == EquipMakerSlot::kMaking && slot->currTime <= 0) EquipSlotUpdate(slot->slotId);
  });
}

bool EquipSystem::DropStart(int slotId) {
  auto start = std::ranges::find(_makeStartList, slotId, &MakeStartSlot::slotId);
  if (start == _makeStartList.end()) return false;
  _makeStartList.erase(start);
  return true;
}

void EquipSystem::EquipMakeFaster(int slotId, int useGem) {
  Request_Equip_MakeFaster request;
  request.slotId = slotId;
  request.useGem = useGem;
  SendOnce(this, request, slotId);
}

void EquipSystem::EquipMakeFasterResp(const Reply<Response_Equip_MakeFaster>& reply) {
  if (reply->errorCode) return;
  StartWork(reply->makingSlot);
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Normal);
  RefreshMakingView(reply->makingSlot.slotId, reply->makingSlot.makingState);
}

// ---- The finished piece

void EquipSystem::Equipmaked(int slotId) {
  ItemBagProxy* bag = ItemBagProxy::inst();
  if (bag->GetEquipInventory() >= bag->bagCountLimit())
    return ShowTip("仓库已满，请升级您的保险柜！", {}, kWarningColor);
  Request_Equip_MakeEnd request;
  request.slotId = slotId;
  SendOnce(this, request, slotId);
}

void EquipSystem::EquipMakeEndResp(const Reply<Response_Equip_MakeEnd>& reply) {
  int slotId = reply->makingSlot.slotId;
  if (!reply->errorCode || reply->errorCode == kOutOfStep) {
    if (auto slot = Crafting().GetMakeSlot(slotId)) slot->EndMake();
    if (DropStart(slotId) || reply->errorCode) Resync();
  }
  if (!reply->errorCode) AnnouncePiece(*reply);
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::MakeEnd);
  HideMakingView();
}

void EquipSystem::AnnouncePiece(const Response_Equip_MakeEnd& made) {
  const BagEquip& piece = made.bagEquip;
  if (made.starEffectType > 0)
    AnnouncePopUp(
        std::make_shared<Award_AboutVal>(ReceiveInfoUIType(made.starEffectType + 5), piece.equipId));
  const EquipQualityConfig* row = EquipConfigManager::inst()->GetEquipQualityConfig(piece.equipId);
  if (!row) return;
  bool isDouble = made.starEffectType + 5 == int(ReceiveInfoUIType::StarUpEffectTrigger_double);
  if (row->quality > 1)
    for (int i = 0; i < (isDouble ? 2 : 1); ++i)
      AnnouncePopUp(
          std::make_shared<queueItem>(ReceiveInfoUIType::AdvacedEquip, piece.equipUid, piece.equipId, 0, 1));
  if (made.rewardPiece > 0)
    AnnouncePopUp(std::make_shared<queueItem>(ReceiveInfoUIType::GetItem, "", 0, StaticConstants::drawingID,
                                              made.rewardPiece));
  Trigger(Equip::SET_EQUIPFLY, made.makingSlot.slotId, piece.equipUid, made.toStoreBasket);
  if (GuideDataProxy::inst()->CurInfo().isAllOver) HintAtShelf(row->equip_id);
}

// Nothing in the shop can show such a piece.
void EquipSystem::HintAtShelf(int drawingId) {
  const auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId);
  const helpConfig* help = drawing ? MissingFurniture(kNoShelf, drawing->sub_type) : nullptr;
  if (!help || help->triggered_val_2.empty()) return;
  int furnitureId = help->triggered_val_2.front();
  if (!HotfixBridge::inst()->GetTriggerIsTrig(furnitureId))
    Tell("CheckGuideTrigger", 2, furnitureId);
  else if (!GuideManager::inst()->isInTriggerGuide)
    Tell("ShowUI_GameHintUI", help->id);
}

// ---- Drawings and slots as the server has them

void EquipSystem::OnEquipDataResp(const Reply<Response_Equip_Data>& reply) {
  if (reply->errorCode) return;
  for (const EquipInfo& info : reply->equipList) Crafting().updateEquipInfo(info, false);
  SetSlots(reply->makingList);
}

void EquipSystem::OnEquipMakingListUpdate(const Reply<Response_Equip_MakingList>& reply) {
  if (!reply->errorCode) SetSlots(reply->makingList);
}

void EquipSystem::SetSlots(const std::vector<MakingSlot>& slots) {
  Crafting().ClearMakeSlots();
  for (const MakingSlot& record : slots) {
    if (!Crafting().GetMakeSlot(record.slotId)) Crafting().AddMakeSlot(record.slotId);
    StartWork(record);
  }
  for (const auto& batch : startsOnTheWay_) KeepGoing(batch);
  KeepGoing(_makeStartList);
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Normal);
}

// The server did not know these starts yet when it told its slots.
void EquipSystem::KeepGoing(const std::vector<MakeStartSlot>& starts) {
  for (const MakeStartSlot& start : starts) {
    auto slot = Crafting().GetMakeSlot(start.slotId);
    auto drawing = Crafting().GetEquipData(start.equipDrawingId);
    if (!slot || !drawing || slot->makeState != EquipMakerSlot::kIdle) continue;
    double left = drawing->makeTime - (GameTimer::inst()->serverNow() - start.startTime);
    slot->StartWork(start.equipDrawingId, std::max(1.0, left), drawing->makeTime, EquipMakerSlot::kMaking);
  }
}

void EquipSystem::EquipInfoChange(const Reply<Response_Equip_EquipInfoChange>& reply) {
  if (reply->errorCode) return;
  EquipInfo info = reply->equipInfo;
  int id = info.equipDrawingId;
  if (auto known = Crafting().GetEquipData(id)) {
    int reached = info.progressLevel - 1;
    bool isTold = info.progressLevel > known->progressLevel && reached < int(known->progresInfoList.size()) &&
                  known->progresInfoList[reached].type != int(MilestoneReward::kUnlocksDrawing);
    Crafting().updateEquipInfo(info, false);
    if (isTold) AnnounceDrawing(ReceiveInfoUIType::DrawingUpLv, id);
    return;
  }
  if (reply->quiet != 1) {
    // One that lay in a treasure box is shown there.
    if (info.equipState == 2 && !TreasureBoxDataProxy::inst()->isOpening)
      AnnounceDrawing(ReceiveInfoUIType::ActivateDrawing, id);
    if (info.equipState == 1) {
      LogGameEvent("Unlock Drawing", ToText(id));
      AnnounceDrawing(ReceiveInfoUIType::UnLockDrawing, id);
    }
  }
  Crafting().SetNewEquipDrawing(id);
  info.lastMakeTime = info.activateTime;
  Crafting().updateEquipInfo(info, true);
}

void EquipSystem::EquipFavorite(int equipDrawingId, bool favorite) {
  Request_Equip_FavoriteEquip request;
  request.equipDrawingId = equipDrawingId;
  request.favorite = favorite;
  Send(request);
}

void EquipSystem::request_equipStarUP(int equipDrawingId) {
  Request_Hero_UseEquipItem request;
  request.equipId = equipDrawingId;
  SendOnce(this, request, equipDrawingId);
}

void EquipSystem::equipStarUpResp(const Reply<Response_Hero_UseEquipItem>& reply) {
  if (reply->errorCode || reply->itemUse) return;
  AnnounceDrawing(ReceiveInfoUIType::DrawingStarUp, reply->equipDrawingId, 0);
  Trigger(GameEventType::RefreshUI_EquipInfoUIStarUp);
  Trigger(Equip::EQUIP_STARUPSUCCESS, reply->equipDrawingId);
}

// ---- Costs

bool EquipSystem::CheckMakeEquipRes(int equipDrawingId) {
  auto refuse = [] {
    PlaySound(kRefusedSound);
    return false;
  };
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(equipDrawingId);
  auto drawing = Crafting().GetEquipData(equipDrawingId);
  if (!row || !drawing) return refuse();
  auto nameOf = [](int workerId) {
    const WorkerConfig* worker = WorkerConfigManager::inst()->GetConfig(workerId);
    return worker ? LocalText(worker->name) : "";
  };
  auto workerOf = [](int id) {
    auto worker = RoleDataProxy::inst()->GetWorker(id);
    return worker && worker->state == EWorkerState::Unlock ? worker : nullptr;
  };
  for (int id : row->artisan_id) {
    if (id <= 0 || workerOf(id)) continue;
    ShowRefusal("需要招募工匠{0}", {nameOf(id)});
    return refuse();
  }
  for (size_t i = 0; i < std::min(row->artisan_id.size(), row->artisan_lv.size()); ++i) {
    auto worker = workerOf(row->artisan_id[i]);
    if (!worker || worker->level >= row->artisan_lv[i]) continue;
    ShowTip("需要工匠{0}达到等级{1}", {nameOf(worker->id), ToText(row->artisan_lv[i])}, kWarningColor);
    return refuse();
  }

  lackResItems.clear();
  for (const needMaterialsInfo& need : drawing->needRes) checkRes(need);
  for (const needMaterialsInfo& need : {drawing->specialRes_1, drawing->specialRes_2})
    if (need.needId > 0) checkRes(need);
  if (lackResItems.empty()) return true;
  _lackResEquipDrawingId = equipDrawingId;
  showLackResUIView();
  return refuse();
}

bool EquipSystem::checkRes(const needMaterialsInfo& need) {
  int64_t has = 0;
  if (need.type == need.kEquipment)
    for (auto& stack : StacksFor(need.needId)) has += stack->count;
  else
    has = ItemBagProxy::inst()->resItemCount(need.needId);
  if (has < need.needCount) lackResItems.push_back(need);
  return has >= need.needCount;
}

// A material that nobody in the town makes yet leads to who could; one that has no bin leads to that. Otherwise a window
// shows what is short.
void EquipSystem::showLackResUIView() {
  for (const needMaterialsInfo& need : lackResItems) {
    const helpConfig* help = need.type == need.kMaterial ? MissingBuilding(need.needId) : nullptr;
    if (!help && need.type == need.kMaterial) help = MissingFurniture(kNoBin, need.needId);
    if (help) return Tell("ShowUI_GameHintUI", help->id);
    checkLackResUI();
  }
}

// After something was bought: for the drawing whose shortage is on the screen, and no other.
void EquipSystem::_checkMakeEquipRes() {
  if (Crafting().lackResIsShowing && CheckMakeEquipRes(_lackResEquipDrawingId)) hideLackResUI();
}

std::vector<UseAdvancedOrLockEquipTipsData> EquipSystem::GetWarnings(const EquipData& drawing) const {
  std::vector<UseAdvancedOrLockEquipTipsData> warnings;
  for (const needMaterialsInfo& need : {drawing.specialRes_1, drawing.specialRes_2}) {
    const auto* wanted = EquipConfigManager::inst()->GetEquipQualityConfig(need.needId);
    if (need.type != need.kEquipment || !wanted) continue;
    int left = need.needCount;
    for (auto& stack : StacksFor(need.needId)) {
      if (left < 1) break;
      if (stack->isLock)
        warnings.push_back(
            {0, stack->equipid, LocalText("物品已锁定"), LocalText("此物品当前已锁定。任要使用？")});
      if (stack->quality > wanted->quality)
        warnings.push_back(
            {1, stack->equipid, LocalText("正在使用高稀物品"), LocalText("会被交出。仍要继续吗？")});
      left -= stack->count;
    }
  }
  return warnings;
}

// ---- More slots

void EquipSystem::BuyMakingSlot(int payType) {
  const FieldCostConfig* price =
      FieldConfigManager::inst()->GetFieldConfig(FieldCostConfig::kMaking, Crafting().mskeSlotCount() + 1);
  auto& player = UserDataProxy::inst()->playerData;
  if (!price || !player) return;
  if (payType && player->gem < price->diamond) {
    ShowRefusal("金条不够");
    return checkMakeSlotDirectPurchase(price->diamond);
  }
  if (!payType && !HasMoney(StaticConstants::glodID, price->money)) return;
  if (!payType && int(player->level) < price->level) return ShowRefusal("店主等级不足");
  Request_Equip_BuySlot request;
  request.useGem = payType;
  SendOnce(this, request);
}

void EquipSystem::checkMakeSlotDirectPurchase(int price) {
  Tell("CSCallLua_CheckMakeSlotDirectPurchase", Crafting().mskeSlotCount() + 1, price);
}

void EquipSystem::EquipBuySlotResp(const Reply<Response_Equip_BuySlot>& reply) {
  int slotId = reply->makingSlot.slotId;
  if (!reply->errorCode && !Crafting().GetMakeSlot(slotId)) Crafting().AddMakeSlot(slotId);
  Trigger(GameEventType::HIDEUI_BuyMakingSlot);
  Trigger(Production::UIHanlde_RefreshMakeBtnState);
}

}  // namespace game
