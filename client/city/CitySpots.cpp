/*
 * Shows bubbles over three places in the town and turns taps on them into events. A place makes
 * its bubble on the first update, then lets it look into the stores and show or hide itself; news
 * from the stores leads back to the same update. Whether a tap counts hangs on one thing, the
 * active state of the bubble's animRoot, which Show and Hide set.
 */
#include "client/city/CitySpots.h"

#include "client/config/WorkerConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/localisation/LanguageManager.h"
#include "client/stores/CityDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"

namespace game {

using City = GameEventType::CityBuildingEvent;
using Workers = GameEventType::WorkerCompEvent;
using Aid = GameEventType::UnionEvent;

// ---- The bubbles

void CityBubble::Show(const std::string& atlas, const std::string& sprite, float delay) {
  animRoot->SetActive(true);
  icon->SetSprite(atlas, sprite);
  // The movement loops without end, so an earlier one has to go before a new one starts on the
  // same node. By default the box swings between 100 and 120.
  Tween::Kill(animRoot);
  Tween::MoveBox(animRoot, {kKeep, moveBase + moveDis}, 1)
      .From(Vec2{kKeep, moveBase})
      .Delay(delay)
      .Loops(-1, true);
}

void CityBubble::Hide() {
  Tween::Kill(animRoot);
  animRoot->SetActive(false);
}

bool ScienceLabBuildingUnLockHud::FindUnLockBuilding() {
  const CityBuildingData* last = nullptr;
  auto schools = CityDataProxy::inst()->GetAllCanShowScienceBuildingData();
  // Of several new schools the one with the highest buildingId wins: of 3 and 5 it is 5. `last`
  // points into `schools`, so that list must live as long as it is used.
  for (auto& school : schools)
    if (school->isNew && (!last || school->buildingId > last->buildingId)) last = school.get();
  const WorkerConfig* worker =
      last ? WorkerConfigManager::inst()->GetConfig(last->config->unlock_id) : nullptr;
  // No new school, or one whose unlock_id has no worker row, hides the bubble and gives false.
  worker ? Show("worker_atlas", worker->profession_icon) : Hide();
  return worker;
}

void WorkerRecruitHud::FindCanLockWorker() {
  auto asking = RoleDataProxy::inst()->WorkerList();
  // This erases from a local copy, so the store keeps its list. Workers without a config must go
  // here, because the choice below reads it.
  std::erase_if(asking,
                [](auto& worker) { return worker->state != EWorkerState::CanUnlock || !worker->config; });
  // The cheapest; those of packs come last.
  auto next = std::ranges::min_element(asking, {}, [](auto& worker) {
    // Pairs compare their first half first, and false comes before true. A worker for 500 is
    // (false, 500) and beats one from a pack with id 3, (true, 3); among those of packs the lowest
    // id wins.
    bool isInPack = worker->config->get_type == WorkerConfig::kFromPack;
    return std::pair(isInPack, isInPack ? worker->id : worker->config->cost_money);
  });
  bool isSeen = next != asking.end();
  // With nobody left, `next` is the end of the list and must not be read, hence the 0.
  workerId = isSeen ? (*next)->id : 0;
  isSeen ? Show("portrait_atlas", (*next)->config->icon) : Hide();
}

void WorkerRecruitHud::SetFont() { tips->text = LocalText("招募"); }

void UnionAidHUD::SetFont() { tips->text = LocalText("联盟援助"); }

void UnionAidHUD::CanShowUnionAid() {
  if (!User().playerData->hasUnion() || User().union_aidShowList().empty()) return Hide();
  bool isWanted = !User().union_canAidList().empty();
  Show("union_atlas", isWanted ? "zhuejiemian_yuanzhulv" : "zhuejiemian_yuanzhullan", 0.6f);
  if (isWanted) return;
  // Show has just set the bubble moving. When the player can give no more aid it is stopped and
  // put to rest, but stays active and can still be tapped.
  Tween::Kill(animRoot);
  animRoot->GetBox()->SetPosition({});
}

// ---- The places

void ScienceLabBuildingUnLockTip::Awake() {
  EventController::inst()->AddListener(City::HUD_SCIENCEBUILDINGREFRESH, this, [this] { updateHudInfo(); });
}

void ScienceLabBuildingUnLockTip::updateHudInfo() {
  if (!hud) hud = PlateAs<ScienceLabBuildingUnLockHud>(FGUI::inst()->CreateBuildingUnLockHUD(GetNode()));
  // Without a plate nothing is shown, and the next update tries again to make one.
  if (hud) hud->FindUnLockBuilding();
}

bool ScienceLabBuildingUnLockTip::TOnClick(Vec2) {
  // This is the event that a tap on the lab itself sends, so the bubble leads to the same place as
  // the building.
  if (hud && hud->IsSeen()) Trigger(City::BUILDING_ONCLICK, int(CityBuildingId::ScienceLab));
  return true;
}

void CityWorkerRecruit::Awake() {
  EventController::inst()->AddListener(Workers::Worker_DataChg, this, [this] { updateHudInfo(); });
  LanguageManager::inst()->ChangeLangeuageEvent.Add(this, [this] { updateHudInfo(); });
}

void CityWorkerRecruit::updateHudInfo() {
  if (!hud) hud = PlateAs<WorkerRecruitHud>(FGUI::inst()->CreateWorkerRecruitHUD(GetNode()));
  if (!hud) return;
  hud->FindCanLockWorker();
  hud->SetFont();
}

bool CityWorkerRecruit::TOnClick(Vec2) {
  // Sends the worker chosen at the last update, the same one whose portrait is in the bubble.
  if (hud && hud->IsSeen())
    Trigger(Workers::Worker_ClickToRecruit, hud->workerId, false, std::function<void()>());
  return true;
}

void CityUnionAid::Awake() {
  EventController::inst()->AddListener(Aid::UNION_MEMBERHELPLISTREFRESH, this, [this] { updateHudInfo(); });
  User().onUnion.Add(this, [this] { updateHudInfo(); });
  LanguageManager::inst()->ChangeLangeuageEvent.Add(this, [this] { updateHudInfo(); });
}

// What was new while the player was elsewhere is asked for now.
void CityUnionAid::Start() {
  updateHudInfo();
  // The flag is cleared as it is read, so the same news isn't asked for again on the next visit.
  if (std::exchange(User().union_needRequest_MemberHelp, 0)) Trigger(Aid::UNION_REQUEST_MEMBERHELPLIST);
}

void CityUnionAid::updateHudInfo() {
  if (!hud) hud = PlateAs<UnionAidHUD>(FGUI::inst()->CreateUnionAidHUD(GetNode()));
  if (!hud) return;
  hud->CanShowUnionAid();
  hud->SetFont();
}

bool CityUnionAid::TOnClick(Vec2) {
  if (hud && hud->IsSeen()) game::Tell("ShowUI_UnionAidUIView");
  return true;
}

}  // namespace game
