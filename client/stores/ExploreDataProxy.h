#pragma once
#include "client/core/IDataModelProx.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/ExploreData.h"
#include "client/stores/RoleHeroData.h"
#include "engine/reflect/Property.h"

namespace game {

// The areas that the player explores, the parties that are out, and how the last one came home until it is shown.
class ExploreDataProxy : public TSingletonHotfix<ExploreDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Slot = std::shared_ptr<ExploreSlotData>;
  using Group = std::shared_ptr<ExploreGroup>;

  void Init() override;
  void Clear() override;

  // ---- Places for parties, whoever is home first in front; null and -1 stand for none
  PROPERTY virtual std::vector<Slot> exploreSlotList() const;
  virtual int slotCount() const { return int(slotList.size()); }
  virtual int SlotIdleCount() const;
  virtual bool HasFinishExplore() const;
  virtual Slot GetSlotDataById(int slotId) const;
  virtual Slot GetMakeSlotByIndex(int index) const;
  virtual Slot GetFreeSlotData() const;
  virtual Slot GetFinishedSlotData() const;
  virtual Slot GetRefugeSlotData() const;
  virtual bool IsHaveRefugeSlot() const { return GetRefugeSlotData() != nullptr; }
  // Ids of those from which a party has left.
  virtual std::vector<int> GetAllWorkEquipMakeSlot() const;
  virtual Slot AddSlotData(const ExploreSlot& record);
  virtual int GetSlotIdByHeroUid(int heroUid) const;

  // ---- Areas, in the order in which they came
  virtual std::vector<Group> ExploreList() const { return groups_; }
  virtual Group GetGroupDataByGroupId(int groupId) const;
  // Null, with a line in the log, for a level that no table knows. Behind the last area the player sees one more.
  virtual Group AddExploreData(const ExploreGroupData& record, bool isLast = false);
  // What a party can bring of one of the three materials, with all that helps it.
  virtual FindsRange FindsFor(const ExploreInstanceConfigData& journey, int target, float boostFactor) const;

  // ---- The last party
  virtual bool wasInRefuge() const { return slotType == int(EExploreSlotType::Tower); }
  virtual bool HasDamagedEquip() const;
  // As the hero was before; null when he was not with them.
  virtual std::shared_ptr<RoleHeroData> GetLastHeroDataByUid(int uid) const;
  // Shows how it went; back to the town when that has been shown.
  virtual void OpenExploreEndUI();

  std::shared_ptr<Response_Explore_End> currExploreData;  // null once it is shown
  ExploreGroupData exploreGroupData;                      // the area before
  std::vector<std::shared_ptr<RoleHeroData>> heroInfos;   // the heroes before
  int slotType = 0;                                       // EExploreSlotType
  bool ranOutOfRounds = false;                            // it lost, though somebody still stood

  int curSlotId = 0;                // from which the next party leaves
  bool isOpenExplorePanel = false;  // once the areas are here
  std::string refugeAtlas, refugeIcon;
  bool needShowRefugePanel = false;

  // ---- News for who shows them
  Signal<> onLeft;                    // a party
  Signal<const std::string&> onBack;  // one whose finds wait; what to say of it
  Signal<int> onHurried;              // the party of that slot
  Signal<bool> onSlot;                // there is one more; whether the player has just bought it
  Signal<bool> onUnlocked;            // another area is open; the same
  Signal<bool> onAreas;               // there is more to know of them; whether the player waits for it
  Signal<const Response_Explore_End&> onHome;    // a party; its fight comes first
  Signal<const Response_Explore_End&> onResult;  // it is time to show how it went
  Signal<> onNoResult;                           // there is nothing to show
  Signal<> onVipReward;                          // the player has it
  Signal<Refused> onRefused;                     // something that the player asked for
  Signal<> onLost;                               // no answer came to it

  // ---- For scripts
  virtual Slot GetMakeSlot(int slotId) const { return GetSlotDataById(slotId); }

 private:
  virtual bool IsRefused(const HttpMsgRspdBase& reply) const;
  virtual Slot SetSlot(const ExploreSlot& record);
  virtual void AddNextGroup();
  virtual void AnnounceReturn(const ExploreSlotData& slot) const;
  virtual void RememberLast(const Response_Explore_End& reply);

  virtual void GetBuySlotData(const Reply<Response_Explore_BuySlot>& reply);
  virtual void GetExploreStartData(const Reply<Response_Explore_Start>& reply);
  virtual void GetExploreUnlockData(const Reply<Response_Explore_Unlock>& reply);
  virtual void GetExploreSlotData(const Reply<Response_ExploreSlot_Data>& reply);
  virtual void GetImmediatelyData(const Reply<Response_Explore_Immediately>& reply);
  virtual void GetExploreSlotRefreshData(const Reply<Response_Explore_Refresh>& reply);
  virtual void GetGroupData(const Reply<Response_Explore_Data>& reply);
  virtual void GetExploreEndData(const Reply<Response_Explore_End>& reply);
  virtual void GetExploreVipReward(const Reply<Response_Explore_RewardVip>& reply);

  std::vector<Slot> slotList;
  std::vector<Group> groups_;
};

inline ExploreDataProxy& Journeys() { return *ExploreDataProxy::inst(); }

}  // namespace game
