/*
 * Runs two windows for heroes' broken pieces. The first lists what is broken and can announce the
 * second, which goes through the heroes one at a time and offers repair for gold, a toolbox or
 * gems. Repairs go out as events, and a hero leaves the second window's list only when a reply
 * shows nothing broken any more or the player skips him. curIndex points into that list, so
 * whatever shortens it must go through GoThrough, which closes the window or brings the index back
 * into range.
 */
#include "client/heroes/RepairViews.h"

#include "client/config/HeroReturns.h"
#include "client/config/LanguageConfig.h"
#include "client/config/StoreConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

using Cost = Request_Hero_FixBrokenEquip;

// Gives null when the config has no such piece, so callers must check before they read its quality
// or drawings.
const EquipConfig* BrokenPieceOf(const RoleHeroData& hero) {
  return EquipConfigManager::inst()->GetEquipInfoConfig(hero.brokenEquip.equipId);
}

// Shows the common tip for one piece, anchored at the given node. An id without a config shows
// nothing.
void Explain(int equipId, Node* beside) {
  if (auto* piece = EquipConfigManager::inst()->GetEquipInfoConfig(equipId))
    Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO,
            CommonRewardData(equipId, 1, piece->equipQualityConfig->quality, CommonRewardData::kEquip),
            beside);
}

// However the window was closed: the next pop-up waits for that.
void GoOn() {
  PlaySound(kTabSound);
  Trigger(GameEventType::ReceiveEvent::GO_ON);
}

}  // namespace

// ---- RoleEquipDamagedView

void DamagedEquipItem::Awake() {
  // The handler reads equipId at the tap, not when it is added, so a cell that setData has filled
  // again explains its current piece.
  selfBtn->clicked.Add(this, [this] { Trigger(Events::SETDAMAGEDEQUPINTRODUCE, GetNode(), equipId); });
}

void DamagedEquipItem::setData(int id) {
  equipId = id;
  const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(id);
  if (!piece) return;
  int quality = piece->equipQualityConfig->quality;
  classText->text = ToText(piece->equipDrawingsConfig->level);
  SetHeroSprite(bgIcon, StaticConstants::roleEquipQualityIconName.Of(quality));
  icon->SetSprite(piece->equipDrawingsConfig->atlas, piece->equipDrawingsConfig->icon);
  superNormalObj->SetActive(IsSuper(quality));
}

void RoleEquipDamagedView::onInit() {
  contentPane->allIgnoreBtn->clicked.Add(this, [this] { hide(); });
  contentPane->allShowBtn->clicked.Add(this, [this] {
    // The repair window is announced before this one hides, so it is already known when onHide
    // sends GO_ON.
    auto repair = std::make_shared<PopUIInfoBase>();
    repair->type = ReceiveInfoUIType::ExploreEquipDamagedInfo;
    AnnouncePopUp(repair);
    hide();
  });
}

void RoleEquipDamagedView::onShown() { PlaySound(kOpenSound); }
void RoleEquipDamagedView::onHide() { GoOn(); }

// Fills the cells from the store's present list; with nothing broken the window closes at once.
// Cells beyond the number of pieces are switched off, as they may still show an earlier list.
void RoleEquipDamagedView::setData() {
  auto broken = RoleDataProxy::inst()->HeroesWithBrokenPieces();
  if (broken.empty()) return hide();
  auto& cells = contentPane->damagedEquipList;
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->GetNode()->SetActive(i < broken.size());
    if (i < broken.size()) cells[i]->setData(broken[i]->brokenEquip.equipId);
  }
  // The height grows by whole rows, rounded up: 5 pieces give (5 + 3) / 4 = 2 rows, so 404 + 2 *
  // 228 = 860.
  constexpr size_t kInRow = 4;
  constexpr float kWidth = 960, kAround = 404, kRow = 228;
  contentPane->panel->GetBox()->SetSize(
      {kWidth, kAround + kRow * float(std::max(size_t(1), (broken.size() + kInRow - 1) / kInRow))});
  // Chinese text takes no space before the bracket; other languages do. Three pieces read "维修(3)"
  // in Chinese.
  const char* gap = IsChinese(LanguageConfigManager::inst()->curType) ? "" : " ";
  contentPane->allShowText->text = Concat(LocalText("维修"), gap, "(", broken.size(), ")");
}

