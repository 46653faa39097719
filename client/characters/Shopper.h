#pragma once
#include "client/characters/Pet.h"
#include "client/characters/TakenCell.h"
#include "client/characters/WayTurn.h"
#include "client/core/StateMachine.h"
#include "client/stores/ShopperDataProxy.h"

namespace game {

// How a deal ended for a customer.
enum class EAIReadyToLeave { none, success, fail };

// What somebody does who looks around: the rows of the table "aistroll".
enum class ShopperRambleType {
  none,
  look_1 = 1001,            // up to three decorations
  look_2,                   // one
  look_3,                   // one, then what he wants
  have_ramble_1 = 2001,     // straight to what he wants
  have_ramble_2,            // past a decoration
  have_ramble_3,            // past other shelves
  notHave_ramble_1 = 3001,  // looks for something he would like
  pet_ramble_1 = 4001,      // to a pet, then what he wants
  pet_ramble_2              // past a decoration too
};

// Why somebody leaves without a deal.
struct ShopperLeaveReason : StateInfo {
  enum { kNoWayIn = 1, kNoWayToCounter = 2, kUnknownType = 99 };
  explicit ShopperLeaveReason(int why = 0) : reason(why) {}
  int reason;
};

struct ReadyToLeaveStateInfo : StateInfo {
  explicit ReadyToLeaveStateInfo(int equip = -1) : equipId(equip) {}
  int equipId;  // what he takes with him; -1 for nothing
};

// Something that a customer goes to see.
struct Shopper_PathData {
  enum { kShelf, kDecoration, kPet };
  int type = kShelf;
  int id_param = 0;  // the uid of the piece or of the pet
};

// Where somebody stood when the player left the shop.
struct TempData_ShopperPos {
  int shopperUid = 0;
  MapCell cellPos;
};

// A customer in the shop. He walks in, looks around, waits at the counter and leaves; see ShopperStates.h.
class Shopper : public IndoorRole, public IShopperFigure {
  SCRIPTED
 public:
  void Init() override;
  // Comes in as soon as he is dressed; one who is not new waits at the counter already.
  virtual void SetData(const std::shared_ptr<ShopperData>& data, bool isNew);
  // Whether he has come in.
  virtual bool isInDoor();
  virtual bool isBuy() { return shopperData->Is(EShopperType::Buy); }
  virtual bool CheckHasTypeHandler() {
    return shopperData->data.shopperType <= int(EShopperType::SellMultiple);
  }

  MachineShopperState GetCurState() override { return MachineShopperState(_machine.GetCurState()); }
  // Not before there is a figure.
  virtual void SetState(MachineShopperState state, const StateInfo* info = nullptr);
  // The server has changed his record.
  virtual void OnDataChange();

  // ---- The deal
  Vec3 GetPosition() override { return GetNode()->WorldPosition(); }
  virtual void Bargaining();
  virtual void StopBargaining();
  // He has bought that.
  virtual void ChangeEquip(int equipId);
  // He has sold something.
  virtual void SellItem();
  void ByRefuseBehavior() override;
  void TakeBackDeal() override;

  // ---- Above his head
  // What he wants, while he waits at the counter.
  virtual void ShowPopupCheckOut();
  bool isTalking() override { return IndoorRole::isTalking(); }
  void HidePopupCheckout() override;
  virtual void SetSpBubbleAlpha(float alpha, float duration);
  // He has nothing more to show, except for a word that he is saying.
  virtual void HideHead();
  // One of his lines, in parts.
  virtual std::vector<std::string> GetTalkStrs(TalkConditionType condition);
  void Say(TalkConditionType condition) override;
  void Talk(const std::string& msg, const std::function<void()>& talkComplete = {}) override;
  void Talk(const std::vector<std::string>& msgs, const std::function<void()>& stepComplete,
            const std::function<void()>& endComplete) override;

  // Goes on when the movement is over.
  NOT_REFLECTED Routine Perform(std::string motion);
  NOT_REFLECTED Routine Perform(kIndoorRoleActionType action);

  // ---- Ways; false when there is none
  virtual bool MoveIn(bool ignoreBarrier);
  virtual bool MoveToCounter(bool ignoreBarrier);
  virtual bool MoveLeave();
  // To a free cell beside it.
  virtual bool MoveToFurniture(int furnitureUid);
  virtual bool MoveToPet(int petUid);
  virtual void faceToCounter();
  void stopMove() override;

