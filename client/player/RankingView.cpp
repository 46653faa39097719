/*
 * Shows one ranking list at a time, with the player's own line apart from it. Ask empties the
 * window, notes the wanted list and sends the request; Take keeps the answer if it belongs to that
 * list, and Refresh draws whatever is kept.
 */
#include "client/player/RankingView.h"

#include "client/config/PeopleNames.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/ui/Sounds.h"
#include "engine/text/TextTags.h"

namespace game {

void RankLine::Awake() {
  // Reads the id at the time of the tap, so a line that has been filled anew asks for the person
  // it shows now.
  cardBtn->clicked.Add(this, [this] { Trigger(GameEventType::SocialEvent::REQUEST_OTHERUSERDATA, userId_); });
}

void RankLine::Show(const OneRankInfo& shown) {
  userId_ = shown.userId;
  place->Show(shown.rank);
  // Odd ranks get a background and even ones do not, but the player's own line has one at any
  // rank.
  rankBg->SetEnabled(shown.rank % 2 == 1 || shown.userId == gameFacts.userId());
  rankBg->color = *ReadColor(shown.userId == gameFacts.userId() ? "#9fd06a" : "#e9cf9e80");
  nameTx->text = NameOf(shown.userId, shown.name);
  numberTx->text = Grouped(shown.number);
}

void RankingView::onInit() {
  RankingComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.toggleGroup->chosen.Add(this, [this](int tab) {
    PlaySound(kTabSound);
    // Tabs count from 0, lists from 1.
    Ask(tab + 1);
  });
  lines_ = SimpleScroller<RankLine>(pane.list, 1, 0);
  lines_.setItemRenderer([this](int index, RankLine* line) {
    const OneRankInfo& shown = shown_->rankList[size_t(index)];
    line->GetNode()->SetName(shown.userId);
    line->Show(shown);
  });
  OnReply(this, &RankingView::Take);
}

void RankingView::Ask(int list) {
  shown_ = nullptr;  // it begins at its start
  list_ = list;
  contentPane->toggleGroup->Select(list - 1, true);
  Refresh();
  Send(Of(&Request_User_RankList::rankListType, list));
}

bool RankingView::ShowAgain() {
  contentPane->toggleGroup->Select(list_ - 1, true);
  Refresh();
  return true;
}

// An answer about a list that the player has left already comes too late.
void RankingView::Take(const Reply<Response_User_RankList>& reply) {
  if (reply->errorCode || reply->rankListType != list_) return;
  shown_ = reply;
  // An answer that comes while the window is hidden is still kept, and ShowAgain draws it later.
  if (isShowing) Refresh();
}

void RankingView::Refresh() {
  lines_.setCount(shown_ ? int(shown_->rankList.size()) : 0);
  contentPane->own->GetNode()->SetActive(shown_ != nullptr);
  if (shown_) contentPane->own->Show(shown_->userRank);
}

}  // namespace game
