#include "client/furniture/ShopDesignSystem.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;
using Type = kTileGroupType;

bool IsOffered(const FurnitureConfig& row, bool isOwned) {
  return row.cost_type != row.kOffer || isOwned ||
         HotfixBridge::inst()->GetDirectPurchaseDataById(row.cost_num);
}

// Less stands further in front. The first price counts: the next piece of a kind may cost more, but the catalogue stays as
// the player knows it.
std::array<double, 3> Rank(const FurnitureConfig& row) {
  bool isVip = row.cost_type == row.kVip;
  const PlayerData& player = *User().playerData;
  bool isUnlocked = ShopDesignSystem::IsUnlocked(row) && IsCardGoodFor(row, player.isVip(), player.vipLevel);
  if (!isUnlocked) return {isVip ? 0.0 : 2.0, double(row.unlock_lv), 0};
  constexpr int kOrder[] = {0, 3, 4, 1, 2};
  int cost = row.cost_type >= 0 && row.cost_type <= row.kOffer ? kOrder[row.cost_type] : row.cost_type;
  return {1, double(cost),
          row.cost_type == row.kGold || row.cost_type == row.kGems ? double(row.cost_num) : double(row.id)};
}

template <class Entry>
void Sort(std::vector<Entry>& entries) {
  std::ranges::stable_sort(entries, {}, [](const Entry& entry) { return Rank(*entry->cfg); });
}

}  // namespace

void ShopDesignSystem::AddListeners() {
  auto* events = EventController::inst();
  auto tell = [&](std::string_view event, const char* script) {
    events->AddListener(event, this, [script] { Tell(script); });
  };
  events->AddListener(GameEventType::SHOWUI_FURNITUREUI, this, [this] { ShowCatalogue(-1, -1); });
  events->AddListener(GameEventType::SHOWUI_TARGETFURN, this, &ShopDesignSystem::ShowCatalogue);
  tell(GameEventType::HIDEUI_FURNITUREUI, "HideUI_FurnitureSelectionUI");
  tell(GameEventType::SHOWUI_CUSTOMIZEUI, "ShowUI_CustomizeSelectionUI");
  tell(GameEventType::HIDEUI_CUSTOMIZEUI, "HideUI_CustomizeSelectionUI");
  tell(Design::reSetContentSliderVal, "ShopDesignUI_ReSetContentSliderVal");
  events->AddListener(Design::FurnitureSelection_TabSelectd, this, [this](kFurnitureDisplayType type) {
    Tell("FurnitureSelectionUI_RefreshListData", getDisplayGroup(type));
  });
  events->AddListener(Design::CustomizeSelection_TabSelectd, this, [this](kCustomizeDisplayType type) {
    Tell("CustomizeSelectionUI_RefreshListData", getDisplayGroup(type));
  });
  events->AddListener(Design::Furniture_Data_Update, this, &ShopDesignSystem::onFurnitureDataUpdate);
  events->AddListener(Design::Furniture_Upgrade_EndRefresh, this,
                      [](int uid) { Tell("ShopDesignUI_OnPickItem", uid); });
  events->AddListener(Design::ShowTrunkUpgradeUI, this, &ShopDesignSystem::ShowWorstTrunk);
  Shop().onRefused.Add(this, [] { TellRefusal(Refused::kServerFault); });
}

void ShopDesignSystem::ShowCatalogue(short type, int furnId) {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (design && design->shopDesignMode != DesignMode::modeSelection)
    Trigger(Design::EDITMODE_CHANGE, DesignMode::modeSelection, IndoorMap::tempItemUid);
  type < 0 ? Tell("ShowUI_FurnitureSelectionUI")
           : Tell("FurnitureSelectionUI_ShowTargetType", int(type), furnId);
}

void ShopDesignSystem::ShowWorstTrunk() {
  const auto* known = Shop().GetEntitys(Type::Trunk);
  auto trunks = known ? *known : IndoorData::Items();
  std::erase_if(trunks, [](auto& one) { return one->IsStored(); });
  if (!trunks.empty())
    Trigger(GameEventType::SHOWUI_UPGRADEPANEL,
            *std::ranges::min_element(trunks, {}, [](auto& one) { return one->level; }));
}

// ---- The catalogues

kFurnitureDisplayType ShopDesignSystem::getDisplayType(Type type) const {
  using Tab = kFurnitureDisplayType;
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
  if (Type(row.type_1) != Type::ResourceBin) return nullptr;
  return CityDataProxy::inst()->GetLackingBuilding(
      FurnitureUpgradeConfigManager::inst()->GetResourceBinUpgradeConfig(row.type_2, 1));
}

const GuideConfigData* ShopDesignSystem::GuideStep() {
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  return step && step->RestrictsClicks() ? step : nullptr;
}

