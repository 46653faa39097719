/*
 * Declares the aid popup: its row, the parts of its layout and the view that joins them. The view
 * holds the list that the rows are drawn from, and a row shares ownership of its entry, so the
 * entry lives on while a row uses it, even after the view has taken a new list.
 */
#pragma once
#include "client/stores/UnionModels.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PersonHead.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/ViewParts.h"

namespace game {

// A member who builds something and asks for aid. Its layout is union/AidRow.
class UnionAidItem : public Holder {
  SCRIPTED
 public:
  Ref<PersonHead> head;
  Ref<Text> nameTx, workTx, helpedTx;
  Ref<GUIIcon> workIcon;
  Ref<CountdownText> countdown;
  Ref<Button> helpBtn;
  Ref<BuyButton> gemBtn;
  Ref<Node> doneObj;

  void Awake() override;
  virtual void SetData(const std::shared_ptr<UnionMemberHelpData>& data);

 private:
  virtual void Help(bool useGem);
  // Empty until the first SetData.
  std::shared_ptr<UnionMemberHelpData> _data;
};

struct UnionAidComp : Holder {
  Ref<Button> closeBtn, allBtn;
  Ref<ListView> list;
  Ref<Node> nobodyObj;
  Ref<Animator> uiAnimator;
};

// Who can be helped. Only scripts open it: see data/lua/Union.lua.
class UnionAidUIView : public PopupView<UnionAidComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionAidUIView"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  virtual void Refresh();

 protected:
  bool ShowAgain() override;

 private:
  // Must be as long as the count given to rows_, which asks for entries by index.
  std::vector<std::shared_ptr<UnionMemberHelpData>> shown_;
  SimpleScroller<UnionAidItem> rows_;
};

}  // namespace game
