/*
 * Follows the player through the tutorial and sets off what is due at its end. At the login
 * setGuideData puts him on the step that the server keeps; from there completeCheck moves on along
 * next_id. Replies to a stored step raise the news that the running tutorial hears, and the end,
 * whether reached or skipped to, goes through Finish. isAllOver is what other features see through
 * gameFacts, while hasEnded_ keeps a repeated skip reply from running the end twice.
 */
#include "client/stores/GuideDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/SpiderWeb.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/GuideNews.h"
#include "client/stores/SevenDayGoalDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using Guide = GameEventType::GuideEvent;

// Steps that the statistics count.
constexpr std::pair<int, const char*> kMilestones[] = {
    {103, "Guide_Start"},         {108, "Guide_FixCounter"},     {206, "Guide_ColdShelf"},
    {504, "Guide_William"},       {704, "Guide_Machete"},        {1004, "Guide_IronBin"},
    {1401, "Guide_Explore"},      {1507, "Guide_ArmorShelf"},    {1704, "Guide_1stSale"},
    {2204, "Guide_Lin"},          {2507, "Guide_LeatherBin"},    {2905, "Guide_Slot_2"},
    {3304, "Guide_QualityUp"},    {3504, "Guide_Hoodie"},        {4010, "Guide_Recruit1"},
    {4201, "Guide_Recruit2"},     {4402, "Guide_Start1stQuest"}, {4405, "Guide_1stRush"},
    {4601, "Guide_Fish1stQuest"}, {4605, "Guide_QuickHeal"},     {99999, "Guide_Finish"}};

}  // namespace

// ---- GuideInfo

void GuideInfo::Take(const GuideConfigData& step) {
  // Group and index are kept beside the row, because they are what JudgeIsFinishById compares.
  m_curCfg = &step;
  m_curGroup = step.sort;
  m_curIndex = step.index;
}

void GuideInfo::End() {
  // The flag goes up after the signal, so those who hear it still find the tutorial running.
  GuideDataProxy::inst()->onLastStep.Fire();
  isAllOver = true;
}

void GuideInfo::setGuideData(int guideId) {
  m_curCfg = GuideConfigManager::inst()->GetConfig(guideId);
  if (!m_curCfg) return;
  // The last step is still taken after the end, so that JudgeIsFinishById counts it as reached.
  if (!m_curCfg->next_id) End();
  Take(*m_curCfg);
}

void GuideInfo::completeCheck() {
  if (!m_curCfg) return;
  const GuideConfigData* next =
      m_curCfg->next_id ? GuideConfigManager::inst()->GetConfig(m_curCfg->next_id) : nullptr;
  // A next_id of 0 and one that the table lacks both end the tutorial, and the current step stays
  // where it is.
  if (!next) return End();
  Take(*next);
  // Only this count starts again here; flags such as isClickTarget are not touched.
  val = 0;
}

bool GuideInfo::Allows(const std::string& button) const {
  using Type = K_Guide_Type;
  const GuideConfigData* step = Running();
  // Nothing runs in two cases: after the end, when every button is free, and before the login,
  // when none is.
  if (!step) return isAllOver;
  return (!button.empty() && step->btn_name == button) || step->RestrictsClicks() ||
         step->Is(Type::WeakGuide) || step->Is(Type::WeakGuideAndTask);
}

bool GuideInfo::JudgeIsFinishById(int id) const {
  const GuideConfigData* step = GuideConfigManager::inst()->GetConfig(id);
  // The group decides first, then the index. With the player at group 3, index 1, step (2, 9) is
  // finished and step (3, 2) is not. An id without a row is never finished.
  return step && std::pair(step->sort, step->index) <= std::pair(m_curGroup, m_curIndex);
}

// ---- GuideDataProxy

void GuideDataProxy::init() {
  gameFacts.isGuideOver = [] { return inst()->CurInfo().isAllOver; };
  gameFacts.isGuideStepDone = [](int step) { return inst()->CurInfo().JudgeIsFinishById(step); };
}

void GuideDataProxy::Init() {
  OnReply(this, &GuideDataProxy::GetSetGuideData);
  OnReply(this, &GuideDataProxy::GetSkipGuideData);
}

void GuideDataProxy::Clear() {
  m_curInfo.Clear();
  guideTriggerDic.clear();
  spiders.clear();
  curTargetId = 0;
  hasEnded_ = false;
}

void GuideDataProxy::ActiveFalseAllSpider() {
  for (auto& webs : spiders)
    if (webs) webs->setAllActiveFalse();
}

void GuideDataProxy::AskForTasks() {
  Trigger(GameEventType::MainlineTaskEvent::REQUESTMAINLINEDATA);
  Tell("REQUEST_GuideTask");
}

