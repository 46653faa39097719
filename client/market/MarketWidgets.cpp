/*
 * Provides the parts that the market windows share: pictures of wares, texts for prices and
 * counts, and the controls for filtering, choosing a kind and sorting. Each control keeps its own
 * choice and calls back when the player changes it; the window then reads Result, Chosen or
 * Current and builds its list anew. The filter and the sort button also write through pointers
 * that the window hands them, so those variables must outlive their use. When code sets a toggle,
 * it passes true as second argument to keep the handlers quiet.
 */
#include "client/market/MarketWidgets.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {

// ---- Things

Color NameColor(const MarketWare& ware) { return QualityColor(ware.IsEquip() ? ware.itemQuality : 1); }

// Whatever is not equipment is drawn with quality 1. The large picture needs an equipment row;
// without one the ordinary icon is used even if isLarge is set.
void WarePicture::Show(const MarketWare& ware) {
  int quality = ware.IsEquip() ? ware.itemQuality : 1;
  if (isLarge && ware.equipConfig)
    itemIcon->SetSpriteURL(ware.equipConfig->equipDrawingsConfig->big_icon,
                           StaticConstants::qualityColor.Of(quality), true);
  else
    itemIcon->SetSprite(ware.Atlas(), ware.Icon(), StaticConstants::qualityColor.Of(quality));
  qualityIcon->SetSprite(StaticConstants::staticAtlasName, StaticConstants::qualityColorSprict.Of(quality));
  ShowQualityFrame(qualityFrame, quality);
  levelObj->SetActive(true);
  levelText->text = ToText(ware.Level());
  obj_superEquipSign->SetActive(ware.IsSuper());
  subTypeIcon->Show(tellsKind && ware.equipConfig ? ware.equipConfig->equipDrawingsConfig->sub_type : 0);
}

// Equipment is tried first; a ware with neither row opens nothing.
void ShowWare(const MarketWare& ware) {
  if (ware.equipConfig)
    Trigger(GameEventType::SHOWUI_EQUIPITEMUI, std::string(), ware.equipConfig->equipQualityConfig->id,
            ItemBagProxy::Equips());
  else if (ware.itemConfig)
    Trigger(GameEventType::BagEvent::BAG_SHOW_ITEMINFO, ware.itemId);
}

// 100 is still written out, 101 becomes "100+", and a negative count becomes 0.
std::string CountOnMarket(int count) { return count > 100 ? "100+" : ToText(std::max(0, count)); }
std::string MarketPrice(int64_t price) { return price < 1 ? "-" : Grouped(price); }
std::string MarketPrice(const MarketItem& item, int moneyType) {
  // With nothing on the market the price counts as 0 and so reads "-", whatever figure the item
  // still carries.
  return MarketPrice(!item.marketNum ? 0 : moneyType == kMarketGold ? item.goldPrice : item.gemPrice);
}
void ShowMoney(GUIIcon* icon, int moneyType) {
  icon->SetSprite("__common_1", moneyType == kMarketGems ? "zhuejiemian_jinkuai" : "zhuejiemian_meiyuan");
}
void ShowDirection(GUIIcon* arrow, bool isOffer) {
  arrow->SetSprite("market_atlas", isOffer ? "zhuejiemian_chengshilv" : "shichang_lanjiantou");
  // Taking the absolute value first makes repeated calls harmless: a scale of 2 becomes -2 for an
  // offer and stays -2 the next time, instead of flipping back.
  Vec3 scale = arrow->GetNode()->Scale();
  arrow->GetNode()->SetScale(Vec3{std::abs(scale.x) * (isOffer ? -1.0f : 1.0f), scale.y, scale.z});
}
std::string ListingHours(int timeIndex) {
  return ToText(StaticConstants::time_times[timeIndex]) + LocalText("小时");
}

// A refusal also opens a message box, so ask when the player acts, not while drawing.
bool MayUseGems() {
  if (marketFacts.mayUseGems()) return true;
  Trigger(GameEventType::AcheivementEvent::SHOWUI_MSGBOX_NEEDACHEIVEMENT, int(WorldPar(Par::MarketGemsGoal)),
          LocalText("在市场使用金条之前，您需要先解锁此成就。"));
  return false;
}

