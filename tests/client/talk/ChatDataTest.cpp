/*
 * Feeds the chat store with replies as the server would send them and checks what it keeps, what
 * it asks for next and how a line reads. Replies go through NetworkEvent, so the store's own
 * handler is tested, errors included. The store is one object for the whole process, and so are
 * the saved keys and gameFacts, which is why the fixture resets them for each test.
 */
#include <gmock/gmock.h>

#include "client/config/BuildingConfig.h"
#include "client/config/EquipConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/SaveManager.h"
#include "client/core/EventController.h"
#include "client/stores/ChatDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr const char* kMe = "100001";
constexpr const char* kOtto = "100002";
constexpr const char* kResident = "7";

class ChatDataTest : public StoreTest {
 protected:
  // Copies gameFacts before changing it. The destructor has to put the copy back, because the
  // unionId function captures this.
  ChatDataTest() : before_(gameFacts) {
    gameFacts.userId = [] { return kMe; };
    gameFacts.unionId = [this] { return unionId; };
    Chat().Clear();
    Chat().Init();
    for (const char* key : {"chat_world", "chat_union", "chat_system", "Chat_BlockUserIds"})
      SaveManager::inst()->DeleteKey(key, true);
  }
  ~ChatDataTest() override { gameFacts = before_; }

  static ChatDataProxy& Chat() { return *ChatDataProxy::inst(); }
  static ChatContent Line(int number, const std::string& userId = kOtto, const std::string& text = "hi") {
    ChatContent line;
    line.chatIndex = number;
    line.userId = userId;
    line.nickName = "Otto";
    line.content = text;
    return line;
  }
  // A nonzero error travels in the same kind of reply as the lines, so it takes the path of a
  // success, not that of OnFailed.
  static void Take(EChatChannel channel, const std::vector<ChatContent>& lines, int error = 0) {
    auto reply = std::make_shared<Response_Chat_Data>();
    reply->errorCode = error;
    reply->chatChannel = int(channel);
    reply->chatList = lines;
    NetworkEvent::inst()->OnSuccess(reply->wCmd, reply);
  }
  // Keeps the order of the list, which has the newest line first.
  static std::vector<int> Numbers(EChatChannel channel) {
    std::vector<int> numbers;
    for (auto& line : Chat().GetChatList(int(channel))) numbers.push_back(line->index);
    return numbers;
  }

  std::string unionId;

 private:
  const GameFacts before_;
};

TEST_F(ChatDataTest, KeepsTheLatestHundredLines) {
  std::vector<ChatContent> lines;
  for (int i = 1; i <= 130; ++i) lines.push_back(Line(i));
  Take(EChatChannel::World, lines);
  EXPECT_THAT(Chat().worldChannelList, SizeIs(100));
  EXPECT_EQ(Chat().worldChannelList.front()->index, 130);
  // The next request carries the highest number known, so the server need not send older lines
  // again.
  EXPECT_EQ(Chat().NextRequest().chatIndex, 130);
  Take(EChatChannel::World, {Line(130, kOtto, "something else")});
  EXPECT_EQ(Chat().worldChannelList.front()->content, "hi") << "the first one with a number stays";
  Take(EChatChannel(9), {Line(500)});
  // Error 105 marks the player as banned from chatting but leaves the known lines and their number
  // alone.
  Take(EChatChannel::World, {}, 105);
  EXPECT_TRUE(Chat().isBanChat);
  EXPECT_EQ(Chat().chatIndex_world, 130);
}

TEST_F(ChatDataTest, TellsWhereTheLastLineIsANewOne) {
  // Reads the mark and resets it in one go, so each check sees only what came since the one
  // before.
  auto news = [] { return std::exchange(Chat().newChatType, ChatDataProxy::kNothingNew); };
  // Drops whatever mark an earlier test may have left.
  news();
  Take(EChatChannel::World, {Line(3), Line(4, kMe), Line(5, kResident)});
  EXPECT_EQ(news(), ChatDataProxy::kNewWorld) << "whoever has said it";
  // The last line, 5, is already known, so neither this reply nor the empty one after it sets the
  // mark.
  Take(EChatChannel::World, {Line(4, kMe), Line(5, kResident)});
  Take(EChatChannel::World, {});
  EXPECT_EQ(news(), ChatDataProxy::kNothingNew) << "that was known";
  Take(EChatChannel::Union, {Line(8)});
  EXPECT_EQ(news(), ChatDataProxy::kNewUnion);
  Take(EChatChannel::System, {Line(9, kOtto, "1")});
  EXPECT_EQ(news(), ChatDataProxy::kNewSystem);
}

