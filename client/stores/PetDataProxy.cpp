/*
 * Keeps the player's pets in one table by uid and fills it only from the server's replies. Replies
 * that carry a pet go through updatePetItemInfo, which refreshes a known pet in place or makes a
 * new one; only then are windows and scripts told. Each pet times its own hunger and raises a
 * request for its data when the time is up.
 */
#include "client/stores/PetDataProxy.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/net/Ask.h"
#include "client/stores/UserDataProxy.h"

namespace game {
namespace {

using PetEvents = GameEventType::PetCompEvent;

}  // namespace

// ---- PetData

std::shared_ptr<PetData> PetData::New(const OnePetInfo& info) {
  auto pet = Make<PetData>();
  pet->SetData(info);
  return pet;
}

void PetData::SetData(const OnePetInfo& info) {
  petInfo = info;
  petUid = info.petUid;
  petCfg = PetConfigManager::inst()->GetConfig(info.petId);
  hungry.Set(info.petNextFeedTime);
  // With less than a second left the pet counts as hungry already, and no request is timed for it.
  if (petNextFeedTime() < 1) return;
  hungry.Then([this] {
    // 1 is the smallest time that does not pass for hungry in the test that the replies use,
    // petNextFeedTime < 1.
    petInfo.petNextFeedTime = 1;  // the server has the last word
    Trigger(PetEvents::REQUEST_PET_UPDATEINFO, petUid);
  });
}

// ---- PetDataProxy

void PetDataProxy::Init() {
  OnReply(this, &PetDataProxy::getPetInfoResp, AskAgain<Request_User_PetInfo>());
  OnReply(this, &PetDataProxy::getPetUpdateInfoResp);
  // Only answers to something the player asked for end in onRefused, with the server's code or
  // with kServerFault when the request itself fails. The pet list and the single update drop an
  // error silently.
  auto failed = [this] { onRefused.Fire(Refused::kServerFault); };
  OnReply(this, &PetDataProxy::getPetChangeNameResp, failed);
  OnReply(this, &PetDataProxy::getFeedPetInfoResp, failed);
  OnReply(this, &PetDataProxy::getBuyPetSlotInfoResp, failed);
  OnReply(this, &PetDataProxy::getBuyPetBreedInfoResp, failed);
  OnReply(this, &PetDataProxy::getPetChangeDressInfoResp, failed);
  OnReply(this, &PetDataProxy::getSetMainPetInfoResp, failed);
}

void PetDataProxy::Clear() {
  DropPets();
  pethouseFeedTipsDic.clear();
  canChangePetIds.clear();
  boothNum = 0;
  isLookingAtHouse = false;
}

PetDataProxy::Pets PetDataProxy::GetAllPetDatas() const {
  Pets pets;
  for (auto& [uid, pet] : petDic) pets.push_back(pet);
  return pets;
}

PetDataProxy::Pets PetDataProxy::GetHasPetDatas() const {
  Pets pets = GetAllPetDatas();
  // A place that nobody lives in has an entry too, with a uid or a kind of 0.
  std::erase_if(pets, [this](auto& pet) {
    return !pet->petUid || !pet->petInfo.petId || (isLookingAtHouse && pet->isStored());
  });
  return pets;
}

PetDataProxy::Pets PetDataProxy::GetNotStorePetDatas() const {
  Pets pets = GetAllPetDatas();
  std::erase_if(pets, [](auto& pet) { return pet->isStored(); });
  return pets;
}

std::shared_ptr<PetData> PetDataProxy::GetPetDataByPetUid(int petUid) const {
  auto pet = petDic.find(petUid);
  return pet == petDic.end() ? nullptr : pet->second;
}

std::shared_ptr<PetData> PetDataProxy::GetPetDataByFurnitureUid(int furnitureUid) const {
  for (auto& [uid, pet] : petDic)
    if (pet->petInfo.furnitureUid == furnitureUid) return pet;
  return nullptr;
}

bool PetDataProxy::GetPethouseNeedFeedTips(int petUid) const {
  auto flag = pethouseFeedTipsDic.find(petUid);
  return flag != pethouseFeedTipsDic.end() && flag->second;
}

void PetDataProxy::SetPethouseNeedFeedTipsFlag(int petUid, bool flag) {
  // Only a pet that a reply has already entered gets its flag changed; for an unknown uid nothing
  // is added.
  if (auto known = pethouseFeedTipsDic.find(petUid); known != pethouseFeedTipsDic.end()) known->second = flag;
}

// A closed window may still hold them.
void PetDataProxy::DropPets() {
  // The table shares its pets, so emptying it need not destroy them. A pet still held elsewhere
  // would go on timing its hunger and raise a request after it has left the table.
  for (auto& [uid, pet] : petDic) pet->hungry.Clear();
  petDic.clear();
}

void PetDataProxy::updatePetItemInfo(const OnePetInfo& info) {
  // The lookup adds an empty entry for a new uid, which New then fills. A known pet keeps its
  // object, so windows that hold it see the new values without asking again.
  auto& pet = petDic[info.petUid];
  pet ? pet->SetData(info) : void(pet = PetData::New(info));
}

// ---- Replies

void PetDataProxy::getPetInfoResp(const Reply<Response_User_PetInfo>& reply) {
  if (reply->errorCode) return;
  // The list is complete, so pets missing from it must go. All of them become new objects here,
  // and pointers taken earlier are no longer updated.
  DropPets();
  boothNum = reply->petCount;
  canChangePetIds = reply->petInfoList;
  for (const OnePetInfo& pet : reply->petList) {
    updatePetItemInfo(pet);
    pethouseFeedTipsDic[pet.petUid] = pet.petNextFeedTime < 1;
  }
  // The shop may stand already.
  for (const OnePetInfo& pet : reply->petList) Trigger(PetEvents::PET_ONDATACHANGE, pet.petUid);
  Tell("onPetSlotsDataChged");
}

void PetDataProxy::getPetChangeNameResp(const Reply<Response_User_PetChangeName>& reply) {
  if (reply->errorCode) return onRefused.Fire(Refused(reply->errorCode));
  updatePetItemInfo(reply->petInfo);
  onRenamed.Fire();
  Tell("onPetDataChged", reply->petInfo.petUid);
}

void PetDataProxy::getFeedPetInfoResp(const Reply<Response_User_PetFeed>& reply) {
  if (reply->errorCode) return onRefused.Fire(Refused(reply->errorCode));
  auto before = GetPetDataByPetUid(reply->petInfo.petUid);
  // Read before the update, which overwrites this same object. From level 3 to a reply with 4,
  // onFed gets true; a pet not known before is compared with itself and gets false.
  int level = before ? before->petInfo.petLevel : reply->petInfo.petLevel;
  updatePetItemInfo(reply->petInfo);
  auto pet = GetPetDataByPetUid(reply->petInfo.petUid);
  onFed.Fire(pet, level < pet->petInfo.petLevel);
  Tell("onPetDataChged", pet->petUid);
}

void PetDataProxy::getPetUpdateInfoResp(const Reply<Response_User_PetInfoUpdate>& reply) {
  if (reply->errorCode) return;
  int uid = reply->petInfo.petUid;
  updatePetItemInfo(reply->petInfo);
  // Sets the flag anew even if the player has looked: a pet that is hungry in this reply may show
  // it again.
  pethouseFeedTipsDic[uid] = reply->petInfo.petNextFeedTime < 1;
  Trigger(PetEvents::PET_ONDATACHANGE, uid);
  Tell("onPetDataChged", uid);
}

void PetDataProxy::getBuyPetSlotInfoResp(const Reply<Response_User_BuyPetSlot>& reply) {
  if (reply->errorCode) return onRefused.Fire(Refused(reply->errorCode));
  // The reply brings the new number of places together with the entry for the place, so both are
  // stored before the scripts hear of it.
  boothNum = reply->petCount;
  updatePetItemInfo(reply->petInfo);
  Tell("onPetSlotsDataChged");
}

void PetDataProxy::getBuyPetBreedInfoResp(const Reply<Response_User_BuyPet>& reply) {
  if (reply->errorCode) return onRefused.Fire(Refused(reply->errorCode));
  canChangePetIds = reply->petInfoList;
  Tell("onPetBreedsDataChged");
}

// The pet itself comes with a message of its own.
void PetDataProxy::getPetChangeDressInfoResp(const Reply<Response_User_SetPetSlot>& reply) {
  if (reply->errorCode) return onRefused.Fire(Refused(reply->errorCode));
  onPlaceSet.Fire(reply->furnitureInfo, reply->createFlag == 1);
}

void PetDataProxy::getSetMainPetInfoResp(const Reply<Response_User_SetMainPet>& reply) {
  if (reply->errorCode) return onRefused.Fire(Refused(reply->errorCode));
  // The main pet is kept with the player, not in this table.
  UserDataProxy::inst()->playerData->mainPetUid = reply->mainPetUid;
  Tell("onMainPetUidChged");
}

}  // namespace game
