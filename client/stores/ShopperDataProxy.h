#pragma once
#include "client/config/EquipConfig.h"
#include "client/config/RoleConfig.h"
#include "client/core/Dictionary.h"
#include "client/core/IDataModelProx.h"
#include "client/core/MapUtils.h"
#include "client/core/Moment.h"
#include "client/messages/ShopperMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// For scripts: OneShopper::shopperState.
enum class EShopperState { Queuing = kShopperAtCounter };

// What the figure of a customer does; see Shopper.
enum class MachineShopperState {
  none = -1,
  toInDoor,
  ramble,
  strollToCounter,
  strollToLeave,
  toCounter,
  queuing,
  readyToLeave,
  leave
};

// A customer as the server knows him.
class ShopperData : public Object {
  SCRIPTED
 public:
  virtual void SetData(const OneShopper& shopper);
  // Counts the time of a warrior who waits at the counter; when it is over he is turned away.
  virtual void SetTimer();
  // At once; the server takes it back when it refuses.
  virtual void setPriceDouble() { data.hasDouble = 1; }
  virtual int getGender() const { return data.gender; }
  virtual bool Is(EShopperType type) const { return data.shopperType == int(type); }
  // Whether he wants pieces that the player does not have, or not as many of them.
  virtual bool IsMissing() const;

  // ---- What he wears
  // The ids of the pieces that can be seen on him.
  virtual std::vector<int> GetEquips() const;
  // The kind of his weapon; -1 without one.
  virtual int GetInitWeaponEquipType_2() const;
  // Null without one.
  virtual const EquipConfig* GetInitShieldEquipCfg() const;

  OneShopper data;
  Moment leaving;              // of a warrior who waits at the counter
  bool isCacheRamble = false;  // his figure goes on looking around where it was
  bool isAutoLeave = false;    // he came with a limit to his time
  int leaveFlag = 0;           // 1: there was no room at the counter

 private:
  int timerId = 0;  // lets `data.leaveTime` follow
  // The last one worn for which this holds; null without one.
  NOT_REFLECTED const EquipConfig* Worn(const std::function<bool(const EquipDrawingsConfig&)>& fits) const;
};

// The figure of a customer, as far as deals have to do with it.
class IShopperFigure {
 public:
  virtual ~IShopperFigure() = default;
  virtual MachineShopperState GetCurState() = 0;
  virtual Vec3 GetPosition() = 0;
  virtual bool isTalking() = 0;
  // The deal is being made: his wish is not shown any more.
  virtual void HidePopupCheckout() = 0;
  // It came to nothing: he waits as before.
  virtual void TakeBackDeal() = 0;
  virtual void ByRefuseBehavior() = 0;
  virtual void Say(TalkConditionType condition) = 0;
};

// The customers who are in the shop or on their way into it.
class ShopperDataProxy : public TSingletonHotfix<ShopperDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Shoppers = std::vector<std::shared_ptr<ShopperData>>;

  void Init() override;
  void Clear() override;

  virtual int ShopperCount() const { return int(shopperQueueList.size()); }
  // In the order in which they came.
  virtual Shoppers GetShopperList() const;
  // Null without one.
  virtual std::shared_ptr<ShopperData> GetShopperData(int uid) const;
  // He has walked out.
  virtual void RemoveShopper(int uid);
  // Who can be dealt with now, one after the other.
  virtual std::vector<int> GetShopperIdList() const;
  // For the server: "12|15|20".
  virtual std::string GetNotLeaveShopperUidList() const;
  // Whether the player has looked at this warrior or rich customer, and the device's setting that tells.
  virtual bool HasMet(int uid) const;
  static std::string VisitKey(int uid);

  // Null for a customer who cannot be seen. Whoever keeps the figures sets it.
  std::function<IShopperFigure*(int uid)> findFigure = [](int) { return nullptr; };
  bool isDealing = false;  // the player looks at somebody's wish
  // With whom the player deals; 0 for nobody. The deal window sets it.
  std::function<int()> served = [] { return 0; };
  // Where somebody who comes in may stop for a word.
  std::vector<MapCell> shopperToIndoorCanTalkPosList;

  virtual void OnGetShopperDataResp(const Reply<Response_Shopper_Data>& reply);
  virtual void OnShopperStateChangeResp(const Reply<Response_Shopper_Change>& reply);
  // For scripts: his energy comes with the player's.
  virtual void onShopperLookOrnamentalOver(const Reply<Response_Shopper_Energy>&) {}

 private:
  virtual void addCanTalkPos(int x_start, int x_end, int y_start, int y_end);
  virtual std::shared_ptr<ShopperData> Take(const OneShopper& shopper);

  Dictionary<int, std::shared_ptr<ShopperData>> shopperQueueList;  // by uid
};

}  // namespace game
