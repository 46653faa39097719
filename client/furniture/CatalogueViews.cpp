/*
 * Runs two windows of item cards, one for furniture and one for floors and wallpapers, on a shared
 * base that owns the tabs, the scroller and the common look of a card. A chosen tab is stored in
 * mDisplayType and announced as an event; the answer comes back through refreshData, which keeps
 * the list and sets the card count. The scroller then draws cards by index through
 * scrollItemRenderer, where Begin resets a card before the Show methods add to it. A tap goes to
 * itemOnClick, which sends the player elsewhere if something is lacking, or else closes the window
 * and passes the choice on.
 */
#include "client/furniture/CatalogueViews.h"

#include "client/config/EquipConfig.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/PackBadge.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;
using Type = kTileGroupType;

// Card 0 starts after 0.28 s and card 8, the last that jumps, after 0.28 + 8 * 0.02 = 0.44 s.
// Cards further down appear without it.
constexpr int kJumpingCards = 9;
constexpr float kFirstJump = 0.28f, kJumpStep = 0.02f;  // seconds

// Offers and VIP cards are bought elsewhere. True when the player was sent there.
bool WantsOffer(const FurnitureConfig& row) {
  // Looks at the kind of cost alone, so callers must first rule out what the player already has,
  // or he is sent to buy it again.
  if (row.cost_type == row.kOffer) Tell("CSCallLua_ShowGiftDeatilUI", row.cost_num);
  return row.cost_type == row.kOffer;
}
bool WantsVip(const FurnitureConfig& row) {
  // A player with a VIP card gets false here, even when the level of his card is too low;
  // MissingCard tells that case apart.
  bool needsVip = row.cost_type == row.kVip && !User().playerData->isVip();
  if (needsVip) Tell("ShowUI_BuyVipUI", 0);
  return needsVip;
}

// What the player lacks for it; nothing when his card is good enough or none is needed.
std::string MissingCard(const FurnitureConfig& row) {
  // An empty text means that nothing is lacking, and callers test for that. A card holder reads
  // which card level he needs, anyone else that he needs a card at all.
  const PlayerData& player = *User().playerData;
  if (IsCardGoodFor(row, player.isVip(), player.vipLevel)) return "";
  return player.isVip() ? LocalText("特权卡等级达到{0}级可解锁", {Grouped(row.cost_num)})
                        : LocalText("购买贵宾特权获取");
}

}  // namespace

// ---- What both have

void CatalogueView::onInit() {
  isShowResPanel = true;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  mTabGroup = std::make_unique<CustomTabGroup>(contentPane->tg_group, mDisplayType);
  mTabGroup->onTabSelected.Add(this, [this](int index) { onTabSelected(index); });
  bool isWide = FGUI::inst()->isLandscape;
  mScroller =
      SimpleScroller<CustomizeListItemComp>(contentPane->sr_itemList, isWide ? 1 : 3, isWide ? 10 : 20);
  mScroller.setItemRenderer([this](int index, CustomizeListItemComp* card) {
    // A card can be drawn more than once. Without the Clear, handlers of earlier draws would stay
    // on the button and one tap would run itemOnClick several times, also with old indexes.
    card->pickBtn->clicked.Clear();
    card->pickBtn->clicked.Add(this, [this, index] {
      if (!needShowAni) itemOnClick(index);  // nobody has read what only just comes
    });
    // Fills the card first; the jump is added afterwards to what is already there.
    scrollItemRenderer(index, card);
    if (needShowAni && index < kJumpingCards)
      DoTweenUtil::PopIn(card->GetNode(), kFirstJump + kJumpStep * float(index));
  });
}

