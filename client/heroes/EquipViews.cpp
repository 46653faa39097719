/*
 * Lets the player choose equipment for one slot of a hero and look at a piece he already wears.
 * The choosing window fills a list from the bag, with a way to the market as its first cell, and a
 * click on a piece sends a wear request with the hero, slot and mode that GetItemLists stored. The
 * other window shows a worn piece, pages through the filled slots, and either sends a take-off
 * request or closes itself and asks for the choosing window. Neither changes the hero itself: both
 * send events, and the list is built anew when the bag reports a change.
 */
#include "client/heroes/EquipViews.h"

#include "client/config/GameFacts.h"
#include "client/config/MarketConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/MarketDataProxy.h"
#include "client/stores/RoleDataProxy.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

std::vector<int> KindsOfSlot(const RoleHeroData& hero, int field) {
  return HeroProfessionConfigManager::inst()->GetTargetFieldEquipList(hero.id, field);
}

}  // namespace

// ---- HeroEquipItem

void HeroEquipItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    // The visible market node is what tells the two kinds of cell apart, so setData and
    // setMarketDara must both set it.
    if (marketObj->ActiveSelf()) return GoToMarket();
    if (onclickCallBack) onclickCallBack(equipUid);
  });
  infoBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::SHOWUI_EQUIPITEMUI, equipUid, 0, ItemBagProxy::Equips()); });
}

void HeroEquipItem::setData(const std::shared_ptr<EquipItem>& item,
                            const std::function<void(const std::string& equipUid)>& action) {
  onclickCallBack = action;
  const EquipDrawingsConfig& drawing = *item->equipConfig->equipDrawingsConfig;
  GetNode()->SetName(ToText(item->equipid));
  equipUid = item->itemUid;
  // A cell may have been the market cell before, so the three nodes that setMarketDara switches
  // are all switched back here.
  marketObj->SetActive(false);
  infoBtn->GetNode()->SetActive(true);
  pieceObj->SetActive(true);
  itemNameTx->text = InQualityColor(item->equipConfig->name(), item->quality);
  levelTx->text = ToText(drawing.level);
  storeTx->text = LocalText("x{0}", {ToText(item->count)});
  abrasionText->text = BreakChance(item->quality);
  ShowStats(allProperty, *item->equipConfig);
  qualityIcon->SetSprite("StaticIcon", StaticConstants::qualityColorSprict.Of(item->quality));
  ShowQualityFrame(qualityFrame, item->quality);
  itemIcon->SetSprite(drawing.atlas, drawing.icon);
  superNormalObj->SetActive(IsSuper(item->quality));
}

void HeroEquipItem::setMarketDara(const std::vector<int>& types, int level, int slot, int hero) {
  equipTypes = types;
  maxLevel = level;
  _equipFieldId = slot;
  _heroUid = hero;
  GetNode()->SetName("market");
  // Drops the uid of a piece that this cell may have shown earlier; the market cell stands for no
  // piece.
  equipUid.clear();
  marketObj->SetActive(true);
  infoBtn->GetNode()->SetActive(false);
  pieceObj->SetActive(false);
}

void HeroEquipItem::GoToMarket() {
  int needed = int(WorldPar(Par::MarketLevel));
  if (gameFacts.playerLevel() < needed)
    return ShowTip("店主达到{0}级可解锁", {Grouped(needed)}, kNoticeColor);
  // What is bought there is for this slot.
  MarketDataProxy::inst()->Payload = PieceForHero{_heroUid, _equipFieldId}.ToPayload();
  // The market is opened at the lower of two limits: if the hero can wear level 5 but the market
  // has reached 3, level 3 is passed on.
  int level = std::min(maxLevel, MarketEquipLvManager::inst()->GetCurMarketLevel());
  Open(GameEventType::MarketCompEvent::SHOWUI_MARKETINVENTORYUI, equipTypes, level, false,
       int(byHeroWearEquip));
}

// ---- HeroWearEquipView

void HeroWearEquipView::onInit() {
  HeroWearEquipComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  cells_ = SimpleScroller<HeroEquipItem>(pane.suggestItemList, 0);
  cells_.setItemRenderer([this](int index, HeroEquipItem* cell) {
    // Cell 0 is the market, so cell n shows piece n - 1 of the list; setCount has to count one
    // more than there are pieces.
    if (index == 0) return cell->setMarketDara(_typeidArray, maxLevel, _equipFieldId, _heroId);
    cell->setData(currOnShelfEquips[size_t(index - 1)],
                  [this](const std::string& uid) { OnInventoryItemClick(uid); });
  });
  // A piece can be taken apart in its details, above this window.
  EventController::inst()->AddListener(GameEventType::BagEvent::Bag_inventory_numChg, &pane, [this] {
    // Repeats the last query with the stored arguments. A hidden window is skipped, as its list
    // was emptied in onHide and is filled by the next GetItemLists.
    if (isShowing) GetItemLists(_typeidArray, _heroId, _equipFieldId, _onOrOff);
  });
}

