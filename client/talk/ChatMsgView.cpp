/*
 * Runs the chat window: three channels as tabs, their lines, a field for writing and a text that
 * runs across. Choosing another tab triggers CHAT_CHANNEL_CHANGE, and the lines come back through
 * UpdateView; a written line leaves by CHAT_SENDMSG and returns through GiveBack if it failed.
 * currTable holds the channel's value, not the tab's number, and both the cached row heights and
 * the offered text depend on it.
 */
#include "client/talk/ChatMsgView.h"

#include "client/config/GameFacts.h"
#include "client/config/SaveManager.h"
#include "client/config/WrittenWords.h"
#include "client/core/EventController.h"
#include "client/game/GMCheatCode.h"
#include "client/ui/Sounds.h"
#include "client/ui/ViewParts.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

constexpr const char* kTab = "chatCurrTable";
// In the order of the tabs.
constexpr EChatChannel kChannels[] = {EChatChannel::World, EChatChannel::Union, EChatChannel::System};

int TabOf(int channel) {
  auto found = std::ranges::find(kChannels, EChatChannel(channel));
  return found == std::end(kChannels) ? 0 : int(found - kChannels);
}

// The box for developers opens with a word that only who has set one knows.
bool IsDeveloperCode(const std::string& text) {
  std::string code = DeviceSettings().GetText("developerCode");
  return !code.empty() && text == code;
}

}  // namespace

void ChatMsgView::onInit() {
  ChatMsgUICom& pane = *contentPane;
  // A saved value that is no known channel passes TabOf as 0 and so becomes World.
  currTable = int(kChannels[TabOf(SaveManager::inst()->GetInt(kTab, true))]);
  pane.inputField->limit = kLongestLine;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.sendBtn->clicked.Add(this, [this] { SendMsg(); });
  pane.blockedBtn->clicked.Add(this, [this] { ShowNextBlocked(); });
  pane.tableGroup->chosen.Add(this, [this](int tab) { MesgeTableChange(int(kChannels[tab])); });
  ListView* list = pane.scrollView;
  list->rowTemplate = list->content->Child(0);
  lengths_.clear();
  // Taken once, before UpdateView stretches the page, as the base for each later size.
  pageSize_ = pane.page->GetBox()->SizeDelta();
  // The latest line, the first of the list, lies at its end.
  auto lineAt = [this](int row) { return int(currChannelList.size()) - 1 - row; };
  list->rowLength = [this, lineAt](int row) { return LengthOf(*currChannelList[size_t(lineAt(row))]); };
  list->onRow = [this, lineAt](Node* row, int index) { listitemRenderer(lineAt(index), row); };
}

void ChatMsgView::onShown() {
  constexpr float kTimesSeconds = 10;
  contentPane->tableGroup->Select(TabOf(currTable), true);
  unread_.erase(currTable);
  for (EChatChannel channel : kChannels) MarkUnread(int(channel), unread_.contains(int(channel)));
  contentPane->raceLampObj->SetActive(false);
  // An empty list makes the next UpdateView take the player to be at the end.
  currChannelList.clear();
  lengths_.clear();  // the language may be another
  Trigger(GameEventType::ChatSysEvent::CHAT_CHANNEL_CHANGE, currTable);
  contentPane->scrollView->SetPosition({0, 0});
  OfferLine();
  Tween::Wait(contentPane->scrollView, kTimesSeconds).Loops(-1).OnLoop(this, [this] { ShowTimes(); });
}

void ChatMsgView::onHide() {
  Tween::Kill(contentPane->scrollView);
  ChatDataProxy::inst()->clearChatHeadPool();
}

Node* ChatMsgView::RedPointOf(int channel) const {
  const ChatMsgUICom& pane = *contentPane;
  return channel == int(EChatChannel::Union)    ? pane.unionRedPoint
         : channel == int(EChatChannel::System) ? pane.sysRedPoint
                                                : pane.worldRedPoint;
}

void ChatMsgView::MarkUnread(int channel, bool isUnread) {
  isUnread ? void(unread_.insert(channel)) : void(unread_.erase(channel));
  RedPointOf(channel)->SetActive(isUnread);
}

void ChatMsgView::MesgeTableChange(int type) {
  // A tap on the open tab also clears its dot, so this stands before the early return.
  MarkUnread(type, false);
  if (type == currTable) return;
  PlaySound(kTabSound);
  currTable = type;
  contentPane->tableGroup->Select(TabOf(type), true);
  SaveManager::inst()->SaveInt(kTab, type, true);
  // Heights are kept by line number alone, and numbers of another channel may be the same.
  lengths_.clear();
  Trigger(GameEventType::ChatSysEvent::CHAT_CHANNEL_CHANGE, type);
  contentPane->scrollView->SetPosition({0, 0});
  OfferLine();
}

// ---- Lines

float ChatMsgView::LengthOf(const ChatData& line) {
  // Each line is measured once, on the template row, whose text HeightOf leaves as it was.
  auto [length, isNew] = lengths_.try_emplace(line.index);
  if (isNew)
    length->second = contentPane->scrollView->rowTemplate->Get<ChatItem>()->HeightOf(currTable, line);
  return length->second;
}

