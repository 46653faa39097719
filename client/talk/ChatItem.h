#pragma once
#include "client/stores/ChatDataProxy.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// What is said, in a bubble as large as it needs.
struct ChatBubble : Holder {
  Ref<Text> msgText, timeText;
  Ref<Node> bubble;
  Vec2 room;                   // around the text in the bubble
  float widest = 600;          // of the text
  float above = 0, least = 0;  // what stands above the bubble; no row is lower than that

  Vec2 SizeOf(const std::string& text) const;
  float HeightOf(const std::string& text) const;
  void Write(const std::string& text);
};

// With the one who says it. Its layout is talk/Said.
struct ChatListItem : ChatBubble {
  Ref<Node> headIconParent;
  Ref<GraphicDressUpSystem> headGraphicSystem;  // who stands there
  Ref<Text> levelText, nameText;
  Ref<Button> button;
};

// A row of the chat. Its layout is talk/Line.
class ChatItem : public Holder {
  SCRIPTED
 public:
  Ref<ChatListItem> selfItem, OtherItem;
  Ref<ChatBubble> sysMsgTem;

  virtual void SetData(int channel, const std::shared_ptr<ChatData>& data);
  virtual void ShowTime();
  virtual float HeightOf(int channel, const ChatData& data);
  void Awake() override;

 private:
  virtual void ShowHead(ChatListItem* item);
  virtual ChatBubble* ItemFor(int channel, const ChatData& data) const;
  virtual void onSelfBtnClick() {}
  virtual void onOtherBtnClick();

  int channel_ = -1;
  std::shared_ptr<ChatData> _data;
};

}  // namespace game
