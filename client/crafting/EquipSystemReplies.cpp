// What the server says of drawings and makings.
#include "client/config/GuideConfig.h"
#include "client/config/MakingRules.h"
#include "client/core/GameTimer.h"
#include "client/core/Logger.h"
#include "client/core/StaticConstants.h"
#include "client/crafting/EquipSystem.h"
#include "client/messages/Refused.h"
#include "client/platform/PlatformManager.h"
#include "client/steps/GuideManager.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/ViewPrefabName.h"

namespace game {
namespace {

using Equip = GameEventType::EquipEvent;
using Production = GameEventType::ProductionEvent;

// Brings one local slot in line with a server record. A drawing id above 0 puts the slot to work,
// anything else empties it. An unknown slot id is ignored, so SetSlots adds the slot before it
// calls this.
void StartWork(const MakingSlot& record) {
  auto slot = Crafting().GetMakeSlot(record.slotId);
  if (!slot) return;
  // The full duration is end minus start, taken in 64 bits and then narrowed; the time left
  // travels separately. With start 1000, end 1600 and 200 remaining, the slot gets a duration of
  // 600 with 200 to go.
  if (record.equipDrawingId > 0)
    slot->StartWork(record.equipDrawingId, record.remainTime, int(int64_t(record.endTime) - record.startTime),
                    record.makingState);
  else
    slot->EndMake();
}

void AnnounceDrawing(ReceiveInfoUIType type, int drawingId, int count = 1) {
  AnnouncePopUp(std::make_shared<queueItem>(type, "", drawingId, 0, count));
}

}  // namespace

// ---- Makings

void EquipSystem::EquipMakeStartResp(const Reply<Response_Equip_MakeStart>& reply) {
  // The batch is dropped before the error check because a refused batch is answered too. Left in
  // the queue, it would be started again by the next SetSlots, and later answers would remove the
  // wrong batch.
  if (!startsOnTheWay_.empty()) startsOnTheWay_.pop_front();  // answers come in the order of their requests
  if (reply->errorCode) return Resync();
  for (const MakingSlot& record : reply->makingList) StartWork(record);
  LetBagFollow();
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Refresh);
}

void EquipSystem::EquipMakeRefreshResp(const Reply<Response_Equip_MakeRefresh>& reply) {
  const MakingSlot& record = reply->makingSlot;
  // On an error or an unknown slot nothing is changed here; the slot display is still told to
  // refresh.
  if (!reply->errorCode && Crafting().GetMakeSlot(record.slotId)) {
    StartWork(record);
    RefreshMakingView(record.slotId, record.makingState);
    // The server's record has just replaced what the slot showed. If DropStart reports a start of
    // our own for this slot, the two sides disagree and everything is fetched again.
    if (DropStart(record.slotId)) Resync();
  }
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Refresh);
}

void EquipSystem::EquipMakeFasterResp(const Reply<Response_Equip_MakeFaster>& reply) {
  // A refusal leaves the slot as it was, since no record is applied before this check.
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  StartWork(reply->makingSlot);
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::Normal);
  RefreshMakingView(reply->makingSlot.slotId, reply->makingSlot.makingState);
}

// ---- The finished piece

void EquipSystem::EquipMakeEndResp(const Reply<Response_Equip_MakeEnd>& reply) {
  // Being out of step is handled apart from other refusals. With a full bag the request goes
  // through Equipmaked again and the slot stays untouched; with room in the bag the slot is
  // emptied and the state fetched anew.
  constexpr int kOutOfStep = int(Refused::kOutOfStep);
  int slotId = reply->makingSlot.slotId;
  // The piece before took the last place.
  if (reply->errorCode == kOutOfStep && !ItemBagProxy::inst()->HasRoom()) return Equipmaked(slotId);
  // Other errors skip this branch, so the piece stays in its slot and can be taken later.
  if (!reply->errorCode || reply->errorCode == kOutOfStep) {
    if (auto slot = Crafting().GetMakeSlot(slotId)) slot->EndMake();
    if (DropStart(slotId) || reply->errorCode) Resync();
  } else {
    TellRefusal(Refused(reply->errorCode));
  }
  if (!reply->errorCode) AnnouncePiece(*reply);
  Trigger(Production::UPDATEUI_EQUIP_MAKESLOT, ESlotAnimType::MakeEnd);
  // Has to come after EndMake, because HideMakingView goes by which slots are idle.
  HideMakingView();
}

void EquipSystem::AnnouncePiece(const Response_Equip_MakeEnd& made) {
  const BagEquip& piece = made.bagEquip;
  // The effect number is shifted by 5 to reach its pop-up type, so effect 1 becomes type 6. Zero
  // means no effect and no pop-up. The check for a doubled piece below uses the same shift.
  if (made.starEffectType > 0)
    AnnouncePopUp(
        std::make_shared<Award_AboutVal>(ReceiveInfoUIType(made.starEffectType + 5), piece.equipId));
  const EquipQualityConfig* row = EquipConfigManager::inst()->GetEquipQualityConfig(piece.equipId);
  // Without a configuration row the rest is skipped: the flight of the piece, the shelf hint and
  // the guide's progress.
  if (!row) return;
  bool isDouble = made.starEffectType + 5 == int(ReceiveInfoUIType::StarUpEffectTrigger_double);
  // Pieces of quality 1 get no pop-up of their own. A better one is announced once, or twice with
  // the same uid when the effect doubled it.
  if (row->quality > 1)
    for (int i = 0; i < (isDouble ? 2 : 1); ++i)
      AnnouncePopUp(
          std::make_shared<queueItem>(ReceiveInfoUIType::AdvacedEquip, piece.equipUid, piece.equipId, 0, 1));
  if (made.rewardPiece > 0)
    AnnouncePopUp(std::make_shared<queueItem>(ReceiveInfoUIType::GetItem, "", 0, StaticConstants::drawingID,
                                              made.rewardPiece));
  Trigger(Equip::SET_EQUIPFLY, made.makingSlot.slotId, piece.equipUid, made.toStoreBasket);
  // The running step is read before anything below can move the guide on.
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  if (GuideDataProxy::inst()->CurInfo().isAllOver) HintAtShelf(row->equip_id, made.toStoreBasket);
  if (step && step->btn_view == ViewPrefabName::MainUI && step->btn_name == "1")
    GuideManager::inst()->Clicked();
  auto* lesson = GuideDataProxy::inst();
  // Only the piece that the guide is waiting for counts. The stored count does not include this
  // one yet, hence the 1 added below: with 2 stored, 3 is reported.
  if (row->equip_id != lesson->curTargetId) return;
  Trigger(GameEventType::GuideEvent::REFRESHTASK);
  GuideManager::inst()->GuideManager_OnCheckGuide(K_Guide_End::ArriveEquipNum, lesson->CurInfo().val + 1);
}

