/*
 * Dresses passers-by, leads them along the street and keeps them for reuse. The pool hands one out
 * under a new uid, SetData dresses him, and onCreateEnd starts his walk, or lets him wait if the
 * player has left the shop. He goes to the place of his drop if he still carries one, then to the
 * end of the street, where IndoorRoleSystem gives him back to the pool. A walk that is broken off
 * stores its cell in IndoorRoleSystem, and the next start takes it up there.
 */
#include "client/characters/Passerby.h"

#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/PasserbyStates.h"
#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/UserDataProxy.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// Where the street ends, in map rows.
static constexpr int kFarEnd = 38, kNearEnd = -10;

// ---- What he does

void PasserbyOnWaitState::onEnter(const StateInfo*) {
  passerby->SetVisible(false);
  passerby->stopMove();
  if (IndoorRoleSystem::inst()) IndoorRoleSystem::inst()->SetPasserbyOriCachePos(passerby->passerbyUid);
}

void PasserbyOnCreateState::onEnter(const StateInfo*) {
  // The row is read unchecked here, since GetPassBy turns away data without one.
  const StreetRoleOriPosConfig& from = *passerby->data.config;
  MapCell cell;
  if (IndoorRoleSystem* street = IndoorRoleSystem::inst()) {
    cell = street->GetPasserbyOriCachePos(passerby->passerbyUid);
    // The stored cell serves for one return only.
    street->DelPasserbyOriCachePos(passerby->passerbyUid);
  }
  passerby->SetVisible(true);
  // An empty cell means that none was stored, so he starts at the place in his row.
  passerby->SetCellPos(cell != MapCell() ? cell : MapCell{from.pos_x, from.pos_y});
  if (passerby->Figure())
    passerby->Figure()->SetDirection(from.direction ? RoleDirectionType::Right : RoleDirectionType::Left);
  passerby->UpdateSortingOrder();
  auto& drop = passerby->data.streetDropData;
  // Somebody interrupted on his way to the drop has laid it down on leaving that state. When he
  // comes back it is no longer notDrop, and he goes straight on to the exit.
  passerby->SetState(drop && drop->state == StreetDropState::notDrop ? MachinePasserbyState::toDrop
                                                                     : MachinePasserbyState::toLeave);
}

void PasserbyToDropState::onEnter(const StateInfo*) {
  canMove = false;
  turn.Restart();
}

void PasserbyToDropState::onUpdate() {
  if (canMove) {
    // The walk has begun in an earlier update, so standing still means that he has arrived.
    if (!passerby->isMoving()) passerby->SetState(MachinePasserbyState::toLeave);
    return;
  }
  if (!IndoorMap::inst() || !turn.HasCome()) return;
  auto path =
      IndoorMap::inst()->FindPathSomehow(passerby->currCellPos, passerby->data.streetDropData->dropPos);
  // Where nobody can go it lies at once.
  if (path.size() < 2) return passerby->SetState(MachinePasserbyState::toLeave);
  canMove = true;
  passerby->move(path);
}

// Each way out of this state comes through here: arrival, no path, or a pause. LayDown changes the
// state from notDrop, so the drop is laid down once.
void PasserbyToDropState::onExit() {
  auto& drop = passerby->data.streetDropData;
  if (drop && drop->state == StreetDropState::notDrop && IndoorRoleSystem::inst())
    IndoorRoleSystem::inst()->LayDown(drop);
}

void PasserbyToLeaveState::onEnter(const StateInfo*) {
  canLeave = false;
  turn.Restart();
}

void PasserbyToLeaveState::onUpdate() {
  if (canLeave) {
    // This recycles him and so changes his state during his own update. Nothing of this state may
    // be used after it.
    if (!passerby->isMoving() && IndoorRoleSystem::inst())
      IndoorRoleSystem::inst()->RemovePasserby(passerby->passerbyUid);
    return;
  }
  if (!IndoorMap::inst() || !turn.HasCome()) return;
  MapCell exit = Exit();
  auto path = IndoorMap::inst()->FindPathSomehow(passerby->currCellPos, exit);
  // Somebody may have come that far when the player left the shop.
  canLeave = !path.empty() || passerby->currCellPos == exit;
  if (passerby->isVisible != canLeave) passerby->SetVisible(canLeave);
  if (canLeave) passerby->move(path);
}

