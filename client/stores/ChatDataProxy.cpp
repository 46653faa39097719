/*
 * Keeps the latest lines of the world, union and system channels and works out what each says,
 * whose lines are hidden and which figures speak. NextRequest names the highest numbers held;
 * OnResponseChatData picks the list for the reply's channel, Merge files the lines, and
 * CHAT_VIEW_UPDATE follows. Race lamp lines are passed on and not kept. Blocked ids live in the
 * settings as one text joined with bars, and figures in a pool keyed by line number and channel.
 */
#include "client/stores/ChatDataProxy.h"

#include "client/config/BuildingConfig.h"
#include "client/config/EquipConfig.h"
#include "client/config/PeopleNames.h"
#include "client/config/SaveManager.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/core/TimeUtils.h"
#include "client/figures/CharacterManager.h"
#include "client/figures/SpineUtils.h"
#include "client/messages/Refused.h"
#include "client/stores/RoleDataProxy.h"
#include "engine/text/TextTags.h"

namespace game {
namespace {

constexpr size_t kKept = 100;
constexpr const char* kBlocked = "Chat_BlockUserIds";

std::vector<std::string> Fields(const std::string& content) {
  std::vector<std::string> fields;
  for (std::string_view field : Split(content, '|')) fields.emplace_back(field);
  return fields;
}

// Numbers and names of the game's own.
std::string ValueText(const std::string& value) {
  auto number = ToNumber<int64_t>(value);
  return number ? Grouped(*number) : LocalText(value);
}

// Field 0 is the text to look up and the rest fill its places: key|1500|name looks up key, with
// 1500 grouped and name looked up in turn.
std::string SayingOf(const std::string& content) {
  std::vector<std::string> fields = Fields(content), values;
  for (size_t i = 1; i < fields.size(); ++i) values.push_back(ValueText(fields[i]));
  return LocalText(fields[0], values);
}

// What a member of the union has done. "" when something is missing or unknown.
std::string DeedOf(const ChatData& line) {
  std::vector<std::string> fields = Fields(line.content);
  // A missing or non-numeric field counts as 0, so a short line cannot read past the end.
  auto number = [&](size_t i) { return i < fields.size() ? ToNumber<int>(fields[i]).value_or(0) : 0; };
  std::string who = NameOf(line.userId, line.nickName);
  bool hasTwo = fields.size() > 2;
  switch (ESystemMsgType(number(0))) {
    case ESystemMsgType::EnterUnion:
      return LocalText("{0}加入公会", {who});
    case ESystemMsgType::LeaveUnion:
      return LocalText("{0}退出公会", {who});
    case ESystemMsgType::UnionHelp:
      if (!hasTwo) return "";
      if (fields[1] == gameFacts.userId()) return LocalText("{0}帮助了我", {who});
      return LocalText("{0}帮助了{1}", {who, NameOf(fields[1], fields[2])});
    case ESystemMsgType::UnionBuildCost: {
      const BuildingConfig* building = BuildingConfigManager::inst()->GetConfig(number(1));
      if (!hasTwo || !building) return "";
      return LocalText("{0}投资了{1}{2}新币", {who, LocalText(building->name), ValueText(fields[2])});
    }
    case ESystemMsgType::UnionHighPriceSold: {
      const EquipConfig* equip = EquipConfigManager::inst()->GetEquipInfoConfig(number(1));
      if (!hasTwo || !equip) return "";
      // The line is shown as typed.
      std::string piece = ToUtf8(ReadTags(equip->quality_name()).text);
      return LocalText("{0}向黑市商人售出{1}装备获得{2}新币", {who, piece, ValueText(fields[2])});
    }
    case ESystemMsgType::UnionMakeMastered: {
      const auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(number(1));
      return drawing ? LocalText("{0}精通了{1}图纸", {who, LocalText(drawing->name)}) : "";
    }
    case ESystemMsgType::UnionNotice: {
      // Cut at the first bar and not taken from the fields, so that bars within the notice
      // survive: type|a|b gives a|b.
      size_t bar = line.content.find('|');
      if (bar == line.content.npos || bar + 1 == line.content.size()) return "";
      return LocalText("联盟公告：{0}", {line.content.substr(bar + 1)});
    }
  }
  return "";
}

}  // namespace

// The line keeps its age when moved to this clock: with ServerNow() 1010, a serverTime of 1000 and
// a chatTime of 940 it becomes 950, still 60 before now.
ChatData::ChatData(const ChatContent& line, int serverTime)
    : index(line.chatIndex),
      userId(line.userId),
      level(line.level),
      nickName(line.nickName),
      content(line.content),
      isSelf(line.userId == gameFacts.userId()),
      chatTime(int(ServerNow() - serverTime + line.chatTime)),
      gender(line.gender),
      roleDress(line.roleDress) {}

std::string ChatData::Text(EChatChannel channel) const {
  // System lines are data for DeedOf whoever sent them; elsewhere only a resident's content is
  // split, so a bar typed by a player stays.
  if (channel == EChatChannel::System) return DeedOf(*this);
  return IsResident(userId) ? SayingOf(content) : content;
}

// ---- ChatDataProxy

void ChatDataProxy::Init() {
  chatIndex_world = chatIndex_union = 0;
  OnReply(this, &ChatDataProxy::OnResponseChatData);
}

void ChatDataProxy::Clear() {
  chatIndex_world = chatIndex_union = chatIndex_sysmsg = 0;
  for (Lines* lines : {&worldChannelList, &unionChannelList, &sysMsgChannelList}) lines->clear();
  hasRedTip = false;
  clearChatHeadPool();
  unionId_.clear();
}

const ChatDataProxy::Lines& ChatDataProxy::GetChatList(int channel) const {
  // Static, because the method returns a reference that must outlive the call. The other lists are
  // the live ones, which the next Merge can change under the caller.
  static const Lines kNone;
  switch (EChatChannel(channel)) {
    case EChatChannel::World:
      return worldChannelList;
    case EChatChannel::Union:
      return unionChannelList;
    case EChatChannel::System:
      return sysMsgChannelList;
    default:
      return kNone;
  }
}

ChatDataProxy::Lines ChatDataProxy::GetLookBackDataList() const {
  constexpr size_t kShown = 10;
  return {sysMsgChannelList.begin(),
          sysMsgChannelList.begin() + ptrdiff_t(std::min(kShown, sysMsgChannelList.size()))};
}

Request_Chat_Data ChatDataProxy::NextRequest() {
  // exchange stores the present union and returns the former one. On a difference both union lists
  // and their numbers start over, before the numbers go into the request; the world channel is not
  // tied to a union and goes on.
  if (std::string now = gameFacts.unionId(); std::exchange(unionId_, now) != now) {
    unionChannelList.clear();
    sysMsgChannelList.clear();
    chatIndex_union = chatIndex_sysmsg = 0;
  }
  Request_Chat_Data request;
  request.chatIndex = chatIndex_world;
  request.unionChatIndex = chatIndex_union;
  request.unionId = unionId_;
  request.systemMsgIndex = chatIndex_sysmsg;
  return request;
}

void ChatDataProxy::OnResponseChatData(const Reply<Response_Chat_Data>& reply) {
  auto channel = EChatChannel(reply->chatChannel);
  // Each reply but the race lamp's sets this anew, so one without kMuted lifts the ban.
  if (channel != EChatChannel::RaceLamp) isBanChat = reply->errorCode == int(Refused::kMuted);
  Logger::Debug("收到聊天", reply->chatList.size(), "条");
  if (channel == EChatChannel::World)
    Merge({worldChannelList, chatIndex_world, "chat_world", kNewWorld}, *reply);
  else if (channel == EChatChannel::Union)
    Merge({unionChannelList, chatIndex_union, "chat_union", kNewUnion}, *reply);
  else if (channel == EChatChannel::System)
    Merge({sysMsgChannelList, chatIndex_sysmsg, "chat_system", kNewSystem}, *reply);
  else if (channel == EChatChannel::RaceLamp)
    setRaceLampList(reply->chatList);
  Trigger(GameEventType::ChatSysEvent::CHAT_VIEW_UPDATE);
}

void ChatDataProxy::NoteNews(const Channel& channel, const std::vector<ChatContent>& lines) {
  // Compares for difference, not for greater. The number is saved, so the same last line does not
  // count as new again after a restart.
  if (lines.empty() || SaveManager::inst()->GetInt(channel.seen, true) == lines.back().chatIndex) return;
  newChatType = channel.tab;
  SaveManager::inst()->SaveInt(channel.seen, lines.back().chatIndex, true);
}

void ChatDataProxy::Merge(const Channel& channel, const Response_Chat_Data& reply) {
  NoteNews(channel, reply.chatList);
  Lines& lines = channel.lines;
  // Numbers already held are skipped: SetBlocked can reset the request to 0, and the reply may
  // then repeat lines that are still in the list.
  for (const ChatContent& line : reply.chatList)
    if (std::ranges::none_of(lines, [&](auto& held) { return held->index == line.chatIndex; }))
      lines.push_back(std::make_shared<ChatData>(line, reply.serverTime));
  if (channel.tab != kNewSystem) DropBlocked();
  // Sorting has to come first: front() then holds the highest number and resize cuts the oldest,
  // 105 lines losing their last 5. An empty list leaves `latest` as it was.
  std::ranges::sort(lines, std::greater(), &ChatData::index);
  if (lines.empty()) return;
  channel.latest = lines.front()->index;
  if (lines.size() > kKept) lines.resize(kKept);
}

void ChatDataProxy::setRaceLampList(std::vector<ChatContent> lines) {
  // Lowest number first, the reverse of the kept lists, so that the tips are told in the order of
  // the lines.
  std::ranges::sort(lines, {}, &ChatContent::chatIndex);
  for (const ChatContent& line : lines) {
    std::vector<std::string> fields = Fields(line.content);
    // number(1) below reads without a bounds check, so two fields are required; the third is
    // optional.
    if (fields.size() < 2) continue;
    auto number = [&](size_t i) { return ToNumber<int>(fields[i]).value_or(0); };
    Tell("AddRaceLampTip", number(0), number(1), NameOf(line.userId, line.nickName),
         fields.size() > 2 ? fields[2] : std::string());
  }
}

// ---- Who speaks

static std::string KeyOfHead(int chatIndex, int channel) { return Concat(chatIndex, "_", channel); }

void ChatDataProxy::setGraphicDressDic(const Lines& list, int channel) {
  constexpr float kScale = DressUpSystem::kInWindow / 100;
  CharacterManager* figures = CharacterManager::inst();
  for (auto& line : list) {
    std::string key = KeyOfHead(line->index, channel);
    // The index operator makes an empty entry for a figure still to come; an entry without a
    // figure asks again, so two may arrive for one key.
    if (chatHeadPool[key]) continue;  // turning the screen takes those that were seen
    auto gender = EGender(line->gender);
    figures->GetCharacter<GraphicDressUpSystem>(
        figures->GetPeopleShapeNudeSpinePath(gender), SpineUtils::RoleDressToHeadDressIdList(line->roleDress),
        gender, kScale, true, Bind(this, [this, key](GraphicDressUpSystem* figure) {
          figure->GetNode()->SetName(key);
          figure->GetNode()->SetParent(RoleDataProxy::inst()->heroGraphicCacheParent, false);
          figure->Play("idle", true);
          // Looked up anew, as the entry may have been removed since the request; the first figure
          // to arrive stays.
          if (auto& place = chatHeadPool[key]; !place)
            place = figure;
          else
            figure->GetNode()->Destroy();  // another one was faster
        }));
  }
}

GraphicDressUpSystem* ChatDataProxy::getGraphicDressByIndexAndChannel(int chatIndex, int channel) {
  auto found = chatHeadPool.find(KeyOfHead(chatIndex, channel));
  if (found != chatHeadPool.end() && found->second) return found->second;
  LogError("输出 没有chatIndex是", chatIndex, "       channel是", channel, "的graphicDressUp");
  return nullptr;
}

void ChatDataProxy::removeChatHeadPool(int chatIndex, int channel) {
  auto found = chatHeadPool.find(KeyOfHead(chatIndex, channel));
  if (found == chatHeadPool.end()) return;
  if (found->second) found->second->GetNode()->Destroy();
  chatHeadPool.erase(found);
}

void ChatDataProxy::clearChatHeadPool() {
  for (auto& [key, figure] : chatHeadPool)
    if (figure) figure->GetNode()->Destroy();
  chatHeadPool.clear();
}

// ---- Whom the player does not want to hear

std::vector<std::string> ChatDataProxy::Blocked() const {
  std::vector<std::string> blocked = Fields(SaveManager::inst()->GetString(kBlocked, true));
  // An empty id would match lines that have no userId.
  std::erase(blocked, "");
  return blocked;
}

bool ChatDataProxy::IsBlocked(const std::string& userId) const {
  return std::ranges::count(Blocked(), userId) > 0;
}

// Removes the lines from the lists; they return only when asked for again. The system list is left
// out, so union news appears whoever it is about.
void ChatDataProxy::DropBlocked() {
  std::vector<std::string> blocked = Blocked();
  for (Lines* lines : {&worldChannelList, &unionChannelList})
    std::erase_if(*lines, [&](auto& line) { return std::ranges::count(blocked, line->userId) > 0; });
}

// What he has said in the meantime is asked for again.
void ChatDataProxy::SetBlocked(const std::string& userId, bool isBlocked) {
  std::vector<std::string> blocked = Blocked();
  // Erased in both cases, so that blocking twice does not store the id twice.
  std::erase(blocked, userId);
  if (isBlocked) blocked.push_back(userId);
  std::string text;
  for (const std::string& one : blocked) text.append(text.empty() ? "" : "|").append(one);
  SaveManager::inst()->SaveString(kBlocked, text, true);
  // Blocking hides held lines at once. Unblocking sets the numbers to 0 so that the request
  // triggered below can start from the beginning; the system number stays, as nothing was dropped
  // there.
  isBlocked ? DropBlocked() : void(chatIndex_world = chatIndex_union = 0);
  Trigger(GameEventType::ChatSysEvent::CHAT_VIEW_UPDATE);
  if (!isBlocked) Trigger(GameEventType::ChatSysEvent::CHAT_REQUEST_DATA);
}

}  // namespace game
