/*
 * Sends the requests for pet data and turns the proxy's news of refusals, names, food and places
 * into sounds, script windows and changes in the indoor map. AddListeners connects both
 * directions: game events lead to requests, feed tips or page turns, and the callbacks of
 * PetDataProxy lead to PetFed and PlaceSet. The class keeps no pet data of its own and works with
 * what the proxies pass or look up by uid.
 */
#include "client/pets/PetSystem.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/NextOf.h"
#include "client/pets/PetViews.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/IndoorData.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {

void PetSystem::AddListeners() {
  using Events = GameEventType::PetCompEvent;
  EventController* events = EventController::inst();
  events->AddListener(Events::PET_TURNPAGE, this, &PetSystem::petTurnPage);
  events->AddListener(Events::REQUEST_PET_INFO, this, &PetSystem::request_getPetInfo);
  events->AddListener(Events::REQUEST_PET_UPDATEINFO, this, &PetSystem::request_updatePetInfo);
  events->AddListener(Events::PETDATA_GETEND, this, &PetSystem::RefreshFeedTips);
  events->AddListener(Events::PET_ONDATACHANGE, this, &PetSystem::petDataChanged);
  PetDataProxy& pets = *PetDataProxy::inst();
  // After a refusal that WasOtherwise accepts, the event comes back to request_getPetInfo above,
  // so the pets are asked for anew.
  pets.onRefused.Add(Stay(), [](Refused why) {
    TellRefusal(why);
    if (WasOtherwise(why)) Trigger(Events::REQUEST_PET_INFO);
  });
  pets.onRenamed.Add(Stay(), [] { PlaySound(kRenameSound); });
  pets.onFed.Add(Stay(), [this](const std::shared_ptr<PetData>& pet, bool hasGrown) {
    PetFed(pet);
    if (hasGrown) Tell("ShowUI_PetLevelUpUI", pet);
    Tell("HideUI_FeedPetUI");
  });
  pets.onPlaceSet.Add(Stay(), [this](const OneFurniture& house, bool isNew) { PlaceSet(house, isNew); });
}

void PetSystem::request_getPetInfo() { Send(Request_User_PetInfo()); }

void PetSystem::request_updatePetInfo(int petUid) { Send(Of(&Request_User_PetInfoUpdate::petUid, petUid)); }

void PetSystem::RefreshFeedTips() {
  if (IndoorMap* map = IndoorMap::inst()) map->ShowPethouseFeedTips();
}

void PetSystem::PetFed(const std::shared_ptr<PetData>& pet) {
  if (pet->petCfg) PlaySound(pet->petCfg->pet_music_id);
  RefreshFeedTips();
  // It shows that it liked it.
  Node* node = IndoorMap::inst() ? IndoorMap::inst()->GetNode()->Find("petHouse_pet") : nullptr;
  // Without a map, the node or its DressUpSystem, feeding still gives the sound and the tips. The
  // idle animation is started from the callback of the first one, so that it does not cut it
  // short.
  auto* figure = node ? node->Get<DressUpSystem>() : nullptr;
  if (figure)
    figure->Play("play", false, 1, 0,
                 Bind(figure, [figure](std::shared_ptr<FigureTrack>) { figure->Play("idle", true); }));
}

// The player puts up the house of a new pet at once.
void PetSystem::PlaceSet(const OneFurniture& house, bool isNew) {
  bool isStored = house.state == int(kItemState::Stored);
  // A known house gets its windows closed and its figure in the map shown anew. A new one goes to
  // PutUp, but only while it is stored; a new house that is already out changes nothing here.
  if (!isNew) {
    for (const char* window : {"HideUI_ChangePetDressUpUI", "HideUI_PetSettingUI", "HideUI_PetDetailUI"})
      Tell(window);
    Tell("onPetSlotsDataChged");
    if (!isStored)
      Tell("ShowUI_PetHouseDesignUI", PetDataProxy::inst()->GetPetDataByFurnitureUid(house.furnitureUid));
    IndoorMap* map = IndoorMap::inst();
    Furniture* piece = map ? map->GetFunitures(house.furnitureUid) : nullptr;
    if (piece && IndoorMapEditSys::inst()) IndoorMapEditSys::inst()->ShowPethouseCharacter(piece, false);
  } else if (isStored) {
    Tell("HideUI_CreateNewPetUI");
    Tell("HideUI_MainPetUI");
    PutUp(house.furnitureUid);
  }
}

void PetSystem::PutUp(int furnitureUid) {
  auto item = ShopDataProxy::inst()->GetFuriture(furnitureUid);
  if (!item) return;
  // The design mode and the script get the same shared entry, not two copies.
  FurnitureEntry entry = std::make_shared<FurnitureDisplayData>();
  entry->cfg = item->config;
  entry->uid = item->uid;
  entry->id = item->id;
  Trigger(GameEventType::ShopDesignEvent::Create_Furniture, entry);
  Tell("ShopDesignUI_Create_Furniture", entry);
}

void PetSystem::petTurnPage(bool containsHide, bool isLeft, int petUid) {
  auto pets = PetDataProxy::inst()->GetHasPetDatas();
  // The list is a copy, so the proxy keeps its stored pets. With pets 4, 7 and 9 listed in this
  // order and 7 stored, a step right from 4 leads to 9, but to 7 when containsHide is true.
  if (!containsHide) std::erase_if(pets, [](auto& pet) { return pet->isStored(); });
  if (pets.empty()) return;
  auto next =
      PetDataProxy::inst()->GetPetDataByPetUid(NextOf(pets, petUid, isLeft ? -1 : 1, &PetData::petUid));
  if (containsHide) return Tell("ShowUI_PetDetailUI", next);
  Trigger(GameEventType::ShopDesignEvent::LOOKPETHOUSE,
          ShopDataProxy::inst()->GetFuriture(next->petInfo.furnitureUid));
}

}  // namespace game
