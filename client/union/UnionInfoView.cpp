/*
 * Shows one union, the player's own or another, from a copy that SetData takes. SetData fills the
 * texts, then the buttons, then the current tab, and the member rows read the same copy by index.
 * While the union is the player's own, the popup follows the store: new details are drawn at once,
 * and it closes when he no longer belongs to it. Join checks the entry conditions before it sends
 * its event.
 */
#include "client/union/UnionInfoView.h"

#include "client/config/PeopleNames.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"
#include "client/union/UnionFindView.h"
#include "client/union/UnionJobs.h"

namespace game {

using Events = GameEventType::UnionEvent;

// ---- MemberListItem

void MemberListItem::Awake() {
  selfBtn->clicked.Add(this,
                       [this] { Trigger(GameEventType::SocialEvent::REQUEST_OTHERUSERDATA, _data.userId); });
}

void MemberListItem::SetData(const UnionMemberInfo& member, const std::string& unionId) {
  _data = member;
  _unionId = unionId;
  headIconTf->Show(member.gender, member.roleDress, member.level);
  nameTx->text = member.nickName();
  // The colour is set for the others as well, because a row that showed the player can be used for
  // somebody else.
  nameTx->color =
      member.userId == User().playerData->userUid ? GUIHelper::GetColorByColorHex("#4af46a") : Color();
  unionJobTx->text = UnionJobName(member.memberJob, member.gender);
  ShowUnionJob(unionJobIcon, member.memberJob);
  investTx->text = LocalText("投资：") + Grouped(member.invest);
}

// ---- UnionInfoUI

void UnionInfoUI::onInit() {
  UnionInfoUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.joinUnionBtn->clicked.Add(this, [this] { Join(); });
  pane.setUnionBtn->clicked.Add(this, [] { Trigger(Events::SHOWUI_UNIONSETSETTING); });
  pane.findUnionBtn->clicked.Add(this, [this] {
    hide();
    Trigger(Events::SHOWUI_UNIONFINDTOOL);
  });
  pane.exitUnionBtn->clicked.Add(this, [] { AskToLeaveUnion(); });
  pane.toggleGroup->chosen.Add(this, [this](int index) {
    PlaySound(kTabSound);
    onSelectedIndexValueChange(index);
  });
  members_ = SimpleScroller<MemberListItem>(pane.member_superList, 0, 8);
  members_.setItemRenderer([this](int index, MemberListItem* row) { memberListitemRenderer(index, row); });
  User().onUnionDetail.Add(&pane, [this] {
    // The store holds only his own union, so without IsOwn its news would replace another union
    // that he is looking at.
    if (isShowing && IsOwn()) SetData(User().unionDetailInfo);
  });
  // What was his own union is none that he can look into any more.
  User().onUnion.Add(&pane, [this, &pane] {
    // The exit button is active only if the union was his when it was last drawn. Together with
    // IsOwn this catches the moment he loses it; IsOwn alone would also close the popup over a
    // union that never was his.
    if (isShowing && pane.exitUnionBtn->GetNode()->ActiveSelf() && !IsOwn()) hide();
  });
}

void UnionInfoUI::memberListitemRenderer(int index, MemberListItem* row) {
  row->SetData(_data.memberList[size_t(index)], _data.unionId);
}

bool UnionInfoUI::ShowAgain() {
  // Passes the copy to itself: the id is the same, so the member list isn't reset, while the
  // buttons are worked out anew from the player's present state.
  SetData(_data);
  return true;
}

bool UnionInfoUI::IsOwn() const { return _data.unionId == User().playerData->unionId; }

void UnionInfoUI::SetData(const UnionDetailInfo& data) {
  // Must come before the assignment, which would make both ids equal.
  if (data.unionId != _data.unionId) members_.setCount(0);  // another list begins at its start
  _data = data;
  UnionInfoUIComp& pane = *contentPane;
  pane.unionLvTx->text = ToText(_data.unionLevel);
  pane.unionNameTx->text = UnionNameOf(_data.unionId, _data.unionName);
  pane.unionUidTx->text = "#" + _data.unionId;
  pane.memberNumTx->text = Concat(LocalText("成员："), "<color=#ffc54a>", _data.memberList.size(), "/",
                                  _data.memberNumLimit, "</color>");
  pane.netWorthTips->text = Grouped(_data.Worth());
  pane.unionPresidentTips->text = NameOf(_data.presidentUserId, _data.presidentNickName);
  pane.visitOpennessTips->text =
      LocalText(_data.enterSetting == int(EUnionEnter::Personal) ? "私人" : "完全公开");
  pane.lowestLvTips->text = ToText(_data.enterLevel);
  pane.enterInvestTips->text = Grouped(_data.enterInvest);
  ShowButtons();
  // _index outlives the data, so another union opens on the tab that was used last.
  pane.toggleGroup->Select(_index, true);
  onSelectedIndexValueChange(_index);
}

void UnionInfoUI::ShowButtons() {
  UnionInfoUIComp& pane = *contentPane;
  const PlayerData& player = *User().playerData;
  bool isOwn = IsOwn();
  // Somebody who has a union sees neither the join button nor the closed note on another one.
  bool isStranger = !isOwn && !player.hasUnion(), isClosed = _data.enterSetting == int(EUnionEnter::Personal);
  pane.joinUnionBtn->GetNode()->SetActive(isStranger && !isClosed);
  pane.closedNote->SetActive(isStranger && isClosed);
  // Grey is only a hint here: the button isn't switched off, so a tap still reaches Join, which
  // tells him the reason.
  pane.joinUnionBtn->GetNode()->GetOrAdd<Tint>()->SetGrey(WhyNotEnter(_data.Door()).has_value());
  for (auto& button : {pane.exitUnionBtn, pane.findUnionBtn, pane.setUnionBtn})
    button->GetNode()->SetActive(isOwn);
  // Details without members keep the button off, even for somebody whose job would allow it.
  pane.setUnionBtn->interactable =
      MayRuleUnion(player.unionId, player.memberJob) && !_data.memberList.empty();
}

void UnionInfoUI::onSelectedIndexValueChange(int index) {
  _index = index;
  auto& pages = contentPane->toggleLinkObjs;
  for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(int(i) == index);
  // The second tab holds the members. SetData also ends in this method, so an open member list
  // follows new data.
  if (index == 1) members_.setCount(int(_data.memberList.size()));
}

void UnionInfoUI::Join() {
  // MayEnter has already told him why when it returns false.
  if (!MayEnter(_data.Door())) return;
  Trigger(Events::UNION_MSGBOX_ENTER, _data.unionId, UnionNameOf(_data.unionId, _data.unionName));
}

}  // namespace game
