/*
 * Turns the configuration of equipment into what cards and windows show: signs of its kind,
 * quality colours, stats, the chance to break and the heroes who can wear it. The free functions
 * look a kind up by its id and hide the sign, or give an empty name, when there is none.
 * EquipFacts::Show fills a whole panel from one piece and remembers its kind for the button that
 * Awake has connected.
 */
#include "client/ui/EquipFacts.h"

#include "client/config/GameFacts.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/FurnitureBuffMgr.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIHelper.h"

namespace game {

void ShowKind(GUIIcon* icon, int subType) {
  const EquipClassification* kind = EquipConfigManager::inst()->GetEquipTypeByID(subType);
  icon->GetNode()->SetActive(kind);
  if (kind) icon->SetSprite(kind->Atlas, kind->icon);
}

Color QualityColor(int quality) {
  return GUIHelper::GetColorByColorHex(StaticConstants::qualityTxtColor.Of(quality));
}

std::string InQualityColor(const std::string& text, int quality) {
  return Concat("<color=", StaticConstants::qualityTxtColor.Of(quality), ">", text, "</color>");
}

void KindSign::Show(int subType, int quality) {
  const EquipClassification* kind = EquipConfigManager::inst()->GetEquipTypeByID(subType);
  // An unknown kind becomes an empty sprite name, which ShowSprite answers by hiding the whole
  // sign.
  ShowSprite(kind ? kind->Atlas : "", kind ? kind->icon : "");
  icon->iconImage()->color = QualityColor(quality);
}

void KindSign::ShowSprite(const std::string& atlas, const std::string& sprite) {
  GetNode()->SetActive(!sprite.empty());
  if (!sprite.empty()) icon->SetSprite(atlas, sprite);
}

std::string KindName(int subType) {
  const EquipClassification* kind = EquipConfigManager::inst()->GetEquipTypeByID(subType);
  return kind ? LocalText(kind->name) : "";
}

std::string TierAndKind(const EquipDrawingsConfig& drawing) {
  return LocalText("{0}阶{1}", {Grouped(drawing.level), KindName(drawing.sub_type)});
}

void ShowQualityFrame(Node* frame, int quality) {
  Vec2 size = frame->Parent()->GetBox()->Size();
  GUIHelper::showQualiyIcon(frame, quality, size.y);
  // Done after showQualiyIcon, so that whatever it places below the frame also gets the size of
  // the surrounding picture.
  for (Node* shining : frame->Children()) shining->GetBox()->SetSize(size);
}

void ShowKinds(const std::vector<Ref<GUIIcon>>& icons, const std::vector<int>& subTypes) {
  // Icons beyond the end of the list ask for kind 0 and are hidden as long as no kind has that id.
  // This clears signs left from an earlier call.
  for (size_t i = 0; i < icons.size(); ++i) ShowKind(icons[i], i < subTypes.size() ? subTypes[i] : 0);
}

void ShowStats(const std::vector<Ref<EquipPropertyRow>>& rows, const EquipConfig& piece) {
  auto stats = piece.equipQualityConfig->GetStats();
  for (size_t i = 0; i < rows.size(); ++i) {
    // Rows and stats are paired by position and do not move up: stats 12, 0, 5 fill the first and
    // third row and hide the second and any after the third.
    bool has = i < stats.size() && stats[i] > 0;
    rows[i]->GetNode()->SetActive(has);
    if (!has) continue;
    const std::string& title = rows[i]->title;
    rows[i]->valText->text = title.empty() ? Concat("+", Grouped(stats[i]))
                                           : LocalText("{0} +{1}", {LocalText(title), Grouped(stats[i])});
  }
}

std::string BreakChance(int quality) {
  float percent = float(RoleDataProxy::inst()->GetEquipDamagerVal(quality)) / 100;
  float less = FurnitureBuffMgr::inst()->GetBuffValByType(FurnitureBuffType::equip_damageRaceDown, 0);
  // `less` is a share of the chance, not points taken from it: a stored 500 is 5 per cent, and a
  // buff of 0.2 makes it 5 - 5 * 0.2 = 4.
  return Percent(percent - percent * less);
}

void EquipFacts::Awake() {
  canWearHeroBtn->clicked.Add(
      this, [this] { Tell("ShowUI_CanWearEquipTip", canWearHeroBtn->GetNode(), subType_); });
}

void EquipFacts::Show(const EquipConfig& piece, int price) {
  const EquipDrawingsConfig& drawing = *piece.equipDrawingsConfig;
  subType_ = drawing.sub_type;
  priceText->text = Grouped(price);
  levelText->text = ToText(drawing.level);

  ShowStats(allProperty, piece);

  int level = 0;
  // `level` is handed in for the call to fill, so its text can only be written afterwards.
  auto wearers = ItemBagProxy::inst()->GetCanWearHeroInfosByEquip(drawing.sub_type, drawing.level, level);
  tx_canWearFloorLv->text = Concat(LocalText("穿戴等级："), level);
  for (size_t i = 0; i < canWearHeroProfessionIcons.size(); ++i) {
    GUIIcon* icon = canWearHeroProfessionIcons[i];
    // Icons without a wearer are hidden; wearers beyond the last icon are not shown.
    icon->GetNode()->SetActive(i < wearers.size());
    if (i < wearers.size()) icon->SetSprite(wearers[i]->atlas, wearers[i]->ocp_icon);
  }
}

}  // namespace game
