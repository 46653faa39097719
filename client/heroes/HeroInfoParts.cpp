// What the window of one hero is made of, and the two forms that it opens.
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/heroes/EquipViews.h"
#include "client/heroes/HeroInfoViews.h"
#include "client/heroes/RepairViews.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/NameCheck.h"

namespace game {

using Events = GameEventType::RoleEvent;

// ---- HeroStatLine

void HeroStatLine::Write(int value, int gene) {
  // A value of 120 with a gene of 15 becomes 120 followed by a green (+15). With a gene of 0 or
  // less only the value is written.
  valueTxt->text = gene > 0 ? LocalText("{0}<color=#58ff68>(+{1})</color>", {Grouped(value), Grouped(gene)})
                            : Grouped(value);
}

// Remembers the last hero and numbers, and animates only when the same hero's numbers change.
// Another hero's numbers are written at once, as the difference between two heroes is no gain or
// loss.
void HeroStatLine::Show(int heroUid, int value, int gene) {
  bool isOther = std::exchange(heroUid_, heroUid) != heroUid;
  int oldValue = std::exchange(value_, value), oldGene = std::exchange(gene_, gene);
  if (!isOther && oldValue == value && oldGene == gene) {
    // While the number is still counting towards these same values it is left to finish; writing
    // now would make it jump ahead.
    if (!Tween::IsPlaying(this)) Write(value, gene);
    return;
  }
  for (Object* moving :
       std::initializer_list<Object*>{this, changeIcon->GetNode(), changeIcon->iconImage(), changeTxt})
    Tween::Kill(moving);
  // The fade at the end of an earlier run leaves both at 0, so they are made visible again for a
  // change and kept hidden for another hero.
  changeTxt->color.a = changeIcon->iconImage()->color.a = isOther ? 0 : 1;
  if (isOther) return Write(value, gene);
  // The value decides the direction, and the gene only when the value is unchanged: 100 with a
  // gene going from 5 to 12 counts as a rise, and the text shows 7.
  bool isRise = value == oldValue ? gene > oldGene : value > oldValue;
  SetHeroSprite(changeIcon, isRise ? "yingxiong_iconxiaojtl" : "yingxiong_iconxiaojth");
  changeTxt->text = Grouped(std::abs(value + gene - oldValue - oldGene));
  constexpr float kHeight = 10, kWay = 80;
  // The arrow ends at height 10 and starts 80 away from it: at -70 for a rise, so that it climbs,
  // and at 90 for a fall.
  Tween::MoveBox(changeIcon->GetNode(), {kKeep, kHeight}, 0.6f)
      .From(Vec2{kKeep, isRise ? kHeight - kWay : kHeight + kWay});
  Tween::Value(this, 0, 1, 0.5f,
               [=, this](float done) {
                 // Goes in whole numbers from old to new: from 100 to 130, half the time gives
                 // 115. The count waits 0.6 seconds, as long as the arrow moves, and the old
                 // number stays until then.
                 auto between = [done](int from, int to) { return from + int(float(to - from) * done); };
                 Write(between(oldValue, value), between(oldGene, gene));
               })
      .Delay(0.6f)
      .OnEnd(this, [this] {
        // Only the arrow and the difference fade; the line itself keeps the final numbers.
        Tween::Fade(changeTxt, 0, 0.5f);
        Tween::Fade(changeIcon->iconImage(), 0, 0.5f);
      });
}

// ---- RoleEquipItemUI

void RoleEquipItemUI::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (!roleData) return;  // scripts may open the window before they say who is meant
    // Locked slots and heroes on an expedition are refused before Pressed, so none of its windows
    // opens and clickHandler is not called either.
    if (isLocked_) return ShowRefusal("未解锁该装备槽");
    if (roleData->isFighting()) return ShowRefusal("探索中不可切换装备");
    Pressed();
    if (clickHandler) clickHandler();
  });
}

void RoleEquipItemUI::Pressed() {
  const HeroEquip& worn = *roleData->GetEquipByField(fieldId);
  // A worn piece comes first, then a broken one, and only a slot with neither leads to the choice
  // from the bag.
  if (worn.equipId) return Trigger(Events::ROLEEQUIP_SHOWUI, worn, roleData->uid);
  // The uid is copied into the callback, so the window gets the hero who was pressed even if this
  // item is given another one before the callback runs.
  if (isBroken_)
    GUIManager::OpenView<RoleEquipDamagedInfoView>(
        [uid = roleData->uid](RoleEquipDamagedInfoView* view) { view->setHeroData(uid); });
  else
    Trigger(Events::ROLEWEAREQUIP_SHOWUI,
            HeroProfessionConfigManager::inst()->GetTargetFieldEquipList(roleData->id, fieldId),
            roleData->uid, fieldId, 0);
}

