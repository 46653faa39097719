/*
 * Shows one queueItem at a time on one of six panels and tells the mediator when the player is
 * done. SetShowInfo picks the panel by type and has it filled; a record given before the window is
 * shown waits in curritem until onShown draws it. Leaving goes through ToMsgNext, which says
 * GO_ON; Improve alone leaves that to the mediator, which goes on when the reply comes. Once
 * isAnswered_ is set the buttons do nothing and the mediator may close the window. A fill method
 * that finds nothing to show calls ToMsgNext itself, so the record is skipped.
 */
#include "client/ui/ReceiveAwardUIView.h"

#include "client/config/EquipConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/config/GuideConfig.h"
#include "client/config/ItemConfig.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/GuideNews.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Kind = ReceiveInfoUIType;
using Receive = GameEventType::ReceiveEvent;
using Guide = GameEventType::GuideEvent;

constexpr int kBestQuality = 5, kMastered = 5;

const EquipDrawingsConfig* Drawing(int id) { return EquipConfigManager::inst()->GetEquipDrawingsCfg(id); }
bool GuideRuns() { return !GuideDataProxy::inst()->CurInfo().isAllOver; }

}  // namespace

void ReceiveAwardUIView::Wire(Button* button, const std::function<void()>& action) {
  // After an answer curritem is empty, and actions such as Study read it without a check; so late
  // taps must end here.
  button->clicked.Add(this, [this, action] {
    if (!isAnswered_) action();
  });
}

void ReceiveAwardUIView::onInit() {
  ReceiveAwardUIComp& pane = *contentPane;
  auto leave = [this] { LeaveByOk(); };
  for (Button* button :
       {pane.getQualityItemUI->okBtn.Get(), pane.getItemUI->okBtn.Get(), pane.newBlueprint->okBtn.Get(),
        pane.newBlueprint->guideBtn.Get(), pane.drawingUp->okBtn.Get(), pane.activateDrawingUI->okBtn.Get(),
        pane.drawingStarUp->btn_continue.Get()})
    Wire(button, leave);
  // Where there is only one way to leave, a tap beside is the same.
  Wire(pane.shade, [this, leave] {
    // The shade is itself one of the two, so this means one button besides it.
    if (contentPane->shade->GetNode()->Parent()->GetAll<Button>().size() == 2) leave();
  });
  // Not set by Wire, so it has to check for an answer itself.
  pane.getQualityItemUI->upBtn->onBuy = [this] {
    if (!isAnswered_) Improve();
  };
  Wire(pane.newBlueprint->studyBtn, [this] { Study(); });
  Wire(pane.activateDrawingUI->infoBtn, [this] {
    if (GuideRuns()) return;
    // Read before ToMsgNext, which empties curritem.
    int drawing = curritem->equipid;
    ToMsgNext();
    Trigger(GameEventType::SHOWUI_EQUIPINFOUI, drawing, EquipDataProxy::Drawings());
  });
}

void ReceiveAwardUIView::onShown() {
  ShowPanel(nullptr);
  FGUI::inst()->setGlobalMaskActice(false);
  if (curritem) SetShowInfo(curritem);
}

// Closed by a change of the scene, say.
void ReceiveAwardUIView::onHide() {
  // Without GO_ON the mediator would hold its turn and the rest of the queue would wait.
  if (!isAnswered_) ToMsgNext();
}

void ReceiveAwardUIView::ShowPanel(Component* panel) {
  ReceiveAwardUIComp& pane = *contentPane;
  for (Component* one :
       std::initializer_list<Component*>{pane.getQualityItemUI, pane.getItemUI, pane.newBlueprint,
                                         pane.drawingUp, pane.activateDrawingUI, pane.drawingStarUp})
    one->GetNode()->SetActive(one == panel);
  // With nullptr all six stay hidden. A panel needs at least one Animator in it, as front() takes
  // the first without asking.
  Animator* animator = panel ? panel->GetNode()->GetAll<Animator>(true).front() : nullptr;
  if (animator && GameSettingManager::inst()->needShowUIAnim()) animator->CrossFade("show", 0);
}

