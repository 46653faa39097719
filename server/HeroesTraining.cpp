// How heroes grow, recover and change, and how they leave.
#include "client/config/HeroReturns.h"
#include "client/messages/HeroMessages.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/Heroes.h"
#include "server/Looks.h"
#include "server/Till.h"
#include "server/Town.h"
#include "server/Turn.h"

namespace server {
namespace {

// The id comes from the client, so the type is checked as well, or an item of another kind could
// be used here. Whether the player owns it is not asked.
const itemConfig& ItemOf(int id, ItemType type, const Rules& rules) {
  const itemConfig* item = rules.items.Find(id);
  Demand(item && item->type == int(type), Refused::kNotYours, "no such item");
  return *item;
}

// Those who have changed, for after the answer that says why.
void TellChanged(Turn& turn, const std::vector<HeroInfo*>& heroes) {
  // The heroes are copied into the message now, so whatever is to be told must be changed before
  // this call.
  Response_Hero_Change change;
  for (const HeroInfo* hero : heroes) change.heroList.push_back(Dated(*hero, turn.now, turn.rules));
  turn.PushAfter(std::move(change));
}

// ---- Growth

int HighestLevel(const Player& player, const Rules& rules) {
  // The building's effect is cut to a whole number: 12.8 allows level 12.
  return int(EffectOf(player, CityBuildingId::Heroes, rules));
}

// A contract brings a hero of its own, who is welcomed like every new one.
Response_Hero_UseItem SignContract(Turn& turn, int itemId) {
  constexpr int kNobodyHasChanged = 1;
  const itemConfig& contract = ItemOf(itemId, ItemType::HeroCard, turn.rules);
  TakeItems(turn.Change(), itemId, 1);
  // On a contract, property holds the rarity and effect the profession. The aptitude is the middle
  // of the range, rounded down: 40 to 59 gives 49.
  auto [least, most] = AptitudesOf(contract.property, turn.rules);
  HeroInfo hero = AnyHero(contract.effect, (least + most) / 2, turn.rules, {turn.Me().data.userDress});
  // Named before he is moved into TakeIn, after which the local hero is no longer of use.
  NameAnew(turn, hero);
  Response_Hero_Buy welcome;
  welcome.newHero = Dated(TakeIn(turn, std::move(hero)), turn.now, turn.rules);
  turn.Push(welcome);
  Response_Hero_UseItem reply;
  reply.itemUse = kNobodyHasChanged;
  return reply;
}

Response_Hero_UseItem UseItem(Turn& turn, const Request_Hero_UseItem& request) {
  // A heroId of 0 means that the item is not for a hero the player already has.
  if (!request.heroId) return SignContract(turn, request.itemId);
  HeroInfo& hero = FindHeroAtHome(turn, request.heroId);
  const itemConfig& card = ItemOf(request.itemId, ItemType::HeroExp, turn.rules);
  // Checked before the card is taken: there must be a next level in the table, and the town must
  // allow it.
  Demand(turn.rules.heroLevels.Find(hero.level + 1) && hero.level < HighestLevel(turn.Me(), turn.rules),
         Refused::kNotNow, "he cannot learn more");
  TakeItems(turn.Change(), request.itemId, 1);
  // What Teach could not use comes back as cards, so a large card near the limit is not simply
  // swallowed.
  int64_t rest = Teach(hero, card.effect, turn.Change(), turn.rules);
  for (const HeroFireReturnData& back : CardsFor(rest, TablesOf(turn.rules)))
    Give(turn.Change(), back.item->id, back.count, turn.rules);
  TellChanged(turn, {&hero});
  return {};
}

// Seeds make him better for good, as often as his profession allows.
Response_Hero_UseHeroStatusItem UseSeeds(Turn& turn, const Request_Hero_UseHeroStatusItem& request) {
  HeroInfo& hero = FindHeroAtHome(turn, request.heroId);
  const itemConfig& seed = ItemOf(request.itemId, ItemType::HeroPropertyUp, turn.rules);
  const HeroProfessionConfigData* profession = turn.rules.professions.Find(hero.heroId);
  // The order gives the seed's effect its meaning: 1 raises hpAdd, 2 defAdd, 3 atkAdd. Each has
  // its own count against the same gene_num.
  int* const counts[] = {&hero.hpAdd, &hero.defAdd, &hero.atkAdd};
  Demand(profession && seed.effect >= 1 && seed.effect <= 3, Refused::kServerFault);
  int& count = *counts[seed.effect - 1];
  // With a gene_num of 10 and 7 used, up to 3 more are accepted. Comparing with what is left
  // avoids adding the client's number first, which could overflow.
  Demand(request.itemCount > 0 && request.itemCount <= profession->gene_num - count, Refused::kTooMany);
  TakeItems(turn.Change(), request.itemId, request.itemCount);
  count += request.itemCount;
  Response_Hero_UseHeroStatusItem reply;
  reply.heroInfo = Dated(hero, turn.now, turn.rules);
  return reply;
}

Response_Hero_Transfer Transfer(Turn& turn, const Request_Hero_Transfer& request) {
  HeroInfo& hero = FindHeroAtHome(turn, request.heroUid);
  const HeroProfessionConfigData* target = turn.rules.professions.Find(request.targetHeroId);
  Demand(target && target->Follows(hero.heroId, hero.aptitude), Refused::kNotYours, "he cannot become that");
  Demand(hero.level >= target->level_need, Refused::kLowLevel);
  turn.reason = EItemLogReason::HeroTransfer;
  for (const HeroProfessionNeedMatData& need : target->GetHeroProfessionNeedMatDatas())
    TakeItems(turn.Change(), need.itemId, need.needItemCount);
  // Written before TakeOffAll, which judges each piece by this id; the other way round he would
  // keep what only his old profession could wear.
  hero.heroId = target->id;
  hero.roleDress = DressedAs(*target, hero.roleDress, hero.gender, turn.rules);
  Did(turn.Change(), Deed::kChangeProfession);
  TakeOffAll(turn, hero, true);
  Response_Hero_Transfer reply;
  reply.hero = Dated(hero, turn.now, turn.rules);
  return reply;
}

// ---- Rest and repair

Response_Hero_Recover Heal(Turn& turn, const Request_Hero_Recover& request) {
  // A heroUid of 0 heals everybody who is tired. Dated decides who that is, because the stored
  // state can still say Resting after the time has run out. The pointers gathered here hold only
  // as long as no hero is added to or removed from player.heroes.
  Player& player = turn.Change();
  std::vector<HeroInfo*> tired;
  for (HeroInfo& hero : player.heroes)
    if ((!request.heroUid || hero.heroUid == request.heroUid) &&
        Dated(hero, turn.now, turn.rules).currentState == int(ERoleState::Resting))
      tired.push_back(&hero);
  Demand(!tired.empty(), Refused::kNotNow, "nobody is tired");
  turn.reason = EItemLogReason::HeroRecover;
  int gems = 0;
  // Each hero's remaining seconds are priced on their own and then added, so 600 and 1200 seconds
  // are two prices and not one for 1800.
  for (const HeroInfo* hero : tired) gems += turn.rules.Gems().ForRest(hero->stateEndTime - turn.now);
  // Gems follow the time that is left, while the other way costs one item however long the rest:
  // soup for a single hero, a feast for all.
  if (request.costType == int(EGoldOrGem::Gem))
    turn.Pay(0, gems);
  else
    TakeItems(player, request.heroUid ? kSoupForOne : kFeastForAll, 1);
  for (HeroInfo* hero : tired) {
    hero->currentState = int(ERoleState::Idle);
    hero->stateEndTime = turn.now;
  }
  TellChanged(turn, tired);
  return {};
}

// The piece goes back to where it was, or into the bag when something else is worn there by now.
Response_Hero_FixBrokenEquip Repair(Turn& turn, const Request_Hero_FixBrokenEquip& request) {
  using Cost = Request_Hero_FixBrokenEquip;
  HeroInfo& hero = FindHeroAtHome(turn, request.heroUid);
  // Also the test for whether anything is broken: an id without a row ends here. The row belongs
  // to the rules, so it outlasts the clearing of brokenEquip below.
  const EquipQualityConfig* piece = turn.rules.pieces.Find(hero.brokenEquip.equipId);
  Demand(piece, Refused::kNotNow, "nothing is broken");
  turn.reason = EItemLogReason::HeroEquipFix;
  switch (request.costType) {
    case Cost::kGold: {
      const VipLevelConfigData* card = RightsOf(turn.Me(), turn.rules);
      Demand(card, Refused::kNotYours, "VIPs only");
      turn.Pay(RepairGold(piece->price_gold, card->Of(K_Vip_Type::RepairEquipReduce)), 0);
      break;
    }
    case Cost::kGems:
      turn.Pay(0, piece->fixGem);
      break;
    case Cost::kItem:
      TakeItems(turn.Change(), kToolbox, 1);
      break;
    default:
      // Thrown before the piece is given back, so whoever gets past the switch has gone through
      // one of the three payments.
      throw Refusal(Refused::kNotUnderstood);
  }
  int slot = hero.brokenEquip.equipPositionId;
  // A stored position outside 1 to 6 gives no place, and the piece then goes into the bag.
  HeroEquip* place = slot >= 1 && slot <= 6 ? SlotsOf(hero)[size_t(slot - 1)] : nullptr;
  if (place && !place->equipId)
    *place = {piece->id, slot};
  else
    GiveEquip(turn.Change(), piece->id, 1, turn.now, turn.rules);
  // Cleared once the piece has its place again, so a second request finds nothing to repair.
  hero.brokenEquip = {};
  Response_Hero_FixBrokenEquip reply;
  reply.heroInfo = Dated(hero, turn.now, turn.rules);
  return reply;
}

// ---- Farewell

Response_Hero_Fire Dismiss(Turn& turn, const Request_Hero_Fire& request) {
  HeroInfo& hero = FindHeroAtHome(turn, request.heroUid);
  Player& player = turn.Change();
  turn.reason = EItemLogReason::HeroFire;
  const heroupgradeconfig* level = turn.rules.heroLevels.Find(hero.level);
  // A level without a row costs nothing.
  turn.Pay(0, level ? level->dismissal_cost : 0);
  // Reckoned from the hero's growth, and so before he is erased.
  for (const HeroFireReturnData& back : ReturnsOf(GrowthOf(hero), TablesOf(turn.rules)))
    Give(player, back.item->id, back.count, turn.rules);
  // His pieces exist only in his slots; whatever is not in the bag by now would go with him.
  TakeOffAll(turn, hero);
  Response_Hero_Fire reply;
  reply.hero = Dated(hero, turn.now, turn.rules);
  // From here on `hero` refers to nobody, or to another hero who has moved up. That is why the
  // reply was filled before.
  std::erase_if(player.heroes, [&](const HeroInfo& one) { return one.heroUid == request.heroUid; });
  return reply;
}

const Commands kCommands{UseItem, UseSeeds, Transfer, Heal, Repair, Dismiss};

}  // namespace

// A new rest replaces an earlier one and is not added to it.
void Tire(HeroInfo& hero, int seconds, int now) {
  hero.currentState = int(ERoleState::Resting);
  hero.stateStartTime = now;
  hero.stateEndTime = now + seconds;
}

// The slot must be from 1 to 6; it is not checked here as it is in dressing. An empty slot leaves
// an earlier broken piece as it was.
void Break(HeroInfo& hero, int slot) {
  HeroEquip& piece = *SlotsOf(hero)[size_t(slot - 1)];
  if (piece.equipId) hero.brokenEquip = {hero.heroUid, piece.equipId, slot};
  piece = {};
}

int64_t Teach(HeroInfo& hero, int64_t experience, Player& player, const Rules& rules) {
  int rarity = HeroRarity(hero.aptitude, rules), limit = HighestLevel(player, rules);
  // A negative gain counts as none. What he had gathered before is counted in, so `total` is
  // measured from the start of his present level.
  int64_t total = hero.exp + std::max<int64_t>(0, experience), rest = 0;
  const heroupgradeconfig* next;
  // At level 3 with 50 gathered, a gain of 300 makes 350. If the next levels cost 100, 150 and
  // 400, he reaches level 5 and keeps 100. If the town allows only level 4, he stops there with
  // 150, a full level's worth, and 100 are given back.
  while ((next = rules.heroLevels.Find(hero.level + 1)) && total >= next->getExp(rarity)) {
    // Until the town has grown it gathers for one more level.
    if (hero.level >= limit) {
      rest = total - next->getExp(rarity);
      total = next->getExp(rarity);
      break;
    }
    total -= next->getExp(rarity);
    // Raised first, so the deed is told the level just reached.
    Did(player, Deed::kRaiseHero, ++hero.level);
  }
  // Whoever cannot learn more keeps nothing for later.
  hero.exp = next ? int(total) : 0;
  return next ? rest : total;
}

}  // namespace server