void RoleEquipItemUI::setData(const Hero& hero, int field, bool hasBetter) {
  roleData = hero;
  fieldId = field;
  auto allowed = HeroProfessionConfigManager::inst()->GetTargetFieldEquipList(hero->id, field);
  // A slot is locked when the hero's profession allows no kind of piece in it.
  isLocked_ = allowed.empty();
  int shown = hero->GetEquipByField(field)->equipId;
  // A broken piece is shown only in its own slot and only while nothing is worn there. With
  // nothing worn in slot 3 and broken piece 501 belonging to slot 3, 501 is shown in grey; once
  // something is worn, that is shown instead.
  isBroken_ = !shown && hero->brokenEquip.equipId && hero->brokenEquip.equipPositionId == field;
  if (isBroken_) shown = hero->brokenEquip.equipId;
  const EquipConfig* piece = shown ? EquipConfigManager::inst()->GetEquipInfoConfig(shown) : nullptr;
  // Exactly one of wornObj, emptyObj and lockObj is on. A piece goes before the lock, so a slot
  // that is locked but filled still shows what is in it.
  wornObj->SetActive(piece);
  GUIHelper::SetUIGray(wornObj, isBroken_);
  brokenObj->SetActive(piece && isBroken_);
  emptyObj->SetActive(!piece && !isLocked_);
  lockObj->SetActive(!piece && isLocked_);
  redPoint->SetActive(hasBetter && !isLocked_);
  ShowQualityFrame(qualityFrame, piece && !isBroken_ ? piece->equipQualityConfig->quality : 0);
  // Must come before ShowPiece, which puts the colour of the piece's quality in place of this
  // plain frame.
  SetHeroSprite(frameIcon, isLocked_ ? "yingxiong_zhuangbeidi6" : "yingxiong_xiangqzbk1");
  piece ? ShowPiece(*piece) : ShowKinds(kinds, allowed);
}

void RoleEquipItemUI::ShowPiece(const EquipConfig& piece) {
  const EquipDrawingsConfig& drawing = *piece.equipDrawingsConfig;
  int quality = piece.equipQualityConfig->quality;
  classText->text = ToText(drawing.level);
  // The chance to break means nothing for a piece that is already broken.
  breakText->text = isBroken_ ? "" : BreakChance(quality);
  frameIcon->SetSprite("StaticIcon", StaticConstants::qualityColorSprict.Of(quality));
  icon->SetSprite(drawing.atlas, drawing.icon, StaticConstants::qualityColor.Of(quality));
  superObj->SetActive(IsSuper(quality));
}

// ---- RoleRenameView

void RoleRenameView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->nameInput->changed.Add(
      this, [this](const std::string& text) { contentPane->nameInput->SetValue(CutAtRefused(text)); });
  contentPane->okBtn->clicked.Add(this, [this] {
    std::string name = TidyName(contentPane->nameInput->Value()), ignored;
    if (name.empty()) return ShowRefusal("名字不能为空");
    // The filter returns true when it finds a refused word. Its cleaned text is not used: the
    // field is emptied and the player has to type another name.
    if (WordFilter::inst()->filter(name, ignored, 1, true)) {
      contentPane->nameInput->SetValue("", true);
      return ShowRefusal("名称中包含敏感词汇！");
    }
    if (!IsNameAllowed(name)) return;
    // The name was copied out of the field before, so closing the window first does not affect the
    // request.
    hide();
    Trigger(Events::REQUEST_RENAME, name, heroUid);
  });
}

void RoleRenameView::setData(const std::shared_ptr<RoleHeroData>& hero) {
  // The OK handler sends the request for this uid, so setData has to run before the player can
  // confirm.
  heroUid = hero->uid;
  contentPane->nameInput->SetValue(LocalText(hero->nickName), true);
}

// ---- RoleFireView

void RoleFireView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSettingAndEnergy;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->fireBtn->onBuy = [this] {
    hide();
    Trigger(Events::REQUEST_DISMISSAL, heroUid);
  };
}

void RoleFireView::setFireData(const std::shared_ptr<RoleHeroData>& hero) {
  heroUid = hero->uid;
  RoleFireComp& pane = *contentPane;
  pane.questionTxt->text = LocalText("确认要解雇{0}吗？", {LocalText(hero->nickName)});
  // Without a config for the broken piece, as when nothing is broken, the question stays without
  // the warning.
  if (auto* broken = EquipConfigManager::inst()->GetEquipInfoConfig(hero->brokenEquip.equipId))
    pane.questionTxt->text +=
        Concat("\n<size=32>", LocalText("损坏的装备会一起失去：{0}", {broken->name()}), "</size>");
  pane.levelTxt->text = ToText(hero->level);
  pane.face->Show(*hero);
  pane.stars->Show(*hero);
  auto* level = heroupgradeconfigManager::inst()->GetHeroUpgradeConfig(hero->level);
  // A level without a row gives a price of 0.
  pane.fireBtn->SetPrice(StaticConstants::gemID, level ? level->dismissal_cost : 0);
  auto returned = ReturnsOf(
      {hero->id, hero->intelligence, hero->level, hero->exp, hero->hpAdd, hero->atkAdd, hero->defAdd});
  pane.returnObj->SetActive(!returned.empty());
  constexpr float kWidth = 960, kHeight = 1160, kShort = 700;
  // The panel is 1160 high with room for the returned items, and 700 when nothing comes back and
  // returnObj is hidden.
  pane.panel->GetBox()->SetSize({kWidth, returned.empty() ? kShort : kHeight});
  for (size_t i = 0; i < pane.allReturns.size(); ++i) {
    // The number of cells is fixed. With two returned items, the cells from index 2 on are
    // cleared, so nothing of the hero shown before remains in them.
    if (i >= returned.size()) {
      pane.allReturns[i]->clearData();
      continue;
    }
    const itemConfig& item = *returned[i].item;
    // The cell may have been left empty for an earlier hero, so it is switched on before it is
    // filled.
    pane.allReturns[i]->GetNode()->SetActive(true);
    pane.allReturns[i]->SetData({item.id, returned[i].count, item.property, item.type});
  }
}

}  // namespace game
