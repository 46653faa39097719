/*
 * Handles two popups about members. In the first, SetData looks up the member and how many jobs
 * may be given, the arrows walk through them in SetJob, and the confirm and kick-out buttons send
 * events with the member's id; nothing is changed in the store here. The second copies a list of
 * messages, and nextMsg shows them in order until it hides the window after the last. In both a
 * job is handled as its place in unionJobArray, which also serves as its rank.
 */
#include "client/union/UnionMemberViews.h"

#include "client/config/PeopleNames.h"
#include "client/config/Wording.h"
#include "client/core/EventController.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Sounds.h"
#include "client/union/UnionJobs.h"

namespace game {

using Events = GameEventType::UnionEvent;

// ---- UnionMemberSettingUI

void UnionMemberSettingUI::onInit() {
  UnionMemberSettingUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.leftBtn->clicked.Add(this, [this] { SetJob(_job - 1); });
  pane.rightBtn->clicked.Add(this, [this] { SetJob(_job + 1); });
  pane.kickoutBtn->clicked.Add(this,
                               [this] { Trigger(Events::SHOWUI_UNIONKICKOUTMEMBERCONFIRM, curUserUid); });
  // The window stays open after sending; the job goes out as its value from the table, not as its
  // place.
  pane.confirmBtn->clicked.Add(this, [this] {
    Trigger(Events::UNION_REQUEST_SETMEMBERJOB, curUserUid, StaticConstants::unionJobArray[_job]);
  });
}

void UnionMemberSettingUI::onShown() { PlaySound(kOpenSound); }
void UnionMemberSettingUI::onHide() { PlaySound(kTabSound); }

void UnionMemberSettingUI::SetData(const std::string& userUid, int memberJob) {
  int64_t own = User().playerData->memberJob;
  int index = UnionJobIndex(memberJob);
  // A common member has no say over jobs, and a job outside the table has no place to start from.
  // Both leave before any field is changed.
  if (own == int(EUnionJob::Common) || index < 0) return hide();
  curUserUid = userUid;
  auto member = User().unionDetailInfo.Member(userUid);
  gender_ = member ? member->gender : 0;
  // Kept as a copy, because WhoHasGone needs the name once the member is no longer in the list.
  name_ = member ? member->nickName() : "";
  // Only the president gives jobs, and his own to players alone.
  jobMax = own == int(EUnionJob::President) ? StaticConstants::unionJobArray.size() - IsResident(userUid) : 0;
  // jobMax counts from the lowest job on, so a resident lacks the last one: in a table of three a
  // player may get all three, a resident the first two. For anyone but the president it is 0 and
  // the arrows are hidden.
  for (auto& arrow : {contentPane->leftBtn, contentPane->rightBtn}) arrow->GetNode()->SetActive(jobMax > 0);
  // Set before SetJob, which compares with it to decide whether there is anything to confirm.
  initJob = index;
  SetJob(index);
}

std::string UnionMemberSettingUI::WhoHasGone() const {
  return User().unionDetailInfo.Member(curUserUid) ? "" : name_;
}

void UnionMemberSettingUI::SetJob(int index) {
  // Adding jobMax keeps the remainder from going negative. With three jobs, left from 0 gives (-1
  // + 3) % 3 = 2, and right from 2 gives (3 + 3) % 3 = 0.
  _job = jobMax ? (index + jobMax) % jobMax : 0;
  contentPane->confirmBtn->interactable = _job != initJob;
  contentPane->jobTx->text = CallingText(StaticConstants::unionJobNameArray[_job], gender_);
  ShowUnionJob(contentPane->jobIcon, StaticConstants::unionJobArray[_job]);
}

// ---- UnionMsgUpdateUI

void UnionMsgUpdateUI::onInit() {
  for (Button* button : {contentPane->closeBtn.Get(), contentPane->ignoreBtn.Get()})
    button->clicked.Add(this, [this] { hide(); });
  contentPane->nextBtn->clicked.Add(this, [this] { nextMsg(); });
}

void UnionMsgUpdateUI::onShown() { PlaySound(kOpenSound); }
void UnionMsgUpdateUI::onHide() { PlaySound(kTabSound); }

void UnionMsgUpdateUI::SetData(const std::vector<UnionMsgData>& messages) {
  _unionUpdateMsgs = messages;
  // One before the first, as nextMsg steps before it reads. An empty list thus hides the window at
  // once.
  _index = -1;
  nextMsg();
}

void UnionMsgUpdateUI::nextMsg() {
  if (++_index >= int(_unionUpdateMsgs.size())) return hide();
  // Starts the animation for each message, with no blend from the last one.
  contentPane->uiAnimator->CrossFade("show", 0);
  ShowMessage(_unionUpdateMsgs[size_t(_index)]);
}

void UnionMsgUpdateUI::ShowMessage(const UnionMsgData& message) {
  UnionMsgUpdateUIComp& pane = *contentPane;
  auto type = EUnionMessageType(message.unionMsgType);
  pane.headGraphicTf->Show(message.gender, message.userDress, message.level);
  pane.nickNameTx->text = NameOf(message.userId, message.nickName);
  // The new job as its place in the tables, or -1 when the message is about something else.
  int job = type == EUnionMessageType::ChangeJobToMember      ? 0
            : type == EUnionMessageType::ChangeJobToManager   ? 1
            : type == EUnionMessageType::ChangeJobToPresident ? 2
                                                              : -1;
  // Hidden first, or the icon of the message before would stay beside one that has no job.
  pane.memberJobIcon->GetNode()->SetActive(false);
  if (job >= 0) {
    // The job in the message is taken as the one before the change: from place 0 to 1 is a rise,
    // from 2 to 1 a fall. It decides both the colour and the wording.
    bool rises = UnionJobIndex(message.memberJob) < job;
    std::string name =
        Concat(rises ? "<color=#6df35f>" : "<color=#ff5555>",
               CallingText(StaticConstants::unionJobNameArray[job], message.gender), "</color>");
    pane.unionMsgTx->text = Trim(LocalText(rises ? "晋升为{0}" : "被降级为{0}", {name}));
    return ShowUnionJob(pane.memberJobIcon, StaticConstants::unionJobArray[job]);
  }
  pane.unionMsgTx->text = Trim(LocalText(type == EUnionMessageType::EnterUnion     ? "进入了联盟"
                                         : type == EUnionMessageType::LeaveUnion   ? "离开了联盟"
                                         : type == EUnionMessageType::UnionKickOut ? "被移除出了联盟"
                                         : type == EUnionMessageType::Impeach ? "被弹劾，不再是会长"
                                                                              : ""));
}

}  // namespace game
