#include "client/crafting/UnlockViews.h"

#include "client/config/GuideConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/crafting/CraftingWidgets.h"
#include "client/crafting/DrawingListView.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Equips = GameEventType::EquipEvent;

const EquipDrawingsConfig* Drawing(int id) { return EquipConfigManager::inst()->GetEquipDrawingsCfg(id); }
int64_t Fragments() { return UserDataProxy::inst()->playerData->drawing; }

}  // namespace

// ---- For fragments

void UnLockDrawingUIView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->unLockBtn->clicked.Add(this, [this] { UnLockEquip(); });
}

void UnLockDrawingUIView::onShown() { PlaySound(kOpenSound); }
void UnLockDrawingUIView::onHide() { PlaySound(kTabSound); }

void UnLockDrawingUIView::showInfo(int drawingId) {
  currEquipId = drawingId;
  const EquipDrawingsConfig* row = Drawing(drawingId);
  if (!row) return;
  UnLockDrawingComp& pane = *contentPane;
  pane.equipIcon->SetSpriteURL(row->big_icon);
  pane.equipNameTx->text = LocalText(row->name);
  ShowKind(pane.equipSubTypeIcon, row->sub_type);
  int64_t owned = Fragments();
  pane.currDrawingCountTx->text = ToText(owned);
  pane.needDrawingCountTx->text = Concat("-", row->activate_drawing);
  pane.needDrawingCountBtnTx->text = ToText(row->activate_drawing);
  pane.remainDrawindCountTx->text = ToText(owned - row->activate_drawing);
  bool isShort = owned < row->activate_drawing;
  pane.lackOfDrawCountObj->SetActive(isShort);
  GUIHelper::SetUIGrayColor(pane.unLockBtn->GetNode(), isShort ? 0.6f : 1, 1, true);
}

void UnLockDrawingUIView::UnLockEquip() {
  const EquipDrawingsConfig* row = Drawing(currEquipId);
  if (!row) return;
  if (Fragments() < row->activate_drawing) return Tell("ShowUI_GameHintUI", helpConfig::kNoFragments);
  Trigger(Equips::EQUIP_UNLOCKEQUIP, currEquipId);
  hide();
}

// ---- By people

void UnLockDrawingByWorkerUIView::onInit() {
  UnLockDrawingByWorkerUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pager_.Use(
      pane.leftBtn, pane.rightBtn, [this](int id, int step) { return NextOf(workers, id, step); },
      [this](int id) { See(id); });
  pane.equipDesBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::SHOWUI_EQUIPINFOUIBYDRAWINGID, _equipDrawingId); });
  pane.workerInfoBtn->clicked.Add(this, [this] { GoToWorker(); });
}

void UnLockDrawingByWorkerUIView::GoToWorker() {
  using Workers = GameEventType::WorkerCompEvent;
  int id = workerId_;
  if (!id) return;
  hide();
  if (HasWorker(id)) return Trigger(Workers::SHOWUI_WORKERINFOUI, RoleDataProxy::inst()->GetWorker(id));
  Trigger(Workers::Worker_ClickToRecruit, id, false, std::function<void()>());
}

void UnLockDrawingByWorkerUIView::showInfo(const EquipDrawingsConfig* drawing) {
  if (!drawing) return hide();
  _equipDrawingId = drawing->id;
  contentPane->equipIcon->SetSpriteURL(drawing->big_icon);
  workers.clear();
  Maker teacher = TeacherOf(*drawing);
  teacherLevel_ = teacher.level;
  for (const Maker& maker : MakersOf(*drawing))
    if (WorkerConfigManager::inst()->GetConfig(maker.workerId) &&
        (maker.workerId == teacher.workerId || !HasWorker(maker.workerId)))
      workers.push_back(maker.workerId);
  See(workers.empty() ? 0 : workers[0]);
}

