#pragma once
#include "client/core/IDataModelProx.h"
#include "client/figures/DressUpSystem.h"
#include "client/messages/ChatMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// One line of chat.
struct ChatData {
  int index = 0;
  std::string userId;
  int level = 0;
  std::string nickName, content;
  bool isSelf = false;
  int chatTime = 0;  // by the client's clock
  int gender = 0;
  RoleDress roleDress;

  ChatData() = default;
  ChatData(const ChatContent& line, int serverTime);

  // What it says in the player's language; "" for news that say nothing to him. What players wrote stands as it is.
  std::string Text(EChatChannel channel) const;
};

// What is said in town and union, and whom the player does not want to hear.
class ChatDataProxy : public TSingletonHotfix<ChatDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Lines = std::vector<std::shared_ptr<ChatData>>;
  // Which tab has new lines.
  enum NewChat { kNothingNew = -1, kNewWorld, kNewUnion, kNewSystem };

  void Init() override;
  void Clear() override;

  // The highest numbers that are held.
  int chatIndex_world = 0, chatIndex_union = 0, chatIndex_sysmsg = 0;
  bool hasRedTip = false;  // there is something new since the window was closed
  bool isBanChat = false;  // the player may not write
  int newChatType = kNothingNew;
  // The latest first, a hundred at most.
  Lines worldChannelList, unionChannelList, sysMsgChannelList;

  // Empty for a channel that keeps nothing.
  virtual const Lines& GetChatList(int channel) const;
  // The latest news of the union.
  virtual Lines GetLookBackDataList() const;
  // Up to which numbers everything is known. Another union begins anew.
  virtual Request_Chat_Data NextRequest();

  // ---- Figures of those who speak, by the numbers of their lines and the channel
  std::map<std::string, Ref<GraphicDressUpSystem>> chatHeadPool;

  // Makes those that are missing.
  virtual void setGraphicDressDic(const Lines& list, int channel);
  // Null when there is none.
  virtual GraphicDressUpSystem* getGraphicDressByIndexAndChannel(int chatIndex, int channel);
  virtual void removeChatHeadPool(int chatIndex, int channel);
  virtual void clearChatHeadPool();

  // ---- Whom the player does not want to hear
  virtual bool IsBlocked(const std::string& userId) const;
  virtual std::vector<std::string> Blocked() const;
  virtual void SetBlocked(const std::string& userId, bool isBlocked);

 private:
  struct NOT_REFLECTED Channel {
    Lines& lines;
    int& latest;
    const char* seen;  // the setting with the last number that was new
    NewChat tab;
  };
  virtual void OnResponseChatData(const Reply<Response_Chat_Data>& reply);
  virtual void setRaceLampList(std::vector<ChatContent> lines);
  NOT_REFLECTED void NoteNews(const Channel& channel, const std::vector<ChatContent>& lines);
  NOT_REFLECTED void Merge(const Channel& channel, const Response_Chat_Data& reply);
  virtual void DropBlocked();

  std::string unionId_;
};

}  // namespace game
