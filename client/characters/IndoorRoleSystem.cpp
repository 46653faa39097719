/*
 * Ties the people of the shop to the game's events and looks after the pets and the one figure who
 * asks for work. OnMade sets the hooks that do not depend on a visit, EnterSystem adds the event
 * listeners, and ExitSystem removes them and clears the shop. Pets are held in petRoleDic by uid
 * and are added, updated or removed as their data changes. The figure who asks for work is made
 * once in a visit and then given another id or hidden.
 */
#include "client/characters/IndoorRoleSystem.h"

#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Sounds.h"

namespace game {

void IndoorRoleSystem::OnMade() {
  instance_ = this;
  // Whoever walks there goes on when the player comes back.
  if (!PasserByPoolMgr::inst()) Node::Create("passersby", World::KeptRoot())->Add<PasserByPoolMgr>();
  ShopperDataProxy::inst()->findFigure =
      Bind(this, [this](int uid) -> IShopperFigure* { return GetShopperByUid(uid); });
  // A new level may open the street, and StreetDropInit tests that itself. Outside the shop
  // nothing is lost, as EnterSystem calls it at the next entry.
  UserDataProxy::inst()->onLevelUp.Add(this, [this](uint32_t) {
    if (IsInShop()) StreetDropInit();
  });
  IndoorMapEditSys::onPeopleShown.Add(this, [this](bool shown) { SetRolesVisible(shown); });
  IndoorMapEditSys::onShopChanged.Add(this, [this] { AllMovedShopperRefreshPos(); });
  ApplyHotfix(InfoOf<IndoorRoleSystem>());
}

void IndoorRoleSystem::EnterSystem() {
  AddListeners_Shopper();
  AddListeners_StreetDrop();
  EventController* events = EventController::inst();
  using Pets = GameEventType::PetCompEvent;
  events->AddListener(Pets::PETDATA_GETEND, this, &IndoorRoleSystem::updateStartPets);
  events->AddListener(Pets::PET_ONDATACHANGE, this, &IndoorRoleSystem::petDataChangeHandler);
  events->AddListener(Pets::PET_GOTODOORWAY, this, &IndoorRoleSystem::petGotoDoorway);
  events->AddListener(Pets::PET_LEAVEDOORWAY, this, &IndoorRoleSystem::petLeaveDoorway);
  for (std::string_view news : {GameEventType::IndoorRole_CanLockWorkerCompEvent::CHECK_CANLOCKWORKER,
                                GameEventType::WorkerCompEvent::Worker_DataChg})
    events->AddListener(news, this, &IndoorRoleSystem::refreshIndoorCanLockWorker);
}

void IndoorRoleSystem::ExitSystem() {
  // The listeners go first, so no event can bring in a new figure while the old ones are cleared.
  EventController::inst()->RemoveListeners(this);
  clearRole();
}

// Pets and the figure who asks for work are destroyed and made anew at the next visit. Passers-by
// outlast this, as ClearStreet only pauses them.
void IndoorRoleSystem::clearRole() {
  ClearShoppers();
  for (Pet* pet : GetAllPetList()) pet->DestroySelf();
  petRoleDic.clear();
  if (indoorCanLockWorker) indoorCanLockWorker->GetNode()->Destroy();
  ClearStreet();
}

// ---- Everybody

void IndoorRoleSystem::SetRolesVisible(bool visible) {
  for (Shopper* shopper : GetAllShopperList()) shopper->SetVisible(visible);
  for (Pet* pet : GetAllPetList()) pet->SetVisible(visible);
  // When nobody asks for work refreshIndoorCanLockWorker has hidden this figure, and showing the
  // others must not bring it back.
  if (indoorCanLockWorker && getCanLockWorkerId() != -1) indoorCanLockWorker->SetVisible(visible);
}

void IndoorRoleSystem::AllMovedShopperRefreshPos() {
  Tell("REFRESHSHOPKEEPERCURCELLPOS");
  for (Shopper* shopper : GetAllShopperList()) shopper->OnLayoutChanged();
  // A pet that found no free cell has stopped without a handler, so nothing would move it again by
  // itself. Now that the layout has changed it is told to ramble once more.
  for (Pet* pet : GetAllPetList())
    if (pet->GetCurState() == MachinePetState::ramble && !pet->canMoveToRandomPos)
      pet->SetState(MachinePetState::ramble);
}

// ---- Pets

Pet* IndoorRoleSystem::GetPetByUid(int uid) {
  auto pet = petRoleDic.find(uid);
  return pet == petRoleDic.end() ? nullptr : pet->second.Get();
}

// Pets at the doorway are left out. With three pets and one of them there, the draw is between
// two.
int IndoorRoleSystem::GetOnePetUid() {
  std::vector<Pet*> pets = GetAllPetList();
  std::erase_if(pets, [](Pet* pet) { return pet->GetCurState() == MachinePetState::stayDoorway; });
  return pets.empty() ? -1 : ListExstensions::GetRandomElement(pets)->petUid;
}

// Gives a list of its own without empty entries, so callers can destroy pets while they walk over
// it.
std::vector<Pet*> IndoorRoleSystem::GetAllPetList() {
  std::vector<Pet*> pets;
  for (auto& [uid, pet] : petRoleDic)
    if (pet) pets.push_back(pet);
  return pets;
}

// The coroutine goes on after this statement, when the lambda object is gone. So the system is
// handed over as a parameter, which lives in the coroutine, and not as a capture.
void IndoorRoleSystem::updateStartPets() {
  if (!IsInShop()) return;
  // They belong to this shop.
  IndoorMap::inst()->Run([](IndoorRoleSystem* self) -> Routine {
    for (auto& pet : PetDataProxy::inst()->GetAllPetDatas()) {
      if (!pet->isInShop()) continue;
      self->AddPet(pet);
      // Spreads the making of the pets over time: the fourth one comes nine frames after the
      // first. Pets outside the shop cost no wait.
      for (int i = 0; i < 3; ++i) co_await NextFrame();
    }
  }(this));
}

void IndoorRoleSystem::AddPet(const std::shared_ptr<PetData>& data) {
  // Without this a pet that is told of twice would leave its first figure in the shop, with
  // nothing pointing to it.
  RemovePet(data->petUid);
  petRoleDic[data->petUid] = IndoorMap::inst()->CreatePet(data);
}

void IndoorRoleSystem::RemovePet(int uid) {
  if (Pet* pet = GetPetByUid(uid)) pet->DestroySelf();
  petRoleDic.erase(uid);
}

// A pet put into store leaves if it has a figure. One that belongs in the shop gets the new data,
// or a figure if it has none yet. In other cases nothing happens.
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
  // A pet that somebody looks at is not called away.
  std::erase_if(free, [](Pet* pet) { return pet->GetCurState() != MachinePetState::ramble; });
  Pet* pet = ListExstensions::GetRandomElement(free);
  if (!pet) return;
  pet->SetState(MachinePetState::stayDoorway);
  // This must follow the change of state. At the doorway SetStayBySeeCount changes the number
  // alone, while before it a count of 0 would have set the pet rambling.
  pet->SetStayBySeeCount(0);
}

