/*
 * Carries chat between the window and the server: it asks for new lines, sends the player's own
 * and deals with those that fail. SendChat queues a record of each line before its request goes
 * out, and a reply or a loss takes the oldest record. A failed line goes back to the window; one
 * whose reply was lost is also kept in doubtful_, until the lines from the server show that it
 * arrived after all.
 */
#include "client/talk/ChatSystem.h"

#include "client/config/SaveManager.h"
#include "client/config/WorldPar.h"
#include "client/config/WrittenWords.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Tips.h"
#include "client/localisation/WordFilter.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ViewPrefabName.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Events = GameEventType::ChatSysEvent;

// When the next line for the whole town may go out, on the server's clock.
constexpr const char* kNextLine = "ChatSpace";

ChatDataProxy& Chat() { return *ChatDataProxy::inst(); }
void TellTooOften() {
  ShowTip("您的发言太频繁了，请稍后尝试！", {}, GUIHelper::GetColorByColorHex("Fe4747"));
}
// Ours, or a window of scripts.
bool IsOpen() {
  return GUIManager::GetViewIsShowingByViewID(ViewPrefabName::ChatMsgUI) ||
         GUIManager::GetViewIsShowingByViewID("ChatView");
}

// Nobody waits for a line that nobody has heard.
void EndPause(int channel) {
  if (channel == int(EChatChannel::World)) SaveManager::inst()->SaveInt(kNextLine, 0, true);
}

}  // namespace

void ChatSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Events::CHAT_SHOWVIEW, this, &ChatSystem::showChatView);
  events->AddListener(Events::CHAT_SENDMSG, this, &ChatSystem::SendChat);
  events->AddListener(Events::CHAT_VIEW_UPDATE, this, &ChatSystem::OnChatDataUpdate);
  events->AddListener(Events::CHAT_CHANNEL_CHANGE, this, &ChatSystem::ChannelChange);
  events->AddListener(Events::CHAT_UPDATE_NewChatData, this, &ChatSystem::haveNewChatData);
  events->AddListener(Events::CHAT_REQUEST_DATA, this, &ChatSystem::GetChatListData);
  OnReply(this, &ChatSystem::onResponseChatSend, [this] { OnLost(); });
  // What his last union talks about is none of his business any more.
  User().onUnion.Add(Stay(), [] {
    if (!IsOpen()) return;
    Send(Chat().NextRequest());
    Trigger(Events::CHAT_VIEW_UPDATE);
  });
}

void ChatSystem::RemoveListeners() {
  BaseSystem::RemoveListeners();
  GameTimer::inst()->RemoveTimer(std::exchange(updateChatListTimerid, 0));
}

void ChatSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  asksForLines_ = false;
  sent_.clear();
  doubtful_ = {};
  GiveBack({});  // what the last player wrote is not for the next one
}

void ChatSystem::OnUpdate() {
  if (std::exchange(asksForLines_, false)) Send(Chat().NextRequest());
}

// ---- The window

void ChatSystem::showChatView() { Tell("OpenChatView"); }
void ChatSystem::hideChatView() { GUIManager::HideView<ChatMsgView>(); }

void ChatSystem::ChannelChange(int channel) {
  chatChannel = channel;
  auto* view = GUIManager::Shown<ChatMsgView>();
  if (!view) return;
  chatMsgView = view;
  view->UpdateView(Chat().GetChatList(channel));
}

void ChatSystem::haveNewChatData() {
  if (IsOpen()) GetChatListData();
  Chat().hasRedTip = !IsOpen();
}

void ChatSystem::OnChatDataUpdate() {
  Tell("UpdateChatView");
  // A line whose answer was lost may have arrived all the same.
  auto isIt = [this](const std::shared_ptr<ChatData>& line) {
    return line->isSelf && line->index > doubtful_.after && line->content == doubtful_.content;
  };
  if (doubtful_.text.empty() || std::ranges::none_of(Chat().GetChatList(doubtful_.channel), isIt)) return;
  if (chatMsgView) chatMsgView->Forget(doubtful_.text);
  doubtful_ = {};
}

// ---- Lines of the player

void ChatSystem::SendChat(const std::string& text, int channel) {
  constexpr int kUsualPause = 30;
  // Stands before the pause, so blank text costs the player no waiting time.
  if (TidyLine(text).empty()) return;  // nobody would see it
  if (channel == int(EChatChannel::World)) {
    double now = GameTimer::inst()->serverNow();
    int next = SaveManager::inst()->GetInt(kNextLine, true);
    // 0 means no wait. With a pause of 30, a line sent at 1000 saves 1030, and one at 1010 is
    // given back.
    if (next && now < next) {
      TellTooOften();
      return GiveBack({text, "", channel});
    }
    // Saved before the server answers; EndPause takes it back if the line fails for another reason
    // than kTooMany.
    SaveManager::inst()->SaveInt(kNextLine, int(now + WorldPar(Par::ChatPause, kUsualPause)), true);
  }
  Request_Chat_Send request;
  request.chatChannel = channel;
  if (WordFilter::inst()->filter(text, request.content)) ShowRefusal("发送内容中包含敏感内容");
  auto& lines = Chat().GetChatList(channel);
  // `text` is what the player typed and gets back, `request.content` what the filter made of it
  // and the server receives. The front line's index marks what was there before.
  sent_.push_back({text, request.content, channel, lines.empty() ? 0 : lines.front()->index});
  Send(request);
}

bool ChatSystem::TakeSent(Sent& sent) {
  if (sent_.empty()) return false;
  // Replies are matched to lines by order alone, oldest first.
  sent = sent_.front();
  sent_.pop_front();
  return true;
}

void ChatSystem::GiveBack(const Sent& sent) {
  if (chatMsgView) chatMsgView->GiveBack(sent.text, sent.channel);
}

void ChatSystem::onResponseChatSend(const Reply<Response_Chat_Send>& reply) {
  Sent sent;
  // Taken on success too, or the queue would fall out of step with the replies. A reply that comes
  // after ReInitSystem may find no record; a refusal is then still shown, but nothing is given
  // back.
  bool isMine = TakeSent(sent);
  if (!reply->errorCode) return GetChatListData();
  auto why = Refused(reply->errorCode);
  if (why == Refused::kMuted)
    Trigger(GameEventType::SHOWUI_OK_MSGBOX, LocalText("您的账号已被禁止发送聊天信息，请联系官方运营团队！"),
            std::function<void()>());
  else if (why == Refused::kTooMany)
    TellTooOften();
  else
    TellRefusal(why);
  if (!isMine) return;
  // After kTooMany the pause stays, so the player still has to wait.
  if (why != Refused::kTooMany) EndPause(sent.channel);
  GiveBack(sent);
}

void ChatSystem::OnLost() {
  Sent sent;
  if (!TakeSent(sent)) return;
  ShowRefusal("没有成功，请重试");
  EndPause(sent.channel);
  GiveBack(sent);
  // Set before new lines are asked for, as OnChatDataUpdate checks them against it. A later lost
  // line replaces it.
  doubtful_ = sent;
  GetChatListData();
}

}  // namespace game