// ---- ScreenPanel

void ScreenPanel::Awake() {
  screenBtn->clicked.Add(this, [this] {
    // Sets the toggles back to the choice in force, which drops marks left over from a cancelled
    // visit.
    Show();
    GetNode()->MoveToLast();  // no other filter opens above this one
    screenObj->SetActive(true);
  });
  for (Button* apply : {screenObjBtn.Get(), applyBtn.Get()}) apply->clicked.Add(this, [this] { Apply(); });
  cancelBtn->clicked.Add(this, [this] { screenObj->SetActive(false); });
  // All is the same as none or each of them.
  for (auto& toggle : screenToggles)
    toggle->changed.Add(this, [this](bool) {
      // With most_ at 5, marking the fifth number clears all five and switches "all" on instead;
      // taking away the last mark switches it on as well. The quiet calls keep these handlers from
      // setting each other off.
      size_t marked = Marked().size();
      allToggle->SetOn(!marked || int(marked) == most_, true);
      if (int(marked) == most_)
        for (auto& one : screenToggles) one->SetOn(false, true);
    });
  // "All" cannot be switched off while nothing is marked, so there is no state without a choice.
  allToggle->changed.Add(this, [this](bool isOn) {
    if (isOn)
      for (auto& one : screenToggles) one->SetOn(false, true);
    else if (Marked().empty())
      allToggle->SetOn(true, true);
  });
}

void ScreenPanel::Reset(int most, std::vector<int>* kept) {
  // Has to be set before Let, which fills up to this number. Reset itself does not call onApply;
  // the window reads its list afterwards.
  most_ = std::min(most, int(screenToggles.size()));
  kept_ = kept;
  Let(*kept);
  for (size_t i = 0; i < screenToggles.size(); ++i) {
    bool isOpen = int(i) < most_;
    screenToggles[i]->interactable = isOpen;
    GUIHelper::SetUIGray(screenToggles[i]->GetNode(), !isOpen);
  }
  screenObj->SetActive(false);
  Show();
}

// An empty choice stands for all: with most_ at 3 it becomes 1, 2, 3. The window's own list stays
// empty, so a later Reset with a higher limit lets the new numbers through too.
void ScreenPanel::Let(const std::vector<int>& numbers) {
  result_ = numbers;
  if (result_.empty())
    for (int number = 1; number <= most_; ++number) result_.push_back(number);
}

std::vector<int> ScreenPanel::Marked() const {
  std::vector<int> marked;
  for (size_t i = 0; i < screenToggles.size(); ++i)
    if (screenToggles[i]->IsOn()) marked.push_back(int(i) + 1);
  return marked;
}

std::vector<int> ScreenPanel::WithSuper() const {
  std::vector<int> qualities;
  // Each quality is followed by its extraordinary twin: 2 and 3 give 2, base + 2, 3, base + 3.
  for (int quality : result_)
    for (int base : {0, StaticConstants::SuperEquipBaseQuality}) qualities.push_back(base + quality);
  return qualities;
}

void ScreenPanel::Show() {
  bool isAll = int(result_.size()) >= most_;
  for (size_t i = 0; i < screenToggles.size(); ++i) screenToggles[i]->SetOn(!isAll && Lets(int(i) + 1), true);
  allToggle->SetOn(isAll, true);
  std::string numbers;
  for (int number : result_) numbers += (numbers.empty() ? "" : ", ") + ToText(number);
  screenTx->text = isAll ? LocalText("全部") : numbers;
}

// Compares the full results, not the marks, so onApply stays silent if the same numbers pass as
// before. Until Reset has given it a list, this just closes the panel.
void ScreenPanel::Apply() {
  if (!kept_) return screenObj->SetActive(false);
  std::vector<int> before = result_;
  *kept_ = Marked();
  Let(*kept_);
  screenObj->SetActive(false);
  Show();
  if (result_ != before && onApply) onApply();
}

// ---- MarketSubTypeItem