void CatalogueView::DoShowAnimation() {
  // Raised before the base starts the animation, so that cards drawn from here on jump in and
  // ignore taps. The timer lowers it one step after the last jump begins: 4 cards give 0.28 + 4 *
  // 0.02 = 0.36 s, 20 cards count as 9 and give 0.46 s.
  needShowAni = true;
  PopupView::DoShowAnimation();
  // The list is there by now.
  GameTimer::inst()->AddTimer(this, kFirstJump + kJumpStep * float(std::min(CardCount(), kJumpingCards)), 1,
                              [this] { needShowAni = false; });
}

void CatalogueView::shiftIn() {
  PopupView::shiftIn();
  // Asks for the current tab again, as its content may be out of date. The index is unchanged, so
  // the list keeps its scroll position.
  onTabSelected(mDisplayType);
}

void CatalogueView::onTabSelected(int index) {
  // Must compare before mDisplayType is overwritten. Asking for the same tab again leaves the
  // player where he was in the list.
  if (index != mDisplayType) contentPane->sr_itemList->ScrollToStart();
  mDisplayType = index;
  RequestTab();
}

// Has to run first in a renderer: cards are drawn again with other rows, and the later steps
// mostly just switch parts on. It leaves pickBtn alone, so each renderer sets interactable itself.
// type_1 is used as an index and must lie within the table of icon names.
void CatalogueView::Begin(CustomizeListItemComp* card, const FurnitureConfig& row) {
  card->GetNode()->SetName(ToText(row.id));
  card->img_icon->SetSprite(row.atlas, row.icon);
  card->txt_title->text = LocalText(row.name);
  card->img_subTypeIcon->ShowSprite(StaticConstants::funitureItemAtlasName,
                                    StaticConstants::furnitureSubTypeIconNames[row.type_1]);
  card->img_bg->SetSprite("ui/card_white");
  for (Node* part : {card->img_level.Get(), card->img_num.Get(), card->price.Get(), card->unlock.Get(),
                     card->txt_owned->GetNode(), card->txt_storeNum->GetNode()})
    part->SetActive(false);
  for (auto& kind : card->img_contentTypeList) kind->GetNode()->SetActive(false);
  ShowPackBadge(card->giftBgIcon, card->giftIcon, 0);
  // Empty texts wipe the fact of the row drawn before and hide its picture.
  ShowFact(card, "", "", "", "");
}

// The renderers return right after this, so price, count and owned text stay hidden as Begin left
// them. progress is a share of 1: level 6 of 8 arrives as 0.75 with "6/8" as steps.
void CatalogueView::ShowLocked(CustomizeListItemComp* card, const std::string& why, float progress,
                               const std::string& steps) {
  card->unlock->SetActive(true);
  card->text_unlock->text = why;
  card->slider_unlock->fill = progress;
  card->txt_unlockSlider->text = steps;
  card->img_bg->SetSprite("ui/card_grey");
  GUIHelper::SetUIGray(card->img_icon->GetNode(), true);
}

void CatalogueView::ShowFact(CustomizeListItemComp* card, const std::string& name, const std::string& atlas,
                             const std::string& icon, const std::string& value) {
  card->txt_type->text = name;
  card->txt_mark->text = value;
  // Facts without a picture, such as a list of effects, pass an empty icon, and the picture's node
  // is then switched off instead of keeping an old sprite.
  card->img_mark->GetNode()->SetActive(!icon.empty());
  if (!icon.empty()) card->img_mark->SetSprite(atlas, icon);
}

void CatalogueView::ShowGains(CustomizeListItemComp* card, const FurnitureConfig& row) {
  std::string effects;
  // Ids without a config row are skipped. The texts are joined by line breaks, with none before
  // the first.
  for (int id : row.buff_ids)
    if (const auto* buff = FurnitureBuffConfigManager::inst()->GetConfig(id))
      effects += (effects.empty() ? "" : "\n") + LocalText(buff->buff_txt, {Grouped(buff->getEffectVal())});
  // Energy shows only if no effect gave a text. With neither, the card keeps the empty fact from
  // Begin.
  if (!effects.empty())
    ShowFact(card, effects, "", "", "");
  else if (row.energy > 0)
    ShowFact(card, LocalText("能量"), "__common_1", "zhuejiemian_tili", ToText(row.energy));
}