void UnLockDrawingByWorkerUIView::See(int workerId) {
  workerId_ = workerId;
  pager_.Seen(workerId);
  if (!workerId) return;
  const WorkerConfig& worker = *WorkerConfigManager::inst()->GetConfig(workerId);
  bool isHired = HasWorker(worker.id);
  contentPane->workerInfoTip->text =
      isHired ? LocalText("需{0}达到{1}级", {LocalText(worker.name), ToText(teacherLevel_)})
              : LocalText("你必须招募{0}，方可解锁此图纸", {LocalText(worker.name)});
  contentPane->workerInfoTx->text = LocalText(isHired ? "详情" : "招募");
  contentPane->workerIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, worker.icon);
}

// ---- Who opens them

void UnLockEquipUIMediator::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_UNLOCKDRAWINGUI, this, &UnLockEquipUIMediator::showLockDrawingUI);
  events->AddListener(GameEventType::SHOWUI_UNLOCKDRAWINGBYWORKERUI, this,
                      &UnLockEquipUIMediator::showLockDrawingByWorkerUI);
  events->AddListener(Equips::EQUIP_UNLOCKEQUIP, this, &UnLockEquipUIMediator::UnLockEquipHandle);
  OnReply(this, &UnLockEquipUIMediator::OnEquipActivateResp);
}

void UnLockEquipUIMediator::showLockDrawingUI(int drawingId) {
  GUIManager::OpenView<UnLockDrawingUIView>([drawingId](auto* view) { view->showInfo(drawingId); });
}

void UnLockEquipUIMediator::showLockDrawingByWorkerUI(const EquipDrawingsConfig* drawing) {
  GUIManager::OpenView<UnLockDrawingByWorkerUIView>([drawing](auto* view) { view->showInfo(drawing); });
}

void UnLockEquipUIMediator::UnLockEquipHandle(int drawingId) {
  const EquipDrawingsConfig* row = Drawing(drawingId);
  if (!row) return;
  if (Fragments() < row->activate_drawing)
    return Trigger(GameEventType::SHOWUI_MSGBOX, LocalText("解锁图纸需要碎片不足"));
  Request_Equip_Activate request;
  request.equipDrawingId = drawingId;
  SendOnce(this, request, drawingId);
}

void UnLockEquipUIMediator::OnEquipActivateResp(const Reply<Response_Equip_Activate>& reply) {
  if (!reply->errorCode)
    AnnouncePopUp(std::make_shared<queueItem>(ReceiveInfoUIType::ActivateDrawing, "",
                                              reply->equipInfo.equipDrawingId, 0, 1));
  Trigger(Equips::EQUIP_SHOWREFRESH);
}

// ---- A piece that is missing

void RequiredUIView::onInit() {
  RequiredComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.makeBtn->clicked.Add(this, [this] { Make(); });
  pane.marketBuyBtn->clicked.Add(this, [this] {
    constexpr auto kMarket = GameEventType::MarketCompEvent::MARKETUI_REQUIREDITEM;
    const auto* piece = EquipConfigManager::inst()->GetEquipQualityConfig(currEquipId, currEquipQuality);
    if (!EventController::inst()->ContainsEvent(kMarket)) return ShowTip("尚未开放，敬请期待！");
    if (piece) Trigger(kMarket, 0, piece->id, curNeedCount, _allQuality);
  });
}

void RequiredUIView::onShown() { PlaySound(kOpenSound); }

void RequiredUIView::onHide() {
  PlaySound(kTabSound);
  Trigger(GameEventType::ShopperEvent::SHOPPER_UPDATEBYENERGY);
}

void RequiredUIView::shiftIn() {
  PopupView::shiftIn();
  SetInfo(currEquipId, currEquipQuality, curNeedCount, _allQuality);
}

void RequiredUIView::SetInfo(int equipdrawingId, int quality, int needCount, bool allQuality) {
  currEquipId = equipdrawingId;
  currEquipQuality = quality;
  curNeedCount = needCount;
  _allQuality = allQuality;
  const EquipDrawingsConfig* row = Drawing(equipdrawingId);
  ItemBagProxy* bag = ItemBagProxy::inst();
  int held =
      allQuality ? bag->getEquipAllNumber(equipdrawingId) : bag->getEquipNumber(equipdrawingId, quality);
  if (!row || held >= needCount) return hide();
  contentPane->equipNameTx->text = LocalText(row->name);
  contentPane->numberTx->text = StockText(held, needCount, 56);
  contentPane->equipIcon->SetSpriteURL(row->big_icon, StaticConstants::qualityColor.Of(quality), true);
}