// Who reads what was said before stays there; who is at the end sees what is new.
void ChatMsgView::UpdateView(const ChatDataProxy::Lines& list) {
  constexpr float kNearEnd = 40;
  ChatMsgUICom& pane = *contentPane;
  bool hasUnion = !gameFacts.unionId().empty(), isTown = currTable == int(EChatChannel::World);
  bool canWrite = isTown || (hasUnion && currTable == int(EChatChannel::Union));
  pane.inputRow->SetActive(canWrite);
  // Built from pageSize_ rather than the present size, so repeated calls do not add the writing
  // row's height again.
  pane.page->GetBox()->SetSizeDelta(pageSize_ + Vec2{0, canWrite ? 0 : pane.inputRow->GetBox()->Size().y});
  ListView* view = pane.scrollView;
  // Measured before the new lines come in. Position is a share of the range: with a range of 1000,
  // 0.03 is 30 from the end and follows the news, while 0.05 is 50 and is not moved.
  bool isAtEnd = currChannelList.empty() || view->Position().y * view->Range().y < kNearEnd;
  // Must precede SetCount, since the row callbacks read currChannelList.
  currChannelList = list;
  size_t blocked = ChatDataProxy::inst()->Blocked().size();
  pane.blockedBtn->GetNode()->SetActive(blocked > 0);
  pane.blockedText->text = LocalText("已屏蔽：{0}", {ToText(blocked)});
  pane.noneMsgText->GetNode()->SetActive(list.empty());
  bool isNews = currTable == int(EChatChannel::System);
  pane.noneMsgText->text = canWrite ? LocalText("还没有人说话。来打个招呼吧！")
                           : isNews ? LocalText("联盟成员的新鲜事会出现在这里。")
                                    : LocalText("加入联盟后，您可以在这里和成员们聊天。");
  if (!hasUnion)
    for (EChatChannel channel : {EChatChannel::Union, EChatChannel::System}) MarkUnread(int(channel), false);
  view->SetCount(int(list.size()));
  if (isAtEnd) view->SetPosition({0, 0});
  ShowNewTabs();
}

void ChatMsgView::ShowNewTabs() {
  // Reading the note also clears it, so one piece of news sets a dot once. The open channel gets
  // none, its lines being in view.
  int tab = std::exchange(ChatDataProxy::inst()->newChatType, ChatDataProxy::kNothingNew);
  if (tab == ChatDataProxy::kNothingNew) return;
  int channel = int(kChannels[tab]);
  if (channel != currTable) MarkUnread(channel, true);
}

void ChatMsgView::listitemRenderer(int index, Node* row) {
  if (index < 0 || index >= int(currChannelList.size())) return;
  row->Get<ChatItem>()->SetData(currTable, currChannelList[size_t(index)]);
}

void ChatMsgView::ShowTimes() {
  for (int i = 0; i < int(currChannelList.size()); ++i)
    if (Node* row = contentPane->scrollView->RowAt(i)) row->Get<ChatItem>()->ShowTime();
}

// Nothing that they say leads to their cards any more, where they can be heard again: each tap opens another one's.
void ChatMsgView::ShowNextBlocked() {
  auto blocked = ChatDataProxy::inst()->Blocked();
  if (blocked.empty()) return;
  // The counter runs on and is cut to the present size: with 3 blocked it opens 0, 1, 2, 0.
  Trigger(GameEventType::SocialEvent::REQUEST_OTHERUSERDATA, blocked[nextBlocked_++ % blocked.size()]);
}

// ---- Writing

void ChatMsgView::SendMsg() {
  std::string text = contentPane->inputField->Value();
  // Emptied before the line goes out: a refusal may come back at once through GiveBack, and
  // OfferLine fills only an empty field.
  contentPane->inputField->SetValue("");
  if (IsDeveloperCode(text)) {
    if (GMCheatCode* box = GMCheatCode::inst()) box->isActivate = true;
    return;
  }
  Trigger(GameEventType::ChatSysEvent::CHAT_SENDMSG, Replace(text, " ", "\u00A0"), currTable);
  OfferLine();
}

void ChatMsgView::GiveBack(const std::string& text, int channel) {
  // There is one place for a returned line; a later one replaces it, and an empty text clears it.
  returned_ = Replace(text, "\u00A0", " ");
  returnedTo_ = channel;
  if (isShowing) OfferLine();
}

void ChatMsgView::OfferLine() {
  InputField* input = contentPane->inputField;
  if (returned_.empty() || returnedTo_ != currTable || !input->Value().empty()) return;
  input->SetValue(std::exchange(returned_, ""));
}

void ChatMsgView::Forget(const std::string& text) {
  std::string written = Replace(text, "\u00A0", " ");
  // The line may still wait for room or already stand in the field, so both are looked at. One
  // that the player has changed stays.
  if (returned_ == written) returned_.clear();
  if (contentPane && contentPane->inputField->Value() == written) contentPane->inputField->SetValue("");
}

// ---- What runs across the window

float ChatMsgView::showRaceLampText(const std::string& text) {
  Node* bar = contentPane->raceLampObj;
  bar->SetActive(true);
  if (!text.empty()) contentPane->raceLampText->text = text;
  float seconds = RunAcross(contentPane->raceLampText);
  // Ends the wait of an earlier text, which would hide the bar in the middle of this one.
  Tween::Kill(bar);
  Tween::Wait(bar, seconds).OnEnd(this, [bar] { bar->SetActive(false); });
  return seconds;
}

}  // namespace game