void MarketSubTypeItem::Awake() {
  toggle->changed.Add(this, [this](bool isOn) {
    if (isOn && onSelectHandler) onSelectHandler(smallType);
  });
}

void MarketSubTypeItem::SetSeleted() {
  // Switching off quietly first makes the next call a real change, so the handler runs even if the
  // tab was already on.
  SetUnSeleted();
  toggle->SetOn(true);
}

// ---- MarketKinds

const std::vector<int>& MarketKinds::Of(int group) {
  static const std::vector<int> kNone;
  // A negative group is taken as the first one.
  return group < kGroups ? kEquipmentKinds[size_t(std::max(0, group))] : kNone;
}

std::vector<int> MarketKinds::All() {
  std::vector<int> all;
  for (int group = 0; group < kGroups; ++group) std::ranges::copy(Of(group), std::back_inserter(all));
  return all;
}

void MarketKinds::Awake() {
  for (auto& tab : subToggleGroup) tab->onSelectHandler = [this](int kind) { Choose(kind); };
  allTypeToggle->changed.Add(this, [this](bool isOn) {
    if (isOn) {
      for (auto& tab : subToggleGroup) tab->SetUnSeleted();
      return Choose(0);
    }
    // Switching "all" off returns to the tab chosen before it; its handler then calls Choose with
    // that kind.
    for (auto& tab : subToggleGroup)
      if (tab->smallType == last_) tab->SetSeleted();
  });
}

void MarketKinds::Show(const std::vector<int>& kinds, bool isAll, ListView* list) {
  constexpr float kEdge = 10, kHeight = 102;
  // The last edge is 10 without kinds and 112 with them, which leaves room for the tabs.
  list->GetNode()->GetBox()->Fill(kEdge, kEdge, kEdge, kinds.empty() ? kEdge : kEdge + kHeight);
  kinds_ = kinds;
  GetNode()->SetActive(!kinds.empty());
  for (size_t i = 0; i < subToggleGroup.size(); ++i) {
    MarketSubTypeItem& tab = *subToggleGroup[i];
    const EquipClassification* row =
        i < kinds.size() ? EquipConfigManager::inst()->GetEquipTypeByID(kinds[i]) : nullptr;
    tab.GetNode()->SetActive(row);
    if (!row) continue;
    tab.smallType = row->id;
    for (GUIIcon* icon : {tab.selectdIcon.Get(), tab.unSelectIcon.Get()})
      icon->SetSprite(row->Atlas, row->icon);
  }
  // Without kinds, chosen_ keeps its former content, so Chosen must not be read for such a group.
  if (kinds.empty()) return;
  last_ = kinds[0];
  allTypeToggle->SetOn(isAll, true);
  for (auto& tab : subToggleGroup) tab->toggle->SetOn(!isAll && tab == subToggleGroup[0], true);
  chosen_ = isAll ? kinds_ : std::vector<int>{kinds_[0]};
}

void MarketKinds::Choose(int kind) {
  PlaySound(kTabSound);
  if (kind) {
    // Not changed for 0, or there would be no tab to return to when "all" is switched off.
    last_ = kind;
    allTypeToggle->SetOn(false, true);
  }
  chosen_ = kind ? std::vector<int>{kind} : kinds_;
  if (onChange) onChange();
}

// ---- SortButton

void SortButton::Awake() {
  sortBtn->clicked.Add(this, [this] {
    if (!place_) return;
    *place_ = (*place_ + 1) % int(orders_.size());
    sortText->text = MarketDataProxy::GetSortText(Current());
    if (onChange) onChange();
  });
}

EmarketItemSortType SortButton::Current() const {
  // The remainder keeps a remembered place within the current orders, which must not be empty once
  // a place is set.
  return place_ ? orders_[size_t(*place_) % orders_.size()] : EmarketItemSortType::LevelDescending;
}

void SortButton::Show(const std::vector<EmarketItemSortType>& orders, int* place) {
  orders_ = orders;
  // Just the address is kept, so a click moves the window's own variable and the place survives a
  // change of tabs.
  place_ = place;
  sortText->text = MarketDataProxy::GetSortText(Current());
}

}  // namespace game
