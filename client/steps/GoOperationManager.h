#pragma once
#include "client/config/TaskConfig.h"
#include "client/core/Singleton.h"

namespace game {

// Where a jump comes from.
enum class K_Operation_DataType { MainLine, HyperLink, SevenDay, NewFunction, NoviceTask, DailyTask };

// What the player has to touch next.
enum class K_Operation_Type {
  Normal,
  SelectSceneFuniture,
  BuyOrSetFurniture,
  RecruitHero,
  AddHeroSlot,
  SelectHeroInfo,
  SelectShopper,
  OpenTargetTbox,
  BuildInvest,
  ClickScience,
  SelectCanRecruitHero,
  SelectTargetEquipPage,
  SelectTargetWorker,
  SelectTrasnferTargetHero,
  SelectTargetExplore,
  SelectTransferTargetToggle,
  SelectTargetEquip
};

// One jump.
struct OperationData {
  K_Operation_DataType type = K_Operation_DataType::MainLine;
  std::vector<int> operations;  // rows of "operations_database"
  std::string task_scenes;      // "IndoorScene", "CityScene", or none
  int condition_id = 0;         // what it is about
  std::string dialog;           // what the guide says when it cannot be done
  std::string offset;           // of the finger, in the step that runs: "x|y|angle"

  void setData(K_Operation_DataType source, int cfgId);
};

// Leads the player to where something can be done, one touch at a time. Each step is an event that the tasks' system
// carries out.
//   GoOperationManager::inst()->StartMainline(taskId);
class GoOperationManager : public TSingletonHotfix<GoOperationManager> {
  SCRIPTED
 public:
  virtual void StartMainline(int mainlineId) { Start(K_Operation_DataType::MainLine, mainlineId); }
  virtual void StartHyperLink(int helplinkid) { Start(K_Operation_DataType::HyperLink, helplinkid); }
  virtual void StartSevenDayTask(int sevenDayTaskId) {
    Start(K_Operation_DataType::SevenDay, sevenDayTaskId);
  }
  virtual void StartNoviceTask(int taskId) { (void)taskId; }
  virtual void StartDailyTask(int taskId) { (void)taskId; }
  virtual void StartJumpOperation(const std::shared_ptr<OperationData>& data);
  virtual void runOperation(int id);
  virtual void RepeatOperation();
  // With `isAdd` the touch that used the pointed thing is let pass.
  virtual void nextOperation(bool isAdd);
  // The step cannot be done: the guide says why, and the jump is over.
  virtual void DissatisfactionDialog();
  // A touch begins (false), or ends on a main screen (true).
  virtual void setFingerTimeReset(bool state);
  // Nobody is led any more.
  virtual void End();

  // Null when no jump runs.
  virtual std::shared_ptr<OperationData> CurData() { return curData; }

  std::vector<int> operationIds;
  int index = 0;
  K_Operation_Type curOperationType = K_Operation_Type::Normal;
  bool isDoing = false;
  int operationIsStart = 0;        // touches that are still let pass
  bool isInitOperation = false;    // the finger has flown to this jump
  bool isInitShopperData = false;  // the customers are known
  Signal<> onBegin, onEnd;

 protected:
  void init() override;

 private:
  virtual void CustomersAreKnown() { isInitShopperData = true; }
  virtual void Start(K_Operation_DataType source, int id);
  virtual void InitOperationData();

  std::shared_ptr<OperationData> curData;
};

}  // namespace game
