#pragma once
#include "client/config/UnionRules.h"
#include "client/ui/PersonHead.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "engine/ui/InputField.h"

namespace game {

// What keeps the player from entering such a union; nothing when he can.
std::optional<Refused> WhyNotEnter(const UnionDoor& door);
// The same; tells him what it is.
bool MayEnter(const UnionDoor& door);
void TellUnionWait(int seconds);

// A union that takes new members. Its layout is union/HotCard.
class UnionHotItem : public Holder {
  SCRIPTED
 public:
  Ref<Text> unionLvTx, unionNameTx, memeberNumTx, lowestLvTx;
  Ref<Button> joinBtn;

  void Awake() override;
  virtual void SetData(const UnionSimpleData& data);

 private:
  virtual void Join();
  UnionSimpleData _data;
};

// A union that was found by its name; a tap shows it. Its layout is union/UnionRow.
class UnionListItem : public Holder {
  SCRIPTED
 public:
  Ref<Node> bgImg;
  Ref<Text> unionLvTx, unionNameTx, lowestLvTips, memeberNumTips;
  Ref<Button> selfBtn;

  void Awake() override;
  virtual void SetData(const UnionSimpleData& data, const std::string& searchText, int index);

 private:
  UnionSimpleData _data;
};

// A player who was found by his name; a tap shows his card. Its layout is union/PlayerRow.
class PlayerListItem : public Holder {
  SCRIPTED
 public:
  Ref<Node> bgImg;
  Ref<PersonHead> headIconTf;
  Ref<Text> playerNameTx, unionNameTx;
  Ref<Button> selfBtn;

  void Awake() override;
  virtual void SetData(const UnionMemberData& data, const std::string& searchText, int index);

 private:
  UnionMemberData _data;
};

struct UnionFindToolUIComp : Holder {
  Ref<Button> closeBtn, createBtn, exitBtn;
  Ref<ToggleGroup> toggleGroup;
  std::vector<Ref<Node>> toggleLinkObjs;  // a page for each tab
  std::vector<Ref<UnionHotItem>> unionHotItems;
  Ref<Text> hot_loadingTips;
  Ref<Node> hot_nothingTipObj;
  Ref<Node> whyTf;  // what unions are for, where few cards leave room
  Ref<InputField> union_IF, player_IF;
  Ref<ListView> union_superList, player_superList;
  Ref<Text> union_nothingTips, player_nothingTips;
  Ref<Animator> uiAnimator;
};

// Here the player finds a union, or somebody.
class UnionFindToolUI : public PopupView<UnionFindToolUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionFindToolUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;

  // What the server has found for a text, or without one for the page that shows. It counts only while the player still
  // wants that; "" are the hot unions.
  virtual void GetUnionSimpleDatas(const std::vector<UnionSimpleData>& list,
                                   const std::optional<std::string>& searched = {});
  virtual void GetFindPlayerDatas(const std::vector<UnionMemberData>& list,
                                  const std::optional<std::string>& searched = {});
  // There was no answer, or a refusal: it asks again in a moment for what the player still wants.
  virtual void SearchFailed();

 protected:
  bool ShowAgain() override;

 private:
  enum { kHot, kUnions, kPlayers };

  virtual void onSelectedIndexValueChange(int index);
  virtual void onUnion_IFonValueChged(const std::string& text);
  virtual void onPlayer_IFonValueChged(const std::string& text);
  virtual void unionListitemRenderer(int index, UnionListItem* row);
  virtual void playerListitemRenderer(int index, PlayerListItem* row);
  virtual void ShowPage(int index);
  virtual void ShowOwnUnion();
  virtual void ShowHot();
  virtual void ShowFound();
  virtual void Search();
  // Nothing is searched for without letters, or with words that nobody may write.
  virtual bool MaySearch(const std::string& text) const;

  int curIndex = kHot;
  std::vector<UnionSimpleData> unionItemDatas, hotDatas_;
  bool isAsking_ = false;  // for the hot ones
  std::vector<UnionMemberData> playerItemDatas;
  NOT_REFLECTED SimpleScroller<UnionListItem> unions_;
  NOT_REFLECTED SimpleScroller<PlayerListItem> players_;
};

// Asks first when the player would lose points of an event.
void AskToLeaveUnion();

}  // namespace game