void ReceiveAwardUIView::SetShowInfo(const std::shared_ptr<queueItem>& item) {
  curritem = item;
  // The window is not up yet: onShown calls again with the stored record.
  if (!isShowing) return;
  isAnswered_ = false;
  ReceiveAwardUIComp& pane = *contentPane;
  Component* panel = nullptr;
  // The panel is filled first and shown below, so a record without content never brings one up.
  switch (item->type) {
    case Kind::AdvacedEquip:
      panel = pane.getQualityItemUI;
      UpdateInfo(item->equipuid, item->extend);
      break;
    case Kind::DrawingUpLv:
      panel = pane.drawingUp;
      DrawingLvUP(item->equipid);
      break;
    case Kind::UnLockDrawing:
      panel = pane.newBlueprint;
      SetNewDrawingsInfo(item->equipid);
      break;
    case Kind::GetItem:
      panel = pane.getItemUI;
      setItemInfo(item->itemid, item->equipid, item->count);
      break;
    case Kind::ActivateDrawing:
      panel = pane.activateDrawingUI;
      showActivateDrawingInfo(item->equipid);
      break;
    case Kind::DrawingStarUp:
      panel = pane.drawingStarUp;
      equipStarUp(item->equipid);
      break;
    default:
      return ToMsgNext();
  }
  // `item` may be curritem itself, passed by onShown, and is then empty after ToMsgNext; nothing
  // below may read it.
  if (isAnswered_) return;  // there was nothing to show
  ShowPanel(panel);
  if (!GuideWaits()) return;
  // The finger points once the panel stands.
  bool isItem = item->type == Kind::GetItem;
  // GuideWaits holds for GetItem and ActivateDrawing alone, so these two panels are enough.
  Animator* animator = isItem ? pane.getItemUI->uiAnimator : pane.activateDrawingUI->uiAnimator;
  Button* button = isItem ? pane.getItemUI->okBtn : pane.activateDrawingUI->okBtn;
  float seconds =
      GameSettingManager::inst()->needShowUIAnim() ? animator->ClipLength("common_popUpUI_show") : 0;
  Tween::Wait(button, seconds).OnEnd(button, [button] {
    Trigger(Guide::SETFINGERPOS, button->GetNode(), 140, false);
  });
}

// ---- Ways to leave

bool ReceiveAwardUIView::GuideWaits() {
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  // A guide step counts only while the record it belongs to is shown: GetItemPanel with GetItem,
  // ResearchEquip with ActivateDrawing.
  return curritem && step &&
         ((curritem->type == Kind::GetItem && step->Is(K_Guide_Type::GetItemPanel)) ||
          (curritem->type == Kind::ActivateDrawing && step->Is(K_Guide_Type::ResearchEquip)));
}

void ReceiveAwardUIView::ToMsgNext() {
  // Ends the wait that Study began; studied_ is 0 again, so a later drawing can listen anew.
  EventController::inst()->RemoveListener(GameEventType::EquipEvent::EQUIP_SHOWREFRESH,
                                          std::exchange(studied_, 0));
  // Must be set before GO_ON: nextmsg does nothing while an unanswered award is shown.
  isAnswered_ = true;
  curritem = nullptr;
  Trigger(Receive::GO_ON);
}

void ReceiveAwardUIView::LeaveByOk() {
  // Asked first, since ToMsgNext empties curritem and the answer would then be false.
  bool isGuided = GuideWaits();
  ToMsgNext();
  if (!isGuided) return;
  Trigger(Guide::FINGERACTIVEFALSE);
  Trigger(GuideNews::kAnswered);
}

// The reply brings the better piece and closes this one.
void ReceiveAwardUIView::Improve() {
  // Set although no GO_ON follows: it stops a second request and lets nextmsg close the window
  // after the reply, a refusal as well.
  isAnswered_ = true;
  Trigger(Receive::Equip_IMPROVING_QUALITY, std::exchange(curritem, {})->equipuid);
}