void CatalogueView::ShowCost(CustomizeListItemComp* card, const FurnitureConfig& row, int64_t cost) {
  // An offer has no price of its own: the badge of its pack is shown, and the price node stays
  // off.
  if (row.cost_type == row.kOffer) return void(ShowPackBadge(card->giftBgIcon, card->giftIcon, row.cost_num));
  card->price->SetActive(true);
  // Whatever is not paid in gold is shown in gems, here and in the price text below, so the two
  // choices must stay alike.
  card->img_cost->SetSprite("__common_1",
                            row.cost_type == row.kGold ? "zhuejiemian_meiyuan" : "zhuejiemian_jinkuai");
  // A gift is priced 0 whatever cost the caller passed, and at 0 the coin or gem picture is hidden
  // too.
  int64_t price = ShopDesignSystem::IsGift(row) ? 0 : cost;
  card->img_cost->GetNode()->SetActive(price > 0);
  card->txt_cost->text =
      PriceText(row.cost_type == row.kGold ? StaticConstants::glodID : StaticConstants::gemID, price);
}

// ---- Furniture

void FurnitureSelectionUIView::RequestTab() {
  // The tab's position is cast straight to the enum, so the order of the toggles must match its
  // values.
  Trigger(Design::FurnitureSelection_TabSelectd, kFurnitureDisplayType(mDisplayType));
}

void FurnitureSelectionUIView::refreshData(const std::vector<FurnitureEntry>& list) {
  // Stored before setCount, because the renderer and CardCount read from mDataList.
  mDataList = list;
  // The tutorial points at a card: it has to stay where it is.
  contentPane->sr_itemList->movable = FGUI::inst()->isLandscape || !ShopDesignSystem::GuideStep();
  mScroller.setCount(int(list.size()));
  // Looks for the piece asked for in showTargetType; if it is the sixth entry, the list scrolls to
  // index 5. curFurnId lasts until onHide, so a refresh in between scrolls there again.
  auto wanted = std::ranges::find(mDataList, curFurnId, [](auto& entry) { return entry->id; });
  if (wanted != mDataList.end()) mScroller.setItemByIndex(int(wanted - mDataList.begin()));
}

void FurnitureSelectionUIView::showTargetType(int type, int furnId) {
  // Set before the tab is switched, since the switch asks for the list and refreshData needs the
  // id when it arrives. It is kept even if the type is out of range.
  curFurnId = furnId;
  if (type < 0 || type >= int(contentPane->tg_group.size())) return;
  // It only tells when it was off.
  contentPane->tg_group[type]->SetOn(false, true);
  contentPane->tg_group[type]->SetOn(true);
}

