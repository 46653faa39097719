#pragma once
#include "client/config/EquipConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/messages/BagMessages.h"
#include "client/stores/HeldBack.h"
#include "engine/reflect/Property.h"

namespace game {

// How many of one item the player has.
struct Item {
  int ID = 0;
  // -1 for a treasure box that the server has never spoken of.
  int64_t count = 0;
  const game::itemConfig* row = nullptr;

  // For scripts.
  PROPERTY const game::itemConfig* itemConfig() const { return row; }
};

// One stack of equal pieces of equipment.
struct EquipItem {
  std::string itemUid;
  int equipid = 0;
  int ID = 0;  // the drawing
  int count = 0;
  int getTime = 0;
  bool isLock = false;
  const EquipConfig* equipConfig = nullptr;
  int onShelfCount = 0;
  int quality = 1;

  EquipItem() = default;
  EquipItem(const std::string& uid, int equip, int number, int time, const EquipConfig* row);

  int Free() const { return count - onShelfCount; }
  // What one piece sells for.
  PROPERTY int sellPrice() const;
  float GetEquipFightingSum(const HeroTalentDataBase* talentCfg) const;
};

// The orders of lists of equipment.
enum class SortType { Number, Price, Level, Quality, Time, SubType, Num };

// The player's bag as the server knows it.
class ItemBagProxy : public TSingletonHotfix<ItemBagProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Items = std::vector<std::shared_ptr<Item>>;
  using Equips = std::vector<std::shared_ptr<EquipItem>>;

  // Needs the table of items.
  void Init() override;
  void Clear() override;

  virtual void updateItemNum(int itemId, int64_t count);
  // Count 0 removes the stack.
  virtual void updateEquipNum(const std::string& uid, int equipid, int count, int getTime, bool isLock,
                              int onShelfCount);

  // ---- What a making uses is gone at once, before the server knows: until it does, its counts of that wait.
  virtual void UseItem(int itemId, int count);
  virtual void UseEquip(const std::string& uid, int count);
  virtual void SetServerCount(int itemId, int64_t count);
  virtual void SetServerStack(const BagEquip& stack);
  virtual void ServerKnowsUses();

  // Null without such a row.
  virtual std::shared_ptr<Item> GetItem(int itemId) const;
  virtual int64_t resItemCount(int resId) const;
  virtual bool CheckRes(int id, int count) const;
  virtual Items GetItemsByType(ItemType type) const;
  // The first one that stands for this; null without one.
  virtual std::shared_ptr<Item> GetItemsByType(ItemType type, int effectType) const;
  // What the player has of these types; all there is with `needAll`.
  virtual Items GetItemsByTypes(const std::vector<ItemType>& types, bool needAll);
  virtual std::string GetItemTypeStr(ItemType type) const;

  // ---- Stacks of equipment; the first that fits, null without one
  virtual std::shared_ptr<EquipItem> GetEquipItem(const std::string& uid) const;
  virtual std::shared_ptr<EquipItem> GetEquipItem(int equipid) const;
  virtual std::shared_ptr<EquipItem> GetEquipItem(int equipdrawingid, int quality) const;
  virtual Equips GetAllEquipItem() const;
  virtual Equips GetOnShelfEquipItems() const;
  virtual Equips GetEquipItemsByType(EquipSubType type) const;
  // With `inbox` only those of which not all pieces stand on shelves.
  virtual Equips GetEquipItemsByType(bool inbox, const std::vector<int>& types) const;
  virtual Equips GetEquipItemsByTypeAndMaxLevel(bool inbox, const std::vector<int>& types,
                                                int maxLevel) const;
  // What a hero's slot of these kinds may take.
  virtual Equips GetEquipItemsByHero(const std::vector<int>& sub_types, int maxLevel) const;
  static void EquipItemSort(Equips& list, SortType type);
  // Below 0 when the first one stands first in that order, 0 when both stand alike.
  static int CompareByCount(const std::shared_ptr<EquipItem>& a, const std::shared_ptr<EquipItem>& b);
  static int CompareByPrice(const std::shared_ptr<EquipItem>& a, const std::shared_ptr<EquipItem>& b);
  static int CompareByLevel(const std::shared_ptr<EquipItem>& a, const std::shared_ptr<EquipItem>& b);
  static int CompareByQuality(const std::shared_ptr<EquipItem>& a, const std::shared_ptr<EquipItem>& b);
  static int CompareByType(const std::shared_ptr<EquipItem>& a, const std::shared_ptr<EquipItem>& b);

  // ---- Pieces, those on shelves too
  virtual int getEquipAllNumber(int equipdrawingid) const;
  virtual int getEquipNumber(int equipid) const;
  virtual int getEquipNumber(int equipdrawingid, int quality) const;
  virtual int getEquipNumber(const std::string& equipuid) const;
  // Of the same drawing, as good as this one or better.
  virtual int getEquipNumberBySuperQuip(int equipid) const;
  // Of these stacks, with a quality of at least `quality` between both others.
  virtual int getEquipNumberBySuperQuipRange(const Equips& list, int quality, int minxQuality,
                                             int maxQuality) const;
  // A piece that the player need not own, as a stack without a uid. Null without such a row.
  static std::shared_ptr<EquipItem> Sample(int equipid);
  // All pieces, and how many there may be.
  virtual int GetEquipInventory() const;
  PROPERTY virtual int64_t bagCountLimit() const;
  // For one more piece.
  virtual bool HasRoom() const { return GetEquipInventory() < bagCountLimit(); }
  // The professions of heroes that may wear such equipment, those to begin with, later ones only in their stead,
  // and the level that they need.
  virtual std::vector<const HeroProfessionConfigData*> GetCanWearHeroInfosByEquip(int equip_subType,
                                                                                  int equip_lv,
                                                                                  int& canWearFloorLv) const;

  // There are more or fewer of a treasure box, or of a key.
  Signal<const Item&> onBoxOrKey;
  Signal<int> onNewStack;  // of this equipment

 private:
  NOT_REFLECTED Items Those(ItemType type) const;
  NOT_REFLECTED Equips Where(const std::function<bool(const EquipItem&)>& fits) const;

  std::map<int, std::shared_ptr<Item>> resItems;
  std::map<std::string, std::shared_ptr<EquipItem>> equipItems;
  NOT_REFLECTED HeldBack<int, int64_t> usedItems_;
  NOT_REFLECTED HeldBack<std::string, BagEquip> usedEquips_;
};

}  // namespace game
