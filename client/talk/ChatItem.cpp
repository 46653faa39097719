/*
 * Draws one row of the chat and tells how tall a line will be before it is drawn. HeightOf and
 * Write both rest on SizeOf, so a measured row and its bubble agree. SetData picks one of three
 * bubbles, for the player, another speaker or the system; it refreshes the time on each call but
 * lays out the words only when something has changed.
 */
#include "client/talk/ChatItem.h"

#include "client/config/PeopleNames.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/stores/RoleDataProxy.h"

namespace game {
namespace {

// Blanks come as letters that do not break; here the line may end at them.
std::string WordsOf(const ChatData& data, int channel) {
  return Replace(data.Text(EChatChannel(channel)), "\u00A0", " ");
}

}  // namespace

// ---- ChatBubble

Vec2 ChatBubble::SizeOf(const std::string& text) const {
  // The text object itself does the measuring, so its own text is swapped out and put back below;
  // SetData relies on that text to know what is shown.
  std::string shown = std::exchange(msgText->text, text);
  TextLayout& layout = msgText->Layout();
  // A preferred width of 120.3 becomes 122. One of 700 is cut to `widest`, by default 600, and the
  // height is then measured for that width.
  float width = std::min(widest, std::ceil(layout.PreferredWidth()) + 1);
  Vec2 size{width, std::ceil(layout.PreferredHeight(width))};
  msgText->text = shown;
  return size;
}

float ChatBubble::HeightOf(const std::string& text) const {
  return std::max(least, above + SizeOf(text).y + room.y);
}

void ChatBubble::Write(const std::string& text) {
  bubble->GetBox()->SetSize(SizeOf(text) + room);
  msgText->text = text;
}

// ---- ChatItem

void ChatItem::Awake() {
  selfItem->button->clicked.Add(this, [this] { onSelfBtnClick(); });
  OtherItem->button->clicked.Add(this, [this] { onOtherBtnClick(); });
}

ChatBubble* ChatItem::ItemFor(int channel, const ChatData& data) const {
  if (channel == int(EChatChannel::System)) return sysMsgTem;
  return data.isSelf ? selfItem.Get() : OtherItem.Get();
}

// News that say nothing take no room.
float ChatItem::HeightOf(int channel, const ChatData& data) {
  std::string words = WordsOf(data, channel);
  return words.empty() ? 0 : ItemFor(channel, data)->HeightOf(words);
}

void ChatItem::SetData(int channel, const std::shared_ptr<ChatData>& data) {
  ChatBubble* shown = ItemFor(channel, *data);
  std::string words = WordsOf(*data, channel);
  // The player may have chosen another language, or another account.
  bool isSame = _data && channel_ == channel && _data->index == data->index &&
                _data->userId == data->userId && _data->isSelf == data->isSelf &&
                shown->msgText->text == words;
  // The comparison above needs the old channel and line, so they are replaced only now.
  channel_ = channel;
  _data = data;
  ShowTime();
  if (shown != sysMsgTem) {
    // Whoever speaks is dressed as his line comes into view.
    ChatDataProxy::inst()->setGraphicDressDic({data}, channel);
    ShowHead(data->isSelf ? selfItem : OtherItem);
  }
  if (isSame) return;
  for (ChatBubble* one : std::initializer_list<ChatBubble*>{selfItem, OtherItem, sysMsgTem})
    one->GetNode()->SetActive(one == shown && !words.empty());
  GetNode()->SetName(Concat(data->index, "_", channel));
  shown->Write(words);
  // System news have a plain ChatBubble, without a name or level to fill.
  if (shown == sysMsgTem) return;
  ChatListItem* item = data->isSelf ? selfItem : OtherItem;
  item->nameText->text = NameOf(data->userId, data->nickName);
  item->levelText->text = ToText(data->level);
}

void ChatItem::ShowHead(ChatListItem* item) {
  Ref<GraphicDressUpSystem>& held = item->headGraphicSystem;
  // The figure goes back to the cache only if it still hangs here; it may have been given another
  // parent since.
  if (held && held->GetNode()->Parent() == item->headIconParent)
    held->GetNode()->SetParent(RoleDataProxy::inst()->heroGraphicCacheParent, false);
  held = ChatDataProxy::inst()->getGraphicDressByIndexAndChannel(_data->index, channel_);
  if (!held) return LogError("输出 item没有拿到graphicDressUp");
  held->GetNode()->SetParent(item->headIconParent, false);
  held->GetNode()->SetPosition({});
  held->GetNode()->SetLayer(item->GetNode()->Layer());
  held->SetDirection(_data->isSelf ? RoleDirectionType::Left : RoleDirectionType::Right);
}

void ChatItem::ShowTime() {
  if (!_data) return;
  // A line stamped at or after the server's present time counts as 1 second old.
  int ago = int(std::max<int64_t>(1, ServerNow() - _data->chatTime));
  ItemFor(channel_, *_data)->timeText->text = TimeUtils::pasttimeSpanStrip(ago);
}

void ChatItem::onOtherBtnClick() {
  if (_data) Trigger(GameEventType::SocialEvent::REQUEST_OTHERUSERDATA, _data->userId);
}

}  // namespace game