// The tests run from the hardest obstacle down: level, then building, then sold out or lacking
// card, and last the price. The first two return at once, so nothing below them may be needed by a
// locked card.
void FurnitureSelectionUIView::scrollItemRenderer(int index, CustomizeListItemComp* card) {
  const FurnitureDisplayData& entry = *mDataList[index];
  const FurnitureConfig& row = *entry.cfg;
  Begin(card, row);
  card->pickBtn->interactable = true;
  // Relies on the enum's order: tabs up to ResourceBin show a level, later ones do not.
  card->img_level->SetActive(mDisplayType <= int(kFurnitureDisplayType::ResourceBin));
  card->txt_level->text = ToText(entry.level);
  int level = int(User().playerData->level);
  // A piece already in store passes in spite of the player's level. Inside, unlock_lv is greater
  // than the level, so the division below does not meet zero as long as levels are not negative.
  if (level < row.unlock_lv && !entry.storeNum) {
    card->pickBtn->interactable = false;
    return ShowLocked(card, LocalText("解锁等级：") + Grouped(row.unlock_lv),
                      float(level) / float(row.unlock_lv), Concat(level, "/", row.unlock_lv));
  }
  // Unlike the level lock, this one leaves the button on: a tap leads to the building through
  // itemOnClick.
  if (auto building = ShopDesignSystem::LackingBuilding(row)) {
    const auto* first = FurnitureUpgradeConfigManager::inst()->GetResourceBinUpgradeConfig(row.type_2, 1);
    return ShowLocked(
        card, LocalText("解锁需求"), 0,
        LocalText("{0} {1}级", {LocalText(building->config->name), Grouped(first->build_level)}));
  }
  ShowOffer(card, entry);
  // A negative placement_num means no limit. With a limit of 5 and 2 placed the card reads "2/5";
  // without one it shows a plain count, hidden at 0.
  bool isLimited = row.placement_num >= 0;
  if (entry.storeNum) card->img_bg->SetSprite("ui/card_gold");
  int owned = Shop().GetFuritureCount(row.id);
  int count = IsWorking(Type(row.type_1)) ? entry.placedNum : owned;
  card->img_num->SetActive(isLimited || count);
  card->txt_num->text = isLimited ? Concat(entry.placedNum, "/", row.placement_num) : ToText(count);
  // Pieces in store do not count as sold out, since they are placed and not bought.
  bool isFull = !entry.storeNum && IsSoldOut(row, entry.placedNum);
  std::string missingCard = MissingCard(row);
  if (isFull || !missingCard.empty()) {
    card->txt_owned->GetNode()->SetActive(true);
    card->txt_owned->text = isFull ? LocalText("已售罄") : missingCard;
    // Sold out blocks the tap. If just the card is lacking, a player without VIP may still tap,
    // which lets WantsVip open the purchase; a holder of too low a card may not.
    card->pickBtn->interactable = !isFull && !User().playerData->isVip();
    if (isFull) card->img_bg->SetSprite("ui/card_grey");
  } else if (entry.storeNum) {
    card->txt_storeNum->GetNode()->SetActive(true);
    card->txt_storeNum->text = LocalText("x{0}", {ToText(entry.storeNum)});
  } else if (row.cost_type != row.kVip && !(row.cost_type == row.kOffer && owned)) {
    // Reached by what is not in store, needs no VIP card, and is not an offer the player already
    // owns.
    ShowCost(card, row, int64_t(entry.costNum()));
  }
}

void FurnitureSelectionUIView::ShowOffer(CustomizeListItemComp* card, const FurnitureDisplayData& entry) {
  const FurnitureConfig& row = *entry.cfg;
  auto* upgrades = FurnitureUpgradeConfigManager::inst();
  switch (Type(row.type_1)) {
    case Type::Shelf:
      ShowKinds(card->img_contentTypeList,
                ShelfUpgradeConfigManager::inst()->GetShelfImgTypes(row.type_2, false));
      break;
    case Type::Trunk:
      // A level without a config row leaves the fact empty.
      if (const auto* level = upgrades->GetTrunkUpgradeConfig(entry.level))
        ShowFact(card, LocalText("仓库"), "shopdesign_atlas", "jiaju_neirong", ToText(level->space));
      break;
    case Type::ResourceBin:
      if (const auto* level = upgrades->GetResourceBinUpgradeConfig(row.type_2, entry.level))
        ShowFact(card, LocalText("资源"), "item_atlas", Concat("icon_ziyuan", level->type),
                 ToText(level->store));
      break;
    case Type::Carpet:
      ShowFact(card, LocalText("大小"), "shopdesign_atlas", "jiaju_bianjikongjian",
               Concat(row.width, "×", row.height));
      break;
    default:
      // Kinds without a fact of their own fall back on their effects or energy.
      ShowGains(card, row);
  }
}

bool FurnitureSelectionUIView::HasRoom(const FurnitureConfig& row) const {
  const auto& shop = Shop().shopData;
  // Strictly less, because the new piece still has to fit: 19 of 20 passes, 20 of 20 does not.
  // Kinds that do not count towards the limit skip the test.
  return !CountsInShop(Type(row.type_1)) || shop->indoorMapFurniture() < shop->furnitureLimit();
}