TEST_F(ChatDataTest, WhoIsBlockedIsNotHeardUntilHeIsAgain) {
  int asked = 0;
  EventController::inst()->AddListener(GameEventType::ChatSysEvent::CHAT_REQUEST_DATA, &Chat(),
                                       [&] { ++asked; });
  Take(EChatChannel::World, {Line(1), Line(2, "100003"), Line(3)});
  Take(EChatChannel::System, {Line(4, kOtto, "1")});
  Chat().SetBlocked(kOtto, true);
  EXPECT_THAT(Numbers(EChatChannel::World), ElementsAre(2));
  EXPECT_THAT(Numbers(EChatChannel::System), ElementsAre(4)) << "what the union does stays";
  Take(EChatChannel::World, {Line(5)});
  EXPECT_THAT(Numbers(EChatChannel::World), ElementsAre(2));
  Chat().SetBlocked("100003", true);
  Chat().SetBlocked(kOtto, false);
  // Two writers were blocked and one was let back in, yet there was one request, because only
  // letting somebody back in needs lines that were thrown away.
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(Chat().NextRequest().chatIndex, 0) << "he is heard from the first line on";
  Take(EChatChannel::World, {Line(1), Line(2, "100003"), Line(3), Line(5)});
  EXPECT_THAT(Numbers(EChatChannel::World), ElementsAre(5, 3, 1));
  // The listener refers to the local counter, so it must go before the test returns.
  EventController::inst()->Cleanup();
}

TEST_F(ChatDataTest, AnotherUnionBeginsAnew) {
  unionId = "3";
  Chat().NextRequest();
  Take(EChatChannel::Union, {Line(10)});
  Take(EChatChannel::System, {Line(11, kOtto, "1")});
  EXPECT_EQ(Chat().NextRequest().unionChatIndex, 10);
  unionId = "4";
  Request_Chat_Data next = Chat().NextRequest();
  EXPECT_EQ(next.unionId, "4");
  // Both numbers must have gone back to zero, as they counted the lines of the old union.
  EXPECT_EQ(next.unionChatIndex + next.systemMsgIndex, 0);
  EXPECT_THAT(Numbers(EChatChannel::Union), IsEmpty());
}

TEST_F(ChatDataTest, LinesSpeakToThePlayer) {
  // Equipment 11 names 12 as its extraordinary form, so 12 is the one that gets the prefix in the
  // expected text, though both are called goodsword.
  tablefixture::Tables tables{{"architecture", "id,name\n1200,forge\n"},
                              {"equip_property", "id,name\n10,sword\n"},
                              {"equipment_classification", "id\n"},
                              {"equip",
                               "id,quality,equip_id,name,extraordinary_equip_id\n"
                               "11,1,10,goodsword,12\n12,1,10,goodsword,0\n"}};
  BuildingConfigManager::inst()->InitCSVConfig();
  EquipConfigManager::inst()->InitCSVConfig();
  struct Case {
    EChatChannel channel;
    std::string writer, content, text;
  };
  using enum EChatChannel;
  // Only a resident's world line has its placeholders filled in, and a player's is shown as typed.
  // A system line begins with its kind, and the fields follow behind bars. The player's own id,
  // 100001, turns into "me" whatever name came with it. Kind 7 keeps the bars in its text. A
  // missing field, an unknown building such as 999 or an unknown kind such as 8 gives an empty
  // text.
  for (auto& [channel, writer, content, text] : std::vector<Case>{
           {World, kOtto, "{0}|sword|1000", "{0}|sword|1000"},
           {World, kResident, "sale:{0},{1}|sword|1000", "sale:sword,1,000"},
           {System, kOtto, "1", "Otto加入公会"},
           {System, kOtto, "3|100001|Anna", "Otto帮助了我"},
           {System, kOtto, "3|100003|Mia", "Otto帮助了Mia"},
           {System, kOtto, "3|100003", ""},
           {System, kOtto, "4|1200|2500", "Otto投资了forge2,500新币"},
           {System, kOtto, "4|999|2500", ""},
           {System, kOtto, "5|11|300", "Otto向黑市商人售出goodsword装备获得300新币"},
           {System, kOtto, "5|12|300", "Otto向黑市商人售出超凡·goodsword装备获得300新币"},
           {System, kOtto, "6|10", "Otto精通了sword图纸"},
           {System, kOtto, "7|be kind | or leave", "联盟公告：be kind | or leave"},
           {System, kOtto, "7", ""},
           {System, kOtto, "8|1|2", ""},
           {System, kOtto, "", ""},
       })
    EXPECT_EQ(ChatData(Line(1, writer, content), 0).Text(channel), text) << content;
}

}  // namespace
}  // namespace game
