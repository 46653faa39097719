/*
 * Builds the catalogues of the design mode and passes requests for its windows on through Tell.
 * The groups are filled from the configuration at the first request, and again after ReInitSystem;
 * in between, onFurnitureDataUpdate recounts the kind of a piece that changed. What the player may
 * see and in which order is worked out at each getDisplayGroup, because his level and purchases
 * change without a rebuild. Groups and returned lists share their entries, so a recount also
 * reaches lists handed out earlier.
 */
#include "client/furniture/ShopDesignSystem.h"

#include "client/core/Containers.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/furniture/FurnitureSkinUI.h"
#include "client/shop/FurniturePaperUnlockUI.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;
using Type = kTileGroupType;

// For an offer cost_num is the key of a direct purchase, not a price. Without data for it the row
// is left out, unless the player owns it already. Other ways to pay pass.
bool IsOffered(const FurnitureConfig& row, bool isOwned) {
  return row.cost_type != row.kOffer || isOwned ||
         HotfixBridge::inst()->GetDirectPurchaseDataById(row.cost_num);
}

double PriceOf(const FurnitureDisplayData& entry) { return entry.costNum(); }
double PriceOf(const CustomizeDisplayData& entry) { return entry.cfg->cost_num; }

// Less stands further in front.
std::array<double, 3> Rank(const ShopDesignSystem& system, const FurnitureConfig& row, double price) {
  // Three numbers, compared from left to right; a later one counts only when those before it are
  // equal.
  bool isVip = row.cost_type == row.kVip;
  const PlayerData& player = *User().playerData;
  bool isUnlocked = ShopDesignSystem::IsUnlocked(row) && IsCardGoodFor(row, player.isVip(), player.vipLevel);
  // Locked VIP rows come before everything that is available, other locked rows after it, both by
  // level. A VIP row for level 5 gives {0, 5, 0}, another for level 8 gives {2, 8, 0}, and
  // available ones start with 1 in between.
  if (!isUnlocked) return {isVip ? 0.0 : 2.0, double(row.unlock_lv), 0};
  // Among available rows the way to pay decides first. Gold and gems then go by price, the rest by
  // id.
  return {1, double(system.getOrderByUnLockByCostType(row.cost_type)),
          row.cost_type == row.kGold || row.cost_type == row.kGems ? price : double(row.id)};
}

// Goes through the virtual sortByOrder, so an override of that decides the order of the catalogues
// too.
template <class Entry>
void Sort(const ShopDesignSystem& system, std::vector<Entry>& entries) {
  SortByAny(entries, [&](const Entry& a, const Entry& b) { return system.sortByOrder(a, b) < 0; });
}

template <class Entry>
int Compare(const ShopDesignSystem& system, const Entry& a, const Entry& b) {
  // The result becomes -1, 0 or 1. Two locked rows of the same level and VIP state give 0.
  auto order = Rank(system, *a->cfg, PriceOf(*a)) <=> Rank(system, *b->cfg, PriceOf(*b));
  return (order > 0) - (order < 0);
}

// Kinds 3 and 12 give 312. The numbers stay distinct as long as type_2 is between 0 and 99.
int KindOf(const FurnitureConfig& row) { return row.type_1 * 100 + row.type_2; }

}  // namespace

void ShopDesignSystem::AddListeners() {
  auto* events = EventController::inst();
  auto on = [&](std::string_view event, auto operation) { events->AddListener(event, this, operation); };
  using My = ShopDesignSystem;
  on(GameEventType::SHOWUI_FURNITUREUI, &My::onShowFurnitureSelectionUI);
  on(GameEventType::SHOWUI_TARGETFURN, &My::showTargetFurnitureSelectionUI);
  on(GameEventType::HIDEUI_FURNITUREUI, &My::onHideFurnitureSelectionUI);
  on(GameEventType::SHOWUI_CUSTOMIZEUI, &My::onShowCustomizeSelectionUI);
  on(GameEventType::HIDEUI_CUSTOMIZEUI, &My::onHideCustomizeSelectionUI);
  on(Design::ShowUI_FurnitureSkinUI, &My::onShowFurnitureSkinUI);
  on(Design::ShowUI_FurniturePaperUnLockUI, &My::onShowFurniturePaperUnLockUI);
  on(Design::FurnitureSelection_TabSelectd, &My::onFurnitureSelViewTabSelectd);
  on(Design::CustomizeSelection_TabSelectd, &My::onCustomizeSelViewTabSelectd);
  on(Design::Furniture_Data_Update, &My::onFurnitureDataUpdate);
  on(Design::reSetContentSliderVal, &My::setShopDesignUISlider);
  on(Design::Furniture_Upgrade_EndRefresh, &My::upgradeEndShowItemTitle);
  on(Design::ShowTrunkUpgradeUI, &My::showTrunkUpgradeUI);
  // The handler takes no reason, so such a refusal is told as a server fault.
  Shop().onRefused.Add(Stay(), [] { TellRefusal(Refused::kServerFault); });
}

