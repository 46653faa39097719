/*
 * Lets the player look for unions and people on three tabs, and checks whether he may enter a
 * union. Opening the hot tab or typing leads to Search, which sends an event for the tab in
 * curIndex. The answer returns through GetUnionSimpleDatas or GetFindPlayerDatas, is kept only if
 * it still fits the text or the tab, and is drawn by ShowHot or ShowFound. isAsking_ tells a hot
 * list that is still awaited from one that came back empty.
 */
#include "client/union/UnionFindView.h"

#include "client/config/PeopleNames.h"
#include "client/config/WorldPar.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/localisation/WordFilter.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Sounds.h"
#include "engine/text/TextTags.h"

namespace game {
namespace {

using Events = GameEventType::UnionEvent;

// The name with all but what was searched for in the colour `rest`.
std::string Found(const std::string& name, const std::string& searched, const char* rest) {
  // tolower takes only values of an unsigned char, while bytes outside ASCII can be negative as
  // char.
  auto same = [](char a, char b) { return std::tolower(uint8_t(a)) == std::tolower(uint8_t(b)); };
  // Searches the raw name; the pieces are escaped afterwards, so tags can't shift the positions.
  // For "BlueStar" and "star" the match begins at 4: "Blue" gets the colour, "Star" stays plain
  // and the empty end adds nothing. An empty search matches at 0 with no length, which colours the
  // whole name.
  auto from = std::search(name.begin(), name.end(), searched.begin(), searched.end(), same);
  if (from == name.end()) return EscapeTags(name);
  auto to = from + std::ptrdiff_t(searched.size());
  auto grey = [rest](auto first, auto last) {
    return first == last ? ""
                         : Concat("<color=", rest, ">", EscapeTags(std::string(first, last)), "</color>");
  };
  return Concat(grey(name.begin(), from), EscapeTags(std::string(from, to)), grey(to, name.end()));
}

}  // namespace

void AskToLeaveUnion() {
  auto ask = [] { Trigger(Events::SHOWUI_EXITUNIONMSGBOX); };
  // Without points to lose the question comes at once. Otherwise it is passed along as a callback
  // with the warning.
  if (!HotfixBridge::inst()->HaveTimeLimitActivitySelfScore()) return ask();
  Tell("ShowTipsAgainAffirmUI", LocalText("提示"), LocalText("活动期间已累计的积分将清零"),
       std::function<void()>(ask));
}

std::optional<Refused> WhyNotEnter(const UnionDoor& door) {
  const PlayerData& player = *User().playerData;
  return door.Refuses(int(player.level), player.invest, int(WorldPar(Par::UnionLevel)));
}

bool MayEnter(const UnionDoor& door) {
  auto why = WhyNotEnter(door);
  if (why == Refused::kUnionPrivate) ShowRefusal("此联盟为私人联盟，无法加入！");
  if (why == Refused::kUnionFull) ShowRefusal("该联盟已满员，请加入其它联盟！");
  // LeastLevel gets the same general level as the check in WhyNotEnter, so the number he is told
  // is the one he was measured by.
  if (why == Refused::kUnionLevel)
    ShowRefusal("您需要至少是{0}级才能加入这个联盟。",
                {Grouped(door.LeastLevel(int(WorldPar(Par::UnionLevel))))});
  if (why == Refused::kUnionInvest)
    ShowRefusal("您需要至少是{0}投资额才能加入这个联盟。", {Grouped(door.invest)});
  return !why;
}

void TellUnionWait(int seconds) {
  ShowRefusal("您还要等{0}才能加入这个联盟。", {std::string(Trim(TimeUtils::timeSpanStrip(seconds, true)))});
}

// ---- Cards and rows

void UnionHotItem::Awake() {
  joinBtn->clicked.Add(this, [this] { Join(); });
}

void UnionHotItem::SetData(const UnionSimpleData& data) {
  // Join reads this copy, so the card doesn't depend on the list it was filled from.
  _data = data;
  // ShowHot switches off cards that have no union, so a card that gets one again must be switched
  // on.
  GetNode()->SetActive(true);
  unionLvTx->text = ToText(data.unionLevel);
  unionNameTx->text = UnionNameOf(data.unionId, data.unionName);
  memeberNumTx->text =
      Concat(LocalText("成员数"), "<color=#ffc21d>", data.memberNum, "/", data.memberNumLimit, "</color>");
  lowestLvTx->text = LocalText("最低等级{0}", {Grouped(data.enterLevel)});
}

// The server looks at the rest.
void UnionHotItem::Join() {
  if (User().playerData->hasUnion()) return ShowRefusal("您当前已拥有联盟");
  if (_data.memberNum >= _data.memberNumLimit) return ShowRefusal("该联盟已满员，请加入其它联盟！");
  Trigger(Events::UNION_MSGBOX_ENTER, _data.unionId, UnionNameOf(_data.unionId, _data.unionName));
}

void UnionListItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    // His own union opens directly; another one has to be requested first.
    if (_data.unionId == User().playerData->unionId) return Trigger(Events::SHOWUI_UNIONINFO);
    Trigger(Events::UNION_REQUEST_DATA, _data.unionId);
  });
}

