#pragma once
#include "client/explore/AreaViews.h"
#include "client/heroes/HeroWidgets.h"
#include "client/stores/ItemBagProxy.h"

namespace game {

// A place in the party that is being prepared, and who stands there. He can be dragged to another one. Its layout is
// explore/Member.
class ExploreHeroItemView : public Holder, public PointerHandler {
  SCRIPTED
 public:
  using Hero = std::shared_ptr<RoleHeroData>;

  virtual void Show(const Hero& hero, bool isOpen);
  // What he would gain on the way.
  virtual void setHeroTween(float canAddExp);
  // How he and the whole party compare with what waits for them.
  virtual void setHeroFighit(int power, const ExploreInstanceConfigData& journey, int partyPower);
  // Tells him when he stands in the wrong row.
  virtual void CheckPosAndProfessionType();
  // With what he holds, then ready.
  virtual void Strike();

  // ---- For scripts
  virtual void setHeroEffect(const HeroTalentDataBase*) {}  // theirs to fill
  // A free place, and what a press on it does, or on the hero who stands there.
  virtual void setData(int place, const std::function<void(int index)>& add,
                       const std::function<void(int heroUid, int index)>& remove);
  virtual void setHeroData(const Hero& hero, const std::string&, int, float canAddExp);
  virtual void clearHeroData() { Show(nullptr, true); }

  int index = 0;  // from 0; 0 and 1 stand in front
  std::function<void(int index)> onClick;
  std::function<void(int from, int to)> onDropped;

  int Takes() const override { return kDrag; }
  void OnDragBegin(const PointerEvent&) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void Awake() override;

  Ref<Button> selfBtn;
  Ref<Node> addObj, heroObj, upObj, talkBg;
  Ref<FigureStand> heroTrans;
  Ref<GUIIcon> faceIcon, typeBgIcon, typeIcon;
  Ref<Text> powerText, levelText, talkText;
  Ref<Image> levelSlider, tweenImage;

 private:
  Hero data;
  std::vector<int> worn_;
  Vec3 home_;
};

// What a party can bring. Its layout is explore/Find.
class ExplorePrepareAwardItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(int itemId, const FindsRange& range);
  virtual void setRandomData(int difficulty, int area);

  Ref<GUIIcon> icon;
  Ref<Text> rangeText, nameText;
};

// For scripts: a target of an area to choose from others. Its layout is explore/Choice.
class ExplorePrepareItemView : public Holder {
  SCRIPTED
 public:
  virtual void setData(const ExploreItemData& target, const std::shared_ptr<ExploreGroup>& group);
  virtual void clearData() { timeText->GetNode()->Get<CountdownText>()->Stop(); }

  Ref<GUIIcon> icon;
  Ref<Text> timeText;  // the level that opens it, the name of a material, or when the boss is back
  Ref<Toggle> selfToggle;

 private:
  ExploreItemData data;
};

struct ExplorePrepareCom : Holder {
  Ref<Button> closeBtn, infoBtn, leftBtn, rightBtn, exploreBtn, useItemBtn, showItemBtn, showTalentBtn;
  Ref<Button> suggestBtn, timeBtn, partyBtn;  // say what their numbers are
  Ref<ExploreProgress> progress;
  Ref<GUIIcon> difficultyIcon, useItemIcon, talentIcon, bossIcon, scene;
  Ref<Text> difficultyText, suggestText, timeText, heroNumText, partyText, limitText, exploreText,
      useItemText, bossText;
  Ref<Node> bossObj, useItemNumObj, stockObj;
  Ref<Text> useItemNumText;  // kinds of boosts that he has
  std::vector<Ref<Image>> points;
  std::vector<Ref<ExplorePrepareAwardItem>> allItem;
  std::vector<Ref<ExploreHeroItemView>> allHeroes;
  Ref<Animator> uiAnimator;
};

// Chooses how hard a journey will be, who goes, and what they take along; then it sends them.
class ExplorePrepareView : public PopupView<ExplorePrepareCom> {
  SCRIPTED
 public:
  using Hero = ExploreHeroItemView::Hero;

  std::string viewID() override { return "ExplorePrepareUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftIn() override;

  // `clickIndex` is a target, from 0.
  virtual void setData(int group, int clickIndex);
  // Heroes have rested: whoever can go fills the free places.
  virtual void refreshData();
  // Who has been dismissed, rests or is away by now stays out of the party.
  virtual void DropAbsent();
  virtual void AddHeroCom(int heroUid, int place);
  virtual void RemoveHeroCom(int heroUid, int place);
  virtual void SelectItemComplete(int itemId);
  // Two have changed places.
  virtual void SortAllHeroList() { ShowParty(); }
  virtual void InitComponent() {}  // for scripts to fill

 protected:
  bool ShowAgain() override;

 private:
  virtual void WireButtons();
  virtual void WireFacts();
  virtual void setDifficultyData(int difficulty);
  virtual void setAutomaticHeroData();
  virtual void Put(int place, const Hero& hero);
  virtual void ShowJourney();
  virtual void ShowBoss();
  virtual void ShowBoost();
  virtual void setAwardItemData();
  virtual void ShowParty();
  virtual void RefreshShowTalent();
  virtual void ExplainTalent();
  virtual void clickPlace(int place);
  virtual void clickExploreStartBtn();
  virtual void SetOut();
  virtual void Leave();
  // By what they take along and what they are good at.
  virtual JourneyBoost Boost() const;
  virtual int PowerOf(const RoleHeroData& hero) const;
  virtual int HeroCount() const;
  virtual bool isBoss() const { return curIndex == 3; }

  std::shared_ptr<ExploreGroup> data;
  int curIndex = 0, curDiff = 1;
  const ExploreInstanceConfigData* curExploreCfg = nullptr;
  const itemConfig* selectItem = nullptr;
  std::optional<OneTalentDataBase> selectTalent;  // helps the whole party
  std::array<Hero, 5> party_;
  int suggestFight = 0;  // as it is shown
  bool isLeaving_ = false;
};

}  // namespace game
