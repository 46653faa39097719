#pragma once
#include "client/stores/MarketDataProxy.h"
#include "client/ui/EquipFacts.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Text.h"

namespace game {

inline MarketDataProxy& Market() { return *MarketDataProxy::inst(); }

constexpr int kMarketQualities = 5;
// In which colour its name is written: only equipment has qualities.
Color NameColor(const MarketWare& ware);

// The picture of a thing with its quality and level. Its layout is market/Ware.
struct WarePicture : Holder {
  Ref<GUIIcon> itemIcon, qualityIcon;
  Ref<Text> levelText;
  Ref<Node> qualityFrame, levelObj, obj_superEquipSign;
  Ref<KindSign> subTypeIcon;
  bool tellsKind = false;
  bool isLarge = false;  // takes the large picture of a piece

  void Show(const MarketWare& ware);
};

// The way to what the wiki of the game says of a thing.
void ShowWare(const MarketWare& ware);

// "100+" above that.
std::string CountOnMarket(int count);
// Grouped, or "-" for nothing.
std::string MarketPrice(int64_t price);
// What others ask or pay; somebody in need, who pays more, is no measure.
std::string MarketPrice(const MarketItem& item, int moneyType);
void ShowMoney(GUIIcon* icon, int moneyType);
// Whether something goes or comes, as the player sees it: an offer of his or a request.
void ShowDirection(GUIIcon* arrow, bool isOffer);
// How long a listing stays.
std::string ListingHours(int timeIndex);
// Whether the player may deal for gems yet. Tells what he lacks.
bool MayUseGems();

// A choice of numbers from 1 on, behind a button: levels or qualities. Its layout is market/Screen.
class ScreenPanel : public Holder {
  SCRIPTED
 public:
  Ref<Button> screenBtn, screenObjBtn, applyBtn, cancelBtn;
  Ref<Node> screenObj;
  std::vector<Ref<Toggle>> screenToggles;
  Ref<Toggle> allToggle;
  Ref<Text> screenTx;  // on the button: what is chosen
  // Told when others are let through than before.
  std::function<void()> onApply;

  // Lets those of `kept` through, or all if there are none; those above `most` cannot be chosen. `kept` belongs to the
  // window and follows the player's choice: it is still there when the screen has been turned.
  virtual void Reset(int most, std::vector<int>* kept);
  // From 1 on.
  virtual const std::vector<int>& Result() const { return result_; }
  // Qualities, with the extraordinary ones.
  virtual std::vector<int> WithSuper() const;
  virtual bool Lets(int number) const { return std::ranges::count(result_, number); }

  void Awake() override;

 private:
  virtual void Show();
  virtual void Apply();
  virtual void Let(const std::vector<int>& numbers);
  virtual std::vector<int> Marked() const;

  std::vector<int> result_;
  std::vector<int>* kept_ = nullptr;
  int most_ = 0;
};

// One class of equipment among the tabs of a window.
class MarketSubTypeItem : public Holder {
  SCRIPTED
 public:
  Ref<Toggle> toggle;
  Ref<GUIIcon> selectdIcon, unSelectIcon;
  int smallType = 0;
  std::function<void(int smallType)> onSelectHandler;

  // Tells so, even when it was chosen before.
  virtual void SetSeleted();
  virtual void SetUnSeleted() { toggle->SetOn(false, true); }
  void Awake() override;
};

// The classes of equipment below a tab, and all of them together, until that is switched off again. Its layout is market/Kinds.
class MarketKinds : public Holder {
  SCRIPTED
 public:
  static constexpr int kGroups = int(std::size(kEquipmentKinds));
  // None behind the last one.
  static const std::vector<int>& Of(int group);
  static std::vector<int> All();

  std::vector<Ref<MarketSubTypeItem>> subToggleGroup;
  Ref<Toggle> allTypeToggle;
  std::function<void()> onChange;

  // None: there is nothing to choose from, and the list below takes their place.
  virtual void Show(const std::vector<int>& kinds, bool isAll, ListView* list);
  // One of them, or all.
  virtual const std::vector<int>& Chosen() const { return chosen_; }

  void Awake() override;

 private:
  virtual void Choose(int kind);  // 0 for all

  std::vector<int> kinds_, chosen_;
  int last_ = 0;  // the one that was chosen before all
};

// All orders there are, as the button goes through them.
inline const std::vector kAllOrders{EmarketItemSortType::LevelDescending,
                                    EmarketItemSortType::LevelAscending,
                                    EmarketItemSortType::ValueDescending,
                                    EmarketItemSortType::ValueAscending,
                                    EmarketItemSortType::Quality,
                                    EmarketItemSortType::Near,
                                    EmarketItemSortType::Type,
                                    EmarketItemSortType::Num};

// The button that puts a list in another order.
class SortButton : public Holder {
  SCRIPTED
 public:
  Ref<Button> sortBtn;
  Ref<Text> sortText;
  std::function<void()> onChange;

  virtual EmarketItemSortType Current() const;
  // The orders that it goes through; each list of the window remembers its own place.
  virtual void Show(const std::vector<EmarketItemSortType>& orders, int* place);

  void Awake() override;

 private:
  std::vector<EmarketItemSortType> orders_;
  int* place_ = nullptr;
};

}  // namespace game