// Whoever looks into the catalogue holds no piece.
void ShopDesignSystem::LeavePiece() {
  // The edit system may not exist, and in selection mode there is nothing to leave, so the event
  // is not triggered again.
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (design && design->shopDesignMode != DesignMode::modeSelection)
    Trigger(Design::EDITMODE_CHANGE, DesignMode::modeSelection, IndoorMap::tempItemUid);
}

void ShopDesignSystem::onShowFurnitureSelectionUI() {
  LeavePiece();
  Tell("ShowUI_FurnitureSelectionUI");
}

void ShopDesignSystem::showTargetFurnitureSelectionUI(short type, int furnId) {
  LeavePiece();
  Tell("FurnitureSelectionUI_ShowTargetType", int(type), furnId);
}

void ShopDesignSystem::onHideFurnitureSelectionUI() { Tell("HideUI_FurnitureSelectionUI"); }
void ShopDesignSystem::onShowCustomizeSelectionUI() { Tell("ShowUI_CustomizeSelectionUI"); }
void ShopDesignSystem::onHideCustomizeSelectionUI() { Tell("HideUI_CustomizeSelectionUI"); }
void ShopDesignSystem::onShowFurnitureSkinUI() { GUIManager::OpenView<FurnitureSkinUI>(); }
void ShopDesignSystem::onShowFurniturePaperUnLockUI() { GUIManager::OpenView<FurniturePaperUnlockUI>(); }

void ShopDesignSystem::onFurnitureSelViewTabSelectd(kFurnitureDisplayType type) {
  Tell("FurnitureSelectionUI_RefreshListData", getDisplayGroup(type));
}

void ShopDesignSystem::onCustomizeSelViewTabSelectd(kCustomizeDisplayType type) {
  Tell("CustomizeSelectionUI_RefreshListData", getDisplayGroup(type));
}

void ShopDesignSystem::setShopDesignUISlider() { Tell("ShopDesignUI_ReSetContentSliderVal"); }
void ShopDesignSystem::upgradeEndShowItemTitle(int uid) { Tell("ShopDesignUI_OnPickItem", uid); }

void ShopDesignSystem::showTrunkUpgradeUI() {
  const auto* known = Shop().GetEntitys(Type::Trunk);
  // A copy, since the boxes in store are erased from it and the shop's own list must stay whole.
  auto trunks = known ? *known : IndoorData::Items();
  std::erase_if(trunks, [](auto& one) { return one->IsStored(); });
  // Of several boxes on the lowest level the first is taken: with levels 3, 1, 1 it is the second
  // box. Without a placed box nothing opens.
  if (!trunks.empty())
    Trigger(GameEventType::SHOWUI_UPGRADEPANEL,
            *std::ranges::min_element(trunks, {}, [](auto& one) { return one->level; }));
}

// ---- The catalogues

kFurnitureDisplayType ShopDesignSystem::getDisplayType(Type type) const {
  using Tab = kFurnitureDisplayType;
  // None keeps a type out of the furniture tabs, both when they are built and when a piece
  // changes. Floors and wallpapers end there, as getCustomizeType sorts them.
  switch (type) {
    case Type::Shelf:
    case Type::Trunk:
      return Tab::ShelfAndTrunk;
    case Type::ResourceBin:
      return Tab::ResourceBin;
    case Type::WallFurniture:
    case Type::Furniture:
      return Tab::Furniture;
    case Type::OutdoorFurniture:
      return Tab::OutdoorFurniture;
    case Type::Carpet:
      return Tab::Carpet;
    default:
      return Tab::None;
  }
}

kCustomizeDisplayType ShopDesignSystem::getCustomizeType(Type type) const {
  using Tab = kCustomizeDisplayType;
  return type == Type::Floor ? Tab::Floor : type == Type::Wall ? Tab::Wall : Tab::None;
}

bool ShopDesignSystem::IsUnlocked(const FurnitureConfig& row) {
  return int(User().playerData->level) >= row.unlock_lv && !LackingBuilding(row);
}

