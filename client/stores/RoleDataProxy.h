#pragma once
#include "client/core/Dictionary.h"
#include "client/core/IDataModelProx.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/Refused.h"
#include "client/stores/HeroOffers.h"
#include "client/stores/RoleHeroData.h"
#include "client/stores/WorkerStore.h"
#include "engine/reflect/Property.h"

namespace game {

// What the next push of changed heroes comes from.
enum class kRoleHeroChange { UseExpItem, UseRestItem, ExploreImmediately, max };

// The people of the player: his heroes, who can be hired, and (in WorkerStore) his workers.
class RoleDataProxy : public TSingletonHotfix<RoleDataProxy>, public IDataModelProx, public WorkerStore {
  SCRIPTED
 public:
  using Hero = std::shared_ptr<RoleHeroData>;
  using Heroes = std::vector<Hero>;
  using Exchange = std::shared_ptr<HeroExchangeInfoData>;

  void Init() override;
  void Clear() override;

  virtual Hero AddHeroData(const HeroInfo& info);
  virtual void RecordHeroData(const HeroInfo& info);
  virtual void RemoveHeroData(int heroUid);
  // Null, with a line in the log, when there is none.
  virtual Hero GetHeroDataByUid(int uid) const;
  virtual void ReSetHeroRedPoints();
  virtual void CheckHasNewExhcangeHero(int lastLv, int curLv);

  // ---- Questions; see RoleQueries.cpp
  PROPERTY virtual Heroes HeroListSort();
  // Who can be sent out, or rested before.
  virtual Heroes GetNotFightingStateHeroList();
  virtual Heroes GetRestingStateHeroCount() const;
  // Who is rested first comes first, then who is stronger.
  static bool CompareByTime(const Hero& a, const Hero& b);
  PROPERTY virtual int GetIdleStateHeroCount() const;
  virtual Heroes HeroesWithBrokenPieces() const;
  PROPERTY virtual int FieldNumAbtractHeroNum() const { return heroFieldCount - int(HeroList.size()); }
  PROPERTY virtual bool JudgeHeroFieldIsMax() const;
  PROPERTY virtual std::vector<Exchange> heroFrontExchangeList() const;
  virtual std::shared_ptr<RoleRecruitData> GetCurIndexRecruitData(int index) const;
  virtual Exchange GetExchangeDataById(int id) const;
  // His level and what lies in the bag are enough for another profession.
  virtual bool CanTransferNow(const RoleHeroData& hero) const;
  // What it costs that nobody has to rest any longer.
  virtual int64_t GemsToHealAll() const;
  // -1 when nobody is idle.
  virtual int GetHeroUidByExplore(int suggestFighting);
  // Who fits best into that place of a party, of those who are not in it yet.
  virtual int GetHeroUidByExploreIndex(int posIndex);
  virtual std::vector<HeroChangeEquipData> GetHeroBestEquips(int heroUid) const;
  virtual int ReturnRarityByAptitude(int aptitude) const { return RarityOf(aptitude); }
  // Of 10,000: how often a piece of that quality breaks when its hero falls.
  virtual int GetEquipDamagerVal(int quality) const;
  // The one before or behind him in the list, round and round.
  virtual int GetNearHeroData(const Hero& cur, bool isLeft);
  PROPERTY virtual bool heroRedPointShow();
  // Heroes or workers wait for the player.
  virtual bool HasNewPeople() { return workerRedPointShow() || heroRedPointShow(); }
  PROPERTY virtual bool hasCanExchangeHero() const;

  PROPERTY virtual bool hasBestEquip() const;

  // ---- Heads, dressed once and lent to windows. Heroes by uid, offers by id
  // Dresses him anew.
  virtual void resetHeroGraphicDress(const Hero& hero);
  virtual void resetHeroGraphicDress(const Exchange& offer);
  // The one that is kept, or a new one.
  virtual void resetHeroGraphicDress(int heroUid, const std::function<void(DressUpBase*)>& callback);
  virtual void removeHeroGraphicDress(int heroUid);
  virtual void ClearHeroGraphicDressCache();
  Ref<Node> heroGraphicCacheParent;  // where they wait

  // ---- For scripts
  virtual Worker GetNearWorkerData(const Worker& cur, bool isLeft) const {
    return GetWorker(NextWorker(cur ? cur->id : 0, isLeft ? -1 : 1));
  }
  PROPERTY virtual int nextRefreshTime() const { return nextRecruits.Left(); }
  PROPERTY virtual int refreshEndTime() const { return nextRecruits.Time(); }
  virtual void ResetHeroGraphicDressCache();
  virtual void ResetHeroExchangeGraphicCache();
  // Where the list of offers is to stand for a rarity: at the last one that the player can take, else at the end of the
  // first run of them; -1 for none.
  virtual int GetTargetIndexByRarity(int rarity) const;
  // "+3", "-3"
  virtual std::string ReturnStrByResult(int curProperty, int lastProperty) const;

