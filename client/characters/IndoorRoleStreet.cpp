// The street before the shop: who walks by, and what he loses there.
#include "client/characters/IndoorRoleSystem.h"
#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Rewards.h"

namespace game {
namespace {

constexpr size_t kMost = 3;    // more come only with the first group
constexpr float kLonger = 10;  // seconds that a pause may last beyond its parameter
constexpr float kFirstPause = 2;

}  // namespace

// StreetDropInit runs first, so the street is filled from what is known already, and the listeners
// then bring the changes. ExitSystem takes them all off again.
void IndoorRoleSystem::AddListeners_StreetDrop() {
  StreetDropInit();
  using Events = GameEventType::StreetDropEvent;
  EventController* events = EventController::inst();
  events->AddListener(Events::PASSBY_INITCREATE, this, &IndoorRoleSystem::initCreatePasserBy);
  events->AddListener(Events::STREETDROP_DATAREFRESH, this, &IndoorRoleSystem::rubbishRefresh);
  events->AddListener(Events::STREETDROP_DEAL, this, &IndoorRoleSystem::dealStreetDrop);
  events->AddListener(Events::STREETDROP_REQUEST_REFRESH, this, &IndoorRoleSystem::request_RubbishRefresh);
  events->AddListener(Events::STREETDROP_REQUEST_CLAIMED, this, &IndoorRoleSystem::request_RubbishClaimed);
}

// Without a login nothing is sent and nothing is kept for later.
void IndoorRoleSystem::request_RubbishRefresh() {
  if (AccountDataProxy::inst()->isLogined) Send(Request_Rubbish_Refresh());
}

void IndoorRoleSystem::request_RubbishClaimed(int rubbishId) {
  if (AccountDataProxy::inst()->isLogined) Send(Of(&Request_Rubbish_Claimed::rubbishId, rubbishId));
}

// Passers-by are only paused and stay listed, while the items are destroyed. Pausing has to come
// first: somebody on his way to lose a thing lays it down as his state ends, which can add an item
// to streetDopDic, and the second loop must catch that one too. The drops keep the state waitPick,
// from which initCreateStreetDrop makes new items.
void IndoorRoleSystem::ClearStreet() {
  for (auto& [uid, passerby] : passerbyDic)
    if (passerby) passerby->Pause();
  for (auto& [uid, item] : streetDopDic)
    if (item) item->GetNode()->Destroy();
  streetDopDic.clear();
}

// ---- Passers-by

bool IndoorRoleSystem::IsStreetOpen() { return IsOpen(Par::StreetFindsLevel); }

// Runs at each entry and at each new level in the shop. Below the needed level it returns before
// isStreetDropInit is set, so the first opening is still to come.
void IndoorRoleSystem::StreetDropInit() {
  if (!IsStreetOpen()) return;
  if (!std::exchange(isStreetDropInit, true)) {
    // RemovePasserby erases from passerbyDic, so the loop walks over a copy.
    for (auto& [uid, passerby] : std::map(passerbyDic)) RemovePasserby(uid);
    // What is known at the first opening counts as lost already. Nobody has to carry it, and
    // initCreateStreetDrop below lays it out.
    for (auto& drop : StreetDropDataProxy::inst()->GetAllStreetDropData())
      drop->state = StreetDropState::waitPick;
  }
  WaitForNext();
  for (auto& [uid, passerby] : passerbyDic)
    if (passerby) passerby->Resume();
  initCreateStreetDrop();
}

// The old timer goes first, so however often this is called one passer-by timer is pending. With a
// parameter of 20 the pause is between 20 and 30 seconds.
void IndoorRoleSystem::WaitForNext() {
  GameTimer* timer = GameTimer::inst();
  timer->RemoveTimer(passerbyTimer);
  float pause = RandomBetween(WorldPar(Par::PassersbyPause), WorldPar(Par::PassersbyPause) + kLonger);
  passerbyTimer = timer->AddTimer(this, pause, 1, [this] { passerbyTimerMethod(); });
}

// The timer is set again even if nobody came, or the chain would end here. Those who carry a drop
// count towards kMost as well.
void IndoorRoleSystem::passerbyTimerMethod() {
  if (IsInShop() && IndoorMap::inst() && passerbyDic.size() < kMost)
    Spawn(PasserbyData(StreetRolePosConfigManager::inst()->GetPassbyConfig()));
  WaitForNext();
}

void IndoorRoleSystem::initCreatePasserBy() {
  initCreateStreetDrop();
  // The order of the tests matters: while the street is closed passerbyInit stays false, and a
  // later event can still bring the first group.
  if (!IsStreetOpen() || std::exchange(passerbyInit, true)) return;
  GameTimer::inst()->AddTimer(this, kFirstPause, 1, [this] {
    if (!IsInShop()) return;
    auto rows = StreetRolePosConfigManager::inst()->GetGetPassbyConfigs();
    // Each row drawn is erased from the local list, so no row is drawn twice for the group. If 5
    // are asked for and there are 3 rows, 3 come.
    for (int left = int(WorldPar(Par::FirstPassersby)); left > 0 && !rows.empty(); --left) {
      auto row = rows.begin() + RandomBelow(int(rows.size()));
      Spawn(PasserbyData(*row));
      rows.erase(row);
    }
  });
}

// False when there is no row, no pool or the pool gives nobody. rubbishRefresh relies on this to
// lay the drop down itself.
bool IndoorRoleSystem::Spawn(const PasserbyData& data) {
  PasserByPoolMgr* pool = PasserByPoolMgr::inst();
  Passerby* passerby = data.config && pool ? pool->GetPassBy(data) : nullptr;
  AddPasserby(passerby);
  return passerby;
}

void IndoorRoleSystem::AddPasserby(Passerby* passerby) {
  if (passerby) passerbyDic.emplace(passerby->passerbyUid, passerby);
}

// He is taken off the list before he is recycled. Recycling puts him into the wait state, which
// stores the cell of a listed passer-by, and a finished walk must leave none behind. The local Ref
// holds him meanwhile.
void IndoorRoleSystem::RemovePasserby(int uid) {
  auto found = passerbyDic.find(uid);
  if (found != passerbyDic.end()) {
    Ref<Passerby> passerby = found->second;
    passerbyDic.erase(found);
    if (passerby && PasserByPoolMgr::inst()) PasserByPoolMgr::inst()->RecyclePasserby(passerby);
  }
  DelPasserbyOriCachePos(uid);
}

MapCell IndoorRoleSystem::GetPasserbyOriCachePos(int uid) {
  auto found = passerbyPosCacheDic.find(uid);
  return found == passerbyPosCacheDic.end() ? MapCell() : found->second;
}

void IndoorRoleSystem::SetPasserbyOriCachePos(int uid) {
  if (auto found = passerbyDic.find(uid); found != passerbyDic.end() && found->second)
    passerbyPosCacheDic[uid] = found->second->currCellPos;
}

// ---- What lies there

void IndoorRoleSystem::initCreateStreetDrop() {
  // A drop that has its item already is passed over, so this can be called again at will. Drops in
  // the state notDrop are left to whoever carries them.
  for (auto& drop : StreetDropDataProxy::inst()->GetAllStreetDropData())
    if (drop->state == StreetDropState::waitPick && !streetDopDic.contains(drop->uid)) LayDown(drop);
}

// The state is set before the tests. If the map cannot show the drop now, it still counts as lying
// there, and initCreateStreetDrop makes the item later.
void IndoorRoleSystem::LayDown(const std::shared_ptr<StreetDropData>& drop) {
  drop->state = StreetDropState::waitPick;
  IndoorMap* map = IndoorMap::inst();
  if (!map || !map->isInit || !map->isSelfe || !IsStreetOpen()) return;
  AddStreetDrop(map->CreateStreetDropItem(drop));
}

// A second item for the same drop replaces the first, whose node would otherwise stay on the
// street unlisted.
void IndoorRoleSystem::AddStreetDrop(StreetDrop* item) {
  Ref<StreetDrop>& listed = streetDopDic[item->data->uid];
  if (listed) listed->GetNode()->Destroy();
  listed = item;
}

void IndoorRoleSystem::rubbishRefresh(int rubbishId) {
  auto drop = StreetDropDataProxy::inst()->GetStreetDropData(rubbishId);
  if (!drop || !IsStreetOpen()) return;
  if (drop->state == StreetDropState::alreadyGet) return LogError("怎么会有已领取状态的发过来呢");
  // Where nobody can bring it, it lies there when the player comes back.
  if (drop->state == StreetDropState::waitPick || !Spawn(PasserbyData(drop))) LayDown(drop);
}

void IndoorRoleSystem::dealStreetDrop(int rubbishId) {
  // Taking the entry out makes the reward a single one: a second event for the same id finds no
  // item and returns.
  auto item = streetDopDic.extract(rubbishId);
  if (!item || !item.mapped()) return;
  item.mapped()->Clear();
  if (auto drop = StreetDropDataProxy::inst()->GetStreetDropData(rubbishId))
    User().DealWithAward(drop->accessoryData);
}

}  // namespace game
