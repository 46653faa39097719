// Pets, and the houses that they live in.
#include "server/Pets.h"

#include "client/messages/PetMessages.h"
#include "server/Looks.h"
#include "server/Shop.h"
#include "server/Told.h"

namespace server {
namespace {

constexpr int kHungrySeconds = 4 * 3600;

// Null when no piece of furniture has that uid; callers check for it.
const OneFurniture* HouseOf(const OnePetInfo& pet, const Player& player) {
  return FindIn(player.furniture, pet.furnitureUid, &OneFurniture::furnitureUid);
}

// Looks in the player that turn.Change() hands out, so callers may write through the reference. It
// also finds places that nobody has moved into.
OnePetInfo& FindPet(Turn& turn, int uid) {
  OnePetInfo* pet = FindIn(turn.Change().pets, uid, &OnePetInfo::petUid);
  Demand(pet, Refused::kNotYours, "no such pet");
  return *pet;
}
OnePetInfo& FindLivingPet(Turn& turn, int uid) {
  OnePetInfo& pet = FindPet(turn, uid);
  // A place whose petId is 0 is empty: it has a uid and a house, but nothing to name, feed or show
  // to others.
  Demand(pet.petId, Refused::kNotNow, "nobody lives there");
  return pet;
}

// Expects the pet as it is stored. Dated turns the time of the next meal into seconds left, so
// passing an already dated pet would subtract the clock twice.
template <class Reply>
Reply Show(Turn& turn, const OnePetInfo& pet) {
  Reply reply;
  reply.petInfo = Dated(pet, turn.Me(), turn.now);
  return reply;
}

Response_User_PetInfo ListPets(Turn& turn, const Request_User_PetInfo&) {
  const Player& player = turn.Me();
  Response_User_PetInfo reply;
  for (const OnePetInfo& pet : player.pets) reply.petList.push_back(Dated(pet, player, turn.now));
  reply.petCount = int(player.pets.size());
  for (const PetConfig* kind : turn.rules.pets.All()) reply.petInfoList.push_back({kind->id});
  reply.mainPetUid = player.mainPetUid;
  return reply;
}

Response_User_PetInfoUpdate ShowPet(Turn& turn, const Request_User_PetInfoUpdate& request) {
  return Show<Response_User_PetInfoUpdate>(turn, FindPet(turn, request.petUid));
}

Response_User_BuyPetSlot BuyPlace(Turn& turn, const Request_User_BuyPetSlot& request) {
  Player& player = turn.Change();
  const FurnitureConfig* house =
      NextPetHouse(turn.rules.furniture.All(), [&](int id) { return HasFurniture(player, id); });
  Demand(house, Refused::kTooMany);
  // The client names the currency that it expects to pay in; when the table says another one,
  // nothing is bought.
  Demand(house->cost_type == request.costType, Refused::kNotUnderstood);
  Demand(player.data.level >= house->unlock_lv, Refused::kLowLevel);
  house->cost_type == house->kGold ? turn.Pay(house->cost_num, 0) : turn.Pay(0, house->cost_num);
  turn.reason = EItemLogReason::PetSlot;

  AddFurniture(player, house->id, turn.rules);
  // Has to follow AddFurniture, since it looks for houses without a place. It appends what it
  // opens, which is why the reply can take the new place from the back of the list.
  OpenPetPlaces(player, turn.rules);
  auto reply = Show<Response_User_BuyPetSlot>(turn, player.pets.back());
  reply.petCount = int(player.pets.size());
  return reply;
}

// Somebody moves in, or becomes another kind.
Response_User_SetPetSlot SetPet(Turn& turn, const Request_User_SetPetSlot& request) {
  // Not FindLivingPet, because an empty place is what a new pet moves into.
  OnePetInfo& pet = FindPet(turn, request.petUid);
  Demand(turn.rules.pets.Find(request.petId), Refused::kNotYours, "no such kind");
  CheckName(request.petName, turn.rules);
  // Read before petId is overwritten below. Only a newcomer starts at level 1; a pet that becomes
  // another kind keeps its level, its meals and its feeding time.
  bool isNew = !pet.petId;
  pet.petId = request.petId;
  pet.petName = request.petName;
  if (isNew) pet.petLevel = 1;
  Player& player = turn.Change();
  // The first pet to move in becomes the main one, as long as none has been chosen.
  if (!player.mainPetUid) player.mainPetUid = pet.petUid;
  auto reply = Show<Response_User_SetPetSlot>(turn, pet);
  if (const OneFurniture* house = HouseOf(pet, player)) reply.furnitureInfo = Dated(*house, turn.now);
  reply.createFlag = isNew;
  return reply;
}

Response_User_PetChangeName RenamePet(Turn& turn, const Request_User_PetChangeName& request) {
  CheckName(request.petName, turn.rules);
  OnePetInfo& pet = FindLivingPet(turn, request.petUid);
  pet.petName = request.petName;
  return Show<Response_User_PetChangeName>(turn, pet);
}

// Each level takes one meal more than the one before.
Response_User_PetFeed Feed(Turn& turn, const Request_User_PetFeed& request) {
  OnePetInfo& pet = FindLivingPet(turn, request.petUid);
  Demand(pet.petNextFeedTime <= turn.now, Refused::kNotNow, "it is not hungry");
  // Stored as a point in time: a pet fed at 1000 is hungry again at 15400.
  pet.petNextFeedTime = turn.now + kHungrySeconds;
  // At level 3 the third meal brings petExp to 3, which resets it to 0 and makes the level 4; the
  // next step then takes four meals.
  if (++pet.petExp >= pet.petLevel) {
    pet.petExp = 0;
    ++pet.petLevel;
  }
  return Show<Response_User_PetFeed>(turn, pet);
}

Response_User_SetMainPet SetMainPet(Turn& turn, const Request_User_SetMainPet& request) {
  Response_User_SetMainPet reply;
  reply.mainPetUid = turn.Change().mainPetUid = FindLivingPet(turn, request.petUid).petUid;
  return reply;
}

const Commands kCommands{ListPets, ShowPet, BuyPlace, SetPet, RenamePet, Feed, SetMainPet};
// Ties the list of pets to the field that it is made from.
const Told kTold{ListPets, &Player::pets};

}  // namespace

// Takes the pet by value, so the stored one keeps its point in time while the copy gets seconds
// left, 0 once it is hungry. The pet counts as in the shop only if somebody lives in the place and
// its house exists and is not stored away.
OnePetInfo Dated(OnePetInfo pet, const Player& player, int now) {
  const OneFurniture* house = HouseOf(pet, player);
  bool isThere = pet.petId && house && house->state != kStored;
  pet.petState = int(isThere ? EPetState::InShop : EPetState::Stored);
  pet.petNextFeedTime = std::max(0, pet.petNextFeedTime - now);
  return pet;
}

std::vector<OnePetInfo> PetsOf(const Player& player, int now) {
  std::vector<OnePetInfo> pets;
  for (const OnePetInfo& pet : player.pets)
    if (pet.petId) pets.push_back(Dated(pet, player, now));
  return pets;
}

OnePetInfo MainPet(const Player& player, int now) {
  // Places are numbered from 1, so a mainPetUid of 0 finds nothing and gives an empty record.
  const OnePetInfo* pet = FindIn(player.pets, player.mainPetUid, &OnePetInfo::petUid);
  return pet ? Dated(*pet, player, now) : OnePetInfo();
}

bool IsPetHouse(int furnitureId, const Rules& rules) {
  const FurnitureConfig* kind = rules.furniture.Find(furnitureId);
  return kind && kind->type_1 == kPetHouse;
}

// Can be called again at any time: a house that already has a place is passed over. Growing the
// list may move it in memory, so references to pets from before the call must not be used after
// it.
void OpenPetPlaces(Player& player, const Rules& rules) {
  for (const OneFurniture& piece : player.furniture) {
    bool hasPlace = FindIn(player.pets, piece.furnitureUid, &OnePetInfo::furnitureUid);
    if (hasPlace || !IsPetHouse(piece.furnitureId, rules)) continue;
    // One more than the highest uid in use, not the count: with places 1 and 3 the next is 4, so
    // no two share a number.
    int last = 0;
    for (const OnePetInfo& pet : player.pets) last = std::max(last, pet.petUid);
    OnePetInfo& place = player.pets.emplace_back();
    place.petUid = last + 1;
    place.furnitureUid = piece.furnitureUid;
  }
}

void TellPets(Turn& turn, const Player& before, const Player& after) {
  for (const OnePetInfo& pet : after.pets) {
    const OnePetInfo* known = FindIn(before.pets, pet.petUid, &OnePetInfo::petUid);
    OnePetInfo now = Dated(pet, after, turn.now);
    OnePetInfo old = known ? Dated(*known, before, turn.now) : OnePetInfo();
    // An empty place counts as unchanged even when its house is moved in or out, and so does a new
    // place that is still empty, since the blank record for an unknown pet has petId 0 too. Level,
    // name and feeding time are not compared.
    bool isSame = now.petId == old.petId && (now.petState == old.petState || !now.petId);
    turn.Tell(pet.petUid, !isSame, [&] {
      Response_User_PetInfoUpdate change;
      change.petInfo = now;
      return change;
    });
  }
}

}  // namespace server
