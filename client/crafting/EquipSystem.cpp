/*
 * Carries the wishes of the crafting windows to the server and keeps the player from waiting for
 * it. A start is checked, played at once on the local data by LocalMakeEquip and put into
 * _makeStartList; SyncEquipMakerData sends what has gathered there and keeps a copy in
 * startsOnTheWay_. If the server refuses a batch, the local data is out of step, and Resync asks
 * for everything again. currSlotHandler is the slot for the next start, or -1 while none is
 * chosen.
 */
#include "client/crafting/EquipSystem.h"

#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Tips.h"
#include "client/net/NetworkManager.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Production = GameEventType::ProductionEvent;
using Equip = GameEventType::EquipEvent;

}  // namespace

// Handlers are reached through events, so what a Trigger passes has to fit the method named here:
// EQUIP_FAVORITE, for one, brings an id and a bool.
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
  EquipDataProxy::inst()->onReady.Add(Stay(), [] { PlaySound(kReadySound); });
  events->AddListener(GameEventType::NETWORK_RELINK, this, &EquipSystem::OnRelink);

  OnReply(this, &EquipSystem::OnEquipDataResp,
          [] { Trigger(GameEventType::SHOWUI_MSGBOX, LocalText("更新装备数据失败!")); });
  OnReply(this, &EquipSystem::EquipMakeStartResp, [this] {
    // The front is the oldest batch, which is the one refused, as batches are sent in turn. Its
    // materials are already used up locally, so dropping it is not enough and the data has to be
    // fetched again.
    if (!startsOnTheWay_.empty()) startsOnTheWay_.pop_front();
    isOutOfStep_ = true;
    ResyncSoon();
  });
  OnReply(this, &EquipSystem::EquipMakeEndResp);
  OnReply(this, &EquipSystem::EquipMakeRefreshResp);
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
  // Makes the answer to a question that is still open worthless, so it cannot start a making after
  // the reset.
  ++question_;
}

void EquipSystem::getEquipInfo() { Send(Request_Equip_Data()); }

// ---- The start of a making

bool EquipSystem::ChooseSlot() {
  // A slot chosen earlier is kept while it is idle; otherwise an idle one is looked for. If none
  // is found the player is told, and the caller must stop.
  auto chosen = Crafting().GetMakeSlot(currSlotHandler);
  if (!chosen || chosen->makeState != MakingSlot::kIdle)
    currSlotHandler = Crafting().GetIdleEquipMakeSlot(-1);
  if (currSlotHandler != -1) return true;
  PlaySound(kRefusedSound);
  ShowTip("没有空的槽");
  return false;
}

// Slot and materials are checked before the player is asked about anything. Without warnings the
// making starts at once; with them it waits for his consent, and both checks run again.
void EquipSystem::EquipMakeStart(int equipDrawingId) {
  if (!ChooseSlot() || !CheckMakeEquipRes(equipDrawingId)) return;
  auto drawing = Crafting().GetEquipData(equipDrawingId);
  if (!drawing) return;
  auto warnings = GetWarnings(*drawing);
  if (warnings.empty()) return requestEquipMake(equipDrawingId);
  // The answer counts once. By then the slot may be taken and a material gone.
  std::function<void()> agreed = Bind(this, [this, equipDrawingId, question = ++question_] {
    // A later question raises the number and so cancels this one. Raising it again below cancels a
    // second call of the same answer: asked as question 4, the first call finds 4 and makes it 5,
    // and the second finds no match.
    if (question != question_) return;
    ++question_;
    if (ChooseSlot() && CheckMakeEquipRes(equipDrawingId)) requestEquipMake(equipDrawingId);
  });
  Tell("UseAdvancedOrLockEquipTipsEvent.UseAdvancedOrLockEquipFromCS", warnings, agreed);
}

void EquipSystem::requestEquipMake(int equipDrawingId) {
  // Nothing has been used up yet at this point, so a start without a connection leaves no trace.
  if (!NetworkManager::inst()->isOnline) return ShowTip("无法链接服务器");
  constexpr int kStartSound = 38;
  PlaySound(kStartSound);
  // Carries the time of the touch by the server's clock, because the batch may leave up to a
  // second later or more.
  MakeStartSlot start{currSlotHandler, equipDrawingId, int(ServerNow())};
  _makeStartList.push_back(start);
  LocalMakeEquip(start);
  // LocalMakeEquip has just taken the slot. If no other is idle, nothing more can be started, and
  // the windows for it close.
  if (Crafting().GetIdleEquipMakeSlot(currSlotHandler) == -1) {
    hideEquipListUI();
    Trigger(GameEventType::MainlineTaskEvent::SETTIMERRESET, true);
    hideLackResUI();
  }
  // The slot is taken now, so the next start has to choose its own.
  currSlotHandler = -1;
  CheckEquipMakerList();
}