CityDataProxy::Building ShopDesignSystem::LackingBuilding(const FurnitureConfig& row) {
  // A bin is judged by its row for level 1, whatever level the player's own bins have.
  if (Type(row.type_1) != Type::ResourceBin) return nullptr;
  return CityDataProxy::inst()->GetLackingBuilding(
      FurnitureUpgradeConfigManager::inst()->GetResourceBinUpgradeConfig(row.type_2, 1));
}

const GuideConfigData* ShopDesignSystem::GuideStep() {
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  // A running step that leaves clicks free counts as no step, so IsGift then asks the trigger
  // data.
  return step && step->RestrictsClicks() ? step : nullptr;
}

bool ShopDesignSystem::IsGift(const FurnitureConfig& row) {
  // Without a free piece left nothing is a gift. While a tutorial step restricts clicks, only the
  // row it names is one, and the trigger data is not asked.
  if (User().playerData->designFreeCount < 1) return false;
  if (const GuideConfigData* step = GuideStep()) return ToNumber<int>(step->conditon_param_1) == row.id;
  ScriptValue gift = HotfixBridge::inst()->GetTriggerData();
  return gift && gift.Get("triggerType").As<int>() == int(ETriggerGuideEffectType::BuyFreeFurniture) &&
         gift.Get("triggerCondition").As<int>() == row.id;
}

// Counts over all looks of the row's kind. storeNum takes only stored pieces with this very id,
// placedNum all others of the kind, even stored ones with another look. For row 10, a stored 10, a
// stored 11 and a placed 10 give storeNum 1 and placedNum 2.
FurnitureEntry ShopDesignSystem::Count(const FurnitureConfig& row) const {
  auto entry = std::make_shared<FurnitureDisplayData>();
  entry->id = row.id;
  entry->cfg = &row;
  const auto* items = Shop().GetEntitys(Type(row.type_1));
  for (auto& item : items ? *items : IndoorData::Items()) {
    if (!item->config || !AreOneKind(*item->config, row)) continue;
    bool isInStore = item->IsStored() && item->id == row.id;
    ++(isInStore ? entry->storeNum : entry->placedNum);
    // Level and uid come from the stored piece of the highest level; on a tie the later one wins.
    if (!isInStore || item->level < entry->level) continue;
    entry->level = item->level;
    entry->uid = item->uid;
  }
  return entry;
}

void ShopDesignSystem::initDisplayItems() {
  mFurnitureDataGroup = {};
  mCustomizeDataGroup = {};
  enforceHasOneDic.clear();
  for (const FurnitureConfig* row : FurnitureConfigManager::inst()->getList()) {
    // A hidden floor or wallpaper never enters the group, even when the player owns it.
    if (auto tab = getCustomizeType(Type(row->type_1)); tab != kCustomizeDisplayType::None && row->is_show)
      mCustomizeDataGroup[size_t(tab)].push_back(
          std::make_shared<CustomizeDisplayData>(CustomizeDisplayData{row->id, row}));
    auto tab = getDisplayType(Type(row->type_1));
    if (tab == kFurnitureDisplayType::None) continue;
    // Of working furniture the first looks stand for all, and others only while one is in store.
    FurnitureEntry entry = Count(*row);
    if (!IsWorking(Type(row->type_1)) || row->is_show || entry->storeNum)
      mFurnitureDataGroup[size_t(tab)].push_back(entry);
    // Remembered for enforceHasOne. If two rows of a kind are shown, the later one replaces the
    // earlier.
    if (IsWorking(Type(row->type_1)) && row->is_show) enforceHasOneDic[KindOf(*row)] = row;
  }
  isInit = true;
}

std::vector<FurnitureEntry> ShopDesignSystem::getDisplayGroup(kFurnitureDisplayType type) {
  if (!isInit) initDisplayItems();
  std::vector<FurnitureEntry> shown;
  if (size_t(type) >= mFurnitureDataGroup.size()) return shown;
  // Two tests with different ideas of owning: an offer stays for any piece the player has, but the
  // level test is waived only for one in store. With show_lv 10 at level 8, a row whose only piece
  // is placed stays hidden.
  for (auto& entry : mFurnitureDataGroup[size_t(type)])
    if (IsOffered(*entry->cfg, Shop().GetFuritureCount(entry->id) > 0) &&
        (int(User().playerData->level) >= entry->cfg->show_lv || entry->storeNum))
      shown.push_back(entry);
  // Sorts the filtered list only; the group keeps its order.
  Sort(*this, shown);
  return shown;
}

