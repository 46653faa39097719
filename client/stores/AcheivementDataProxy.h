#pragma once
#include "client/config/ItemConfig.h"
#include "client/config/TaskConfig.h"
#include "client/core/Dictionary.h"
#include "client/core/IDataModelProx.h"
#include "client/messages/AchievementMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"

namespace game {

struct AcheivementData {
  int id = 0;
  std::string name, desc;  // source texts; "{0}" in `desc` stands for the condition
  int group = 0;
  EAchievementState state{};
  int64_t process = 0, limit = 0;
  const itemConfig* itemCfg = nullptr;  // of its reward
  int rewardNum = 0, rewardPoints = 0;
  std::string atlas, icon;
  int condition_type = 0;
  std::string condition_des;

  void setData(const OneAchievement& record);
  // In the window: what can be taken first, what was taken last.
  int CompareTo(const AcheivementData& other) const;
};

// A stage of the road.
struct AcheivementRoadData {
  int id = 0, index = 0;  // its place, from 1 on
  EAchievementRoadRewardState state{};

  void setData(const OneAchievementRoad& record);
};

// What the player has reached, as the server counts it, and the road that his points lead along.
class AcheivementDataProxy : public TSingletonHotfix<AcheivementDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Goals = std::vector<std::shared_ptr<AcheivementData>>;
  using Stages = std::vector<std::shared_ptr<AcheivementRoadData>>;

  void Init() override;
  void Clear() override;

  // Whether anything can be taken.
  PROPERTY virtual bool NeedRedPoint() const;
  // Of each group what is done and the first that is not, in the order of the window.
  PROPERTY virtual Goals acheivementList() const;
  PROPERTY virtual Stages acheivementRoadList() const;
  PROPERTY virtual int AcheivementRoadId() const { return achievementRoadId; }
  PROPERTY virtual int AchievementRoadPoint() const { return achievementRoadPoint; }
  // Null for an unknown one.
  virtual std::shared_ptr<AcheivementData> GetAcheivementDataById(int id) const;
  virtual std::shared_ptr<AcheivementRoadData> GetAcheivementRoadDataById(int id) const;

  virtual void UpdateAllData(int roadId, int roadState, int roadPoint,
                             const std::vector<OneAchievement>& goals,
                             const std::vector<OneAchievementRoad>& stages);
  virtual void UpdateAcheivementData(const OneAchievement& record);
  virtual void UpdateAcheivementRoadData(const OneAchievementRoad& record);

  Signal<std::vector<OneRewardItem>> onReward, onRoadReward;  // what was taken
  Signal<int> onDone;                                         // an ordinary one
  Signal<int> onSpecialDone;                                  // reached in the shop: it deserves a window

 private:
  virtual void GetAcheivementData(const Reply<Response_Achievement_Check>& reply);
  virtual void GetAcheivementRewardData(const Reply<Response_Achievement_Reward>& reply);
  virtual void GetAcheivementRoadAwardData(const Reply<Response_AchievementRoad_Reward>& reply);
  virtual void GetAcheivementChangeData(const Reply<Response_Achievement_Change>& reply);
  // A red dot may come or go, and with it the shopkeeper's bubble.
  virtual void JudgeShopkeeper();
  virtual void Doubt();

  // In the order in which the server first told of them: goals by group and id, stages by id.
  Dictionary<int, Dictionary<int, std::shared_ptr<AcheivementData>>> allAcheivementDic;
  Dictionary<int, std::shared_ptr<AcheivementRoadData>> acheivementRoadDic;
  int achievementRoadId = 0;
  EAchievementRoadState achievementRoadState{};
  int achievementRoadPoint = 0;
  bool isDoubtful_ = false;
};

}  // namespace game
