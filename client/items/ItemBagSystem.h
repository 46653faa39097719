#pragma once
#include <deque>

#include "client/core/BaseSystem.h"
#include "client/messages/BagMessages.h"
#include "client/messages/EquipMessages.h"
#include "client/messages/ResourceMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// Keeps the bag current and asks the server to change it.
class ItemBagSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void openBagUI();
  virtual void hideBagUI();
  virtual void showItemInfo(int itemid);
  virtual void GetBagData();
  virtual void removeEquip(const std::string& uid, int count);
  virtual void EquipLock(const std::string& uid, bool lock);
  virtual void request_BuyProduction(int itemId);
  virtual void request_BuyProductionByUnionCoin(int itemId);
  void ReInitSystem() override { locking_.clear(); }

 protected:
  void AddListeners() override;

 private:
  virtual void OnBagDataResp(const Reply<Response_Bag_Data>& reply);
  virtual void OnResourceChangeResp(const Reply<Response_Bag_ResourceChange>& reply);
  virtual void OnEquipChangeResp(const Reply<Response_Equip_BagEquipChange>& reply);
  virtual void OnRemoveEquipResp(const Reply<Response_Bag_Del>& reply);
  virtual void OnEquipLockResp(const Reply<Response_Bag_LockEquip>& reply);
  virtual void OnBuyProductionResp(const Reply<Response_Resource_BuyProduction>& reply) { FilledUp(*reply); }
  virtual void OnBuyProductionDailyResp(const Reply<Response_Resource_BuyProductionDaily>& reply) {
    FilledUp(*reply);
  }
  // Or not: then the bins hold something else than the player sees.
  virtual void FilledUp(const HttpMsgRspdBase& reply);
  virtual void LockAnswered(bool isDone);

  std::deque<std::string> locking_;  // asked for and not answered yet
};

}  // namespace game