// ---- Drawings and slots as the server has them

void EquipSystem::OnEquipDataResp(const Reply<Response_Equip_Data>& reply) {
  if (reply->errorCode) return;
  // Drawings come before slots, because KeepGoing looks up their making times while SetSlots runs.
  for (const EquipInfo& info : reply->equipList) Crafting().updateEquipInfo(info, false);
  SetSlots(reply->makingList);
}

void EquipSystem::OnEquipMakingListUpdate(const Reply<Response_Equip_MakingList>& reply) {
  if (!reply->errorCode) SetSlots(reply->makingList);
}

// Rebuilds all slots from the server's list, then lays our own unconfirmed starts over it, first
// the batches already sent, oldest first, then those still waiting. KeepGoing fills idle slots
// only, so the server's record wins over a local start.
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
    if (!slot || !drawing || slot->makeState != MakingSlot::kIdle) continue;
    // What has passed since the local start is taken off the making time, but at least 1 remains.
    // A making of 60 begun 20 ago has 40 left; begun 75 ago it would have -15 and gets 1. The full
    // duration is passed on unchanged.
    double left = drawing->makeTime - (GameTimer::inst()->serverNow() - start.startTime);
    slot->StartWork(start.equipDrawingId, std::max(1.0, left), drawing->makeTime, MakingSlot::kMaking);
  }
}

void EquipSystem::EquipInfoChange(const Reply<Response_Equip_EquipInfoChange>& reply) {
  if (reply->errorCode) return;
  EquipInfo info = reply->equipInfo;
  int id = info.equipDrawingId;
  if (auto known = Crafting().GetEquipData(id)) {
    int reached = info.progressLevel - 1;
    // Worked out before updateEquipInfo, while the old level is still there to compare with.
    // Levels count from 1 and the list from 0, so level 3 looks at entry 2. A level beyond the
    // list, or a milestone that unlocks another drawing, is not announced here.
    bool isTold = info.progressLevel > known->progressLevel && reached < int(known->progresInfoList.size()) &&
                  known->progresInfoList[reached].type != int(MilestoneReward::kUnlocksDrawing);
    Crafting().updateEquipInfo(info, false);
    if (!isTold) return;
    Logger::Debug("图纸升级", id);
    return AnnounceDrawing(ReceiveInfoUIType::DrawingUpLv, id);
  }
  Logger::Debug("新解锁图纸", id);
  if (reply->quiet != 1) {
    // One that lay in a treasure box is shown there.
    if (info.equipState == EquipInfo::kActive && !TreasureBoxDataProxy::inst()->isOpening)
      AnnounceDrawing(ReceiveInfoUIType::ActivateDrawing, id);
    if (info.equipState == EquipInfo::kUnlocked) {
      LogGameEvent("Unlock Drawing", ToText(id));
      AnnounceDrawing(ReceiveInfoUIType::UnLockDrawing, id);
    }
  } else if (const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(id); row && TaughtBy(*row)) {
    // Nobody can make it yet, but it is what the last piece was made for.
    ShowTip("新图纸：{0}", {LocalText(row->name)}, kNoticeColor);
  }
  Crafting().SetNewEquipDrawing(id);
  // A drawing that is new here takes its activation time as its last making time, whatever the
  // reply carried.
  info.lastMakeTime = info.activateTime;
  Crafting().updateEquipInfo(info, true);
}

void EquipSystem::equipStarUpResp(const Reply<Response_Hero_UseEquipItem>& reply) {
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  // A reply with itemUse set ends here, without a pop-up or a refresh.
  if (reply->itemUse) return;
  AnnounceDrawing(ReceiveInfoUIType::DrawingStarUp, reply->equipDrawingId, 0);
  Trigger(GameEventType::RefreshUI_EquipInfoUIStarUp);
  Trigger(Equip::EQUIP_STARUPSUCCESS, reply->equipDrawingId);
  Logger::Debug("升星道具使用成功");
}

// ---- More slots

void EquipSystem::EquipBuySlotResp(const Reply<Response_Equip_BuySlot>& reply) {
  int slotId = reply->makingSlot.slotId;
  // A slot that is already known is not added twice. Both events below are sent after a refusal as
  // well, so the purchase window closes either way.
  if (reply->errorCode)
    TellRefusal(Refused(reply->errorCode));
  else if (!Crafting().GetMakeSlot(slotId))
    Crafting().AddMakeSlot(slotId);
  Trigger(GameEventType::HIDEUI_BuyMakingSlot);
  Trigger(Production::UIHanlde_RefreshMakeBtnState);
}

}  // namespace game
