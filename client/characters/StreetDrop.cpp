/*
 * Keeps the list of things lost on the street in step with the server and lets the player pick
 * them up. The replies feed one list through updataeStreetDropData, which tells the rest of the
 * game by events, and a reply without an error also sets the wait for the next request. On the map
 * a StreetDrop shows one entry and turns a tap into a claim. The tap itself changes nothing in the
 * list: an entry goes when a reply says so.
 */
#include "client/characters/StreetDrop.h"

#include "client/config/Pick.h"
#include "client/config/RoleConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/InputEventListener.h"
#include "client/core/TimeUtils.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/AccessoryData.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"

namespace game {

using StreetEvents = GameEventType::StreetDropEvent;

// ---- What the server says

void StreetDropDataProxy::Init() {
  OnReply(this, &StreetDropDataProxy::getRubbishListResp);
  OnReply(this, &StreetDropDataProxy::getRubbishRefreshResp);
  OnReply(this, &StreetDropDataProxy::getRubbishClaimedResp);
}

void StreetDropDataProxy::Clear() {
  nextDrop_.Clear();
  drops_.clear();
}

// The caller shares ownership, so the data stays valid after the drop has left the list.
std::shared_ptr<StreetDropData> StreetDropDataProxy::GetStreetDropData(int uid) const {
  auto found = std::ranges::find(drops_, uid, [](auto& drop) { return drop->uid; });
  return found == drops_.end() ? nullptr : *found;
}

// Draws rows at random, at most 100 times, and takes the first whose cell has no drop; an empty
// table ends the search at once.
MapCell StreetDropDataProxy::GetStreetDropRandomPos() const {
  constexpr int kTries = 100;
  for (int i = 0; i < kTries; ++i) {
    const StreetDropPosConfig* row = StreetDropPosConfigManager::inst()->GetRandomConfig();
    if (!row) break;
    MapCell cell{row->pos_x, row->pos_y, 0};
    if (std::ranges::none_of(drops_, [&](auto& drop) { return drop->dropPos == cell; })) return cell;
  }
  return {};
}

// An entry without an item stands for a removal. With 4, 5 and 6 known and 5, 6 and 7 sent, 4 is
// removed as picked up, 7 is added, and 5 and 6 keep their cells. The removal runs over a copy,
// because updataeStreetDropData erases from drops_.
void StreetDropDataProxy::getRubbishListResp(const Reply<Response_Rubbish_List>& reply) {
  if (reply->errorCode) return;
  AwaitNext(reply->nextRefreshTime);
  const std::vector<OneRubbish>& list = reply->rubbishList.rubbishList;
  // Before any change, so that the log shows the known drops as they were when the list came.
  ReportDoubles(list);
  // What is not there any more was picked up: the answer that said so was lost.
  for (auto& drop : Drops(drops_))
    if (!std::ranges::count(list, drop->uid, &OneRubbish::rubbishId))
      updataeStreetDropData({drop->uid, {}}, StreetDropState::alreadyGet);
  for (const OneRubbish& rubbish : list) updataeStreetDropData(rubbish, StreetDropState::waitPick);
}

void StreetDropDataProxy::ReportDoubles(const std::vector<OneRubbish>& list) const {
  std::set<int> ids;
  std::string sent, known;
  bool hasDoubles = false;
  for (const OneRubbish& rubbish : list) {
    if (!rubbish.item.itemId) continue;
    // insert reports false for an id already in the set: 3, 5, 3 sets the flag at the second 3,
    // and it stays set.
    hasDoubles |= !ids.insert(rubbish.rubbishId).second;
    sent += Concat("  垃圾id  ", rubbish.rubbishId);
  }
  for (auto& drop : drops_) known += Concat("  垃圾id  ", drop->uid);
  if (hasDoubles)
    LogError("重复垃圾id！！ 服务器数据(去除要删除的id):", sent, "     ******** 客户端缓存数据(暂未同步)：",
             known);
}

void StreetDropDataProxy::getRubbishRefreshResp(const Reply<Response_Rubbish_Refresh>& reply) {
  if (reply->errorCode) return;
  AwaitNext(reply->nextRefreshTime);
  updataeStreetDropData(reply->oneRubbish, StreetDropState::notDrop);
}

void StreetDropDataProxy::getRubbishClaimedResp(const Reply<Response_Rubbish_Claimed>& reply) {
  if (reply->errorCode) return;
  AwaitNext(reply->nextRefreshTime);
  updataeStreetDropData(reply->oneRubbish, StreetDropState::alreadyGet);
}

// The item decides, not the state: without an itemId the drop is removed, with one it is added or
// announced again. The state is stored just for a new drop; a known one keeps its data.
void StreetDropDataProxy::updataeStreetDropData(const OneRubbish& rubbish, StreetDropState state) {
  auto* events = EventController::inst();
  int uid = rubbish.rubbishId;
  if (!rubbish.item.itemId) {
    // Sent before the erase, so that listeners can still look the drop up by its uid.
    if (state == StreetDropState::alreadyGet) events->TriggerEvent(StreetEvents::STREETDROP_DEAL, uid);
    std::erase_if(drops_, [uid](auto& drop) { return drop->uid == uid; });
    return;
  }
  if (!GetStreetDropData(uid))
    drops_.push_back(
        std::make_shared<StreetDropData>(StreetDropData{uid, GetStreetDropRandomPos(), state, rubbish.item}));
  events->TriggerEvent(StreetEvents::STREETDROP_DATAREFRESH, uid);
}

// The request leads to a reply that calls this again, which keeps the drops coming.
void StreetDropDataProxy::AwaitNext(int seconds) {
  nextDrop_.Set(seconds);
  nextDrop_.Then([] { Trigger(StreetEvents::STREETDROP_REQUEST_REFRESH); });
}

// ---- On the map

void StreetDrop::SetData(const std::shared_ptr<StreetDropData>& drop, float spScale) {
  data = drop;
  GetNode()->SetPosition(MapUtils::CellPosToWorldPos(drop->dropPos));
  // Invisible until the picture is loaded; then it grows to full size.
  GetNode()->SetScale(0);
  countTmpTx->GetNode()->SetActive(false);
  spriteRenderer->GetNode()->SetScale(spScale);
  // Read after SetPosition, as the sorting order follows from the place on the map.
  Vec3 place = GetNode()->WorldPosition();
  SetSorting(GetNode(), "map_Actor", MapUtils::GetTileMapOrder(place.y, place.x, 0, 0));
  GetNode()->GetOrAdd<InputEventListener>()->OnClick = [this](Vec2) { onClick(); };
  const AccessoryData& reward = drop->accessoryData;
  // The weights add up to 10: the first two pictures come 4 times in 10 each, the last two once in
  // 10 each.
  std::string picture = reward.itemId == StaticConstants::glodID
                            ? Concat("main_atlas/qian", 1 + getRandomValuefromweights({4, 4, 1, 1}))
                            : reward.atlas() + "/" + reward.icon();
  Assets::Load<Sprite>(picture).WhenDone(this, [this](const AssetHandle& handle) {
    spriteRenderer->sprite = handle.Get<Sprite>();
    Tween::Scale(GetNode(), 1, 0.3f).Ease(Ease::kOutBack);
  });
}

void StreetDrop::onClick() {
  // Tests and sets in one step: further taps send no second request until the timer below clears
  // the flag.
  if (std::exchange(isClicked, true)) return;
  Trigger(StreetEvents::STREETDROP_REQUEST_CLAIMED, data->uid);
  // The server may not have answered.
  constexpr float kAgain = 5;
  GameTimer::inst()->AddTimer(this, kAgain, 1, [this] { isClicked = false; });
}

void StreetDrop::randomAngleZ() {
  constexpr float kMost = 90;
  spriteRenderer->GetNode()->SetAngles({0, 0, RandomBetween(-kMost, kMost)});
}

void StreetDrop::Clear() {
  // Stops the growing first, or it would work against the scale set next when the drop is picked
  // up early.
  Tween::Kill(GetNode());
  GetNode()->SetScale(1);
  if (haloVfxObj) haloVfxObj->SetActive(false);
  if (vfxSystem) vfxSystem->Play();
  countTmpTx->GetNode()->SetActive(true);
  countTmpTx->text = "+" + Grouped(data->accessoryData.count);
  SetSorting(countTmpTx->GetNode(), "outdoorActor", 0);  // over all that stands on the map
  Vec3 from = countTmpTx->GetNode()->Position();
  // Just the height changes, by 0.4; kKeep leaves the other two as they are.
  Tween::Move(countTmpTx->GetNode(), {kKeep, from.y + 0.4f, kKeep}, 1.2f);
  Tween::Fade(countTmpTx, 0, 1.2f);
  Tween::Fade(spriteRenderer, 0, 1.2f);
  // Longer than the 1.2 seconds of the tweens, so they end before the node goes.
  GetNode()->DestroyAfter(1.6f);
}

}  // namespace game
