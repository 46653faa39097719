// Who comes into a shop, how he looks and what he is after.
#include "client/config/MakingRules.h"
#include "client/config/SellPrice.h"
#include "client/messages/HeroSlots.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Customers.h"
#include "server/Drawings.h"
#include "server/Favours.h"
#include "server/Looks.h"
#include "server/Now.h"
#include "server/Shop.h"
#include "server/Town.h"
#include "server/Workers.h"

namespace server {
namespace {

using Piece = EquipQualityConfig;
// A piece whose drawing is unknown gets one shared empty drawing, so callers may read level and
// sub_type without asking for null. It is static, so the reference outlives the call.
const EquipDrawingsConfig& DrawingOf(const Piece& piece, const Rules& rules) {
  static const EquipDrawingsConfig none;
  const EquipDrawingsConfig* drawing = rules.drawings.Find(piece.equip_id);
  return drawing ? *drawing : none;
}

// Plain pieces of the drawings that fit.
template <class Fits>
std::vector<const Piece*> PlainPieces(const Rules& rules, Fits fits) {
  std::vector<const Piece*> pieces;
  // A drawing adds its piece of quality 1 at most once. One that does not fit, or has no such
  // piece, adds nothing, so the result holds no nulls and callers need not check.
  for (const EquipDrawingsConfig* drawing : rules.drawings.All())
    if (const Piece* piece = fits(*drawing) ? rules.PieceOf(drawing->id, 1) : nullptr)
      pieces.push_back(piece);
  return pieces;
}

// Each as often as it stands on the shelves.
std::vector<const Piece*> Shown(const Player& player, const Rules& rules) {
  std::vector<const Piece*> pieces;
  // Copies are kept on purpose: AnyOf draws from this list, so a piece that stands three times has
  // three chances, and Unclaimed can strike out one copy for each buyer who wants it.
  for (const OneFurniture& shelf : player.furniture)
    for (const ShelfEquip& shown : shelf.equipList)
      if (const Piece* piece = rules.pieces.Find(shown.equipId)) pieces.push_back(piece);
  return pieces;
}

// Those of them that nobody wants yet.
std::vector<const Piece*> Unclaimed(const Player& player, const Rules& rules, int butFor = 0) {
  // Counts how many buyers want each piece. Whoever is choosing anew passes his own uid as butFor,
  // or his own wish would hide the piece from him. Uids start at 1, so 0 leaves nobody out.
  std::map<int, int> claims;
  for (const Customer& customer : player.customers)
    if (IsBuyer(customer) && customer.shown.shopperUid != butFor) ++claims[customer.shown.targetEquipId];
  std::vector<const Piece*> pieces = Shown(player, rules);
  // Each claim strikes out one copy. With three copies shown and two claims the counter reads 2,
  // 1, 0: two copies go and the third stays. Below zero it does no more harm, as the test asks for
  // more than 0.
  std::erase_if(pieces, [&](const Piece* piece) { return claims[piece->id]-- > 0; });
  return pieces;
}

// What lies in the store, as no shelf has room for it; but not what he keeps there because he cannot make another one.
std::vector<const Piece*> Stored(const Player& player, const Rules& rules) {
  std::vector<const Piece*> pieces;
  // A stack is listed once, however many lie in it, unlike in Shown. So a big stack is no likelier
  // to be drawn than a small one.
  for (const BagEquip& stack : player.equips)
    if (const Piece* piece = rules.pieces.Find(stack.equipId);
        piece && !stack.isLock && FreeCount(stack) > 0 && FindDrawing(player, piece->equip_id))
      pieces.push_back(piece);
  return pieces;
}

// What the player can make.
std::vector<const Piece*> Makeable(const Player& player, const Rules& rules) {
  // These are pieces of quality 1, so a better piece that is not in stock never counts as
  // something that can be made. CanHope and ChooseFor rely on that.
  return PlainPieces(rules, [&](const EquipDrawingsConfig& row) {
    return IsActive(player, row.id) && CanMake(player, row);
  });
}

// ---- People

// A hero who uses such things. Experienced ones come only for what nobody else can use.
void BecomeHero(OneShopper& shopper, const Piece& piece, const Player& player, const Rules& rules) {
  // Fills in calling, level, sex, look and gear, but not the wish. When no calling uses such a
  // thing the shopper is left as he was, without a shopperId, and ComeToBuy and ComeToSell take
  // that for a failure.
  const EquipDrawingsConfig& drawing = DrawingOf(piece, rules);
  auto users = rules.professions.Where(
      [&](const HeroProfessionConfigData& row) { return row.ContainsEquipSubType(drawing.sub_type); });
  auto isNovice = [](const HeroProfessionConfigData* row) { return row->hero_grade == 1; };
  // Callings of grade 1 push out the others whenever one of them can use the piece.
  if (std::ranges::any_of(users, isNovice)) std::erase_if(users, std::not_fn(isNovice));
  // Each calling has few hats: the one that fewest have who are here.
  auto alike = [&](const HeroProfessionConfigData* row) {
    auto isHis = [&](const Customer& other) { return other.shown.shopperId == row->id; };
    return std::ranges::count_if(player.customers, isHis);
  };
  auto rarest = std::ranges::min_element(users, {}, alike);
  auto fewest = rarest == users.end() ? 0 : alike(*rarest);
  // Ties stay in the draw. If three callings are here 2, 0 and 0 times, fewest is 0 and chance
  // decides between the last two. With no users at all the list stays empty and AnyOf gives null
  // below.
  std::erase_if(users, [&](auto* row) { return alike(row) > fewest; });
  const HeroProfessionConfigData* profession = AnyOf(users);
  if (!profession) return;
  shopper.shopperId = profession->id;
  const heroupgradeconfig* level =
      rules.heroLevels.First([&](const heroupgradeconfig& row) { return row.equip_lv >= drawing.level; });
  int highest = rules.heroLevels.All().back()->level;
  // Starts from the first level row that may use the piece, or from 1 if none may, and adds up to
  // two levels. If that row is level 10 and the table ends at 11, adding two gives 12, which is
  // cut to 11.
  shopper.shopperLevel = std::min((level ? level->level : 1) + Random(0, 2), highest);
  shopper.gender = Random(int(EGender::Male), int(EGender::Female));
  // He carries his weapon and wears one more thing that is sold here; all else is his own, so that no two look alike.
  std::vector<RoleDress> others;
  // The looks are copies, so clearing a hat here does not change the customer who wears it. It
  // only keeps hats of another type of calling from counting as the same.
  for (const Customer& other : player.customers) {
    const HeroProfessionConfigData* his = rules.professions.Find(other.shown.shopperId);
    RoleDress& look = others.emplace_back(other.shown.roleDress);
    if (!his || his->type != profession->type) look.headHat = 0;  // his has another colour
  }
  shopper.roleDress = LookOfCalling(*profession, shopper.gender, rules, others);
  // The weapon is named among the equips instead, under place 1, so the look must not bring one of
  // its own.
  shopper.roleDress.weapon = 0;
  int tier = rules.TierAt(player.data.level);
  auto kinds = SlotsOf(*profession);
  auto isTaken = [&](const Piece* one) {
    return std::ranges::any_of(player.customers, [&](const Customer& other) {
      return std::ranges::count(other.shown.equips, one->id, &HeroEquip::equipId) > 0;
    });
  };
  // Place 1 is the weapon; the other place is drawn once, before the loop begins. Places count
  // from 1 and kinds from 0, hence the minus one. When nothing fits, a place is simply left out.
  for (int place : {1, Random(2, 6)}) {
    auto worn = PlainPieces(rules, [&](const EquipDrawingsConfig& row) {
      return row.sub_type != int(EquipSubType::shield) && row.level <= tier &&
             std::ranges::count(*kinds[size_t(place - 1)], row.sub_type);
    });
    // Weapons may repeat among those who are here, the other thing may not, even if that leaves
    // him without it.
    if (place > 1) std::erase_if(worn, isTaken);
    if (const Piece* chosen = AnyOf(worn)) shopper.equips.push_back({chosen->id, place});
  }
  // Without any the client takes him for somebody else.
  if (shopper.equips.empty()) shopper.equips.push_back({piece.id, 1});
}

// An unknown resident, or one without a model, still gets his id and counts as male.
void BecomeResident(OneShopper& shopper, int id, const Rules& rules) {
  const ArtisanNPCConfigData* resident = rules.residents.Find(id);
  const modelconfig* model = resident ? rules.models.Find(resident->model) : nullptr;
  shopper.shopperId = id;
  shopper.shopperLevel = 1;
  shopper.gender = model ? int(model->GetGender()) : int(EGender::Male);
}

// ---- What they are after. False when there is nothing like it.

void Name(OneShopper& shopper, const Piece& piece, int count, int64_t price) {
  shopper.targetEquipId = piece.id;
  shopper.targetCount = count;
  // The clamp comes before the narrowing to int, so a big product cannot wrap around, and nobody
  // offers less than 1.
  shopper.price = int(std::clamp<int64_t>(price, 1, 1'000'000'000));
}

// In per cent of one piece's price.
int64_t PriceFor(const CustomerKind& kind, int64_t price) { return price * kind.count * kind.price / 100; }

// Tries what is shown and unclaimed first, then the store, then what can be made. The player is
// not changed here, so a failure leaves no trace.
bool ComeToBuy(OneShopper& buyer, const Player& player, const Rules& rules) {
  std::vector<const Piece*> wishes = Unclaimed(player, rules);
  auto isShown = [&](int equipId) {
    return std::ranges::any_of(player.furniture, [&](const OneFurniture& shelf) {
      return std::ranges::count(shelf.equipList, equipId, &ShelfEquip::equipId);
    });
  };
  // Two may ask for what they do not see, mostly for what lies in the store, or a full one would stay full.
  if (wishes.empty()) {
    constexpr size_t kMostUnseen = 2;
    std::vector<int> unseen;
    for (const Customer& other : player.customers)
      if (IsBuyer(other) && !isShown(other.shown.targetEquipId)) unseen.push_back(other.shown.targetEquipId);
    // Two times out of three, and while fewer than two buyers ask for unseen things, the store is
    // offered.
    if (unseen.size() < kMostUnseen && Random(1, 3) > 1) wishes = Stored(player, rules);
    std::erase_if(wishes, [&](const Piece* piece) { return std::ranges::count(unseen, piece->id) > 0; });
    // What can be made is a last resort, and just for the first who asks for something unseen: a
    // second one can come only for something from the store.
    if (wishes.empty() && unseen.empty()) wishes = Makeable(player, rules);
  }
  const Piece* wish = AnyOf(wishes);
  if (!wish) return false;
  BecomeHero(buyer, *wish, player, rules);
  Want(buyer, *wish, player, rules);
  // Zero when BecomeHero found no calling for the piece; BringCustomer then drops him.
  return buyer.shopperId;
}

bool ComeToSell(OneShopper& seller, const CustomerKind& kind, const Player& player, const Rules& rules) {
  int tier = rules.TierAt(player.data.level);
  const Piece* piece =
      AnyOf(PlainPieces(rules, [&](const EquipDrawingsConfig& row) { return row.level <= tier; }));
  if (!piece) return false;
  // A plain seller becomes a hero and asks by the purchase price. The other kinds that end up here
  // keep the resident whom Come gave them, and go by price_gold.
  if (seller.shopperType == int(EShopperType::Sell)) {
    BecomeHero(seller, *piece, player, rules);
    // Count and per cent both go into the price: three pieces at 50 each and 80 per cent make 50 *
    // 3 * 80 / 100 = 120 for the lot.
    Name(seller, *piece, kind.count, PriceFor(kind, piece->purchase_price));
    return seller.shopperId;
  }
  Name(seller, *piece, kind.count, PriceFor(kind, piece->price_gold));
  return true;
}

// For what is shown, or else for what can be made.
bool ComeAsWarrior(OneShopper& warrior, const CustomerKind& kind, const Player& player, const Rules& rules) {
  // Both sources go into one draw. A plain piece that can be made and also stands unclaimed on two
  // shelves has three chances.
  std::vector<const Piece*> pieces = Makeable(player, rules);
  for (const Piece* shown : Unclaimed(player, rules)) pieces.push_back(shown);
  const Piece* piece = AnyOf(pieces);
  if (!piece) return false;
  Name(warrior, *piece, kind.count, PriceFor(kind, SellPriceOf(player, *piece, rules)));
  warrior.rewardItemId = kind.reward;
  warrior.rewardItemCount = kind.reward_num;
  return true;
}

bool ComeWithMaterial(OneShopper& seller, const CustomerKind& kind, const Player& player,
                      const Rules& rules) {
  // Who still looks for work stands before the shop already.
  auto workers =
      rules.workers.Where([&](const WorkerConfig& row) { return FindWorker(player, row.id) != nullptr; });
  const WorkerConfig* worker = AnyOf(workers);
  if (!worker) return false;
  std::vector<const itemConfig*> materials;
  for (int id : worker->equipment_id) {
    const EquipDrawingsConfig* drawing = rules.drawings.Find(id);
    if (!drawing || drawing->level > rules.TierAt(player.data.level)) continue;
    // A material that several of his drawings need is entered once for each, so it is offered more
    // often.
    for (int material : drawing->material_id)
      if (auto* item = rules.items.Find(material)) materials.push_back(item);
  }
  const itemConfig* material = AnyOf(materials);
  if (!material) return false;
  // Takes the place of a resident whom Come may have picked from the kind's own list, so that the
  // seller is the worker whose materials these are.
  BecomeResident(seller, worker->id, rules);
  seller.targetItemId = material->id;
  seller.targetCount = kind.count;
  // The division rounds down: one material of price 1 at 50 per cent would come to 0, so it is
  // raised to 1.
  seller.price = int(std::max<int64_t>(PriceFor(kind, material->price), 1));
  return true;
}

// Where others want all that is shown, they find something else once it is gone.
bool ComeForTheBest(OneShopper& buyer, const CustomerKind& kind, const Player& player, const Rules& rules) {
  std::vector<const Piece*> pieces = Unclaimed(player, rules);
  for (const Piece* stored : Stored(player, rules)) pieces.push_back(stored);
  // Falls back on pieces that others have claimed, so he is turned away only when the shelves are
  // empty too.
  if (pieces.empty()) pieces = Shown(player, rules);
  // Compares base prices, without the shop's bonuses. Among equals the first wins, and shown
  // pieces stand before stored ones.
  auto best = std::ranges::max_element(pieces, {}, &Piece::price_gold);
  if (best == pieces.end()) return false;
  Name(buyer, **best, kind.count, PriceFor(kind, SellPriceOf(player, **best, rules)));
  return true;
}

// A key for a box that is not too good for the player. It costs as much as the common pieces of its time.
bool ComeWithKey(OneShopper& seller, const CustomerKind& kind, const Player& player, const Rules& rules) {
  constexpr int kTiersToTheNext = 2, kPieces = 5;
  int tier = rules.TierAt(player.data.level);
  auto keys = rules.items.Where([&](const itemConfig& row) {
    // A key of property p belongs to tier (p - 1) * 2 + 1. At tier 3 properties 1 and 2 pass, with
    // 0 and 2 below 3, while property 3 gives 4 and is too good.
    return row.type == int(ItemType::Key) && (row.property - 1) * kTiersToTheNext < tier;
  });
  const itemConfig* key = AnyOf(keys);
  if (!key) return false;
  // The dearest plain piece of the key's own tier sets the price, not one of the player's tier. If
  // that tier has no pieces, dearest stays 0 and the price ends up at 1.
  int keyTier = (key->property - 1) * kTiersToTheNext + 1, dearest = 0;
  for (const Piece* piece :
       PlainPieces(rules, [&](const EquipDrawingsConfig& row) { return row.level == keyTier; }))
    dearest = std::max(dearest, piece->price_gold);
  seller.targetItemId = key->id;
  seller.targetCount = kind.count;
  seller.price = int(std::max<int64_t>(PriceFor(kind, int64_t(dearest) * kPieces), 1));
  return true;
}

// Buyers need no row among the customer kinds; everybody else fails without one. The resident is
// set before the switch, as some of the branches replace him.
bool Come(OneShopper& shopper, const CustomerKind* kind, const Player& player, const Rules& rules) {
  EShopperType type{shopper.shopperType};
  if (type == EShopperType::Buy) return ComeToBuy(shopper, player, rules);
  if (!kind) return false;
  if (!kind->npc.empty()) BecomeResident(shopper, AnyOf(kind->npc), rules);
  switch (type) {
    case EShopperType::Warrior:
      return ComeAsWarrior(shopper, *kind, player, rules);
    case EShopperType::Worker:
      return ComeWithMaterial(shopper, *kind, player, rules);
    case EShopperType::HighPriceBuy:
      return ComeForTheBest(shopper, *kind, player, rules);
    case EShopperType::SellCopyItem:
      return ComeWithKey(shopper, *kind, player, rules);
    default:
      return ComeToSell(shopper, *kind, player, rules);
  }
}

// What suits him now.
bool CanUse(const OneShopper& buyer, const EquipQualityConfig& piece, const Rules& rules) {
  // Calling and level must both fit. A shopper whose calling or level is in no table can use
  // nothing.
  const EquipDrawingsConfig& drawing = DrawingOf(piece, rules);
  const HeroProfessionConfigData* profession = rules.professions.Find(buyer.shopperId);
  const heroupgradeconfig* level = rules.heroLevels.Find(buyer.shopperLevel);
  return profession && profession->ContainsEquipSubType(drawing.sub_type) && level &&
         level->equip_lv >= drawing.level;
}

bool IsSpecialHere(const Player& player) {
  return std::ranges::any_of(player.customers, [](const Customer& customer) {
    return !IsCommon(customer.shown.shopperType) && customer.shown.shopperState != kShopperFinished;
  });
}

// They wait until the player has decided: more of them would take the place of those who buy.
bool HasEnoughSellers(const Player& player) {
  constexpr int kMost = 2;
  return std::ranges::count_if(player.customers, [](const Customer& customer) {
           return customer.shown.shopperType == int(EShopperType::Sell) &&
                  customer.shown.shopperState != kShopperFinished;
         }) >= kMost;
}

}  // namespace

// Nothing of the player changes until Come has succeeded, so a failed try uses up no uid and does
// not put off the next customer. The pointer leads into player.customers: use it before that list
// changes.
Customer* BringCustomer(Player& player, EShopperType type, int now, const Rules& rules) {
  OneShopper shopper;
  shopper.shopperType = int(type);
  const CustomerKind* kind = rules.customerKinds.Find(shopper.shopperType);
  if (!Come(shopper, kind, player, rules)) return nullptr;
  shopper.shopperUid = ++player.lastCustomerUid;
  // Buyers look around first.
  shopper.shopperState = type == EShopperType::Buy ? 1 : kShopperAtCounter;
  shopper.energyTimes = type == EShopperType::Buy ? rules.customers.All()[0]->admired_times : 0;
  // Kept as a point in time; the client is told the seconds that remain. Kinds without seconds get
  // no end.
  if (kind && kind->seconds) shopper.leaveTime = now + kind->seconds;
  player.lastCustomerTime = now;
  return &player.customers.emplace_back(Customer{shopper, now});
}

// With the counter full just buyers come, since they look around before they queue. Otherwise the
// kinds are tried in table order and the first that works out wins: of two kinds with one_in 2,
// the second gets a half of the remaining half, a quarter.
Customer* BringCustomer(Player& player, int now, const Rules& rules) {
  if (CountAtCounter(player) < rules.customers.All()[0]->places)
    for (const CustomerKind* kind : rules.customerKinds.All()) {
      if (player.data.level < kind->level || Random(1, kind->one_in) > 1) continue;
      if (!IsCommon(kind->type) && IsSpecialHere(player)) continue;
      if (kind->type == int(EShopperType::Sell) && HasEnoughSellers(player)) continue;
      if (Customer* customer = BringCustomer(player, EShopperType(kind->type), now, rules)) return customer;
    }
  return BringCustomer(player, EShopperType::Buy, now, rules);
}

// Asks neither for room nor for chance and does not look at the stock; the caller decides when he
// is due.
void BringCustomerFor(Player& player, const EquipQualityConfig& piece, int now, const Rules& rules) {
  OneShopper buyer;
  buyer.shopperType = int(EShopperType::Buy);
  buyer.isGuide = 1;
  BecomeHero(buyer, piece, player, rules);
  Want(buyer, piece, player, rules);
  buyer.shopperUid = ++player.lastCustomerUid;
  buyer.shopperState = kShopperAtCounter;
  player.lastCustomerTime = now;
  player.customers.push_back({buyer, now});
}

int SellPriceOf(const Player& player, const EquipQualityConfig& piece, const Rules& rules) {
  using Effect = FurnitureBuffType;
  const EquipDrawingsConfig& row = DrawingOf(piece, rules);
  auto effects = DecorationEffects(player, rules);
  SellBonuses bonuses;
  // Without the drawing the player gets no bonus for its progress, but the piece still has a
  // price.
  if (const EquipInfo* drawing = FindDrawing(player, row.id))
    bonuses.drawing = SellFactor(row, drawing->progressLevel);
  bonuses.subType = SumOfEffects(effects, Effect::sell_subTypePriceUp, row.sub_type) / 100;
  bonuses.allTypes = SumOfEffects(effects, Effect::sell_allPriceUp) / 100;
  // Blessings go by the clock and not by a time handed in, so the same piece may cost something
  // else a moment later.
  bonuses.buff = BlessingFor(player, int(Now()), GlobalBuffType::sell_priceUp, rules);
  // The effect is a fraction and becomes whole per cents: 0.125 gives 12.5, rounded to 13.
  bonuses.luxury = std::round(EffectOf(player, CityBuildingId::Trade, rules) * 100);
  return SellPrice(piece.price_gold, bonuses);
}

// The price is fixed at this moment and stays until he is made to want something again. Energy and
// discount flags are not touched, so whoever has already bargained must go through ForgetPrice
// first, as LookAgain does.
void Want(OneShopper& buyer, const EquipQualityConfig& piece, const Player& player, const Rules& rules) {
  Name(buyer, piece, 1, SellPriceOf(player, piece, rules));
  buyer.targetEquipUid = ToText(piece.id);
}

// Looks at this buyer alone: two who wait for the same single piece both count as served by the
// stock.
bool IsInStock(const OneShopper& buyer, const Player& player) {
  const BagEquip* stack = FindIn(player.equips, buyer.targetEquipId, &BagEquip::equipId);
  return stack && stack->count >= buyer.targetCount;
}

bool CanHope(const OneShopper& buyer, const Player& player, const Rules& rules) {
  return IsInStock(buyer, player) || std::ranges::any_of(Makeable(player, rules), [&](const Piece* piece) {
           return piece->id == buyer.targetEquipId;
         });
}

// Goes through the player's stacks for the same equip_id in a higher quality that is not locked.
// An unknown wish matches nothing and gives null.
const EquipQualityConfig* BetterFor(const Customer& customer, const Player& player, const Rules& rules) {
  const Piece *wish = rules.pieces.Find(customer.shown.targetEquipId), *found = nullptr;
  for (const BagEquip& stack : player.equips) {
    const Piece* piece = rules.pieces.Find(stack.equipId);
    if (!wish || !piece || piece->equip_id != wish->equip_id || piece->quality <= wish->quality ||
        stack.isLock)
      continue;
    auto isClaim = [&](const Customer& other) {
      return IsBuyer(other) && other.shown.targetEquipId == piece->id;
    };
    // There must be more in the stack than buyers who want it: two pieces and one claim will do,
    // two and two will not. He is not among the claims himself, as his wish is of lower quality.
    if (stack.count > std::ranges::count_if(player.customers, isClaim) &&
        (!found || piece->quality < found->quality))
      found = piece;
  }
  return found;
}

// Serves both the buyer who joins the queue, with the piece that the client names, and the one at
// the counter whose wish has become hopeless.
const EquipQualityConfig* ChooseFor(const OneShopper& buyer, int wanted, const Player& player,
                                    const Rules& rules) {
  // Better pieces come by luck; a plain one will do as well.
  const Piece* asked = rules.pieces.Find(wanted);
  const Piece* plain = asked ? rules.PieceOf(asked->equip_id, 1) : nullptr;
  auto isGood = [&](const Piece* piece) { return CanUse(buyer, *piece, rules); };
  std::vector<const Piece*> shown = Unclaimed(player, rules, buyer.shopperUid),
                            stored = Stored(player, rules);
  std::vector<const Piece*> made = Makeable(player, rules);
  // While another buyer waits for something that is missing, nobody new is sent after things still
  // to be made, so such waits do not pile up.
  if (std::ranges::any_of(player.customers, [&](const Customer& other) {
        return IsBuyer(other) && other.shown.shopperUid != buyer.shopperUid &&
               !IsInStock(other.shown, player);
      }))
    made.clear();
  for (auto* pieces : {&shown, &stored, &made}) std::erase_if(*pieces, std::not_fn(isGood));
  // The piece itself comes before its plain version, and either comes before a random one: if
  // quality 3 is asked for and just quality 1 lies in the store, he takes that. An unknown id
  // gives nulls here, which are in none of the lists.
  for (const Piece* piece : {asked, plain})
    for (auto* pieces : {&shown, &stored, &made})
      if (std::ranges::count(*pieces, piece)) return piece;
  // Chance picks within the first list that is not empty, so stored pieces wait until nothing
  // shown suits him.
  for (auto* pieces : {&shown, &stored, &made})
    if (const Piece* piece = AnyOf(*pieces)) return piece;
  return nullptr;
}

}  // namespace server