void RoleEquipDamagedView::setIntroduceData(Node* pos, int equipId) { Explain(equipId, pos); }

// ---- RoleEquipDamagedInfoView

void RoleEquipDamagedInfoView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noRoleAndSettingAndEnergy;
  RoleEquipDamagedInfoComp& pane = *contentPane;
  pane.infoBtn->clicked.Add(this, [this] { setIntroduceData(); });
  pane.leftBtn->clicked.Add(this, [this] { Turn(-1); });
  pane.rightBtn->clicked.Add(this, [this] { Turn(1); });
  pane.discardBtn->clicked.Add(this, [this] { Skip(); });
  pane.repairByMoney->clicked.Add(this, [this] { RepairForGold(); });
  // Without a toolbox the tap ends in a refusal here and no request is sent.
  pane.repairByItem->clicked.Add(this, [this] {
    ItemBagProxy::inst()->resItemCount(kToolbox) < 1 ? ShowRefusal("修复道具不足") : Repair(Cost::kItem);
  });
  pane.repairByGem->onBuy = [this] { Repair(Cost::kGems); };
}

void RoleEquipDamagedInfoView::onShown() { PlaySound(kOpenSound); }
void RoleEquipDamagedInfoView::onHide() { GoOn(); }

void RoleEquipDamagedInfoView::setData() {
  data = RoleDataProxy::inst()->HeroesWithBrokenPieces();
  // Must be set before Fill, which picks the label of the skip button by it; Skip reads it later.
  isInSlot_ = false;
  Fill();
}

void RoleEquipDamagedInfoView::setHeroData(int heroUid) {
  data = RoleDataProxy::inst()->HeroesWithBrokenPieces();
  // Shortens only the window's own list, not the store's. If the hero has nothing broken, the list
  // ends up empty and Fill hides the window.
  std::erase_if(data, [heroUid](auto& hero) { return hero->uid != heroUid; });
  isInSlot_ = true;
  Fill();
}

// Starts again at the first hero. The button reads "change" for a slot, where Skip goes on to
// other pieces, and "later" after a journey.
void RoleEquipDamagedInfoView::Fill() {
  curIndex = 0;
  if (data.empty()) return hide();
  contentPane->discardText->text = LocalText(isInSlot_ ? "更换" : "稍后");
  setEquipInfoData();
}

// Draws the hero at curIndex. The list must not be empty and the index must be in range; Fill,
// refreshBuyVip and Turn see to that before they call it.
void RoleEquipDamagedInfoView::setEquipInfoData() {
  const RoleHeroData& hero = *data[size_t(curIndex)];
  const EquipConfig* piece = BrokenPieceOf(hero);
  if (!piece) return;
  RoleEquipDamagedInfoComp& pane = *contentPane;
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  const EquipQualityConfig& quality = *piece->equipQualityConfig;
  pane.face->Show(hero);
  pane.heroTxt->text = LocalText(hero.nickName);
  auto before = ExploreDataProxy::inst()->GetLastHeroDataByUid(hero.uid);
  std::string power = Grouped(hero.fightingNum);
  // With an earlier record of the hero the power reads "old → new", which shows what the broken
  // piece costs him; without one, only the present power.
  pane.fightTxt->text = before ? Concat(Grouped(before->fightingNum), " → ", power) : power;
  pane.nameTxt->text = InQualityColor(piece->name(), quality.quality);
  pane.qualityFx->color = QualityColor(quality.quality);
  pane.typeIcon->Show(piece->equipDrawingsConfig->sub_type, quality.quality);
  pane.icon->SetSpriteURL(piece->equipDrawingsConfig->big_icon);
  pane.qualityIcon->SetSprite("StaticIcon", StaticConstants::qualityColorSprict.Of(quality.quality));
  ShowQualityFrame(pane.qualityFrame, quality.quality);
  pane.superNormalObj->SetActive(IsSuper(quality.quality));
  bool hasOthers = data.size() > 1;
  // The index counts from 0 and the text from 1: index 0 of 3 reads "1/3". A single hero needs
  // neither count nor arrows.
  pane.countTxt->text = hasOthers ? Concat(curIndex + 1, "/", data.size()) : "";
  pane.leftBtn->GetNode()->SetActive(hasOthers);
  pane.rightBtn->GetNode()->SetActive(hasOthers);

  int less = player.isVip() ? VipLevelConfigManager::inst()->GetValByLevelAndType(
                                  player.vipLevel, int(K_Vip_Type::RepairEquipReduce))
                            : 0;
  // Kept in a member so that RepairForGold compares the player's gold with the very price shown.
  // The reduction is 0 for those who are not VIPs.
  goldPrice = RepairGold(quality.price_gold, less);
  pane.moneyText->text = Grouped(goldPrice);
  // Having exactly the price is enough: with a price of 500, only 499 or less changes the colour.
  pane.moneyText->color = player.gold < goldPrice ? kTooDearColor : Color();
  pane.repairByGem->SetPrice(StaticConstants::gemID, quality.fixGem);
  int64_t toolboxes = ItemBagProxy::inst()->resItemCount(kToolbox);
  pane.itemText->text = Grouped(toolboxes);
  pane.itemText->color = toolboxes < 1 ? kTooDearColor : Color();
  GUIHelper::SetUIGray(pane.huangguanTrans, !player.isVip());
}

