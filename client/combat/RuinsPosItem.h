#pragma once
#include "client/heroes/HeroWidgets.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Pointer.h"

namespace game {

// How much a hero has left in the ruins.
void ShowLife(Slider* bar, const RoleHeroData& hero);

// A place of the party for the ruins, from 1; 1 and 2 stand in front. The player drags heroes from one to another.
class RuinsPosItem : public Holder, public PointerHandler {
  SCRIPTED
 public:
  Ref<Text> fightText, levelText;
  Ref<Node> heroTrans, addHeroObj, heroObj, talkBg, frontText, backText;
  Ref<GUIIcon> faceIcon, typeBgIcon, typeIcon;
  Ref<Slider> hpSlider;
  Ref<Button> selfBtn;

  int index = 0;
  std::shared_ptr<RoleHeroData> data;

  virtual void InitItem(int place);
  virtual void setData(const std::shared_ptr<RoleHeroData>& hero, const std::string& canvasSortingLayerName,
                       int canvasSortingOrder);
  virtual void clearHeroData();
  // How the hero and the whole party compare with what the level asks for.
  virtual void setFaceState(int suggestFight, int sumFight, int suggestTeamFight);
  // Says so when he stands in the wrong row.
  virtual void CheckPosAndProfessionType();

  int Takes() const override { return kDrag; }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void Awake() override;

 private:
  virtual void ShowFigure(const std::string& layer, int order);
  virtual void playShowAnim();
  virtual void setFaultPosTalkPopup(int type);
  virtual void HideTalk();
  virtual void changePos(RuinsPosItem* other);

  Ref<DressUpSystem> heroDress;  // null until it has come
  Tween talkTween;
  int talkTimer = 0;
  Vec3 startPos;
  Vec2 startOffset;
};

}  // namespace game
