/*
 * Keeps the buffs of the whole town in step with the server and answers which of them run. Usable
 * replies all end in Take, which puts each record through updateGlobalBuffData and then has the
 * windows redrawn once. A record adds, overwrites or removes the entry with its id. Entries are
 * shared, so a window can go on holding one that has left the list. A buff whose time is up takes
 * itself out and asks the server for news.
 */
#include "client/stores/GlobalBuffDataProxy.h"

#include "client/config/LanguageConfig.h"
#include "client/config/SellPrice.h"
#include "client/core/EventController.h"

namespace game {

using BuffEvents = GameEventType::GlobalBuffEvent;

std::string GlobalBuffData::In(std::string ActivityBuffText::*text) const {
  auto& list = buffInfo.textList;
  if (list.empty()) return "";
  auto found = std::ranges::find(list, int(LanguageConfigManager::inst()->curType), &ActivityBuffText::lang);
  // A language without a text of its own gets the first one in the list.
  return (found == list.end() ? list[0] : *found).*text;
}

void GlobalBuffData::SetInfo(int uid, const ActivityBuff& info) {
  buffuId = uid;
  buffType = GlobalBuffType(info.buffType);
  buffInfo = info;
  // The row goes by the type, not by the id, so two buffs of one type share it.
  config = GlobalBuffConfigManager::inst()->GetConfig(info.buffType);
  end.Set(info.activityTime);
}

void GlobalBuffDataProxy::Init() {
  OnReply(this, &GlobalBuffDataProxy::getGlobalBuffDataResp);
  OnReply(this, &GlobalBuffDataProxy::getGlobalBuffRefreshDataResp);
  OnReply(this, &GlobalBuffDataProxy::getGlobalBuffUpdateDataResp);
  // Looks the buff up at each question instead of holding one, so prices follow the list. 0 means
  // that no buff of this type runs.
  priceFacts.globalBuff = [](int type) {
    auto buff = inst()->GetGlobalBuffData(GlobalBuffType(type));
    return buff ? float(buff->buffInfo.buffParam) : 0.0f;
  };
}

// A closed window may still hold one.
void GlobalBuffDataProxy::Clear() {
  // Emptying the list does not destroy a buff that somebody else holds, so its end is cleared by
  // hand.
  for (auto& buff : globalBuffDatas) buff->end.Clear();
  globalBuffDatas.clear();
}

std::shared_ptr<GlobalBuffData> GlobalBuffDataProxy::GetGlobalBuffData(GlobalBuffType buffType) const {
  // An entry whose time is up does not count, even while it is still in the list. Of several that
  // run, the first to come is given.
  auto found = std::ranges::find_if(
      globalBuffDatas, [=](auto& buff) { return buff->buffType == buffType && buff->remainTime() > 0; });
  return found == globalBuffDatas.end() ? nullptr : *found;
}

void GlobalBuffDataProxy::ClearOneGlobalBuffData(int buffuId) {
  auto found = std::ranges::find(globalBuffDatas, buffuId, &GlobalBuffData::buffuId);
  if (found == globalBuffDatas.end()) return;
  (*found)->end.Clear();  // a window may still show it
  globalBuffDatas.erase(found);
  Trigger(BuffEvents::GLOBALBUFF_DELBUFFITEM, buffuId);
}

void GlobalBuffDataProxy::updateGlobalBuffData(const ActivityBuff& buffInfo) {
  int id = buffInfo.buffId;
  if (buffInfo.buffState == int(GlobalBuffState::Ended)) return ClearOneGlobalBuffData(id);
  auto found = std::ranges::find(globalBuffDatas, id, &GlobalBuffData::buffuId);
  // Inserting at the end keeps the order of arrival, and found then points to the new entry.
  if (found == globalBuffDatas.end())
    found = globalBuffDatas.insert(found, std::make_shared<GlobalBuffData>());
  GlobalBuffData& buff = **found;
  buff.SetInfo(id, buffInfo);
  // Comes after SetInfo, which gives end its time. The entry goes before the server is asked, so a
  // buff that still runs by the server's reckoning comes back as a new entry at the end of the
  // list.
  buff.end.Then([this, id] {
    ClearOneGlobalBuffData(id);
    Trigger(BuffEvents::REQEST_GLOBALBUFF_UPDATE, id);
  });
}

// ---- Answers

void GlobalBuffDataProxy::Take(const std::vector<ActivityBuff>& list) {
  // Buffs that the list does not name stay as they are.
  for (const ActivityBuff& buff : list) updateGlobalBuffData(buff);
  Trigger(BuffEvents::GLOBALBUFF_REFRESHUI_BUFFITEM);
}

void GlobalBuffDataProxy::getGlobalBuffDataResp(const Reply<Response_Activity_Buff_Info>& reply) {
  Take(reply->activityBuffList);
}
void GlobalBuffDataProxy::getGlobalBuffRefreshDataResp(const Reply<Response_Activity_Buff_Refresh>& reply) {
  Take(reply->activityBuffList);
}

void GlobalBuffDataProxy::getGlobalBuffUpdateDataResp(const Reply<Response_Activity_Buff_Update>& reply) {
  // An error that still brings a buff is handled like any other news.
  if (reply->errorCode && !reply->Has("activityBuff")) return;
  // Both at 0 mean an empty record, which would otherwise go in as a buff with id 0.
  if (!reply->activityBuff.buffId && !reply->activityBuff.buffType)
    return LogError("服务器返回了错误的buff信息");
  Take({reply->activityBuff});
}

}  // namespace game
