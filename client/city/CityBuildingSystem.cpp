/*
 * Ties the town's buildings to their windows, their plates and the server. AddListeners binds the
 * events: a click picks a window by the building's lock and id, while investing and rankings
 * become requests. CityDataProxy holds the buildings and reports a new level, a refusal or fresh
 * data through its callbacks, which update or replace the open window. News about one building
 * reaches the invest window through WindowAboutNews, which leaves a window alone that shows
 * another.
 */
#include "client/city/CityBuildingSystem.h"

#include "client/city/BuildingPopUps.h"
#include "client/city/CityBuildingInvestUI.h"
#include "client/city/ScienceLabUI.h"
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/core/NextOf.h"
#include "client/core/Tips.h"
#include "client/ui/GUIManager.h"

namespace game {
namespace {

using Events = GameEventType::CityBuildingEvent;
using Building = CityDataProxy::Building;

CityDataProxy& Store() { return *CityDataProxy::inst(); }

// The invest window, but not while the server speaks of another building: the player may have turned the page.
CityBuildingInvestUI* WindowAboutNews() {
  auto* view = GUIManager::Shown<CityBuildingInvestUI>();
  // 0 stands for no particular building, and then whatever the window shows will do.
  int about = Store().answeredBuilding;
  return view && (!about || view->ShownBuilding() == about) ? view : nullptr;
}

template <class View>
View* OpenWith(const CityBuildingData& data) {
  // The lambda holds its own copy of the data, so it does not depend on the caller's reference if
  // the view is filled later.
  return GUIManager::OpenView<View>([data](View* view) { view->SetData(data); });
}

}  // namespace

void CityBuildingSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Events::BUILDING_ONCLICK, this, &CityBuildingSystem::onBuildingClick);
  events->AddListener(Events::CITYBUILDINGINVESTUI_TURNPAGE, this,
                      &CityBuildingSystem::turnPageCityBuildingInvestUI);
  events->AddListener(Events::SHOWUI_BUILDINGUPFINISH, this, &CityBuildingSystem::showBuildingUpFinishUI);
  events->AddListener(Events::HIDEUI_CITYBUILDINGINVEST, this, &CityBuildingSystem::hideCityBuildingInvestUI);
  events->AddListener(Events::INVESTUI_SETDATA, this, &CityBuildingSystem::investUISetData);
  events->AddListener(Events::SCIENCELABUI_REFRESH, this, &CityBuildingSystem::scienceUIRefresh);
  events->AddListener(Events::INVEST_REFRESHUNIONRANK, this, &CityBuildingSystem::investRefreshUnionRank);
  events->AddListener(Events::HUD_BUILDINGUPADD, this, &CityBuildingSystem::addHouseHudById);
  events->AddListener(Events::HUD_BUILDINGUPREFRESH, this, &CityBuildingSystem::refreshHouseInfoHudById);
  events->AddListener(Events::HUD_ALLBUILDINGUPREFRESH, this, &CityBuildingSystem::refreshHouseInfoHuds);
  events->AddListener(Events::HUD_BUILDINGUPCLEAR, this, &CityBuildingSystem::clearHouseHuds);
  events->AddListener(Events::CITYBUILDING_GET_DATA, this, &CityBuildingSystem::request_getBuildingData);
  events->AddListener(Events::CITYBUILDING_INVEST, this, &CityBuildingSystem::request_investBuilding);
  events->AddListener(Events::CITYBUILDING_INVEST_RANK_DATA, this,
                      &CityBuildingSystem::request_buildingRankData);
  events->AddListener(GameEventType::NETWORK_RELINK, this, &CityBuildingSystem::OnRelink);
  // The invest window goes before the news of the level comes. If the player has turned to another
  // building, the window stays and only the news appears.
  Store().onRaised.Add(Stay(), [](const CityBuildingData& building) {
    Trigger(Events::HIDEUI_CITYBUILDINGINVEST);
    Trigger(Events::SHOWUI_BUILDINGUPFINISH, building);
  });
  // What the player was shown is not so any more.
  Store().onRefused.Add(Stay(), [this] {
    ShowRefusal("交易失败 请重试");
    request_getBuildingData();
  });
  // The window has its own copy of the building, which is outdated once the store is filled, so
  // the building is looked up again by id. Refresh, unlike SetData, keeps the chosen clicks.
  Store().onFilled.Add(Stay(), [] {
    auto* view = GUIManager::Shown<CityBuildingInvestUI>();
    if (Building shown = view ? Store().GetBuildingData(view->ShownBuilding()) : nullptr)
      view->Refresh(*shown);
  });
}

// ---- Windows

void CityBuildingSystem::onBuildingClick(int buildingId) {
  Building building = Store().GetBuildingData(buildingId);
  if (!building || !building->config) return LogError("未找到对应建筑物id相关的数据    id : ", buildingId);
  // A building that waits for a worker goes on as if it were open and gets the invest window; the
  // other locked ones only tell what they wait for.
  if (building->IsLocked() && !building->WaitsFor(kCityBuildingUnlockType::NeedOneWorker))
    return showBuildingLockDetailUI(*building);
  GUIManager::HideView<CityBuildingLockDetailUI>();
  Logger::Debug("建筑物 ", building->config->name, " 被点击");
  // The lab and the market are known by id and have windows of their own; everything else leads
  // straight to investing.
  if (buildingId == CityBuildingId::ScienceLab)
    showScienceLabUI();
  else if (buildingId == CityBuildingId::Market)
    Open(GameEventType::MarketCompEvent::SHOWUI_MARKETUI);
  else
    showCityBuildingInvestUI(*building);
}