void GuideDataProxy::setGuideData(int guideId) {
  // The key begins with the player's uid, so several accounts on one device keep separate marks.
  std::string sevenDays = UserDataProxy::inst()->playerData->userUid + "SevenDayState";
  if (!DeviceSettings().GetInt(sevenDays)) {
    DeviceSettings().SetInt(sevenDays, 0);
    Trigger(GameEventType::SevenDayGoalEvent::REQUEST_SEVENDAYCHECK);
  } else {
    SevenDayGoalDataProxy::inst()->isAllOver = true;
  }
  // At 0 the tutorial is switched off: the server is asked to skip it, and the player is put on
  // the last step at once, without waiting for the reply.
  if (WorldPar(Par::HasTutorial, 1) == 0) {
    Trigger(Guide::REQUEST_SKIPGUIDE);
    return m_curInfo.setGuideData(kFinished);
  }
  const GuideConfigData* step = guideId ? GuideConfigManager::inst()->GetConfig(guideId)
                                        : GuideConfigManager::inst()->GetConfigByGroupAndIndex(1, 1);
  m_curInfo.m_curCfg = step;
  if (!guideId) m_curInfo.m_curGroup = m_curInfo.m_curIndex = 1;
  // A new player leaves here with the tutorial running at group 1, index 1. An unknown id leaves
  // with isAllOver set. Neither gets to the mask or the check for the end below.
  if (!guideId || !step) {
    // A step that no table knows any more is behind the player.
    m_curInfo.isAllOver = guideId != 0;
    return;
  }
  m_curInfo.m_curGroup = step->sort;
  m_curInfo.m_curIndex = step->index;
  if (!m_curInfo.isAllOver && step->RestrictsClicks()) Trigger(Guide::WAITPREMASK, true);
  if (!step->Is(K_Guide_Type::End)) return;
  onNothingToSkip.Fire();
  m_curInfo.End();
  // He was at the end already when he logged in. Finish is not run for him, only the tasks are
  // asked for, and the flag stops a later skip reply from running it.
  hasEnded_ = true;
  AskForTasks();
}

// Also without an answer to its liking the player goes on, and the tutorial asks until the server has the step: only
// then it sends the customers who belong to it. What comes after the end waits for that.
void GuideDataProxy::GetSetGuideData(const Reply<Response_User_SetGuide>& msg) {
  // Tested before errorCode, so an answer that names the last step finishes the tutorial even with
  // an error.
  if (msg->guideId == kFinished) {
    onNothingToSkip.Fire();
    return Finish(msg->guideId);
  }
  const GuideConfigData* step = m_curInfo.m_curCfg;
  // On the end step an error stops everything that follows, the news included.
  if (msg->errorCode && step && step->Is(K_Guide_Type::End)) return;
  Trigger(GameEventType::UIUnlock::GUIDE_END);
  JudgeSDKAppFlyerEvent(msg->guideId);
  // The answer may be one to the step before.
  if (!msg->errorCode && (!step || step->id == msg->guideId)) Trigger(GuideNews::kStored);
  // Raised for a late answer too: if step 504 runs and the answer names 503, this is heard but
  // kStored is not.
  Trigger(GuideNews::kBegins);
  Tell("CheckGuideTrigger", 1, msg->guideId);
}

void GuideDataProxy::GetSkipGuideData(const Reply<Response_User_SkipGuide>& msg) {
  const GuideConfigData* step = GuideConfigManager::inst()->GetConfig(msg->guideId);
  // The end is the last step itself or a step with no next one. A skip to any other step changes
  // nothing.
  bool isEnd = msg->guideId == kFinished || (step && !step->next_id);
  // A server that has begun anew tells everything once.
  if (msg->errorCode || !isEnd || hasEnded_) return;
  // If the table has no row for the id, this leaves no step, and it is Finish that sets isAllOver.
  m_curInfo.setGuideData(msg->guideId);
  ActiveFalseAllSpider();
  Finish(msg->guideId);
}

void GuideDataProxy::Finish(int step) {
  // Both flags go up before the first event, because those who hear it may ask at once whether the
  // tutorial is over.
  hasEnded_ = true;
  m_curInfo.isAllOver = true;
  Trigger(GuideNews::kOver);
  Trigger(GameEventType::UIUnlock::GUIDE_END);  // buttons look whether they are free now
  Tell("Guide_SetShopkeeperObjActive", true);
  Tell("Guide_SetShopkeeperMachineState", 0);
  JudgeSDKAppFlyerEvent(step);
  Trigger(GameEventType::AcheivementEvent::REQUEST_ACHEIVEMENTCHECK);
  AskForTasks();
  Tell("CheckGuideTrigger", 1, step);
}

void GuideDataProxy::JudgeSDKAppFlyerEvent(int guideId) {
  // Steps that the table does not name log nothing; 103 logs Guide_Start.
  for (auto& [id, name] : kMilestones)
    if (id == guideId) LogGameEvent(name);
}

}  // namespace game
