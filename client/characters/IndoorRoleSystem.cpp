#include "client/characters/IndoorRoleSystem.h"

#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/WorldParConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/IndoorMap.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

// Global parameters.
enum { kPause = 1301, kFirstGroup = 1302, kStreetLevel = 1501 };
constexpr size_t kMost = 3;    // more come only with the first group
constexpr float kLonger = 10;  // seconds that a pause may last beyond its parameter
constexpr float kFirstPause = 2;

bool IsInShop() { return gameFacts.state() == kGameState::Shop; }

void Spawn(IndoorRoleSystem* street, const StreetRoleOriPosConfig* row) {
  if (row && PasserByPoolMgr::inst()) street->AddPasserby(PasserByPoolMgr::inst()->GetPassBy({row}));
}

}  // namespace

void IndoorRoleSystem::OnMade() {
  instance_ = this;
  // Whoever walks there goes on when the player comes back.
  if (!PasserByPoolMgr::inst()) Node::Create("passersby", World::KeptRoot())->Add<PasserByPoolMgr>();
  ApplyHotfix(InfoOf<IndoorRoleSystem>());
}

void IndoorRoleSystem::EnterSystem() {
  StreetDropInit();
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::StreetDropEvent::PASSBY_INITCREATE, this,
                      &IndoorRoleSystem::initCreatePasserBy);
  using Pets = GameEventType::PetCompEvent;
  events->AddListener(Pets::PETDATA_GETEND, this, &IndoorRoleSystem::updateStartPets);
  events->AddListener(Pets::PET_ONDATACHANGE, this, &IndoorRoleSystem::petDataChangeHandler);
  events->AddListener(Pets::PET_GOTODOORWAY, this, &IndoorRoleSystem::petGotoDoorway);
  events->AddListener(Pets::PET_LEAVEDOORWAY, this, &IndoorRoleSystem::petLeaveDoorway);
}

void IndoorRoleSystem::ExitSystem() {
  EventController::inst()->RemoveListeners(this);
  clearRole();
}

void IndoorRoleSystem::clearRole() {
  for (Pet* pet : GetAllPetList()) pet->DestroySelf();
  petRoleDic.clear();
  for (auto& [uid, passerby] : passerbyDic)
    if (passerby) passerby->Pause();
}

// ---- Everybody

void IndoorRoleSystem::SetRolesVisible(bool visible) {
  for (Pet* pet : GetAllPetList()) pet->SetVisible(visible);
}

void IndoorRoleSystem::AllMovedShopperRefreshPos() {
  Tell("REFRESHSHOPKEEPERCURCELLPOS");
  for (Pet* pet : GetAllPetList())
    if (pet->GetCurState() == MachinePetState::ramble && !pet->canMoveToRandomPos)
      pet->SetState(MachinePetState::ramble);
}

// ---- Pets

Pet* IndoorRoleSystem::GetPetByUid(int uid) {
  auto pet = petRoleDic.find(uid);
  return pet == petRoleDic.end() ? nullptr : pet->second.Get();
}

int IndoorRoleSystem::GetOnePetUid() {
  std::vector<Pet*> pets = GetAllPetList();
  std::erase_if(pets, [](Pet* pet) { return pet->GetCurState() == MachinePetState::stayDoorway; });
  return pets.empty() ? -1 : pets[RandomBelow(int(pets.size()))]->petUid;
}

std::vector<Pet*> IndoorRoleSystem::GetAllPetList() {
  std::vector<Pet*> pets;
  for (auto& [uid, pet] : petRoleDic)
    if (pet) pets.push_back(pet);
  return pets;
}

void IndoorRoleSystem::updateStartPets() {
  if (!IsInShop()) return;
  // They belong to this shop.
  IndoorMap::inst()->Run([](IndoorRoleSystem* self) -> Routine {
    for (auto& pet : PetDataProxy::inst()->GetAllPetDatas()) {
      if (!pet->isInShop()) continue;
      self->AddPet(pet);
      for (int i = 0; i < 3; ++i) co_await NextFrame();
    }
  }(this));
}

void IndoorRoleSystem::AddPet(const std::shared_ptr<PetData>& data) {
  RemovePet(data->petUid);
  petRoleDic[data->petUid] = IndoorMap::inst()->CreatePet(data);
}

void IndoorRoleSystem::RemovePet(int uid) {
  if (Pet* pet = GetPetByUid(uid)) pet->DestroySelf();
  petRoleDic.erase(uid);
}

void IndoorRoleSystem::petDataChangeHandler(int uid) {
  constexpr int kLeaves = 14;
  auto data = PetDataProxy::inst()->GetPetDataByPetUid(uid);
  if (!data || !IndoorMap::inst() || !IndoorMap::inst()->isInit) return;
  Pet* pet = GetPetByUid(uid);
  if (data->isStored() && pet) {
    PlaySound(kLeaves);
    RemovePet(uid);
  } else if (data->isInShop()) {
    pet ? pet->SetData(data) : AddPet(data);
  }
}

void IndoorRoleSystem::petGotoDoorway() {
  std::vector<Pet*> free = GetAllPetList();
  std::erase_if(free, [](Pet* pet) { return pet->GetCurState() != MachinePetState::ramble; });
  if (free.empty()) return;
  Pet* pet = free[RandomBelow(int(free.size()))];
  pet->SetState(MachinePetState::stayDoorway);
  pet->SetStayBySeeCount(0);
}

void IndoorRoleSystem::petLeaveDoorway() {
  for (Pet* pet : GetAllPetList())
    if (pet->GetCurState() == MachinePetState::stayDoorway) pet->SetState(MachinePetState::ramble);
}

// ---- The street

bool IndoorRoleSystem::IsStreetOpen() {
  return UserDataProxy::inst()->playerData->level >= uint32_t(WorldPar(kStreetLevel));
}

void IndoorRoleSystem::StreetDropInit() {
  if (!IsStreetOpen()) return;
  if (!std::exchange(isStreetDropInit, true))
    for (auto& [uid, passerby] : std::map(passerbyDic)) RemovePasserby(uid);
  WaitForNext();
  for (auto& [uid, passerby] : passerbyDic)
    if (passerby) passerby->Resume();
}

void IndoorRoleSystem::WaitForNext() {
  GameTimer* timer = GameTimer::inst();
  timer->RemoveTimer(passerbyTimer);
  float pause = WorldPar(kPause) + kLonger * float(RandomBelow(1001)) / 1000;
  passerbyTimer = timer->AddTimer(this, pause, 1, [this] { passerbyTimerMethod(); });
}

void IndoorRoleSystem::passerbyTimerMethod() {
  if (IsInShop() && IndoorMap::inst() && passerbyDic.size() < kMost)
    Spawn(this, StreetRolePosConfigManager::inst()->GetPassbyConfig());
  WaitForNext();
}

void IndoorRoleSystem::initCreatePasserBy() {
  if (!IsStreetOpen() || std::exchange(passerbyInit, true)) return;
  GameTimer::inst()->AddTimer(this, kFirstPause, 1, [this] {
    if (!IsInShop()) return;
    auto rows = StreetRolePosConfigManager::inst()->GetGetPassbyConfigs();
    for (int left = int(WorldPar(kFirstGroup)); left > 0 && !rows.empty(); --left) {
      auto row = rows.begin() + RandomBelow(int(rows.size()));
      Spawn(this, *row);
      rows.erase(row);
    }
  });
}

void IndoorRoleSystem::AddPasserby(Passerby* passerby) {
  if (passerby) passerbyDic.emplace(passerby->passerbyUid, passerby);
}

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

}  // namespace game
