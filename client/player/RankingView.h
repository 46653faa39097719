#pragma once
#include "client/messages/UserMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/ui/PopupView.h"
#include "client/ui/RankPlace.h"
#include "client/ui/Scrolls.h"

namespace game {

// Somebody who is ranked; a tap shows his card. Its layout is menu/RankLine.
struct RankLine : Holder {
  Ref<Image> rankBg;
  Ref<RankPlace> place;
  Ref<Text> nameTx, numberTx;
  Ref<Button> cardBtn;

  void Awake() override;
  void Show(const OneRankInfo& shown);

 private:
  std::string userId_;
};

struct RankingComp : Holder {
  Ref<Button> closeBtn;
  Ref<ToggleGroup> toggleGroup;
  Ref<ListView> list;
  Ref<RankLine> own;
  Ref<Animator> uiAnimator;
};

// Who is first in the town. Only scripts open it: see data/lua/Town.lua.
class RankingView : public PopupView<RankingComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RankingUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  // Lists count from 1.
  virtual void Ask(int list);

 protected:
  bool ShowAgain() override;

 private:
  virtual void Take(const Reply<Response_User_RankList>& reply);
  virtual void Refresh();

  int list_ = 1;
  Reply<Response_User_RankList> shown_;  // null until it has come
  SimpleScroller<RankLine> lines_;
};

}  // namespace game
