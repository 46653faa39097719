#pragma once
#include "client/stores/UnionModels.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PersonHead.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

namespace game {

// A member of a union; a tap shows his card. Its layout is union/MemberRow.
class MemberListItem : public Holder {
  SCRIPTED
 public:
  Ref<PersonHead> headIconTf;
  Ref<Text> nameTx, investTx, unionJobTx;
  Ref<GUIIcon> unionJobIcon;
  Ref<Button> selfBtn;

  void Awake() override;
  virtual void SetData(const UnionMemberInfo& member, const std::string& unionId);

 private:
  UnionMemberInfo _data;
  std::string _unionId;  // for scripts
};

struct UnionInfoUIComp : Holder {
  Ref<Button> closeBtn;
  Ref<Text> unionNameTx, unionUidTx, unionLvTx, memberNumTx;
  Ref<ToggleGroup> toggleGroup;
  std::vector<Ref<Node>> toggleLinkObjs;  // a page for each tab
  Ref<Text> visitOpennessTips, unionPresidentTips, lowestLvTips, enterInvestTips, netWorthTips;
  Ref<Button> joinUnionBtn, setUnionBtn, findUnionBtn, exitUnionBtn;
  Ref<Node> closedNote;  // in the place of the first of them
  Ref<ListView> member_superList;
  Ref<Animator> uiAnimator;
};

// One union: whom it takes in, and who belongs to it.
class UnionInfoUI : public PopupView<UnionInfoUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionInfoUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void SetData(const UnionDetailInfo& data);

 protected:
  bool ShowAgain() override;

 private:
  virtual bool IsOwn() const;
  virtual void ShowButtons();
  virtual void onSelectedIndexValueChange(int index);
  virtual void memberListitemRenderer(int index, MemberListItem* row);
  virtual void Join();

  int _index = 0;
  UnionDetailInfo _data;
  NOT_REFLECTED SimpleScroller<MemberListItem> members_;
};

}  // namespace game