// Without a drop he keeps to the column of his row: pos_x 5 with a direction other than 0 leads to
// (5, 38), with 0 to (5, -10). With a drop he goes on in the column of dropPos, and the way he
// faces at that moment picks the end. Without a figure that is -10.
MapCell PasserbyToLeaveState::Exit() {
  const PasserbyData& data = passerby->data;
  if (!data.streetDropData) return {data.config->pos_x, data.config->direction ? kFarEnd : kNearEnd};
  bool isLeft = passerby->Figure() && passerby->Figure()->direction == RoleDirectionType::Left;
  return {data.streetDropData->dropPos.x, isLeft ? kFarEnd : kNearEnd};
}

// ---- Passerby

void Passerby::Init() {
  IndoorRole::Init();
  GetNode()->SetName("Passerby");
  _machine.Init(
      MakeStates<PasserbyOnWaitState, PasserbyOnCreateState, PasserbyToDropState, PasserbyToLeaveState>(
          &PasserbyState::passerby, this));
}

void Passerby::SetData(int uid, const PasserbyData& itsData) {
  passerbyUid = uid;
  data = itsData;
  creatRole();
}

void Passerby::creatRole() {
  uint32_t level = uint32_t(UserDataProxy::inst()->playerData->level);
  // The clothes last as long as the player's level. Dressed at level 7, he walks again at once at
  // 7, but is dressed anew at 8.
  if (_character && level == creatShopkeeperLv) return onCreateEnd();
  creatShopkeeperLv = level;

  // Every other one is somebody from the town, the others are heroes with what they carry.
  CharacterManager* figures = CharacterManager::inst();
  CharacterManager::Looks dressed = figures->RandomLooks();
  std::vector<EquipSubType> carried;
  // RandomBelow(2) gives 0 or 1, so about half of them keep the looks drawn above.
  if (RandomBelow(2)) {
    EGender gender;
    std::vector<int> looks, equips;
    dressconfigManager::inst()->GetRandomDressList(gender, looks, equips);
    dressed = figures->LooksOfHero(gender, equips, looks);
    // Only weapons and shields are gathered for placeWeapon. The other equipment shows through the
    // looks alone.
    for (int id : equips)
      if (auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfgByEquipId(id);
          drawing &&
          (drawing->type == int(EquipType::Weapon) || drawing->sub_type == int(EquipSubType::shield)))
        carried.push_back(EquipSubType(drawing->sub_type));
  }
  // Dressing may end after this method has returned, so the list is captured by value.
  auto ready = [this, carried] { placeWeapon(carried, [this] { onCreateEnd(); }); };
  if (_character)
    return figures->ReSetFullCharacter(_character, dressed.body, dressed.dressIds, dressed.gender, true,
                                       Bind(this, [ready](DressUpBase*) { ready(); }));
  CreateFigure(dressed, ready);
}

// The player may have left the shop while he was being dressed. Then he waits until StreetDropInit
// resumes him.
void Passerby::onCreateEnd() {
  SetState(IsInShop() ? MachinePasserbyState::onCreate : MachinePasserbyState::wait);
}

// ---- PasserByPoolMgr

Passerby* PasserByPoolMgr::Create() {
  Passerby* passerby = IndoorMap::inst()->CreatePasserby();
  // The map makes him, but under the pool's node he is kept when the map goes.
  passerby->GetNode()->SetParent(GetNode(), false);
  return passerby;
}

void PasserByPoolMgr::initPasserByModels() {
  // Nothing is marked as done outside the shop, so the first call inside it still fills the pool.
  if (isInit || !IsInShop()) return;
  isInit = true;
  for (int i = 0; i < initNum; ++i) passerbyPool.push_back(Create());
}

Passerby* PasserByPoolMgr::GetPassBy(const PasserbyData& data) {
  if (!IsInShop() || !IndoorMap::inst() || !data.config) return nullptr;
  initPasserByModels();
  // Entries whose passer-by no longer exists must go before one is taken from the back.
  std::erase(passerbyPool, nullptr);
  // When the pool is empty one more is made. He joins it only when he is recycled, so the pool can
  // grow beyond initNum.
  Passerby* passerby = passerbyPool.empty() ? Create() : passerbyPool.back().Get();
  if (!passerbyPool.empty()) passerbyPool.pop_back();
  // The number belongs to the walk and not to the figure: the same one may come as 4 and later as
  // 12. So a cell stored for an earlier walk is not taken for this one.
  passerby->SetData(passerbyUid++, data);
  return passerby;
}

// Must be called once for a walk, or the same figure would be in the pool twice and be handed out
// for two walks. RemovePasserby sees to that by taking him off its list first.
void PasserByPoolMgr::RecyclePasserby(Passerby* passerby) {
  passerby->SetState(MachinePasserbyState::wait);
  passerby->GetNode()->SetPosition({1000, 0});
  passerbyPool.push_back(passerby);
}

}  // namespace game