bool ShopDesignSystem::IsGift(const FurnitureConfig& row) {
  constexpr int kFurniture = 3;
  if (User().playerData->designFreeCount < 1) return false;
  if (const GuideConfigData* step = GuideStep()) return ToNumber<int>(step->conditon_param_1) == row.id;
  ScriptValue gift = HotfixBridge::inst()->GetTriggerData();
  return gift && gift.Get("triggerType").As<int>() == kFurniture &&
         gift.Get("triggerCondition").As<int>() == row.id;
}

FurnitureEntry ShopDesignSystem::Count(const FurnitureConfig& row) const {
  auto entry = std::make_shared<FurnitureDisplayData>();
  entry->id = row.id;
  entry->cfg = &row;
  const auto* items = Shop().GetEntitys(Type(row.type_1));
  for (auto& item : items ? *items : IndoorData::Items()) {
    if (!item->config || !AreOneKind(*item->config, row)) continue;
    bool isInStore = item->IsStored() && item->id == row.id;
    ++(isInStore ? entry->storeNum : entry->placedNum);
    if (!isInStore || item->level < entry->level) continue;
    entry->level = item->level;
    entry->uid = item->uid;
  }
  return entry;
}

void ShopDesignSystem::initDisplayItems() {
  mFurnitureDataGroup = {};
  mCustomizeDataGroup = {};
  for (const FurnitureConfig* row : FurnitureConfigManager::inst()->getList()) {
    if (auto tab = getCustomizeType(Type(row->type_1)); tab != kCustomizeDisplayType::None && row->is_show)
      mCustomizeDataGroup[size_t(tab)].push_back(
          std::make_shared<CustomizeDisplayData>(CustomizeDisplayData{row->id, row}));
    auto tab = getDisplayType(Type(row->type_1));
    if (tab == kFurnitureDisplayType::None) continue;
    // Of working furniture the first looks stand for all, and others only while one is in store.
    FurnitureEntry entry = Count(*row);
    if (!IsWorking(Type(row->type_1)) || row->is_show || entry->storeNum)
      mFurnitureDataGroup[size_t(tab)].push_back(entry);
  }
  isInit = true;
}

std::vector<FurnitureEntry> ShopDesignSystem::getDisplayGroup(kFurnitureDisplayType type) {
  if (!isInit) initDisplayItems();
  std::vector<FurnitureEntry> shown;
  if (size_t(type) >= mFurnitureDataGroup.size()) return shown;
  for (auto& entry : mFurnitureDataGroup[size_t(type)])
    if (IsOffered(*entry->cfg, Shop().GetFuritureCount(entry->id) > 0) &&
        (int(User().playerData->level) >= entry->cfg->show_lv || entry->storeNum))
      shown.push_back(entry);
  Sort(shown);
  return shown;
}

std::vector<CustomizeEntry> ShopDesignSystem::getDisplayGroup(kCustomizeDisplayType type) {
  if (!isInit) initDisplayItems();
  std::vector<CustomizeEntry> shown;
  if (size_t(type) >= mCustomizeDataGroup.size() || !Shop().shopData) return shown;
  for (auto& entry : mCustomizeDataGroup[size_t(type)]) {
    bool isOwned = type == kCustomizeDisplayType::Wall ? Shop().shopData->hasWall(entry->id)
                                                       : Shop().shopData->hasFloor(entry->id);
    if (IsOffered(*entry->cfg, isOwned) && (int(User().playerData->level) >= entry->cfg->show_lv || isOwned))
      shown.push_back(entry);
  }
  Sort(shown);
  return shown;
}

void ShopDesignSystem::onFurnitureDataUpdate(int uid, bool) {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (design && design->currEntityUid() == uid) Tell("ShopDesignUI_OnPickItem", uid);
  auto item = Shop().GetFuriture(uid);
  auto tab = item && item->config ? getDisplayType(item->type) : kFurnitureDisplayType::None;
  if (!isInit || tab == kFurnitureDisplayType::None) return;
  auto& group = mFurnitureDataGroup[size_t(tab)];
  for (const FurnitureConfig* row : FurnitureConfigManager::inst()->getList()) {
    if (!AreOneKind(*row, *item->config)) continue;
    auto old = std::ranges::find(group, row->id, [](auto& entry) { return entry->id; });
    FurnitureEntry entry = Count(*row);
    bool isListed = !IsWorking(Type(row->type_1)) || row->is_show || entry->storeNum;
    if (old == group.end()) {
      if (isListed) group.push_back(entry);
    } else if (isListed) {
      **old = *entry;
    } else {
      group.erase(old);
    }
  }
}

}  // namespace game