void UnionListItem::SetData(const UnionSimpleData& data, const std::string& searchText, int index) {
  _data = data;
  bgImg->SetActive(index % 2 == 0);
  unionLvTx->text = ToText(data.unionLevel);
  unionNameTx->text = Found(UnionNameOf(data.unionId, data.unionName), searchText, "#7d6e6e");
  lowestLvTips->text = Concat(LocalText("最低等级"), data.enterLevel);
  memeberNumTips->text = Concat(data.memberNum, "/", data.memberNumLimit, LocalText("名成员"));
}

void PlayerListItem::Awake() {
  selfBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::SocialEvent::REQUEST_OTHERUSERDATA, _data.unionMember.userId); });
}

void PlayerListItem::SetData(const UnionMemberData& data, const std::string& searchText, int index) {
  _data = data;
  const UnionMember& player = data.unionMember;
  bgImg->SetActive(index % 2 == 0);
  headIconTf->Show(player.gender, player.roleDress, player.level);
  playerNameTx->text = Found(NameOf(player.userId, player.nickName), searchText, "#a5a2a2");
  unionNameTx->text = LocalText(data.unionName);
}

// ---- UnionFindToolUI

void UnionFindToolUI::onInit() {
  UnionFindToolUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.createBtn->clicked.Add(this, [] { Trigger(Events::SHOWUI_CREATEUNION); });
  pane.exitBtn->clicked.Add(this, [] { AskToLeaveUnion(); });
  pane.toggleGroup->chosen.Add(this, [this](int index) {
    PlaySound(kTabSound);
    onSelectedIndexValueChange(index);
  });
  unions_ = SimpleScroller<UnionListItem>(pane.union_superList, 0, 4);
  unions_.setItemRenderer([this](int index, UnionListItem* row) { unionListitemRenderer(index, row); });
  players_ = SimpleScroller<PlayerListItem>(pane.player_superList, 0, 4);
  players_.setItemRenderer([this](int index, PlayerListItem* row) { playerListitemRenderer(index, row); });
  pane.union_IF->changed.Add(this, [this](const std::string& text) { onUnion_IFonValueChged(text); });
  pane.player_IF->changed.Add(this, [this](const std::string& text) { onPlayer_IFonValueChged(text); });
}

void UnionFindToolUI::onUnion_IFonValueChged(const std::string&) { Search(); }
void UnionFindToolUI::onPlayer_IFonValueChged(const std::string&) { Search(); }

void UnionFindToolUI::unionListitemRenderer(int index, UnionListItem* row) {
  // Marks the field's present text, which can already differ from the one that the list was found
  // for. A name that doesn't contain it is shown without colour.
  row->SetData(unionItemDatas[size_t(index)], contentPane->union_IF->Value(), index);
}

void UnionFindToolUI::playerListitemRenderer(int index, PlayerListItem* row) {
  row->SetData(playerItemDatas[size_t(index)], contentPane->player_IF->Value(), index);
}

void UnionFindToolUI::onShown() {
  ShowOwnUnion();
  for (InputField* field : {contentPane->union_IF.Get(), contentPane->player_IF.Get()})
    field->SetValue("", true);
  // Goes with the emptied fields: old results would otherwise stand under an empty search.
  unionItemDatas.clear();
  playerItemDatas.clear();
  contentPane->toggleGroup->Select(curIndex, true);
  // With no hot unions yet, or with their answer still due, this takes the same way as choosing
  // the tab. Otherwise the old cards stay up, and the Search below renews them without setting
  // isAsking_, so no loading text covers them.
  if (hotDatas_.empty() || isAsking_) return onSelectedIndexValueChange(curIndex);
  // What it has found for him shows until the answer comes: unions open and close meanwhile.
  ShowPage(curIndex);
  Search();
}

bool UnionFindToolUI::ShowAgain() {
  // Unlike onShown, this keeps the typed texts and the results and sends no request.
  ShowOwnUnion();
  contentPane->toggleGroup->Select(curIndex, true);
  ShowPage(curIndex);
  return true;
}

