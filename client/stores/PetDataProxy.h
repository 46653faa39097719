#pragma once
#include "client/config/LookConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/PetMessages.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"

namespace game {

// One pet as the server knows it, and when it is hungry again.
class PetData : public Object {
  SCRIPTED
 public:
  static std::shared_ptr<PetData> New(const OnePetInfo& info);
  virtual void SetData(const OnePetInfo& info);
  // In seconds.
  PROPERTY virtual int petNextFeedTime() const { return hungry.Left(); }
  virtual bool isInShop() const { return petInfo.petState == int(EPetState::InShop); }
  virtual bool isStored() const { return petInfo.petState == int(EPetState::Stored); }

  int petUid = 0;
  OnePetInfo petInfo;
  const PetConfig* petCfg = nullptr;  // null for a kind that the game does not know
  Moment hungry;                      // when it is

  // For scripts.
  PROPERTY virtual int cooltime() const { return hungry.Time(); }
};

// The player's pets, and how many places he has for them.
class PetDataProxy : public TSingletonHotfix<PetDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Pets = std::vector<std::shared_ptr<PetData>>;

  void Init() override;
  void Clear() override;

  virtual Pets GetAllPetDatas() const;
  // Without the places that nobody lives in yet; while the player looks at a pet house, without stored pets too.
  virtual Pets GetHasPetDatas() const;
  virtual Pets GetNotStorePetDatas() const;
  // Null when there is none.
  virtual std::shared_ptr<PetData> GetPetDataByPetUid(int petUid) const;
  // Who lives in that pet house.
  virtual std::shared_ptr<PetData> GetPetDataByFurnitureUid(int furnitureUid) const;

  // Whether its house may show that it is hungry: not once the player has looked.
  virtual bool GetPethouseNeedFeedTips(int petUid) const;
  virtual void SetPethouseNeedFeedTipsFlag(int petUid, bool flag);

  Signal<Refused> onRefused;  // something that the player asked for
  Signal<> onRenamed;
  Signal<std::shared_ptr<PetData>, bool> onFed;  // and whether it has risen a level
  Signal<OneFurniture, bool> onPlaceSet;         // the house, and whether its first pet moves in

  int boothNum = 0;
  bool isLookingAtHouse = false;
  std::vector<OneUserPetInfo> canChangePetIds;  // kinds to choose from

  // For scripts.
  PROPERTY virtual int BoothNum() const { return boothNum; }
  PROPERTY virtual const std::vector<OneUserPetInfo>& CanChangePetIds() const { return canChangePetIds; }

 private:
  virtual void DropPets();
  virtual void updatePetItemInfo(const OnePetInfo& info);

  virtual void getPetInfoResp(const Reply<Response_User_PetInfo>& reply);
  virtual void getPetChangeNameResp(const Reply<Response_User_PetChangeName>& reply);
  virtual void getFeedPetInfoResp(const Reply<Response_User_PetFeed>& reply);
  virtual void getPetUpdateInfoResp(const Reply<Response_User_PetInfoUpdate>& reply);
  virtual void getBuyPetSlotInfoResp(const Reply<Response_User_BuyPetSlot>& reply);
  virtual void getBuyPetBreedInfoResp(const Reply<Response_User_BuyPet>& reply);
  virtual void getPetChangeDressInfoResp(const Reply<Response_User_SetPetSlot>& reply);
  virtual void getSetMainPetInfoResp(const Reply<Response_User_SetMainPet>& reply);

  std::map<int, std::shared_ptr<PetData>> petDic;
  std::map<int, bool> pethouseFeedTipsDic;
};

}  // namespace game