void ReceiveAwardUIView::Study() {
  int drawing = curritem->equipid;
  // Exactly enough will do: with a price of 10, 9 fragments are refused and 10 pass. After a
  // refusal the panel stays open.
  if (UserDataProxy::inst()->playerData->drawing < Drawing(drawing)->activate_drawing) {
    Tell("ShowUI_GameHintUI", helpConfig::kNoFragments);
    return ShowRefusal("您的图纸碎片不足");
  }
  using Equip = GameEventType::EquipEvent;
  // Until the drawing is there the panel can still be left, in case that it never comes.
  if (!studied_)
    studied_ = EventController::inst()->AddListener(Equip::EQUIP_SHOWREFRESH, this, [this] { ToMsgNext(); });
  // Sent after the listener is in place, so that an answer given at once is heard too. Repeated
  // taps send again but add no second listener.
  Trigger(Equip::EQUIP_UNLOCKEQUIP, drawing);
}

// ---- Panels

void ReceiveAwardUIView::UpdateInfo(const std::string& equipuid, int extend) {
  PlaySound(kRewardSound);
  auto piece = ItemBagProxy::inst()->GetEquipItem(equipuid);
  const EquipConfig* equip = piece ? piece->equipConfig : nullptr;
  if (!equip || !equip->equipDrawingsConfig) return ToMsgNext();  // sold or used meanwhile
  const EquipQualityConfig& row = *equip->equipQualityConfig;
  const EquipDrawingsConfig& drawing = *equip->equipDrawingsConfig;
  GetQualityItem& panel = *contentPane->getQualityItemUI;
  std::string color = StaticConstants::qualityTxtColor.Of(row.quality);
  panel.qualityFx->GetNode()->SetActive(row.quality != 1);
  panel.qualityFx->color = GUIHelper::GetColorByColorHex(color);
  panel.itemicon->SetSpriteURL(drawing.big_icon, color, true);
  panel.itemNameText->text = equip->name();
  panel.itemNameText->color = GUIHelper::GetColorByColorHex(color);
  panel.qualityIcon->SetSprite(StaticConstants::staticAtlasName,
                               StaticConstants::qualityicon.Of(row.quality));
  panel.facts->Show(*equip, piece->sellPrice());
  EquipDataProxy::inst()->needWait = true;

  int quality = PlainQuality(row.quality);
  // extend is 1 on the piece that OnEquipMakeImprove has queued, so a piece just improved gets no
  // further offer. While the guide runs there is none either.
  bool canImprove = extend != 1 && quality < kBestQuality && !GuideRuns();
  panel.upBtn->GetNode()->SetActive(canImprove);
  std::string better = InQualityColor(LocalText(StaticConstants::qualityNames.Of(quality + 1)), quality + 1);
  panel.upBtn->verbTxt->text = LocalText("升级至 {0}", {row.WithMark(better)});
  bool isFree = UserDataProxy::inst()->playerData->equipImproveFreeCount > 0;
  panel.upBtn->SetPrice(StaticConstants::gemID, isFree ? 0 : row.improve_quality_diamond);
}

void ReceiveAwardUIView::setItemInfo(int id, int equipid, int64_t count) {
  PlaySound(kRewardSound);
  GetItemUI& panel = *contentPane->getItemUI;
  // A non-zero equipid wins and id is not looked at; with 0 the item id counts. Finding neither
  // skips the record.
  const EquipConfig* equip = equipid ? EquipConfigManager::inst()->GetEquipInfoConfig(equipid) : nullptr;
  const itemConfig* item = equipid ? nullptr : ItemconfigManager::inst()->GetConfig(id);
  if (!equip && !item) return ToMsgNext();
  panel.qualityText->SetEnabled(equip != nullptr);
  panel.itemIcon->GetNode()->GetBox()->SetSize(equip ? Vec2{512, 512} : Vec2{256, 256});
  std::string name = equip ? equip->name() : LocalText(item->name);
  panel.desText->text = LocalText("{0} x{1}", {name, Grouped(count)});
  if (item) return panel.itemIcon->SetSprite(item->atlas, item->icon);
  int quality = equip->equipQualityConfig->quality;
  std::string color = StaticConstants::qualityTxtColor.Of(quality);
  panel.qualityText->text = LocalText(StaticConstants::qualityNames.Of(quality));
  panel.qualityText->color = GUIHelper::GetColorByColorHex(color);
  panel.itemIcon->SetSpriteURL(equip->equipDrawingsConfig->big_icon, color, true);
}