// Does on the client what the start means: uses up components and materials, and sets the slot to
// work. With the drawing or the slot missing, nothing is changed.
void EquipSystem::LocalMakeEquip(const MakeStartSlot& start) {
  auto drawing = Crafting().GetEquipData(start.equipDrawingId);
  auto slot = Crafting().GetMakeSlot(start.slotId);
  if (!drawing || !slot) return;
  drawing->isNew = false;
  UseComponent(drawing->specialRes_1);
  UseComponent(drawing->specialRes_2);
  for (const needMaterialsInfo& need : drawing->needRes) {
    ItemBagProxy::inst()->UseItem(need.needId, need.needCount);
    RefreshResProductionBar(need.needId);
  }
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(start.equipDrawingId);
  Trigger(GameEventType::SHOWUI_TEXTMSGTIP, LocalText("开始制作{0}", {LocalText(row->name)}), kWarningColor);
  slot->StartWork(start.equipDrawingId, drawing->makeTime, drawing->makeTime, MakingSlot::kMaking);
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Normal);
}

// ---- Telling the server

void EquipSystem::CheckEquipMakerList() {
  constexpr float kBatchSeconds = 1;
  // Each start sets the second going anew, so starts in quick succession travel together. With
  // slots to spare, starts at 0 and 0.6 seconds leave at 1.6. A start that takes the last idle
  // slot sends the batch at once, as no other can follow.
  if (SendMakeidTimerId > 0) GameTimer::inst()->RemoveTimer(std::exchange(SendMakeidTimerId, 0));
  if (Crafting().GetIdleEquipMakeSlot(-1) == -1) return SyncEquipMakerData();
  SendMakeidTimerId = GameTimer::inst()->AddTimer(this, kBatchSeconds, 1, [this] {
    // The timer is over, so its id is forgotten before a later start could try to remove it.
    SendMakeidTimerId = 0;
    SyncEquipMakerData();
  });
}

void EquipSystem::SyncEquipMakerData() {
  // Lets other requests call this first without asking whether a start is waiting.
  if (_makeStartList.empty()) return;
  Request_Equip_MakeStart request;
  // Empties the waiting list and keeps the batch until it is answered. New starts then gather in a
  // list of their own.
  request.makeStartList = startsOnTheWay_.emplace_back(std::exchange(_makeStartList, {}));
  SendInTurn(request);
}

// While a start is waiting or on its way, the server's numbers may still contain materials that
// are used up here. The bag is told that the server knows only once both lists are empty.
void EquipSystem::LetBagFollow() {
  if (startsOnTheWay_.empty() && _makeStartList.empty()) ItemBagProxy::inst()->ServerKnowsUses();
}

void EquipSystem::Resync() {
  // Cleared before asking, so that a refusal arriving later can set it again and bring about
  // another round.
  isOutOfStep_ = false;
  LetBagFollow();
  ShowTip("数据异常，已重新同步");
  AskForAll();
}

void EquipSystem::AskForAll() {
  getEquipInfo();
  Trigger(GameEventType::BagEvent::BAG_GET_DATA);
}

// After a break the data is fetched in either case; the player is told only if a start had failed.
void EquipSystem::OnRelink() { isOutOfStep_ ? Resync() : AskForAll(); }

void EquipSystem::EquipSlotUpdate(int slotId) { Send(Of(&Request_Equip_MakeRefresh::slotId, slotId)); }

// While there is no server, this waits until it is back.
void EquipSystem::ResyncSoon() {
  constexpr float kSeconds = 5;
  // Refusals in a row put the timer off, so they end in one round, five seconds after the last.
  GameTimer::inst()->RemoveTimer(resyncTimer_);
  resyncTimer_ = GameTimer::inst()->AddTimer(this, kSeconds, 1, [this] {
    // Without a connection the flag stays set, and OnRelink does the work instead.
    if (isOutOfStep_ && NetworkManager::inst()->isOnline) Resync();
  });
}

// Takes back a start that has not been sent yet. False means that none is waiting for this slot,
// for instance because its batch has left already.
bool EquipSystem::DropStart(int slotId) {
  auto start = std::ranges::find(_makeStartList, slotId, &MakeStartSlot::slotId);
  if (start == _makeStartList.end()) return false;
  _makeStartList.erase(start);
  return true;
}

// ---- What the player asks for

void EquipSystem::EquipMakeFaster(int slotId, int useGem) {
  SyncEquipMakerData();  // it may have begun a moment ago
  Request_Equip_MakeFaster request;
  request.slotId = slotId;
  request.useGem = useGem;
  SendOnce(this, request, slotId);
}

void EquipSystem::Equipmaked(int slotId) {
  // Checked before anything is sent, so the finished piece stays in its slot while the bag is
  // full.
  if (!ItemBagProxy::inst()->HasRoom()) return ShowTip("仓库已满，请升级您的保险柜！", {}, kWarningColor);
  SyncEquipMakerData();  // the room may come from what a making has just used up
  SendOnce(this, Of(&Request_Equip_MakeEnd::slotId, slotId), slotId);
}

// The store is changed ahead of the answer. A drawing that is not in the store skips that step,
// but the request is still sent.
void EquipSystem::EquipFavorite(int equipDrawingId, bool favorite) {
  // The list may be seen again before the server answers.
  if (auto drawing = Crafting().GetEquipData(equipDrawingId)) drawing->favorite = favorite;
  Request_Equip_FavoriteEquip request;
  request.equipDrawingId = equipDrawingId;
  request.favorite = favorite;
  Send(request);
}

// Changes nothing locally; stars and stock wait for the answer.
void EquipSystem::request_equipStarUP(int equipDrawingId) {
  SendOnce(this, Of(&Request_Hero_UseEquipItem::equipId, equipDrawingId), equipDrawingId);
}

}  // namespace game