void UnionFindToolUI::ShowOwnUnion() {
  bool hasUnion = User().playerData->hasUnion();
  contentPane->createBtn->GetNode()->SetActive(!hasUnion);
  contentPane->exitBtn->GetNode()->SetActive(hasUnion);
}

bool UnionFindToolUI::MaySearch(const std::string& text) const {
  std::string ignored;
  return !text.empty() && !WordFilter::inst()->filter(text, ignored, 1, true);
}

void UnionFindToolUI::onSelectedIndexValueChange(int index) {
  curIndex = index;
  if (index == kHot) {
    // The old cards go first, so that ShowPage shows the loading text. isAsking_ is set before
    // Search, so that even an immediate answer can clear it again.
    hotDatas_.clear();
    isAsking_ = true;
    Search();
  }
  // The other two tabs send nothing when chosen: they show what was found last.
  ShowPage(index);
}

void UnionFindToolUI::ShowPage(int index) {
  auto& pages = contentPane->toggleLinkObjs;
  for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(int(i) == index);
  index == kHot ? ShowHot() : ShowFound();
}

// Asks for what the page shows.
void UnionFindToolUI::Search() {
  UnionFindToolUIComp& pane = *contentPane;
  if (curIndex == kHot) return Trigger(Events::UNION_REQUEST_LIST, std::string());
  bool isUnion = curIndex == kUnions;
  const std::string& text = (isUnion ? pane.union_IF : pane.player_IF)->Value();
  // The tab decides both the field that is read and the event that is sent.
  if (MaySearch(text))
    return Trigger(isUnion ? Events::UNION_REQUEST_LIST : Events::UNION_REQUEST_FINDPLAYERLIST, text);
  // Without a request no answer will replace the old list, so it is emptied here at once.
  isUnion ? unionItemDatas.clear() : playerItemDatas.clear();
  ShowFound();
}

void UnionFindToolUI::SearchFailed() {
  constexpr float kPause = 3;
  // Drops a wait that is still running, so several failures in a row lead to one new search.
  // isAsking_ stays as it is, and the hot page goes on showing its loading text.
  Tween::Kill(contentPane);
  Tween::Wait(contentPane, kPause).OnEnd(this, [this] {
    // The view may have been closed during the wait.
    if (isShowing) Search();
  });
}

void UnionFindToolUI::ShowFound() {
  UnionFindToolUIComp& pane = *contentPane;
  unions_.setCount(int(unionItemDatas.size()));
  players_.setCount(int(playerItemDatas.size()));
  pane.union_nothingTips->GetNode()->SetActive(unionItemDatas.empty());
  pane.player_nothingTips->GetNode()->SetActive(playerItemDatas.empty());
}

void UnionFindToolUI::ShowHot() {
  UnionFindToolUIComp& pane = *contentPane;
  pane.hot_loadingTips->GetNode()->SetActive(isAsking_);
  pane.hot_nothingTipObj->SetActive(!isAsking_ && hotDatas_.empty());
  // With six cards, this shows for one to three unions, but neither for none nor for four.
  pane.whyTf->SetActive(!hotDatas_.empty() && hotDatas_.size() <= pane.unionHotItems.size() / 2);
  // Unions beyond the number of cards are left out, and cards beyond the number of unions are
  // hidden.
  for (size_t i = 0; i < pane.unionHotItems.size(); ++i)
    i < hotDatas_.size() ? pane.unionHotItems[i]->SetData(hotDatas_[i])
                         : pane.unionHotItems[i]->GetNode()->SetActive(false);
}

void UnionFindToolUI::GetUnionSimpleDatas(const std::vector<UnionSimpleData>& list,
                                          const std::optional<std::string>& searched) {
  // With a text given, the text alone decides where the list belongs; without one, the open tab
  // does. Hot unions are kept even while another tab is open, but drawn only on their own. If the
  // player has typed on from "ab" to "abc", the answer for "ab" no longer equals the field and is
  // dropped.
  if (searched ? searched->empty() : curIndex == kHot) {
    hotDatas_ = list;
    isAsking_ = false;
    if (curIndex == kHot) ShowHot();
  } else if (searched ? searched == contentPane->union_IF->Value() : curIndex == kUnions) {
    unionItemDatas = list;
    unions_.setCount(0);  // another list begins at its start
    ShowFound();
  }
}

void UnionFindToolUI::GetFindPlayerDatas(const std::vector<UnionMemberData>& list,
                                         const std::optional<std::string>& searched) {
  // An empty text is refused by itself: it would equal an emptied field, and fill a list that
  // Search has just cleared.
  if (searched ? searched->empty() || searched != contentPane->player_IF->Value() : curIndex != kPlayers)
    return;
  playerItemDatas = list;
  players_.setCount(0);
  ShowFound();
}

}  // namespace game
