#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/messages/CombatReport.h"
#include "client/ui/uiWindow.h"
#include "engine/animation/Figure.h"

namespace game {

// Somebody of the player's party, below the fight. Its layout is combat/Card.
class FighterCard : public Holder {
  SCRIPTED
 public:
  Ref<HeroFace> face;
  Ref<Slider> hpBar, angerBar;
  Ref<Text> hpText, angerText, nameText, levelText;
  Ref<Node> LevelTf, NoneMaskTF, DeathTextTF;
  Ref<Node> barFill;  // rises with the anger
  Ref<Figure> _angerBar;
  Ref<Figure> _SkillVfx;

  int fighterkey = -1;  // -1: nobody stands here
  float barMin = -450, barMax = -160;

  virtual void SetFighter(const CombatFighter& fighter);
  virtual void Clear();
  virtual void setAngerBarValue(float value);
  virtual void animComplete();
  virtual void SetAnger(int anger);
  virtual void SetHp(int hp);
  virtual void PrepareSkill();
  void Awake() override;

 private:
  virtual void BeginAnew();
};

struct CombatComp : Holder {
  Ref<Button> speedUpBtn, exitBtn;
  Ref<Button> playBtn, pauseBtn;  // for scripts, like the text; nobody sees them before
  Ref<Text> speedText;
  Ref<Node> speed_x1_Obj, speed_x3_Obj;
  Ref<Node> CardsTF, leftTf;
  Ref<Text> roundText;
  std::vector<Ref<FighterCard>> fighterCards;
  // How far the player is in the ruins.
  Ref<Node> ruinsObj;
  Ref<Slider> ruinsSlider;
  Ref<Text> ruinsScheduleText, ruinsWaveText;
  Ref<GUIIcon> ruinsBossIcon;
};

// The screen of a fight.
class CombatView : public ViewBase<CombatComp> {
  SCRIPTED
 public:
  enum { kExplore = 1, kRuins };  // kinds of fights
  enum { kEnemiesFell = 1, kWaveBegins };

  std::string viewID() override { return "CombatUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftOut() override;
  void shiftIn() override;
  void MgrTurn(const std::function<void(uiWindow*)>& fill) override;

  // ---- Told by the replay
  virtual void setState(int state);
  virtual void setRound(int index);
  virtual void InitFighter(const std::vector<CombatFighter>& attackers);
  virtual void refreshState(int curType, int curVal);
  virtual void showBtn();
  virtual void updateAnger(int key, int chp);
  virtual void updateHp(int key, int chp);
  virtual void UseAngerSkill(int key);
  virtual void endState(bool isFinish);

  // ---- For scripts
  virtual void BattleWin() { shownExitBtn(); }
  virtual void BattleFalied() { shownExitBtn(); }
  virtual void shownExitBtn();
  virtual void currFighterCard(int key);

  std::map<int, Ref<FighterCard>> cardList;  // by fighter
  Ref<FighterCard> currActionCard;
  int curBattleType = kExplore;
  // In the ruins: waves of the whole level, and enemies of it that are left.
  int startWave = 0, sumWave = 0, endWave = 0;
  int endRemainCount = 0, enemySumCount = 0, enemyRemainCount = 0;

 protected:
  void DoHideAnimation() override;

 private:
  virtual void exitbtnOnclick();
  virtual void onspeedUpClick();
  virtual void ShowSpeed(bool isTriple);
  virtual void FitScreen();
  virtual void ReadRuins();
  virtual void ShowProgress(int wave, int left);
  virtual void MoveCards(float to, float seconds);
  virtual FighterCard* Card(int key);
};

}  // namespace game
