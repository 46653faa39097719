// What heroes wear.
#include "client/messages/HeroMessages.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/Heroes.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

// Slots count from 1 while SlotsOf counts from 0, so slot 6 is found at index 5. The result refers
// into the hero himself, and writing to it changes what he wears. A number outside 1 to 6 is
// refused here, before it can become an index.
HeroEquip& SlotOf(HeroInfo& hero, int slot) {
  Demand(slot >= 1 && slot <= 6, Refused::kNotUnderstood, "no such slot");
  return *SlotsOf(hero)[size_t(slot - 1)];
}

bool Suits(const HeroInfo& hero, int slot, const EquipDrawingsConfig* drawing, const Rules& rules) {
  const HeroProfessionConfigData* profession = rules.professions.Find(hero.heroId);
  return profession && drawing && profession->Wears(slot, drawing->sub_type);
}

// An equipId names a row of pieces, and only that row's equip_id leads to the drawing with its
// type and level. Null when either row is absent, which Suits takes for unsuitable.
const EquipDrawingsConfig* DrawingOf(int equipId, const Rules& rules) {
  const EquipQualityConfig* piece = rules.pieces.Find(equipId);
  return piece ? rules.drawings.Find(piece->equip_id) : nullptr;
}

// A piece on a shelf leaves it when no other one is left.
HeroEquip PutOn(Turn& turn, HeroInfo& hero, int slot, const std::string& uid) {
  HeroEquip& place = SlotOf(hero, slot);
  Player& player = turn.Change();
  BagEquip* stack = FindEquip(player, uid);
  Demand(stack && stack->count > 0, Refused::kNotYours, "no such piece");
  const EquipDrawingsConfig* drawing = DrawingOf(stack->equipId, turn.rules);
  Demand(Suits(hero, slot, drawing, turn.rules), Refused::kNotNow, "he cannot wear that");
  const heroupgradeconfig* level = turn.rules.heroLevels.Find(hero.level);
  // Suits has already refused a null drawing. With an equip_lv of 20 a drawing of level 20 passes
  // and one of 21 does not.
  Demand(level && drawing->level <= level->equip_lv, Refused::kLowLevel);
  // Copied before TakeOff puts the old piece into the same bag; the stack is not touched after
  // that.
  int equipId = stack->equipId;
  --stack->count;
  ClearShelves(player, *stack);
  // Has to come before the slot is written, or the new piece itself would go back into the bag.
  TakeOff(turn, hero, slot);
  Did(player, Deed::kDressHero);
  return place = {equipId, slot};
}

Response_Hero_Equip Dress(Turn& turn, const Request_Hero_Equip& request) {
  HeroInfo& hero = FindHeroAtHome(turn, request.heroUid);
  Response_Hero_Equip reply;
  reply.heroUid = request.heroUid;
  reply.equipField = request.equipField;
  reply.onOrOff = request.onOrOff;
  // A true onOrOff means taking off, false means putting on.
  turn.reason = request.onOrOff ? EItemLogReason::HeroEquipOff : EItemLogReason::HeroEquipOn;
  if (!request.onOrOff) {
    reply.equip = PutOn(turn, hero, request.equipField, request.equipUid);
    return reply;
  }
  // Here equipUid holds the worn piece's id as text, "305" for piece 305, and not the uid of a
  // stack as PutOn expects. An empty slot is refused too.
  Demand(SlotOf(hero, request.equipField).equipId &&
             request.equipUid == ToText(SlotOf(hero, request.equipField).equipId),
         Refused::kNotYours, "he does not wear that");
  TakeOff(turn, hero, request.equipField);
  reply.equip.equipPosId = request.equipField;
  return reply;
}

Response_Hero_EquipAuto DressWhole(Turn& turn, const Request_Hero_EquipAuto& request) {
  HeroInfo& hero = FindHeroAtHome(turn, request.heroUid);
  turn.reason = EItemLogReason::HeroEquipOn;
  Response_Hero_EquipAuto reply;
  reply.heroUid = request.heroUid;
  std::set<int> slots;
  // The first piece named for a slot counts: of slots 2, 5, 2 the third entry is skipped. The
  // entry's equipId is what PutOn takes as the stack's uid.
  for (const HeroEquipAuto& piece : request.equip)
    if (slots.insert(piece.equipPosId).second)
      reply.equip.push_back(PutOn(turn, hero, piece.equipPosId, piece.equipId));
  return reply;
}

const Commands kCommands{Dress, DressWhole};

}  // namespace

// A refusal, whether from the search for the hero or from PutOn, ends here: the caller goes on and
// no news is pushed. Other exceptions pass through.
void WearIfHeCan(Turn& turn, int heroUid, int slot, const std::string& equipUid) {
  try {
    Response_Hero_Equip news;
    news.heroUid = heroUid;
    news.equipField = slot;
    news.equip = PutOn(turn, FindHeroAtHome(turn, heroUid), slot, equipUid);
    turn.Push(news);
  } catch (const Refusal&) {
  }
}

void TakeOff(Turn& turn, HeroInfo& hero, int slot) {
  HeroEquip& place = SlotOf(hero, slot);
  if (place.equipId) GiveEquip(turn.Change(), place.equipId, 1, turn.now, turn.rules);
  place = {};
}

// Suitability is judged by the hero's present heroId, so a change of profession must be written
// before this is called.
void TakeOffAll(Turn& turn, HeroInfo& hero, bool onlyUnsuitable) {
  for (int slot = 1; slot <= 6; ++slot)
    if (!onlyUnsuitable || !Suits(hero, slot, DrawingOf(SlotOf(hero, slot).equipId, turn.rules), turn.rules))
      TakeOff(turn, hero, slot);
}

}  // namespace server