  // ---- News for who shows or plays them; heroes by uid
  Signal<Heroes> onHeroes;  // these are others now, or have left
  Signal<> onSlot;          // he has one more
  Signal<int> onHired, onRenamed, onDismissed, onTransferred;
  Signal<int, bool> onDressed;                    // and whether a piece was put on
  Signal<const HeroInfo&> onTaught;               // by cards; the store still has him as he was
  Signal<const std::vector<HeroInfo>&> onRested;  // at once, as the player wished

  Heroes HeroList;                         // in the order in which they came, or as HeroListSort has left it
  std::vector<Exchange> heroExchangeList;  // the last one first
  std::vector<std::shared_ptr<RoleRecruitData>> recruitList;
  int heroFieldCount = 0;
  bool hasCanBuyField = false;  // a further slot; until the player has looked

  Moment nextRecruits;  // not set when they do not change by themselves
  int refreshCount = 0;
  int costType = 0;   // EGoldOrGem, of the next change
  int costValue = 0;  // 0: it is free
  bool recruitIsRefreshing = false;
  bool recruitIsNew = false, exchangeIsNew = false;

  // ---- What windows leave for the answers
  kRoleHeroChange roleHeroState = kRoleHeroChange::max;
  std::shared_ptr<HeroInfo> tempInfo;
  int enterType = 0;
  int slotComType = 0;  // after a slot was bought: 0 hire, 1 back to the list, 2 exchange
  int buyHeroIndex = 0, buyHeroCostType = 0, exchangeHeroId = 0;
  int curExploreSelectHeroIndex = 0, curRefugeSelectHeroIndex = 0;
  int curSelectItemId = -1;

 private:
  virtual DressUpBase* DressHead(int id, const CharacterManager::Looks& looks);
  // What he wears has changed.
  virtual void RefreshHead(const Hero& hero);
  // Tells why.
  virtual bool IsRefused(const HttpMsgRspdBase& reply) const;
  virtual void UpdateList();
  virtual void UpdateFields(int count);
  virtual void AwaitRecruits(int seconds);
  virtual void AddExchanges(const std::vector<ExchangeHeroInfo>& offers);
  virtual bool CanTake(const HeroExchangeInfoData& offer) const;

  virtual void GetRoleData(const Reply<Response_Hero_Data>& reply);
  virtual void CreatNewFieldCom(const Reply<Response_Hero_FieldUnlock>& reply);
  virtual void GetRecruitListData(const Reply<Response_Hero_BuyList>& reply);
  virtual void RecruitsRefreshed(const Reply<Response_Hero_BuyListRefresh>& reply);
  virtual void GetRecruitListRefreshData(const Reply<Response_Hero_BuyListRefresh>&) {
  }  // for scripts to fill
  virtual void RecruitsStay();
  virtual void GetBuyNewHero(const Reply<Response_Hero_Buy>& reply);
  virtual void GetChangeEquip(const Reply<Response_Hero_Equip>& reply);
  virtual void getOneHeroAllEquips(const Reply<Response_Hero_EquipAuto>& reply);
  virtual void GetHeroRenameData(const Reply<Response_Hero_Setting>& reply);
  virtual void GetFireHeroData(const Reply<Response_Hero_Fire>& reply);
  virtual void GetHeroUseItemData(const Reply<Response_Hero_UseItem>& reply);
  virtual void GetHeroRecover(const Reply<Response_Hero_Recover>& reply);
  virtual void GetHeroTransferData(const Reply<Response_Hero_Transfer>& reply);
  virtual void GetHeroRefreshData(const Reply<Response_Hero_DataRefresh>& reply);
  virtual void GetHeroChangeData(const Reply<Response_Hero_Change>& reply);
  virtual void GetRepairEquipData(const Reply<Response_Hero_FixBrokenEquip>& reply);
  virtual void GetHeroExchangeListData(const Reply<Response_Hero_ExchangeList>& reply);
  virtual void GetHeroExchangeData(const Reply<Response_Hero_Exchange>& reply);
  virtual void GetHeroStatusItemData(const Reply<Response_Hero_UseHeroStatusItem>& reply);

  // By uid, which rise, and by id.
  std::map<int, Hero> heroDic;
  Dictionary<int, Exchange> heroExchangeDic;
  std::map<int, Ref<DressUpBase>> heroGraphicDressDic;
  ListenerId levelUp_ = 0;
};

inline RoleDataProxy& Heroes() { return *RoleDataProxy::inst(); }

}  // namespace game