void ReceiveAwardUIView::SetNewDrawingsInfo(int id) {
  PlaySound(kRewardSound);
  const EquipDrawingsConfig* drawing = Drawing(id);
  if (!drawing) return ToMsgNext();
  NewBlueprintUI& panel = *contentPane->newBlueprint;
  int64_t fragments = UserDataProxy::inst()->playerData->drawing;
  panel.nameText->text = LocalText(drawing->name);
  panel.icon->SetSpriteURL(drawing->big_icon);
  // Red while fragments are short: 3 of 10 gives a red 3 before /10, and the same test greys
  // studyBtn below.
  panel.needChipCountTx->text =
      Concat(fragments < drawing->activate_drawing ? "<Color=#FF0000>" : "<Color=#4CF0FF>", fragments,
             "</Color>/", drawing->activate_drawing);
  panel.needChipCountTx->GetNode()->Parent()->SetActive(drawing->activate_drawing > 0);
  // While the guide runs, guideBtn takes the place of both others and leaves as okBtn does.
  panel.okBtn->GetNode()->SetActive(!GuideRuns());
  panel.studyBtn->GetNode()->SetActive(!GuideRuns());
  GUIHelper::SetUIGray(panel.studyBtn->GetNode(), fragments < drawing->activate_drawing);
  panel.guideBtn->GetNode()->SetActive(GuideRuns());
}

void ReceiveAwardUIView::DrawingLvUP(int id) {
  PlaySound(kLevelSound);
  const EquipDrawingsConfig* drawing = Drawing(id);
  int level = gameFacts.drawingSteps(id).first;
  auto steps = drawing ? drawing->GetProgressItemInfos() : std::vector<progressItemInfo>();
  // Levels count from 1 and the steps from 0: level 5 reads steps[4]. A missing drawing gives an
  // empty list, so this check turns it away before drawing is read below.
  if (level < 1 || level > int(steps.size())) return ToMsgNext();
  DrawingUp& panel = *contentPane->drawingUp;
  panel.equipIcon->SetSpriteURL(drawing->big_icon);
  panel.milestoneDec->text = LocalText(steps[level - 1].dec);
  GUIHelper::SetMilestonesIconText(steps[level - 1], panel.milestoneIcon, panel.valueTx);
  panel.tx_title->text = LocalText(level >= kMastered ? "图纸已精通！" : "图纸升级！");
  panel.img_master->SetActive(level >= kMastered);
}

void ReceiveAwardUIView::showActivateDrawingInfo(int id) {
  PlaySound(kActivateSound);
  const EquipDrawingsConfig* drawing = Drawing(id);
  if (!drawing) {
    LogWarning(FillIn("为找到{0}对应的图纸信息", {ToText(id)}));
    return ToMsgNext();
  }
  contentPane->activateDrawingUI->equipIcon->SetSpriteURL(drawing->big_icon);
  contentPane->activateDrawingUI->equipNameTx->text = LocalText(drawing->name);
}

void ReceiveAwardUIView::equipStarUp(int id) {
  PlaySound(kRewardSound);
  const EquipDrawingsConfig* drawing = Drawing(id);
  int stars = gameFacts.drawingSteps(id).second;
  auto steps = drawing ? drawing->GetStarUpProgressItemInfos() : std::vector<starUpProgressItemInfo>();
  // The same rule as in DrawingLvUP: stars count from 1, and an unknown drawing has no steps.
  if (stars < 1 || stars > int(steps.size())) return ToMsgNext();
  DrawingStarUp& panel = *contentPane->drawingStarUp;
  const starUpProgressItemInfo& step = steps[stars - 1];
  panel.icon_item->SetSpriteURL(drawing->big_icon);
  // Every icon is set, since the panel is used again: with 2 stars, icons 0 and 1 get one sprite
  // and the rest the other.
  for (size_t i = 0; i < panel.starIcons.size(); ++i)
    panel.starIcons[i]->SetSprite("PlayerUp_atlas", int(i) < stars ? "feixu_xingxing2" : "feixu_xingxing1");
  panel.tx_starUpTitle->text = LocalText(step.des);
  panel.icon_starUpEffect->SetSprite(step.atlas, step.iconName);
  panel.tx_starUpValue->text = LocalText(step.title);
}

}  // namespace game
