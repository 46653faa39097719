/*
 * Keeps the pets from the last good reply of the server as shared objects, looked up by pet id or
 * furniture id. Each good reply replaces the whole list with new copies, so a pointer fetched
 * earlier keeps its old values.
 */
#pragma once
#include "client/core/IDataModelProx.h"
#include "client/net/NetworkEvent.h"
#include "client/player/messages/PetMessages.h"

namespace game {

// The player's pets.
class PetDataProxy : public TSingletonHotfix<PetDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  void Init() override { OnReply(this, &PetDataProxy::getPetInfoResp); }
  void Clear() override { pets_.clear(); }

  // Null when there is none.
  virtual std::shared_ptr<OnePetInfo> GetPetData(int petUid) const {
    return Find(&OnePetInfo::petUid, petUid);
  }
  // Who lives in that pet house.
  virtual std::shared_ptr<OnePetInfo> GetPetDataByFurnitureUid(int furnitureUid) const {
    return Find(&OnePetInfo::furnitureUid, furnitureUid);
  }

 private:
  // The member pointer picks the id to compare, and the first match in list order wins.
  NOT_REFLECTED std::shared_ptr<OnePetInfo> Find(int OnePetInfo::*field, int value) const {
    auto pet = std::ranges::find(pets_, value, [field](auto& one) { return (*one).*field; });
    return pet == pets_.end() ? nullptr : *pet;
  }
  virtual void getPetInfoResp(const Reply<Response_User_PetInfo>& reply) {
    // A reply with an error leaves the earlier pets in place.
    if (reply->errorCode) return;
    pets_.clear();
    for (const OnePetInfo& pet : reply->petList) pets_.push_back(std::make_shared<OnePetInfo>(pet));
  }

  std::vector<std::shared_ptr<OnePetInfo>> pets_;
};

}  // namespace game