void IndoorRoleSystem::petLeaveDoorway() {
  for (Pet* pet : GetAllPetList())
    if (pet->GetCurState() == MachinePetState::stayDoorway) pet->SetState(MachinePetState::ramble);
}

// ---- Who looks for work

int IndoorRoleSystem::getCanLockWorkerId() {
  std::vector<WorkerStore::Worker> asking = RoleDataProxy::inst()->WorkerList();
  // This also drops workers without a config, which the comparison below reads unchecked.
  std::erase_if(asking, [](const WorkerStore::Worker& worker) {
    return !worker->config || worker->config->get_type == WorkerConfig::kFromPack ||
           worker->state == EWorkerState::Unlock ||
           (worker->state == EWorkerState::Locked && !worker->canShow());
  });
  // Pairs compare by their first part, and false comes before true, so a Locked worker is taken
  // only if there is no other. Of one Locked at 100 and two others at 500 and 300, the one at 300
  // is chosen. At equal prices the first in the list wins.
  auto next = std::ranges::min_element(asking, {}, [](const WorkerStore::Worker& worker) {
    return std::pair(worker->state == EWorkerState::Locked, worker->config->cost_money);
  });
  return next == asking.end() ? -1 : (*next)->id;
}

void IndoorRoleSystem::refreshIndoorCanLockWorker() {
  if (!IsInShop() || !IndoorMap::inst() || !IndoorMap::inst()->isInit || !WorldPar(Par::HasJobSeekers) ||
      !GuideDataProxy::inst()->CurInfo().isAllOver)
    return;
  int id = getCanLockWorkerId();
  if (id == -1) {
    // Hidden and not destroyed, so the same figure can take the next id.
    if (indoorCanLockWorker) indoorCanLockWorker->SetVisible(false);
    return;
  }
  if (indoorCanLockWorker)
    indoorCanLockWorker->SetData(id);
  else
    indoorCanLockWorker = IndoorMap::inst()->CreateIndoorCanLockWorker(id);
  // While the shop is designed the figure gets its new id but stays out of sight.
  bool isSeen = !IsDesigningShop();
  if (indoorCanLockWorker->isVisible != isSeen) indoorCanLockWorker->SetVisible(isSeen);
}

}  // namespace game