  // ---- Looking around; see ShopperSights.cpp
  using SightHandler = std::function<void(const Shopper_PathData&)>;
  // Leads him from one to the next, beginning with `index`. He leaves out what he cannot reach.
  virtual void EstablishedLine(const std::vector<Shopper_PathData>& pathNodes, int index,
                               const SightHandler& stepCallback, const std::function<void()>& endCallback);
  // To a single one. `stepCallback` comes when he has seen it.
  virtual void toFurniture(const Shopper_PathData& pathData, const SightHandler& stepCallback,
                           const std::function<void()>& succeeded, const std::function<void()>& failed);
  virtual void toPet(const Shopper_PathData& pathData, const SightHandler& stepCallback,
                     const std::function<void()>& succeeded, const std::function<void()>& failed);
  // He sees nothing more.
  virtual void StopLine();
  // What he does and says there.
  virtual void MoveToPathNodeBehavior(const Shopper_PathData& pathData);
  virtual void nearOrnamental(int furnitureUid);
  virtual void nearPet(int petUid);
  virtual void nearShelf(int furnitureUid);
  virtual RoleDirectionType getLookDir(const MapCell& from, const MapCell& to);

  // ---- His place. Others keep off the cell that he has taken, at the counter, and off the one he goes to.
  virtual void TakeCell(const MapCell& cell) { taken_.Take(cell); }
  // Takes the cell where he stands, or the nearest that is free.
  virtual void RefreshCurCellPos();
  // The shop has been changed while he was in it.
  virtual void OnLayoutChanged();
  virtual void SavePosCache();
  virtual void ClearPosCache() { Forget(shopperUid); }
  // Where he was when the player left.
  static std::optional<MapCell> SavedCell(int uid);
  // Nothing of him stays on the device.
  static void Forget(int uid);
  // The player leaves the shop.
  virtual void Clear();
  virtual void DestroySelf();

  // How many wait at the counter calls the shopkeeper there.
  virtual void CountAtCounter(bool isThere);

  void OnDestroy() override { taken_.Free(); }
  void Update() override;

  int shopperUid = 0;
  std::shared_ptr<ShopperData> shopperData;
  bool isBargaining = false;
  EAIReadyToLeave readyLeaveType = EAIReadyToLeave::none;
  bool isNew = false;              // has come while the player was here
  bool hidePopupCheckout = false;  // the deal is done: nothing more is shown
  bool isBubbleAlpha = false;      // for scripts: his wish is seen faintly

  // ---- Looking around
  ShopperRambleType rambleType = ShopperRambleType::none;
  int rambleTargetShelfUid = -1;
  std::string rambleTargetEquipUid;  // what he has chosen
  int rambleTargetEquipId = 0;
  int rambleTalkeCount = 0, rambleTalkeCountLimit = -1;  // lines; -1: as many as he likes
  int rambleTalkPointByDecor = 100, rambleTalkPointByShelf = 100, rambleTalkPointByPet = 100;  // in hundred
  // For scripts: what the table says of a last word.
  int moveEndTalkPoint = 0;
  TalkConditionType moveEndTalkType{};
  int rambleCanMovePathNodeNum = 0;
  MapCell moveTargetPos;        // what he goes to see
  std::optional<MapCell> goal;  // the cell where he will stand, or stands

 private:
  virtual void onCharacterCreated();
  virtual void onShopperClick();
  virtual bool showPopupCheckout();
  virtual void ShowWish(const std::string& atlas, const std::string& icon, int quality, int count);
  virtual bool IsFirstVisit();
  // To any of these cells; `aim` is what he will look at.
  NOT_REFLECTED bool GoToOneOf(std::vector<MapCell> cells, const MapCell& aim);
  virtual bool Go(const MapCell& cell, bool ignoreBarrier);
  NOT_REFLECTED std::vector<MapCell> PlacesOfOthers() const;
  NOT_REFLECTED void SortByRoom(std::vector<MapCell>& cells);
  NOT_REFLECTED Routine See(Shopper_PathData sight, SightHandler step, std::function<void()> succeeded,
                            std::function<void()> failed);
  // False once he has said enough; counts the line.
  virtual bool MayTalk();
  virtual void SayMaybe(int chance, TalkConditionType condition);
  // What he came for has gone: he takes something else there that he can use.
  virtual void ChooseOther(int shelfUid);
  virtual void StepAside();
  virtual void FindNewWay();
  virtual void SizeWish();

  NOT_REFLECTED StateMachine _machine;
  bool init = false;
  bool isCounted_ = false;
  NOT_REFLECTED TakenCell taken_{kCustomerMark};
  static constexpr float autoCheckLeaveTime = 2, kLongestDelivery = 6;  // seconds
  float timer = 0;
  int wish_ = 0;
  float untilLook_ = 0;    // seconds
  float wishSize_ = 0;     // of its bubble, once he has one
  bool isWayOld_ = false;  // something may stand in it now
  NOT_REFLECTED WayTurn turn_, sightTurn_;
  RoutineId line_ = 0;
  NOT_REFLECTED PetLook look_;
};

// What he says would lie under what customers want, or under a button.
bool IsCovered(const IndoorRole& speaker);

}  // namespace game
