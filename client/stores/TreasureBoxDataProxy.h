#pragma once
#include "client/core/Dictionary.h"
#include "client/core/IDataModelProx.h"
#include "client/messages/TreasureBoxMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/reflect/Property.h"

namespace game {

struct Item;

// What the window about a box begins with.
enum class kTreasureBoxInfoType { Exclusive, Chance, max };

// Something that only one kind of box holds.
struct ExclusiveItemData {
  int itemId = 0;
  int isUnlock = 0;
  void setData(const ExclusiveData& data) { itemId = data.itemId, isUnlock = data.isUnlock; }
};

// One kind of treasure box, and what the player has of it.
class TreasureBoxData {
 public:
  int boxId = 0;  // the box's group in the table "box"
  int boxItemId = 0;
  int64_t count = 0;
  int keyId = 0;
  int64_t keyCount = 0;
  int costGem = 0;  // without a key

  void setData(const TreasureBox& data);
  // From the bag and the tables, for scripts.
  void setData(const Item& boxItem, const std::vector<ExclusiveItemData>& list);
  // In the order in which the server first named them.
  PROPERTY std::vector<ExclusiveItemData> items() const { return exclusive_; }
  int GetUnlockItemCount() const;
  // Fewer keys come first.
  int CompareTo(const TreasureBoxData& other) const { return keyCount < other.keyCount ? -1 : 1; }

 private:
  void Merge(const ExclusiveItemData& item);
  std::vector<ExclusiveItemData> exclusive_;
};

// The player's treasure boxes. They go by the ids of their items.
class TreasureBoxDataProxy : public TSingletonHotfix<TreasureBoxDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Box = std::shared_ptr<TreasureBoxData>;
  using Prizes = std::vector<OneRewardItem>;

  void Init() override;
  void Clear() override;

  PROPERTY virtual std::vector<Box> boxList() const;
  PROPERTY virtual bool hasBox() const;
  // Null for an unknown one.
  virtual Box GetDataByBoxId(int boxItemId) const;
  // Of those that the player has, in a circle; -1 when he has none.
  virtual int GetNextBox(const Box& curBox) const { return Neighbour(curBox, 1); }
  virtual int GetLastBox(const Box& curBox) const { return Neighbour(curBox, -1); }

  virtual void AddBoxData(const TreasureBox& boxData);
  // The bag has another count of a box or a key.
  virtual void AddBoxData(const Item& item);

  bool boxIsInit = false;  // the server has named them
  int newBoxGroupId = 0;   // the item of the box to show next; 0 for none
  bool isBackToTown = true;
  bool isOpening = false;  // the server is asked for the prizes

  // What a box of that item held.
  Signal<const Prizes&, int> onOpened;
  // No box was opened: refused, or the answer got lost.
  Signal<> onRefused;
  // The server has told all of it anew.
  Signal<> onFilled;

 private:
  virtual void GetTreausreBoxData(const Reply<Response_TreasureBox_Data>& reply);
  virtual void GetOpenTreasureBoxData(const Reply<Response_TreasureBox_Open>& reply);
  virtual int Neighbour(const Box& curBox, int step) const;
  // It is the next to be shown.
  virtual void Announce(const TreasureBoxData& box);
  virtual void Refuse();

  Dictionary<int, Box> boxDic;
  ListenerId bag_ = 0;
};

}  // namespace game
