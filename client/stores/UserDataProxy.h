#pragma once
#include "client/core/IDataModelProx.h"
#include "client/messages/ChangeKinds.h"
#include "client/messages/UserMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/DailyTaskStore.h"
#include "client/stores/UnionStore.h"
#include "engine/reflect/Property.h"

namespace game {

// The logged-in player as the server knows him.
struct PlayerData {
  std::string _playeruname;  // as stored; a default name is a source text
  std::string userUid;
  int guideId = 0;  // the tutorial's step at the login
  uint32_t level = 0;
  int64_t MaxExp = 0, CurrExp = 0;  // for the next level, and now
  uint32_t gender = 0;
  uint32_t freeNameCount = 0;
  RoleDress userDress;
  int64_t gold = 0, gem = 0, energy = 0, energyLimit = 0;
  int64_t drawing = 0;                  // fragments
  int64_t bagLimit = 0, pileLimit = 0;  // equipment in the bag; pieces of one material
  int64_t worth = 0, invest = 0, prosperity = 0, masterCount = 0;
  std::string unionId, unionName;
  int unionLevel = 0;
  int64_t memberJob = 0, unionCoin = 0;
  int unionHelpCount = 0, unionTaskCrownCount = 0;
  // Free uses that are left.
  int64_t designFreeCount = 0, heroBuyFreeCount = 0, equipImproveFreeCount = 0,
          exploreImmediatelyFreeCount = 0;
  int vipLevel = 0, vipState = 0;
  int mainPetUid = 0;
  int curLuxuryLevel = 0;

  PROPERTY std::string playerName() const;
  PROPERTY bool hasUnion() const { return !unionId.empty(); }
  PROPERTY bool hasMainPet() const { return mainPetUid != 0; }
  bool isVip() const;
  void InitItemData(const UserData& user, const UnionData& unionData, int nameChanges,
                    const FreeData& freeData, const VIPInfo& vipInfo, const OnePetInfo& mainPetInfo);
  void SetUnionData(const UnionData& data);
  void setVipData(const VIPInfo& data);
  // With what the next level takes.
  void SetLevel(uint32_t newLevel);
};

// The store of the logged-in player himself. What he owns stands in the stores of the features: ShopDataProxy ...
class UserDataProxy : public TSingletonHotfix<UserDataProxy>,
                      public IDataModelProx,
                      public DailyTaskStore,
                      public UnionStore {
  SCRIPTED
 public:
  // Null before Init and after Clear; not to be kept across a Clear.
  std::shared_ptr<PlayerData> playerData;

  void Init() override;
  void Clear() override;

  // ---- The player's replies
  virtual void GetUserDataResp(const Reply<Response_User_Data>& reply);
  virtual void GetUserDataChangeResp(const Reply<Response_User_DataChange>& reply);
  virtual void GetChangeNameData(const Reply<Response_User_ChangeName>& reply);
  virtual void LevelUp(uint32_t level);
  // He has joined a union or left his.
  virtual void SetUnion(const UnionData& data);

  PROPERTY bool task_needShowRedPoint() const override;

  // ---- News without an event of their own
  Signal<> onLogin;                                  // all of his data are here
  Signal<const Response_User_DataChange&> onChange;  // a value is another now
  Signal<uint32_t> onLevelUp;                        // with the level before
  Signal<bool> onRenamed;                            // whether the server agreed

 private:
  virtual void InitTaskData();
  virtual void InitUnionData();
  virtual void initGameData(const UserData& userdata, const UserExtData& extdata, const UnionData& unionData,
                            const FreeData& freeData, const VIPInfo& vipInfo, const OnePetInfo& mainPetInfo);
};

inline UserDataProxy& User() { return *UserDataProxy::inst(); }

}  // namespace game
