#pragma once
#include <deque>

#include "client/core/BaseSystem.h"
#include "client/messages/DesignMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/shop/ShelfDisplay.h"
#include "client/stores/IndoorData.h"

namespace game {

class ShelfContentUIView;
class ShelfInventoryUIView;

// Puts equipment on the shelves and takes it off. The server owns what stands there: the client asks, and shows what
// the server tells.
class ShelfSystem : public BaseSystem {
  SCRIPTED
 public:
  // The lowest free place that takes just these kinds of equipment; -1 when there is none.
  // What stands on the shelf is in the order of its places after that.
  virtual int GetShelfIdleEquipItemIndex(ShopDesignItem& shelf, const std::vector<int>& kinds) const;
  virtual void PutEquipOnByShelf(const std::string& equipUid, int shelfUid);
  virtual void TakeEquipDownByShelf(int fieldId, int shelfUid, const std::string& equipUid);

  // ---- For scripts, which may draw shelves of their own
  // Nothing for a shelf that has one.
  virtual void AddShelfDisplayByUid(int shelfUid, const Ref<ShelfDisplay>& display);
  virtual void RemoveShelfDisplayByUid(int shelfUid) { _shelfDisplayDic.erase(shelfUid); }
  // The windows that were opened last.
  Ref<ShelfContentUIView> _contentView;
  Ref<ShelfInventoryUIView> _inventoryView;

 protected:
  void AddListeners() override;

 private:
  virtual void onShowShelfContentUI();
  virtual void onHideShelfContentUI();
  virtual void RefreshShelfContent(const IndoorData::Item& shelf);
  virtual void ShowInventoryUI(const std::vector<int>& kinds, int shelfUid);
  virtual void HideInventoryUI();
  virtual void RefreshInventoryUI();
  // Else it shows what there is now.
  virtual void CloseInventoryWhenFull(ShopDesignItem& shelf, const std::vector<int>& kinds);
  virtual void EquipChangeByShelf(const IndoorData::Item& shelf,
                                  const Reply<Response_Design_ShelfEquipChange>& change);
  virtual void OnPutOn(const Reply<Response_Design_OnShelf>& reply);
  virtual void OnTakenOff(const Reply<Response_Design_OffShelf>& reply);
  virtual void onEquipChgByShelfDisplayByUid(int shelfUid, const ShelfEquip& equip, int isAuto, bool onOrOff,
                                             int isFromSlotOrBox);
  // The shelf has a model, or another one.
  virtual void ReBindShlefDisplayByUid(int shelfUid, const Ref<ShelfDisplay>& display,
                                       const ShelfUpgradeConfig* row);

  std::map<int, Ref<ShelfDisplay>> _shelfDisplayDic;  // by the shelf's uid
  // What he has put on shelves and the server has not answered yet, in the order of the answers.
  struct NOT_REFLECTED Asked {
    int shelfUid, fieldId;
    std::string equipUid;
  };
  NOT_REFLECTED std::deque<Asked> asked_;
};

}  // namespace game
