#pragma once
#include "client/steps/UnionTaskFace.h"
#include "client/ui/PersonHead.h"
#include "client/ui/PopupView.h"
#include "client/ui/RankPlace.h"
#include "client/ui/Scrolls.h"
#include "client/ui/ViewParts.h"

namespace game {

// A task on the union's board: to be taken, or who is at it. Its layout is union/TaskRow.
class UnionTaskItem : public Holder {
  SCRIPTED
 public:
  Ref<UnionTaskFace> face;
  Ref<Button> takeBtn, claimBtn, cancelBtn;
  Ref<Node> busyObj;
  Ref<PersonHead> head;
  Ref<Text> nameTx, progressTx;
  Ref<Slider> progress;
  Ref<CountdownText> countdown;

  void Awake() override;
  virtual void SetData(const std::shared_ptr<UnionTaskData>& task);

 private:
  virtual void Take();
  std::shared_ptr<UnionTaskData> _data;
};

// What a member has earned for the union's renown. Its layout is union/RenownRow.
struct UnionRenownItem : Holder {
  Ref<Image> rankBg;
  Ref<RankPlace> place;
  Ref<PersonHead> head;
  Ref<Text> nameTx, numberTx;

  void SetData(const OneUnionRankData& data, int rank);
};

struct UnionTaskComp : Holder {
  Ref<Button> closeBtn;
  Ref<ToggleGroup> toggleGroup;
  std::vector<Ref<Node>> pages;
  // How far the union is with its renown, and until when these tasks hang there.
  Ref<Button> renownBtn;  // explains it
  Ref<Text> levelTx, renownTx;
  Ref<Slider> renown;
  Ref<CountdownText> boardCountdown;
  Ref<ListView> taskList, renownList;
  Ref<Node> cup;  // waits below a short list of renown
  Ref<Animator> uiAnimator;
};

// The union's board of tasks. Only scripts open it: see data/lua/Union.lua.
class UnionTaskUIView : public PopupView<UnionTaskComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionTaskUIView"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void Refresh();
  virtual void ShowRenown(const std::vector<OneUnionRankData>& list);
  // When it opens next.
  virtual void LookAtRenown() { page_ = kRenown; }

 protected:
  bool ShowAgain() override;

 private:
  enum { kTasks, kRenown };
  virtual void ShowPage(int page);
  virtual void ShowRanks();
  virtual void AskForRanks();
  virtual void ExplainRenown();

  int page_ = kTasks;
  int points_ = 0;  // of the week
  std::vector<std::shared_ptr<UnionTaskData>> tasks_;
  std::vector<OneUnionRankData> ranks_;
  SimpleScroller<UnionTaskItem> taskRows_;
  SimpleScroller<UnionRenownItem> renownRows_;
};

}  // namespace game