void FurnitureSelectionUIView::itemOnClick(int index) {
  // The cast turns a negative index into a huge one, so one test covers both ends.
  if (size_t(index) >= mDataList.size()) return;
  // Copied out of the list, so that a refresh during the calls below cannot replace the element in
  // use.
  FurnitureEntry entry = mDataList[index];
  // A piece in store skips the offer but not the VIP test.
  if ((!entry->storeNum && WantsOffer(*entry->cfg)) || WantsVip(*entry->cfg)) return;
  if (auto building = ShopDesignSystem::LackingBuilding(*entry->cfg))
    return Trigger(GameEventType::CityBuildingEvent::BUILDING_ONCLICK, building->buildingId);
  if (!HasRoom(*entry->cfg)) {
    ShowRefusal("扩建您的店铺，获得更多空间。");
    // The hint to expand is left out at the top level, where the shop cannot grow further.
    if (Shop().shopData->shopLevel < StaticConstants::shopMap_MaxLevel) Tell("ShowUI_GameHintUI", 25);
    return;
  }
  hide();
  Trigger(Design::Create_Furniture, entry);
  Tell("ShopDesignUI_Create_Furniture", entry);
}

// ---- Floors and wallpapers

void CustomizeSelectionUIView::RequestTab() {
  Trigger(Design::CustomizeSelection_TabSelectd, kCustomizeDisplayType(mDisplayType));
}

void CustomizeSelectionUIView::refreshData(const std::vector<CustomizeEntry>& list) {
  mDataList = list;
  mScroller.setCount(int(list.size()));
}

bool CustomizeSelectionUIView::IsOwned(const FurnitureConfig& row) const {
  // Anything that is not a wall is looked up among the floors.
  return Type(row.type_1) == Type::Wall ? Shop().shopData->hasWall(row.id)
                                        : Shop().shopData->hasFloor(row.id);
}

void CustomizeSelectionUIView::scrollItemRenderer(int index, CustomizeListItemComp* card) {
  const FurnitureConfig& row = *mDataList[index]->cfg;
  Begin(card, row);
  card->img_icon->SetOutlineColor("8A5A34", false);  // some are as pale as the card
  int level = int(User().playerData->level);
  // The level counts here even for pieces that are owned, unlike furniture in store.
  card->pickBtn->interactable = level >= row.unlock_lv;
  if (level < row.unlock_lv)
    return ShowLocked(card, LocalText("解锁等级：") + Grouped(row.unlock_lv),
                      float(level) / float(row.unlock_lv), Concat(level, "/", row.unlock_lv));
  ShowGains(card, row);
  bool isOwned = IsOwned(row);
  // Every holder of a card may try it; whether the card is good enough shows when he takes it.
  std::string missingCard = isOwned || User().playerData->isVip() ? "" : MissingCard(row);
  card->txt_owned->GetNode()->SetActive(isOwned || !missingCard.empty());
  card->txt_owned->text = isOwned ? LocalText("已拥有") : missingCard;
  // An owned piece needs no price, and for a VIP piece the card is the price. Offers still pass,
  // as ShowCost turns them into a badge.
  if (!isOwned && row.cost_type != row.kVip) ShowCost(card, row, row.cost_num);
}

void CustomizeSelectionUIView::itemOnClick(int index) {
  if (size_t(index) >= mDataList.size()) return;
  const FurnitureConfig& row = *mDataList[index]->cfg;
  // What is owned can be laid again without passing the shop windows. The level is not tested
  // here; the renderer has already switched the button off.
  if (!IsOwned(row) && (WantsOffer(row) || WantsVip(row))) return;
  hide();
  Tell("ShopDesignUI_Create_Customize", row.id);
}

}  // namespace game