void RequiredUIView::Make() {
  auto drawing = EquipDataProxy::inst()->GetEquipData(currEquipId);
  if (!drawing || !drawing->IsActive()) return ShowRefusal("对应图纸还未解锁！");
  hide();
  Trigger(Equips::EQUIP_SHOWMAKELIST, currEquipId, EquipListUIView::HasTabs());
}

// ---- A piece that is precious

void UseAdvancedEquipView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { Answer(false); });
  contentPane->cancleBtn->clicked.Add(this, [this] { Answer(false); });
  contentPane->okBtn->clicked.Add(this, [this] { Answer(true); });
}

void UseAdvancedEquipView::onShown() { PlaySound(kOpenSound); }
void UseAdvancedEquipView::onHide() { PlaySound(kTabSound); }

void UseAdvancedEquipView::Answer(bool isAgreed) {
  if (backEvent) backEvent(isAgreed, curItemIntroduceTx);
}

void UseAdvancedEquipView::setCurrEquipInfo(int equipid, const std::string& itemIntroduceTx) {
  curItemIntroduceTx = itemIntroduceTx;
  const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(equipid);
  if (!piece) return;
  UseAdvancedEquipTipsCom& pane = *contentPane;
  int quality = piece->equipQualityConfig->quality;
  std::string color = StaticConstants::qualityTxtColor.Of(quality);
  pane.itemName->text = piece->quality_name();
  pane.qualiyText->text = LocalText(StaticConstants::qualityNames.Of(quality));
  pane.qualiyText->color = GUIHelper::GetColorByColorHex(color);
  pane.itemBg->SetSprite(StaticConstants::staticAtlasName, StaticConstants::qualityColorSprict.Of(quality));
  GUIHelper::showQualiyIcon(pane.itemBg->GetNode(), quality, 200);
  pane.itemIcon->SetSprite(piece->equipDrawingsConfig->atlas, piece->equipDrawingsConfig->icon, color);
  pane.itemIntroduce->text = itemIntroduceTx;
}

void UseAdvancedEquipTipsMediator::AddListeners() {
  EventController::inst()->AddListener(GameEventType::UseAdvancedEquip, this,
                                       &UseAdvancedEquipTipsMediator::onUseAdvancedEquip);
}

void UseAdvancedEquipTipsMediator::onUseAdvancedEquip(const std::function<void()>& callback,
                                                      const std::vector<int>& equipList,
                                                      const std::string& itemIntroduceTx) {
  currEquipList = equipList;
  okCallBack = callback;
  onUIBack(true, itemIntroduceTx);
}

void UseAdvancedEquipTipsMediator::showView(int equipid, const std::string& itemIntroduceTx) {
  GUIManager::OpenView<UseAdvancedEquipView>([this, equipid, itemIntroduceTx](UseAdvancedEquipView* view) {
    view->backEvent = Bind(this, [this](bool agreed, const std::string& text) { onUIBack(agreed, text); });
    view->setCurrEquipInfo(equipid, itemIntroduceTx);
  });
}

void UseAdvancedEquipTipsMediator::onUIBack(bool value, const std::string& itemIntroduceTx) {
  if (value && !currEquipList.empty()) {
    int next = currEquipList.front();
    currEquipList.erase(currEquipList.begin());
    return showView(next, itemIntroduceTx);
  }
  // Gone before the action: that may ask something else.
  auto action = std::exchange(okCallBack, {});
  hideView();
  if (value && action) action();
}

void UseAdvancedEquipTipsMediator::hideView() {
  currEquipList.clear();
  GUIManager::HideView<UseAdvancedEquipView>();
}

}  // namespace game
