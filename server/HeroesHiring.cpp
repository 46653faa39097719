// Where heroes come from: recruits who wait to be hired, and the slots that they need.
#include "client/config/WorldPar.h"
#include "client/messages/HeroMessages.h"
#include "server/Chance.h"
#include "server/Heroes.h"
#include "server/Looks.h"
#include "server/Told.h"

namespace server {
namespace {

// Counts from 1, as AptitudesOf expects, so tables are read at rarity - 1. kSSR is also the number
// of rarities.
enum Rarity { kN = 1, kR, kSR, kSSR };

constexpr int kRecruits = 4;

// Takes the row with the highest level that the player has reached, in whatever order the rows
// come: of 1, 10 and 20 a player at level 15 gets 10. Below all of them he gets kNone, which is
// static because a reference to it is returned.
const RecruitRow& PricesFor(const Player& player, const Rules& rules) {
  static const RecruitRow kNone;
  const RecruitRow* prices = nullptr;
  for (const RecruitRow* row : rules.recruits.All())
    if (row->level <= player.data.level && (!prices || row->level > prices->level)) prices = row;
  return prices ? *prices : kNone;
}

// The same moment makes a change free and sends the present recruits away: Hire refuses as soon as
// this is true.
bool IsChangeFree(const Player& player, int now) { return player.nextRecruitTime <= now; }

// The chances lie in consecutive parameters from RecruitChance on. Draw gives an index from 0, so
// index 2 becomes 3, which is kSR.
int AnyRarity(const Rules& rules) {
  std::vector<float> chances;
  for (int i = 0; i < kSSR; ++i) chances.push_back(rules.Parameter(Par::RecruitChance + i));
  return Draw(chances) + 1;
}

// The rarity has to be from 1 to 4, since it picks the gold price by index.
Recruit AnyRecruit(int rarity, const RecruitRow& prices, const RoleDress& keeper, const Rules& rules) {
  const HeroProfessionConfigData* profession =
      AnyOf(rules.professions.Where([](const HeroProfessionConfigData& row) { return row.hero_grade == 1; }));
  Demand(profession, Refused::kServerFault, "no professions");
  auto [least, most] = AptitudesOf(rarity, rules);
  Recruit recruit;
  recruit.hero = AnyHero(profession->id, Random(least, most), rules, {keeper});
  // Where only his card is seen it shows that hat.
  recruit.hero.roleDress.headHat = FirstHatOf(*profession, recruit.hero.gender, rules);
  recruit.gold =
      std::array{prices.gold_n, prices.gold_r, prices.gold_sr, prices.gold_ssr}[size_t(rarity - 1)];
  // Gold has a price of its own for each rarity, gems are multiplied: at 30 gems a kSR costs 90.
  recruit.gems = prices.gem * rarity;
  return recruit;
}

// The index comes back as heroIndex in Hire, so it must be the recruit's place in player.recruits.
// The card does not carry his name.
EnlistHeroInfo CardOf(const Recruit& recruit, int index) {
  EnlistHeroInfo card;
  card.heroIndex = index;
  card.heroId = recruit.hero.heroId;
  card.aptitude = recruit.hero.aptitude;
  card.recruitCostGold = recruit.gold;
  card.recruitCostGem = recruit.gems;
  card.recruitState = recruit.isHired;
  card.equip1 = recruit.hero.equip1;
  card.gender = recruit.hero.gender;
  card.roleDress = recruit.hero.roleDress;
  return card;
}

Response_Hero_BuyList Recruits(Turn& turn) {
  const Player& player = turn.Me();
  Response_Hero_BuyList reply;
  // The client gets the seconds that are left, not a point in time: 600 when the time is 1000 and
  // now is 400, and 0 once it has passed.
  reply.nextRefreshTime = std::max(0, player.nextRecruitTime - turn.now);
  if (!IsChangeFree(player, turn.now)) {
    reply.refreshCostType = int(EGoldOrGem::Gem);
    reply.refreshCostValue = PricesFor(player, turn.rules).gems;
  }
  for (const Recruit& recruit : player.recruits)
    reply.enlistHeroList.push_back(CardOf(recruit, int(reply.enlistHeroList.size())));
  reply.recruitRefreshCount = player.recruitChanges;
  return reply;
}

Response_Hero_BuyList ShowRecruits(Turn& turn, const Request_Hero_BuyList&) { return Recruits(turn); }

Response_Hero_BuyListRefresh ChangeRecruits(Turn& turn, const Request_Hero_BuyListRefresh& request) {
  Player& player = turn.Change();
  const RecruitRow& prices = PricesFor(player, turn.rules);
  turn.reason = EItemLogReason::HeroListRefresh;
  if (IsChangeFree(player, turn.now)) {
    player.nextRecruitTime = turn.now + int(prices.hours * 3600);
  } else {
    // While the change is not free, a request that does not offer gems is refused instead of
    // charged.
    Demand(request.refreshCostType == int(EGoldOrGem::Gem), Refused::kNotNow);
    turn.Pay(0, prices.gems);
    constexpr int kToChoose = 3600;  // whoever was paid for stays that long
    // Paying never shortens the wait: 600 seconds left become 3600, but 7200 stay 7200.
    player.nextRecruitTime = std::max(player.nextRecruitTime, turn.now + kToChoose);
  }
  // Counts the changes since the last sure one. With a parameter of 9, nine changes raise the
  // count from 0 to 9, and the tenth is sure and sets it back to 0. A good draw in between does
  // not reset it.
  bool isSure = player.recruitChanges >= int(turn.rules.Parameter(Par::SureRecruit));
  player.recruitChanges = isSure ? 0 : player.recruitChanges + 1;
  player.recruits.clear();
  for (int i = 0; i < kRecruits; ++i) {
    int rarity = AnyRarity(turn.rules);
    // Only the first recruit is lifted, and only if he drew less: kN becomes kSR, while kSSR
    // stays.
    if (isSure && i == 0) rarity = std::max<int>(rarity, kSR);
    player.recruits.push_back(AnyRecruit(rarity, prices, player.data.userDress, turn.rules));
  }
  // The new list travels as a message of its own; the reply is empty.
  turn.Push(Recruits(turn));
  return {};
}

Response_Hero_Buy Hire(Turn& turn, const Request_Hero_Buy& request) {
  Player& player = turn.Change();
  Demand(request.heroIndex >= 0 && request.heroIndex < int(player.recruits.size()), Refused::kNotYours);
  Recruit& recruit = player.recruits[size_t(request.heroIndex)];
  Demand(!recruit.isHired && !IsChangeFree(player, turn.now), Refused::kNotNow, "he is gone");
  turn.reason = EItemLogReason::HeroBuy;
  // A free use is spent first, whatever the client offered to pay with.
  if (player.freeUses.freeHeroBuyCount > 0)
    --player.freeUses.freeHeroBuyCount;
  else if (request.costType == int(EGoldOrGem::Gem))
    turn.Pay(0, recruit.gems);
  else
    turn.Pay(recruit.gold, 0);
  // Set before Recruits builds the cards, which have to show it. He also stays in the list, so the
  // indexes of the others do not shift.
  recruit.isHired = true;
  NameAnew(turn, recruit.hero);    // nobody has heard it yet
  turn.PushAfter(Recruits(turn));  // the tavern is closed by then, and no card turns
  Response_Hero_Buy reply;
  reply.newHero = Dated(TakeIn(turn, recruit.hero), turn.now, turn.rules);
  return reply;
}

Response_Hero_FieldUnlock BuySlot(Turn& turn, const Request_Hero_FieldUnlock& request) {
  Player& player = turn.Change();
  turn.reason = EItemLogReason::HeroFieldUnlock;
  // The price is that of the next slot: with 5 slots the sixth is paid for, and only then does the
  // number rise.
  turn.PayPlace(FieldCostConfig::kHero, player.heroSlots + 1, request.useGem);
  Response_Hero_FieldUnlock reply;
  reply.heroFieldLimit = ++player.heroSlots;
  return reply;
}

const Commands kCommands{ShowRecruits, ChangeRecruits, Hire, BuySlot};
// To see others costs more at higher levels.
const Told kTold{ShowRecruits, &Player::recruits, &Player::nextRecruitTime,
                 [](const Player& player) { return player.data.level; }};

}  // namespace
}  // namespace server