void RoleEquipDamagedInfoView::setIntroduceData() {
  if (!data.empty()) Explain(data[size_t(curIndex)]->brokenEquip.equipId, contentPane->infoBtn->GetNode());
}

// He pays less now.
void RoleEquipDamagedInfoView::refreshBuyVip() {
  // Drawing again works out goldPrice anew with the VIP reduction, so the price shown and the one
  // checked stay the same.
  if (!data.empty()) setEquipInfoData();
}

void RoleEquipDamagedInfoView::Turn(int by) {
  if (data.empty()) return;
  // Stops at the ends instead of going round: at index 2 of 3, a step of 1 stays at 2.
  curIndex = std::clamp(curIndex + by, 0, int(data.size()) - 1);
  TapGuard::Renew(contentPane);
  setEquipInfoData();
}

// Only VIPs may pay with gold.
void RoleEquipDamagedInfoView::RepairForGold() {
  // Others are sent to the VIP window before their gold is looked at.
  if (!UserDataProxy::inst()->playerData->isVip()) return Tell("ShowUI_BuyVipUI", 1);
  UserDataProxy::inst()->playerData->gold < goldPrice ? ShowRefusal("新币不足") : Repair(Cost::kGold);
}

void RoleEquipDamagedInfoView::Repair(int costType) {
  // Only asks; RoleSystem::requestRepairEquip sends it. The list stays as it is until
  // ResponseRepairData.
  if (!data.empty()) Trigger(Events::REQUEST_REPAIREQUIP, data[size_t(curIndex)]->uid, costType);
}

void RoleEquipDamagedInfoView::ResponseRepairData() {
  // Remembers the hero on screen, since removing others moves his index. Viewing C at 2 in A, B,
  // C, with A repaired, leaves B, C and sets curIndex to 1. If C himself was repaired, he is not
  // found, and Turn(0) brings 2 down to 1.
  auto seen = data.empty() ? nullptr : data[size_t(curIndex)];
  // An equipId of 0 means nothing is broken. If nobody leaves the list, the page is not drawn
  // again.
  if (!std::erase_if(data, [](auto& hero) { return !hero->brokenEquip.equipId; })) return;
  // The player may look at another one by now.
  if (auto place = std::ranges::find(data, seen); place != data.end()) curIndex = int(place - data.begin());
  GoThrough();
}

// The piece stays in its slot, where it can be repaired until its hero leaves again.
void RoleEquipDamagedInfoView::Skip() {
  if (data.empty()) return;
  // Holds the hero beyond the erase, because his uid, id and slot are still needed below.
  auto hero = data[size_t(curIndex)];
  data.erase(data.begin() + curIndex);
  GoThrough();
  // In a slot the list held just this hero, so GoThrough has already told the window to hide when
  // the choice of other pieces is asked for. The last argument, 0, stands for putting a piece on.
  int slot = hero->brokenEquip.equipPositionId;
  if (isInSlot_)
    Trigger(Events::ROLEWEAREQUIP_SHOWUI,
            HeroProfessionConfigManager::inst()->GetTargetFieldEquipList(hero->id, slot), hero->uid, slot, 0);
}

// Turn(0) moves nowhere but clamps the index to the shorter list and draws: after the last of 3 is
// removed, 2 becomes 1.
void RoleEquipDamagedInfoView::GoThrough() { data.empty() ? hide() : Turn(0); }

}  // namespace game
