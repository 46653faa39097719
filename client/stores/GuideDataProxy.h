#pragma once
#include "client/config/GuideConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/messages/GuideMessages.h"
#include "client/messages/UserRecords.h"
#include "client/net/NetworkEvent.h"
#include "engine/reflect/Property.h"

namespace game {

class NpcController;
class SpiderWeb;

// A short guide, and whether the player has had it.
struct GuideTriggerData {
  int id = 0;
  const GuideTriggerConditionConfigData* cfg = nullptr;
  bool isTrigger = false;

  static GuideTriggerData New(int id, int isTrigger) {
    return {id, GuideTriggerConditionConfigManagaer::inst()->GetConfig(id), isTrigger == 1};
  }
};

// The step of the tutorial that the player has reached.
struct GuideInfo {
  bool isAllOver = false;  // finished, skipped or switched off
  int m_curGroup = 0, m_curIndex = 0;
  // What the running step waits for.
  bool isClickTarget = false, isDialogFinish = false, isArriveTarget = false, isCreatFinish = false;
  int val = 0;
  const GuideConfigData* m_curCfg = nullptr;  // null before the login

  // The step that runs; null when the tutorial does not.
  const GuideConfigData* Running() const { return isAllOver ? nullptr : m_curCfg; }
  // Whether the player may use this button now, or one that no step speaks of.
  bool Allows(const std::string& button = "") const;

  // An unknown id leaves no step. A step without a next one ends the tutorial.
  void setGuideData(int guideId);
  // Goes on to the next step, or ends the tutorial.
  void completeCheck();
  // Whether that step has been reached; the current one has.
  bool JudgeIsFinishById(int id) const;
  void End();
  void Clear() { *this = {}; }

 private:
  void Take(const GuideConfigData& step);
};

// The tutorial's store. About thirty features ask it whether they may work already.
class GuideDataProxy : public TSingletonHotfix<GuideDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  // Its last step.
  static constexpr int kFinished = kTutorialOver;

  PROPERTY virtual GuideInfo& CurInfo() { return m_curInfo; }
  void Init() override;
  void Clear() override;
  // At the login, with the step that the server keeps; 0 for a new player.
  virtual void setGuideData(int guideId);

  // Sweeps all cobwebs away.
  virtual void ActiveFalseAllSpider();

  virtual void GetSetGuideData(const Reply<Response_User_SetGuide>& msg);
  virtual void GetSkipGuideData(const Reply<Response_User_SkipGuide>& msg);

  Signal<> onLastStep;  // the player has done it
  Signal<> onNothingToSkip;

  std::map<int, GuideTriggerData> guideTriggerDic;  // by id; scripts fill it

  float needWaitTime = 0;      // before the next dialog
  bool taskIsShowing = false;  // the box with the guide's task
  int curTargetId = 0;
  std::string curMakeSlotName;          // the making slot that the hand lies on
  std::vector<Ref<SpiderWeb>> spiders;  // cobwebs that hang in the shop

  // ---- Those who have come into the shop for the tutorial, by id; null for nobody. GuideSystem.cpp knows them
  virtual NpcController* GetNpcById(int npcId);
  // The first one of an id stays.
  virtual void AddNpc(NpcController* npcC);
  // He is only forgotten.
  virtual void RemoveNpc(int npcId);
  virtual void DestroyAllNpc();
  std::map<int, Ref<NpcController>> npc;

 protected:
  void init() override;

 private:
  // The server knows that he has reached the end, or skips what was left.
  virtual void Finish(int step);
  virtual void JudgeSDKAppFlyerEvent(int guideId);
  // What opens up once the tutorial is over.
  virtual void AskForTasks();
  GuideInfo m_curInfo;
  bool hasEnded_ = false;  // what comes after the end has been asked for
};

}  // namespace game
