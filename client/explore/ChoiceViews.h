#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/ViewParts.h"

// What a party is made up from.
namespace game {

// Somebody who could go, or the way to heal all who rest. Its layout is explore/Candidate.
class ExploreSelectHeroItem : public Holder {
  SCRIPTED
 public:
  using Hero = std::shared_ptr<RoleHeroData>;

  virtual void setData(const Hero& hero, const std::function<void(int heroUid)>& addAction, float canAddExp);
  virtual void setAllTreatData();
  virtual void clearData() {}  // for scripts to fill
  void Awake() override;

  std::function<void(int heroUid)> addComHandler;

  Ref<Button> selfBtn, infoBtn;
  Ref<HeroFace> face;
  Ref<HeroStars> stars;
  Ref<Text> levelText, nameText, powerText, limitTx;
  Ref<CountdownText> restText;
  Ref<Image> levelSlider, tweenImage;
  Ref<Node> heroObj, idleObj, restingObj, upObj, restObj;
  Ref<Text> itemNumText, gemNumText;

 private:
  virtual void ShowExperience(float canAddExp);

  Hero data;  // null: all who rest
  int timerId = 0;
};

struct ExploreSelectHeroCom : Holder {
  Ref<Button> closeBtn;
  Ref<ListView> scrollView;
  Ref<Text> emptyText;
  Ref<Button> tavernBtn;  // below the text
  Ref<Button> homeBtn;    // some are back, but not free before their finds are seen
  Ref<Animator> uiAnimator;
};

// Who takes a free place in the party.
class ExploreSelectHeroView : public PopupView<ExploreSelectHeroCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ExploreSelectHeroUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void shiftIn() override;
  virtual void setData(int place, int journey, float itemAddPercent);
  virtual void AddHeroComplete(int heroUid);
  virtual void RemoveHeroComplete(int heroUid, int place);  // for scripts

 private:
  virtual void ShowHome();

  SimpleScroller<ExploreSelectHeroItem> cells_;
  std::vector<ExploreSelectHeroItem::Hero> allNotSelectHeroes;
  float canAddExpNum = 0, curItemAddPercent = 1;
  int index = 0, exploreId = 0;
  bool isHaveRestHero = false;
};

// Something that helps a party. Its layout is explore/Boost.
class ExploreIntensifyItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(const std::shared_ptr<Item>& item, const std::function<void(int itemId)>& onclick);
  void Awake() override;

  std::function<void(int itemId)> onclickCallBack;

  Ref<Button> selfBtn, infoBtn;
  Ref<GUIIcon> icon;
  Ref<Text> nameText, numText, desText;

 private:
  std::shared_ptr<Item> data;
};

struct ExploreUseItemCom : Holder {
  Ref<Button> closeBtn;
  Ref<Text> titleText, emptyTBox;
  Ref<ListView> scrollView;
  Ref<Animator> uiAnimator;
};

// What the party takes along.
class ExploreUseItemView : public PopupView<ExploreUseItemCom> {
  SCRIPTED
 public:
  enum Kind { kBoosts = 6 };

  std::string viewID() override { return "ExploreUseItemUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void GetItemLists(int itemType);

 private:
  virtual void OnItemClick(int itemId);

  SimpleScroller<ExploreIntensifyItem> cells_;
  ItemBagProxy::Items allItems;
};

}  // namespace game
