#pragma once
#include "client/ui/GUIIcon.h"
#include "client/ui/TalkBox.h"

// What the tutorial shows beside its mask. All of them read the step that runs.
namespace game {

// For what lies where windows say other things.
bool IsMainScreenFree();

// Somebody speaks to the player: one of two places, page after page, with a picture if the step has one.
class GFullDialog : public TalkBox {
  SCRIPTED
 public:
  Ref<Image> shade;
  Ref<Node> box, nameBg, qipaoRect;
  Ref<Text> nameText;
  Ref<GUIIcon> qipaoIcon;
  bool isTrigger = false;  // a script's text: no step ends with it

  virtual void showFullDialog();
  virtual void hideFullDialog();
  // Somebody of "artisan_npc", from the left (0) or from the right (1). Scripts hear "GuideDialogRead" after a text of
  // theirs.
  virtual void Say(int speakerId, int side, const std::string& text, bool isFromScript);
  // The first tap shows the whole page.
  void nextContentData() override;
  void Awake() override;
  void Update() override;

 private:
  virtual void setContentData();
  virtual void Finish();

  Vec2 usualSize_;     // of the box
  float speaker_ = 0;  // his place beside its middle
};

// A word from a small figure beside what is pointed at.
class GTips : public Holder {
  SCRIPTED
 public:
  Ref<Node> tipsBgRect;
  Ref<Text> contentText;
  Ref<FigureStand> modelPos;

  virtual void showGTips();
  virtual void hideGTips() { GetNode()->SetActive(false); }
  void Update() override;

 private:
  int model_ = 0;
  std::string figure_;
  int below_ = 0;  // the middle of an upright screen; 0: where the layout has it
};

// What the player has to do now; it slides aside from time to time.
class GTask : public Holder {
  SCRIPTED
 public:
  Ref<Node> bgObj;
  Ref<Text> contentText;
  Ref<GUIIcon> icon;

  virtual void showGTask();
  // One more piece has been made.
  virtual void refreshTaskData();
  virtual void hideGTask();
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  // Windows say other things where it lies.
  void Update() override;

 private:
  virtual void ShowCount();

  float place_ = 0;  // of the card, from the left
  int remainCount = 0;
  std::string taskContent, param_1, param_2;  // source texts
};

// A task that begins, and in the end a tap that pays for it.
class GNewTask : public Holder {
  SCRIPTED
 public:
  Ref<Button> Sure;
  Ref<Node> glow, openSign, doneSign;
  Ref<Text> contentText;

  virtual void showGNewTask(bool isOk);
  virtual void hideGNewTask() { GetNode()->SetActive(false); }
  void Awake() override;
  void Update() override;
};

// A new kind of furniture.
class GUnlockFurniture : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Text> upperText, lowerText;
  Ref<Button> okBtn;

  virtual void showGUnlockFurniture();
  virtual void hideGUnlockFurniture() { GetNode()->SetActive(false); }
  void Awake() override;
};

// Somebody who works here now, and what he can make: the layout of the window that tells of all later ones.
class GUnlockWorker : public Holder {
  SCRIPTED
 public:
  virtual void showGUnlockWorker();
  virtual void hideGUnlockWorker() { GetNode()->SetActive(false); }
  void Update() override;

 private:
  virtual void Build();
  bool lies_ = false;
};

}  // namespace game
