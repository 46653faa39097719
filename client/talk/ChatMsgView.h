#pragma once
#include "client/talk/ChatItem.h"
#include "client/ui/PopupView.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Scroll.h"

namespace game {

struct ChatMsgUICom : Holder {
  Ref<Button> closeBtn, sendBtn, blockedBtn;
  Ref<InputField> inputField;
  Ref<ListView> scrollView;
  Ref<ToggleGroup> tableGroup;
  Ref<Node> page, inputRow;
  Ref<Text> noneMsgText, blockedText;
  Ref<Node> raceLampObj;
  Ref<Text> raceLampText;
  Ref<Node> worldRedPoint, unionRedPoint, sysRedPoint;
  Ref<Animator> uiAnimator;
};

// What is said in the town and in the union, and the union's news; the latest line stands below.
class ChatMsgView : public PopupView<ChatMsgUICom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ChatMsgUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  // The channel that is shown.
  virtual void MesgeTableChange(int type);
  virtual void UpdateView(const ChatDataProxy::Lines& list);
  // What was written there and did not arrive comes back as soon as there is room for it; Forget takes it away again.
  virtual void GiveBack(const std::string& text, int channel);
  virtual void Forget(const std::string& text);
  // Lets a text for everybody run by once; without one, what a script has written there. Gives the seconds that it takes.
  virtual float showRaceLampText(const std::string& text);

 private:
  virtual void SendMsg();
  virtual void ShowNextBlocked();
  virtual void listitemRenderer(int index, Node* row);
  virtual void ShowNewTabs();
  virtual void OfferLine();
  virtual void ShowTimes();
  virtual Node* RedPointOf(int channel) const;
  virtual void MarkUnread(int channel, bool isUnread);
  virtual float LengthOf(const ChatData& line);

  ChatDataProxy::Lines currChannelList;
  int currTable = 0;
  std::set<int> unread_;                    // channels with a dot, which a turned screen keeps
  std::unordered_map<int, float> lengths_;  // of the rows, by the numbers of their lines
  Vec2 pageSize_;                           // above the row for writing
  std::string returned_;
  int returnedTo_ = 0;
  size_t nextBlocked_ = 0;
};

}  // namespace game