void CityBuildingSystem::showCityBuildingInvestUI(const CityBuildingData& data) {
  // A window that is already open is filled anew, which is also how pages are turned. _investUI
  // then stays as it is.
  if (auto* view = GUIManager::Shown<CityBuildingInvestUI>()) return view->SetData(data);
  _investUI = OpenWith<CityBuildingInvestUI>(data);
}

void CityBuildingSystem::showScienceLabUI() { _scienceLabUI = GUIManager::OpenView<ScienceLabUI>(); }
void CityBuildingSystem::showBuildingUpFinishUI(const CityBuildingData& data) {
  OpenWith<CityBuildingUpFinishUI>(data);
}
void CityBuildingSystem::showBuildingLockDetailUI(const CityBuildingData& data) {
  OpenWith<CityBuildingLockDetailUI>(data);
}
void CityBuildingSystem::showBuildingUnlockInfoUI(const CityBuildingData& data) {
  OpenWith<CityBuildingUnlockInfoUI>(data);
}

void CityBuildingSystem::turnPageCityBuildingInvestUI(bool isLeft, int buildingId) {
  Building shown = Store().GetBuildingData(buildingId);
  if (!shown || !shown->config) return;
  std::vector<Building> pages;
  if (shown->Is(kCityBuildingType::Science)) {
    // This list is used as the store gives it; locked buildings are dropped only in the other
    // branch.
    pages = Store().GetAllCanShowScienceBuildingData();
  } else {
    // Asked with the type of the shown building, so turning pages stays among buildings of one
    // type.
    pages = Store().GetAllScienceBuildingData(kCityBuildingType(shown->config->architecture_type));
    std::erase_if(pages, [](const Building& page) { return page->IsLocked(); });
  }
  int next = NextOf(pages, buildingId, isLeft ? -1 : 1, &CityBuildingData::buildingId);
  // Getting the same id back means there is no other page, and the window is left untouched with
  // its chosen clicks.
  if (next != buildingId) showCityBuildingInvestUI(*Store().GetBuildingData(next));
}

void CityBuildingSystem::hideCityBuildingInvestUI() {
  // If the answer is about building 7 and the window shows 9, nothing is hidden.
  if (WindowAboutNews()) GUIManager::HideView<CityBuildingInvestUI>();
}

void CityBuildingSystem::investUISetData(const CityBuildingData& data) {
  if (auto* view = WindowAboutNews()) view->SetData(data);
}

void CityBuildingSystem::investRefreshUnionRank(const std::vector<BuildTopList>& list) {
  if (auto* view = WindowAboutNews()) view->RefreashUnionRankListInfo(list);
}

void CityBuildingSystem::scienceUIRefresh() {
  if (auto* view = GUIManager::Shown<ScienceLabUI>()) view->Refresh();
}

// ---- Plates

void CityBuildingSystem::addHouseHudById(int buildingId, const Ref<HouseComp>& hud) {
  // A later plate for the same id replaces the earlier one.
  cityBuildingHudDic[buildingId] = hud;
}

// The schools and guilds have one plate, over the lab.
void CityBuildingSystem::refreshHouseInfoHudById(int buildingId) {
  Building building = Store().GetBuildingData(buildingId);
  // From here on the id is the lab's, both for finding the plate and for what setHouseInfo is
  // told.
  if (building && building->Is(kCityBuildingType::Science)) buildingId = CityBuildingId::ScienceLab;
  auto plate = cityBuildingHudDic.find(buildingId);
  // An entry can outlast its plate, so the Ref is checked as well as the key.
  if (plate != cityBuildingHudDic.end() && plate->second) plate->second->setHouseInfo(buildingId);
}

void CityBuildingSystem::refreshHouseInfoHuds() {
  if (gameFacts.state() != kGameState::Town) return;
  for (auto& [id, plate] : cityBuildingHudDic)
    if (plate) plate->setHouseInfo(id);
}

void CityBuildingSystem::clearHouseHuds() { cityBuildingHudDic.clear(); }

// ---- Requests

void CityBuildingSystem::OnRelink() {
  // Before the city's data has come for the first time there is nothing to bring up to date.
  if (Store().cityIsInit) request_getBuildingData();
}

void CityBuildingSystem::request_getBuildingData() {
  if (gameFacts.isLoggedIn()) Send(Request_City_BuildData());
}

void CityBuildingSystem::request_investBuilding(int buildingId, int moneyType, int costCount) {
  // A count of 0 or less never reaches the server.
  if (!gameFacts.isLoggedIn() || costCount < 1) return;
  Request_City_BuildCost request;
  request.buildId = buildingId;
  request.costMoneyType = moneyType;
  request.buildCostCount = costCount;
  SendOnce(this, request, buildingId);
}

void CityBuildingSystem::request_buildingRankData(int buildingId) {
  if (!gameFacts.isLoggedIn()) return;
  // Noted before sending, so that the id is in the list by the time an answer comes. Ids stand in
  // the order of the requests.
  Store().rankingsAsked.push_back(buildingId);
  Send(Of(&Request_City_BuildingRankData::buildId, buildingId));
}

}  // namespace game
