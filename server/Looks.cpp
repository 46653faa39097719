// How players look and what they are called.
#include "server/Looks.h"

#include "client/config/WorldPar.h"
#include "client/messages/LoginMessages.h"
#include "client/messages/UserMessages.h"
#include "server/Chance.h"
#include "server/FoldedName.h"
#include "server/Ranking.h"
#include "server/Told.h"

namespace server {
namespace {

// The two genders as plain ints, because rows and messages carry them so. WardrobeOf and CheckLook
// compare with nothing else.
constexpr int kMan = int(EGender::Male), kWoman = int(EGender::Female);
constexpr int kAppearance = int(PanelType::exterior), kFashion = int(PanelType::fashion);

// One field of RoleDress, with the type_1 (group) and type_2 (type) that a row must have to go
// into it.
struct Part {
  int RoleDress::*field;
  int group, type;
};
// WearFirstLook, AnyLook, DressedAs and CheckLook all walk this table, so a row added here is at
// once given, drawn and checked. The order counts too: AnyLook draws part after part from one
// source, and another order would change what LookOf finds for the same person.
constexpr Part kParts[] = {
    {&RoleDress::modelColor, kAppearance, 1}, {&RoleDress::hair, kAppearance, 2},
    {&RoleDress::hairColor, kAppearance, 3},  {&RoleDress::face, kAppearance, 4},
    {&RoleDress::faceColor, kAppearance, 5},  {&RoleDress::eyesColor, kAppearance, 8},
    {&RoleDress::upper, kFashion, 20},        {&RoleDress::lower, kFashion, 21},
    {&RoleDress::headHat, kFashion, 22},      {&RoleDress::shoes, kFashion, 23},
    {&RoleDress::weapon, kFashion, 25},
};

// Rows with guide 1 belong to everybody without standing in player.dresses. So WearFirstLook
// doesn't list them, CheckLook lets them pass and BuyDresses takes no money for them.
bool Owns(const Player& player, const dressconfig& dress) {
  return dress.guide == 1 || std::ranges::count(player.dresses, dress.id);
}

// What is seen of somebody first differs from the others', as long as there is something else.
void LeaveOthers(std::vector<const dressconfig*>& fits, int RoleDress::*field,
                 const std::vector<RoleDress>& others) {
  // Only hair, hat and coat are kept apart; for the other parts the list stays whole.
  if (field != &RoleDress::hair && field != &RoleDress::headHat && field != &RoleDress::upper) return;
  auto isWorn = [&](const dressconfig* row) { return std::ranges::count(others, row->id, field) > 0; };
  // When the others wear everything that fits, the list stays as it is, so that there is still
  // something to draw from. Of 1, 2 and 3, with 1 and 2 worn, only 3 is left; with all three worn,
  // all three stay.
  if (!std::ranges::all_of(fits, isWorn)) std::erase_if(fits, isWorn);
}

// The list belongs to the row of the calling; it is handed out by reference and not copied.
const std::vector<int>& WardrobeOf(const HeroProfessionConfigData& calling, int gender) {
  return gender == kMan ? calling.dress_b : calling.dress_g;
}

// The source decides whether the look can be repeated: Chance() for anybody, a Fate made from an
// id for somebody who has to look the same again.
template <class Source>
RoleDress AnyLook(int gender, const Rules& rules, bool isDressed, Source& source,
                  const std::vector<RoleDress>& others = {}) {
  RoleDress look;
  for (const Part& part : kParts) {
    bool isWorn = part.group == kFashion;
    if (isWorn && !isDressed) continue;
    // Parts of the body must name the gender itself. Clothes may also have gender 0, which fits
    // both, but must be marked is_show.
    auto fits = rules.dresses.Where([&](const dressconfig& row) {
      return row.type_1 == part.group && row.type_2 == part.type &&
             (row.gender == gender || (isWorn && !row.gender)) && (!isWorn || row.is_show);
    });
    // With painted lips men are taken for women.
    if (gender == kMan && part.field == &RoleDress::faceColor && !fits.empty()) fits.resize(1);
    LeaveOthers(fits, part.field, others);
    // A part for which no row fits keeps the value that a fresh RoleDress has.
    if (const dressconfig* dress = AnyOf(fits, source)) look.*part.field = dress->id;
  }
  return look;
}

}  // namespace

// Goes through both models, so the clothes of both become his. The man comes last: when both rows
// exist, his gender and look are the ones that stay.
void WearFirstLook(Player& player, const Rules& rules) {
  for (int id : {CharacterModelConfigManager::kFirstWoman, CharacterModelConfigManager::kFirstMan}) {
    const modelconfig* model = rules.models.Find(id);
    if (!model) continue;
    player.data.gender = id == CharacterModelConfigManager::kFirstMan ? kMan : kWoman;
    player.data.userDress = model->ToRoleDress();
    for (const Part& part : kParts) {
      const dressconfig* dress = rules.dresses.Find(player.data.userDress.*part.field);
      // The second model may share pieces with the first; Owns keeps them from being listed twice.
      if (dress && !Owns(player, *dress)) player.dresses.push_back(dress->id);
    }
  }
}

void CompleteLook(Player& player) {
  constexpr int kNoHat = 3201, kEmptyHand = 3501;
  RoleDress& look = player.data.userDress;
  // Only fields at 0 are filled, so a second call changes nothing.
  if (!look.headHat) look.headHat = kNoHat;
  if (!look.weapon) look.weapon = kEmptyHand;
}

RoleDress RandomLook(int gender, const Rules& rules, bool isDressed) {
  return AnyLook(gender, rules, isDressed, Chance());
}
// The id alone feeds the draws: as long as the gender and the table of dresses stay the same, so
// does the look.
RoleDress LookOf(int gender, int personId, const Rules& rules) {
  auto fate = Fate({personId});
  return AnyLook(gender, rules, true, fate);
}

// The others are handed on twice: the undressed draw keeps the hair apart from theirs, and
// DressedAs the hat and the coat.
RoleDress LookOfCalling(const HeroProfessionConfigData& calling, int gender, const Rules& rules,
                        const std::vector<RoleDress>& others) {
  return DressedAs(calling, AnyLook(gender, rules, false, Chance(), others), gender, rules, others);
}

// Takes the look by value and replaces only clothes. Hair, face and colours stay, and so does a
// piece for which the calling has nothing.
RoleDress DressedAs(const HeroProfessionConfigData& calling, RoleDress look, int gender, const Rules& rules,
                    const std::vector<RoleDress>& others) {
  const std::vector<int>& wardrobe = WardrobeOf(calling, gender);
  for (const Part& part : kParts) {
    if (part.group != kFashion) continue;
    // Here the wardrobe of the calling decides: gender and is_show are not asked, unlike in
    // AnyLook.
    auto fits = rules.dresses.Where([&](const dressconfig& row) {
      return row.type_2 == part.type && std::ranges::count(wardrobe, row.id);
    });
    LeaveOthers(fits, part.field, others);
    if (const dressconfig* dress = AnyOf(fits)) look.*part.field = dress->id;
  }
  return look;
}

int FirstHatOf(const HeroProfessionConfigData& calling, int gender, const Rules& rules) {
  // Dereferenced without a check, which holds as long as kParts has a row for headHat.
  const Part& hat = *std::ranges::find(kParts, &RoleDress::headHat, &Part::field);
  // The order is that of the wardrobe, not that of the table of dresses.
  for (int id : WardrobeOf(calling, gender))
    if (const dressconfig* dress = rules.dresses.Find(id); dress && dress->type_2 == hat.type) return id;
  return 0;
}

void CheckName(const std::string& name, const Rules& rules) {
  Demand(IsNameGood(name, rules.forbiddenWords), Refused::kWrongName);
}

void CheckPlayersName(Turn& turn, const std::string& name) {
  CheckName(name, turn.rules);
  FoldedName folded(name);
  // His own id goes along because only a name that another player bears counts as taken. The
  // townspeople's names are refused as well, also when they are merely alike.
  bool isTaken = IsNameTaken(turn.game.accounts.Storage(), folded, turn.Me().userId) ||
                 std::ranges::any_of(turn.rules.townspeople.All(), [&](const Resident* resident) {
                   return turn.game.names.IsLike(resident->name, folded);
                 });
  Demand(!isTaken, Refused::kWrongName, "somebody has it");
}

void CheckLook(int gender, const RoleDress& look, const Player& player, const Rules& rules) {
  Demand(gender == kMan || gender == kWoman, Refused::kNotUnderstood);
  for (const Part& part : kParts) {
    // 0 stands for nothing in that place and needs no owner.
    if (!(look.*part.field)) continue;
    const dressconfig* dress = rules.dresses.Find(look.*part.field);
    // Both types are compared with the part, so that a hat that he owns can't be sent as his
    // shoes.
    Demand(dress && dress->type_1 == part.group && dress->type_2 == part.type && dress->IsFor(gender) &&
               Owns(player, *dress),
           Refused::kNotYours, Concat("dress ", look.*part.field));
  }
}

namespace {

Response_User_ChangeName ChangeName(Turn& turn, const Request_User_ChangeName& request) {
  Demand(!turn.Me().awaitsCharacter, Refused::kNotNow, "he has no name yet");
  CheckPlayersName(turn, request.nickName);
  Player& player = turn.Change();
  // Stands before the payment, so that nobody spends a free name or gems on the name he has
  // already.
  Demand(request.nickName != player.data.nickName, Refused::kWrongName);
  // Free names are used up first; only then does a new one cost gems.
  if (player.freeNames > 0)
    --player.freeNames;
  else
    turn.Pay(0, int64_t(turn.rules.Parameter(Par::NewNameGems)));
  turn.reason = EItemLogReason::ChangeName;
  player.data.nickName = request.nickName;
  Response_User_ChangeName reply;
  reply.nickName = request.nickName;
  return reply;
}

Response_User_Custom ChangeLook(Turn& turn, const Request_User_Custom& request) {
  Player& player = turn.Change();
  // Comes before the first assignment: gender and clothes are changed together or not at all.
  CheckLook(request.gender, request.userDress, player, turn.rules);
  Response_User_Custom reply;
  reply.gender = player.data.gender = request.gender;
  reply.userDress = player.data.userDress = request.userDress;
  return reply;
}

Response_User_DressList ListDresses(Turn& turn, const Request_User_DressList&) {
  Response_User_DressList reply;
  reply.dressList = turn.Me().dresses;
  return reply;
}

Response_User_BuyDress BuyDresses(Turn& turn, const Request_User_BuyDress& request) {
  Player& player = turn.Change();
  std::set<int> wanted;  // however often he names one
  Response_User_BuyDress reply;
  for (int id : request.dressIdList) {
    // Each id counts once. If 5, 5 and 7 are asked for and 7 is his already, the reply names 5 and
    // 7, and only 5 is paid.
    if (!wanted.insert(id).second) continue;
    reply.dressIdList.push_back(id);
    const dressconfig* dress = turn.rules.dresses.Find(id);
    Demand(dress && (dress->get_type == dress->kForGold || dress->get_type == dress->kForGems),
           Refused::kNotYours);
    // What he owns costs nothing again, so a request repeated after a lost answer is harmless to
    // his purse.
    if (Owns(player, *dress)) continue;
    // The first argument of Pay is gold, the second gems.
    dress->IsForGold() ? turn.Pay(dress->Price(), 0) : turn.Pay(0, dress->Price());
    player.dresses.push_back(id);
  }
  turn.reason = EItemLogReason::BuyDress;
  reply.dressList = player.dresses;
  return reply;
}

Response_User_ChangeName ShowName(Turn& turn) {
  Response_User_ChangeName news;
  news.nickName = turn.Me().data.nickName;
  return news;
}

Response_User_Custom ShowLook(Turn& turn) {
  Response_User_Custom news;
  news.gender = turn.Me().data.gender;
  news.userDress = turn.Me().data.userDress;
  return news;
}

const Commands kCommands{ChangeName, ChangeLook, ListDresses, BuyDresses};
// Whoever has made his character logs in next.
const Told kToldName{
    {Request_User_Create::wCmd}, ShowName, [](const Player& player) { return player.data.nickName; }};
// Gender and clothes are both watched, since ShowLook sends the two together.
const Told kToldLook{{Request_User_Create::wCmd},
                     ShowLook,
                     [](const Player& player) { return player.data.gender; },
                     [](const Player& player) { return player.data.userDress; }};
const Told kToldDresses{ListDresses, &Player::dresses};

}  // namespace
}  // namespace server
