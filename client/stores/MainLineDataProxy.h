#pragma once
#include "client/config/TaskConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/messages/GuideMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"

namespace game {

// The task of the main line that the player has now.
struct MainlineData {
  const TaskMainConfigData* cfg = nullptr;  // null when there is none, or the table lacks it
  int limit = 0;                            // the amount to reach; for levels the level
  int param = 0;                            // what is reached, but for levels
  EMainTaskState state = EMainTaskState(0);
  std::vector<OneRewardItem> rewards;

  void setData(const OneMainTask& data, const std::vector<OneRewardItem>& list);
};

// Where a jump points: the view, and the name of an object in it. Names joined by "-" lead to a nested one.
struct MainLineData {
  std::string panelName, btnName;

  MainLineData() = default;
  MainLineData(const std::string& panel, const std::string& button) : panelName(panel), btnName(button) {}
};

// The main line of tasks, which the server hands out one after another.
class MainLineDataProxy : public TSingletonHotfix<MainLineDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  // Null before Init and after Clear.
  std::shared_ptr<MainlineData> data;
  int mainTaskFlag = 0;  // 1: all are done

  PROPERTY virtual std::shared_ptr<MainlineData> Data() { return data; }
  PROPERTY virtual bool MainTaskIsAllOver() { return mainTaskFlag == 1; }
  // A task that the tables know, and the line is not at its end.
  virtual bool HasTask() { return data && data->cfg && !MainTaskIsAllOver(); }

  void Init() override;
  void Clear() override { data = nullptr; }

  Signal<> onTask;                            // the server has named it anew
  Signal<> onDone;                            // it has just been finished
  Signal<std::vector<OneRewardItem>> onPaid;  // what a claimed one has brought; the next one is here
  Signal<> onRefused;                         // a claim brought nothing

 private:
  virtual void GetMainlineTaskData(const Reply<Response_User_MainTask>& msg);
  virtual void GetMainlineTaskChange(const Reply<Response_User_MainTaskChange>& msg);
  virtual void GetMainlineTaskReward(const Reply<Response_User_MainTaskReward>& msg);
};

}  // namespace game
