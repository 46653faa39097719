/*
 * Mirrors the player's progress in the ruins. Ask and the end of each countdown both run through
 * Await, whose callback requests the state; TakeData then replaces it and starts the next
 * countdown. A fight's reply is kept beside that state and does not alter it.
 */
#include "client/stores/RuinsDataProxy.h"

namespace game {

void RuinsDataProxy::Init() {
  OnReply(this, &RuinsDataProxy::TakeData);
  OnReply(this, &RuinsDataProxy::TakeFight, [this] { Ask(); });
}

void RuinsDataProxy::Clear() {
  house = monsters = monstersBefore = 0;
  heroes.clear();
  party.clear();
  nextDay.Clear();
  fight = nullptr;
  isFightNews = false;
}

void RuinsDataProxy::Await(int seconds) {
  nextDay.Set(seconds);
  nextDay.Then([this] {
    // Zero makes Fight decline until TakeData has brought the new state.
    house = 0;
    Send(Request_Activity_Data());
  });
}

RuinsDataProxy::Hero RuinsDataProxy::FindHero(int uid) const {
  auto found = std::ranges::find_if(heroes, [&](const Hero& hero) { return hero->uid == uid; });
  return found == heroes.end() ? nullptr : *found;
}

const ExploreInstanceConfigData* RuinsDataProxy::Journey() const {
  return JourneyOfHouse(ExploreInstanceConfigManager::inst()->GetAllConfig(), house);
}

void RuinsDataProxy::TakeData(const Reply<Response_Activity_Data>& reply) {
  if (reply->errorCode) return;
  house = std::clamp(reply->currentStageId, 0, kRuinsHouses + 1);
  monsters = reply->enemyRemainCount;
  heroes.clear();
  for (const HeroInfo& info : reply->heroList) heroes.emplace_back(Make<RoleHeroData>())->setData(info);
  std::ranges::stable_sort(heroes, std::greater(), [](const Hero& hero) { return hero->fightingNum; });
  Await(reply->remainTime);
  onChange.Fire();
}

void RuinsDataProxy::Fight() {
  if (!house) return;
  Request_Activity_Battle request;
  // Empty places are sent too, so positions survive: 12, 0, 7 becomes "12,0,7".
  for (int uid : party) request.heroInfoUIds += Concat(request.heroInfoUIds.empty() ? "" : ",", uid);
  SendOnce(this, request);
}

// What the map shows stays as it is until the fight has been seen. Without one it is asked for anew.
void RuinsDataProxy::TakeFight(const Reply<Response_Activity_Battle>& reply) {
  if (reply->errorCode) {
    Ask();
    return onRefused.Fire(Refused(reply->errorCode));
  }
  fight = reply;
  // Kept now, because Journey follows `house`, which the next data may change.
  fightJourney = Journey();
  isFightNews = true;
  monstersBefore = monsters;
  onFight.Fire();
}

}  // namespace game