std::vector<CustomizeEntry> ShopDesignSystem::getDisplayGroup(kCustomizeDisplayType type) {
  if (!isInit) initDisplayItems();
  std::vector<CustomizeEntry> shown;
  // None lies behind the last group and gives an empty list. So does missing shop data, without
  // which ownership cannot be asked.
  if (size_t(type) >= mCustomizeDataGroup.size() || !Shop().shopData) return shown;
  for (auto& entry : mCustomizeDataGroup[size_t(type)]) {
    bool isOwned = type == kCustomizeDisplayType::Wall ? Shop().shopData->hasWall(entry->id)
                                                       : Shop().shopData->hasFloor(entry->id);
    // Once owned, a floor or wallpaper stays visible below its show_lv too.
    if (IsOffered(*entry->cfg, isOwned) && (int(User().playerData->level) >= entry->cfg->show_lv || isOwned))
      shown.push_back(entry);
  }
  Sort(*this, shown);
  return shown;
}

// With addOrDel true, the usual look's card goes when the look id is listed and the usual one has
// none in store. With false it comes back if it is missing while id is listed. An unknown id, or a
// kind without a usual look, changes nothing, and so does a call before the first build.
void ShopDesignSystem::enforceHasOne(int id, bool addOrDel) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(id);
  auto base = row ? enforceHasOneDic.find(KindOf(*row)) : enforceHasOneDic.end();
  if (base == enforceHasOneDic.end()) return;
  auto& group = mFurnitureDataGroup[size_t(getDisplayType(Type(row->type_1)))];
  auto find = [&](int of) { return std::ranges::find(group, of, [](auto& entry) { return entry->id; }); };
  auto first = find(base->second->id);
  bool isListed = find(id) != group.end(), isFirstListed = first != group.end();
  // isFirstListed must be tested before first is read, as it may be the end of the group.
  if (addOrDel && isListed && isFirstListed && !(*first)->storeNum) group.erase(first);
  if (!addOrDel && isListed && !isFirstListed) {
    // The new card has the id and row of the usual look, but the counts of the look that was
    // passed in.
    FurnitureEntry stock = Count(*row);
    group.push_back(std::make_shared<FurnitureDisplayData>(
        FurnitureDisplayData{base->second->id, -1, base->second, 1, stock->storeNum, stock->placedNum}));
  }
  Sort(*this, group);
}

int ShopDesignSystem::sortByOrder(const FurnitureEntry& a, const FurnitureEntry& b) const {
  return Compare(*this, a, b);
}
int ShopDesignSystem::sortByOrder(const CustomizeEntry& a, const CustomizeEntry& b) const {
  return Compare(*this, a, b);
}
int ShopDesignSystem::getOrderByUnLockByCostType(int cost_type) const {
  // Indexed by cost_type, the value being its place: type 3 has place 1 and so stands before type
  // 1 with place 3. The table needs an entry for each type up to kOffer; types outside that range
  // keep their own number as their place.
  constexpr int kOrder[] = {0, 3, 4, 1, 2};
  return cost_type >= 0 && cost_type <= FurnitureConfig::kOffer ? kOrder[cost_type] : cost_type;
}

void ShopDesignSystem::onFurnitureDataUpdate(int uid, bool) {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  // Comes before the checks below, so the piece in hand is shown again even when no catalogue was
  // built or its type has no tab.
  if (design && design->currEntityUid() == uid) Tell("ShopDesignUI_OnPickItem", uid);
  auto item = Shop().GetFuriture(uid);
  auto tab = item && item->config ? getDisplayType(item->type) : kFurnitureDisplayType::None;
  // Before the first build there is nothing to correct, as initDisplayItems counts everything
  // itself.
  if (!isInit || tab == kFurnitureDisplayType::None) return;
  auto& group = mFurnitureDataGroup[size_t(tab)];
  // One piece counts in the entries of all looks of its kind, so each of them is counted again,
  // not only the one with its id.
  for (const FurnitureConfig* row : FurnitureConfigManager::inst()->getList()) {
    if (!AreOneKind(*row, *item->config)) continue;
    auto old = std::ranges::find(group, row->id, [](auto& entry) { return entry->id; });
    FurnitureEntry entry = Count(*row);
    // The same rule as in initDisplayItems; if the two differ, a row would appear or vanish after
    // the first change.
    bool isListed = !IsWorking(Type(row->type_1)) || row->is_show || entry->storeNum;
    // A new entry may go to the end, since getDisplayGroup sorts its list. A known one is
    // overwritten in place, which keeps the shared object that earlier lists point to.
    if (old == group.end()) {
      if (isListed) group.push_back(entry);
    } else if (isListed) {
      **old = *entry;
    } else {
      // For a working look that is not the usual one, once its last piece has left the store. The
      // iterator is invalid afterwards, but the next row searches anew.
      group.erase(old);
    }
  }
}

}  // namespace game
