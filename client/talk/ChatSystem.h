#pragma once
#include <deque>

#include "client/core/BaseSystem.h"
#include "client/talk/ChatMsgView.h"

namespace game {

// Carries the player's lines to the server and fetches those of others. Heartbeats tell when there are some: nothing else
// asks by the clock.
class ChatSystem : public BaseSystem {
  SCRIPTED
 public:
  // The window that was opened last; scripts may hand over another.
  Ref<ChatMsgView> chatMsgView;
  int chatChannel = 0;
  int updateChatListTimerid = 0;  // of a script; it ends with the system

  // Asks for what is new in all channels, once a frame at most.
  virtual void GetChatListData() { asksForLines_ = true; }
  virtual void ChannelChange(int channel);
  virtual void hideChatView();

  void OnUpdate() override;
  void ReInitSystem() override;

 protected:
  void AddListeners() override;
  void RemoveListeners() override;

 private:
  struct NOT_REFLECTED Sent {
    std::string text, content;  // as written, and as sent
    int channel = 0;
    int after = 0;  // the number that was the latest there
  };
  virtual void showChatView();
  virtual void SendChat(const std::string& text, int channel);
  virtual void onResponseChatSend(const Reply<Response_Chat_Send>& reply);
  virtual void OnChatDataUpdate();
  virtual void haveNewChatData();
  // The oldest line that is on its way; false when there is none.
  NOT_REFLECTED bool TakeSent(Sent& sent);
  // The player finds it where he has written it.
  NOT_REFLECTED void GiveBack(const Sent& sent);
  virtual void OnLost();

  bool asksForLines_ = false;
  std::deque<Sent> sent_;
  Sent doubtful_;  // without an answer: it may have arrived
};

}  // namespace game
