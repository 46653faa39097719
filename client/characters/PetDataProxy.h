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

  // Who lives in that pet house; null when nobody does.
  virtual std::shared_ptr<OnePetInfo> GetPetDataByFurnitureUid(int furnitureUid) const {
    auto pet = std::ranges::find(pets_, furnitureUid, [](auto& one) { return one->furnitureUid; });
    return pet == pets_.end() ? nullptr : *pet;
  }

 private:
  virtual void getPetInfoResp(const Reply<Response_User_PetInfo>& reply) {
    if (reply->errorCode) return;
    pets_.clear();
    for (const OnePetInfo& pet : reply->petList) pets_.push_back(std::make_shared<OnePetInfo>(pet));
  }

  std::vector<std::shared_ptr<OnePetInfo>> pets_;
};

}  // namespace game
