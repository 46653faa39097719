#pragma once
#include "client/characters/IndoorRole.h"
#include "client/characters/TakenCell.h"
#include "client/core/StateMachine.h"

namespace game {

enum class MachineShopkeeperState {
  none = -1,
  onCounterRound,  // stands at the counter, for those who wait there
  ramble,          // looks after the shop
  toCounter,       // on his way there
  inGuide          // the tutorial moves him
};
enum class ShopkeeperRambleType {
  none,
  shopkeeper_ramble_1 = 5001,  // to an empty shelf, with a word about it
  shopkeeper_ramble_2,         // anywhere, with a word at the end
  shopkeeper_ramble_3,         // to an empty shelf
  shopkeeper_ramble_4,         // anywhere
  shopkeeper_ramble_5          // to a pet
};

// The player's own figure. Scripts make him when the shop stands; see data/lua/ShopPeople.lua.
class Shopkeeper : public IndoorRole {
  SCRIPTED
 public:
  void Init() override;
  // In what the player wears now.
  virtual void ChangeClothing();

  virtual MachineShopkeeperState GetCurState() { return MachineShopkeeperState(_machine.GetCurState()); }
  virtual void SetState(MachineShopkeeperState state) { _machine.SetState(int(state)); }
  // How many customers wait at the counter. The first one calls him there, and after the last one he is free.
  virtual int roundCounterShopperNum() { return _roundCounterShopperNum; }
  virtual void SetRoundCounterShopperNum(int count);

  // ---- Ways; false when he cannot go there. -1 is no piece and no pet
  virtual bool MoveToFurniture(int furnitureUid);
  virtual bool MoveToPet(int petUid);
  virtual bool MoveToRandomPos();
  virtual bool moveToCounter();

  // ---- Looking at somebody or something
  virtual void FaceToCounter();
  virtual void FaceToFurniture(int furnitureUid);
  virtual void FaceToPet(int petUid);
  // Not while he walks.
  virtual void FaceToShopper(const Vec3& shopperPosition);

  // ---- After the shop has been changed
  virtual bool CheckIsRoundCounter();
  virtual void OnDesignChanged();
  // Steps aside first when something stands where he is.
  virtual void RefreshCurCellPos();

  // ---- Above his head: an achievement has a reward that waits
  virtual void ShowAcheivementBubble();
  virtual void HideAcheivementBubble();
  using IndoorRole::Talk;
  void Talk(const std::string& msg, const std::function<void()>& talkComplete = {}) override;

  void onPosChgHandler(const Vec3& pos) override;
  void onMoveEndComplete() override;
  void Update() override { _machine.OnUpdate(); }

  bool isShowingAcheivement = false;
  bool isCanMoveToCounter = true;  // as he found it the last time
  ShopkeeperRambleType rambleType = ShopkeeperRambleType::none;
  std::function<void()> onMoveEndCompleteHandler;

 private:
  virtual bool GoTo(const MapCell& target, size_t atLeast);
  virtual void Face(const MapCell& from, const MapCell& to);
  virtual void TakeCell() { taken_.Take(MapUtils::MapCellPosToIndoorCellpos(currCellPos)); }

  NOT_REFLECTED StateMachine _machine;
  int _roundCounterShopperNum = 0;
  bool isRedressed_ = false;                        // while his figure was being made
  NOT_REFLECTED TakenCell taken_{kShopkeeperMark};  // until he leaves it
};

}  // namespace game