void HeroWearEquipView::GetItemLists(const std::vector<int>& typeidArray, int heroUid, int equipField,
                                     int onOrOff) {
  // The bag listener passes _typeidArray itself, and assigning a vector to itself leaves it
  // unchanged.
  _typeidArray = typeidArray;
  _heroId = heroUid;
  _equipFieldId = equipField;
  _onOrOff = onOrOff;
  auto hero = RoleDataProxy::inst()->GetHeroDataByUid(heroUid);
  auto* level = hero ? heroupgradeconfigManager::inst()->GetHeroUpgradeConfig(hero->level) : nullptr;
  // Without a hero or a row for his level the limit falls to 0, and the query below runs with
  // that.
  maxLevel = level ? level->equip_lv : 0;
  currOnShelfEquips = ItemBagProxy::inst()->GetEquipItemsByHero(typeidArray, maxLevel);
  // Sorts by the fighting value the pieces have with this hero's talent, highest first. The sort
  // is stable, so pieces of equal value keep the order in which the bag gave them.
  std::ranges::stable_sort(currOnShelfEquips, std::greater(), [&](auto& stack) {
    return stack->GetEquipFightingSum(hero ? hero->talentConfig : nullptr);
  });
  contentPane->tx_canWearHighestEquipLv->text = LocalText("可穿戴装备等阶：") + ToText(maxLevel);
  // With an empty bag this still gives one cell, the way to the market.
  cells_.setCount(int(currOnShelfEquips.size()) + 1);
}

void HeroWearEquipView::OnInventoryItemClick(const std::string& equipUid) {
  Trigger(Events::REQUEST_WEAREQUIP, _heroId, _equipFieldId, _onOrOff, equipUid);
}

void HeroWearEquipView::onHide() {
  PopupView::onHide();
  // GoToMarket leaves the hero and slot in the payload and does not close this window; closing it
  // ends that purpose, so the payload goes too.
  MarketDataProxy::inst()->Payload.clear();
  // The next time it begins with the best piece again.
  currOnShelfEquips.clear();
  cells_.setCount(0);
}

// ---- RoleEquipView

void RoleEquipView::onInit() {
  RoleEquipComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  // Offers the pager only filled slots, gathered afresh at each turn because pieces can change
  // meanwhile. With pieces in slots 1, 3 and 6, worn is {1, 3, 6} and the slots between are passed
  // over. Without a hero the slot stays as it is.
  auto next = [this](int slot, int step) {
    if (!data) return slot;
    std::vector<int> worn;
    for (int i = 1; i <= 6; ++i)
      if (data->GetEquipByField(i)->equipId) worn.push_back(i);
    return NextOf(worn, slot, step);
  };
  pager_.Use(pane.leftBtn, pane.rightBtn, next,
             [this](int slot) { setEquipData(*data->GetEquipByField(slot), data->uid); });
  pane.changeBtn->clicked.Add(this, [this] { downButtonClickHandler(kChange); });
  pane.lockBtn->changed.Add(this, [this](bool isLocked) {
    contentPane->changeBtn->interactable = !isLocked;
    lockEquip();
  });
  pane.takeOffBtn->clicked.Add(this, [this] { downButtonClickHandler(kTakeOff); });
}

void RoleEquipView::downButtonClickHandler(int type) {
  if (!data) return;
  int slot = equipData.equipPosId;
  // Taking off sends mode 1 with the id of the worn piece, and the window stays open. Changing
  // hands mode 0 to the choosing window, which sends it back in its own request together with the
  // uid of the chosen piece.
  if (type == kTakeOff) Trigger(Events::REQUEST_WEAREQUIP, data->uid, slot, 1, ToText(equipData.equipId));
  if (type != kChange) return;
  // Hiding leaves data and equipData in place, so the event below can still read the hero and the
  // slot.
  hide();
  Trigger(Events::ROLEWEAREQUIP_SHOWUI, KindsOfSlot(*data, slot), data->uid, slot, 0);
}

void RoleEquipView::setEquipData(const HeroEquip& equip, int heroUid) {
  data = RoleDataProxy::inst()->GetHeroDataByUid(heroUid);
  const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(equip.equipId);
  // An unknown hero or piece closes the window before equipData and the pager are touched.
  if (!data || !piece) return hide();
  equipData = equip;
  pager_.Seen(equip.equipPosId);
  RoleEquipComp& pane = *contentPane;
  // The lock was that of the piece before.
  pane.lockBtn->SetOn(false, true);
  // The lock handler switches this button off for a locked piece, so a new piece has to switch it
  // on again.
  pane.changeBtn->interactable = true;
  const EquipDrawingsConfig& drawing = *piece->equipDrawingsConfig;
  int quality = piece->equipQualityConfig->quality;
  pane.qualityIcon->SetSprite("StaticIcon", StaticConstants::qualityColorSprict.Of(quality));
  pane.qualitySign->SetSprite("StaticIcon", StaticConstants::qualityicon.Of(quality));
  ShowQualityFrame(pane.qualityFrame, quality);
  pane.icon->SetSprite(drawing.atlas, drawing.icon);
  pane.nameText->text = InQualityColor(piece->name(), quality);
  pane.classText->text = TierAndKind(drawing);
  pane.qualityText->text = LocalText(StaticConstants::qualityNames.Of(quality));
  pane.qualityText->color = QualityColor(quality);
  pane.breakText->text = BreakChance(quality);
  pane.superObj->SetActive(IsSuper(quality));
  pane.facts->Show(*piece, ItemBagProxy::Sample(equip.equipId)->sellPrice());
  pane.fightText->text = Grouped(data->PowerOf(equip.equipId));
  // The count serves as a yes or no: the sign appears once the hero's list of better pieces has an
  // entry for this slot.
  pane.betterObj->SetActive(std::ranges::count(RoleDataProxy::inst()->GetHeroBestEquips(heroUid),
                                               equip.equipPosId, &HeroChangeEquipData::equipField));
}

}  // namespace game
