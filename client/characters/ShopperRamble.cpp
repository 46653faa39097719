// A buyer looks around before he asks for the counter.
#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/ShopperStates.h"
#include "client/config/Pick.h"
#include "client/core/EventController.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopDataProxy.h"

namespace game {
namespace {

using Type = ShopperRambleType;
using Stop = Shopper_PathData;

constexpr float kAnswer = 2;  // seconds in which the server lets him to the counter
constexpr int kNone = -1;
// Where the rows of "aistroll" for one group of behaviours begin.
enum { kLook = 1000, kHave = 2000, kNotHave = 3000, kPet = 4000 };

// The first of them that somebody can stand before; -1 for none.
int FirstWithRoom(const std::vector<int>& shelves) {
  // Without a map nobody can stand anywhere, which counts as no shelf.
  if (!IndoorMap::inst()) return kNone;
  // Keeps the order of the list. A default MapCell from the map stands for no free place in front,
  // so that shelf is skipped.
  for (int uid : shelves)
    if (IndoorMap::inst()->GetFurnitureFrontPos(uid) != MapCell()) return uid;
  return kNone;
}

}  // namespace

void ShopperRambleState::OnMade() {
  auto* rows = AITalkProbConfigManager::inst();
  // Read once and kept by the first number of the group; the weights of kHave, for example, come
  // from the range 2000 to 3000.
  for (int base : {kLook, kHave, kNotHave, kPet}) weights[base] = rows->GetWeights(base, base + 1000);
}

void ShopperRambleState::onEnter(const StateInfo*) {
  // Clears what the last round left behind before anything is chosen, since Route and the sights
  // write into these same fields.
  _shopper->rambleTalkeCount = _shopper->rambleTargetEquipId = _shopper->rambleCanMovePathNodeNum = 0;
  _shopper->rambleTargetShelfUid = kNone;
  _shopper->rambleTargetEquipUid.clear();
  // The order matters: SetTalk and Route both read the type that is chosen here.
  _shopper->rambleType = Choose();
  SetTalk();
  // An empty route calls the end handler at once, so he still asks for the counter.
  _shopper->EstablishedLine(
      Route(), 0, [this](const Stop& stop) { _shopper->MoveToPathNodeBehavior(stop); },
      [this] { shopperRambleEndComplete(); });
}

void ShopperRambleState::onExit() {
  ShopperStateBase::onExit();
  // Stops the walk from sight to sight; otherwise its callbacks would go on and ask for the
  // counter after he has entered another state.
  _shopper->StopLine();
  _shopper->rambleTalkeCount = 0;
}

// ---- What he does

ShopperRambleType ShopperRambleState::Choose() {
  const OneShopper& record = Record();
  // A behaviour given in the record comes before any draw.
  if (record.shopperAIType) return Type(record.shopperAIType);
  // Looks for the kind of equipment, not for the exact piece. The answer decides between the
  // groups kHave and kNotHave, which are never drawn from together.
  bool finds = std::ranges::any_of(ItemBagProxy::inst()->GetOnShelfEquipItems(),
                                   [&](auto& item) { return item->equipid == record.targetEquipId; });
  std::vector<int> groups{finds ? kHave : kNotHave};
  // Looking at decorations or at pets is offered only when there is one to see, and pets not for a
  // customer marked isCacheRamble.
  if (Shop().GetOneDecorUid() != kNone) groups.insert(groups.begin(), kLook);
  if (!_shopper->shopperData->isCacheRamble && IndoorRoleSystem::inst() &&
      IndoorRoleSystem::inst()->GetOnePetUid() != kNone)
    groups.push_back(kPet);
  std::vector<int> odds, numbers;
  for (int base : groups)
    for (size_t i = 0; i < weights[base].size(); ++i) {
      // The two lists grow in step, so a position in one is valid in the other. If kLook has three
      // weights and kHave follows, position 4 is the second weight of kHave and gives 2000 + 1 + 1
      // = 2002, have_ramble_2.
      odds.push_back(weights[base][i]);
      numbers.push_back(base + int(i) + 1);
    }
  int choice = getRandomValuefromweights(odds);
  // A negative choice means that nothing could be drawn; the type none then gives an empty route.
  return choice < 0 ? Type::none : Type(numbers[choice]);
}

void ShopperRambleState::SetTalk() {
  const AITalkProbConfig* row = AITalkProbConfigManager::inst()->GetConfig(int(_shopper->rambleType));
  if (!row) LogError("没有该行为对应的说话概率,行为id : ", int(_shopper->rambleType));
  // Without a row he speaks at every sight and without a limit, but has no last word.
  _shopper->rambleTalkPointByDecor = row ? row->furniture1_probability : 100;
  _shopper->rambleTalkPointByShelf = row ? row->furniture2_probability : 100;
  _shopper->rambleTalkPointByPet = row ? row->pets_probability : 100;
  _shopper->rambleTalkeCountLimit = row ? row->aitalk_times : -1;
  _shopper->moveEndTalkPoint = row ? row->end_probability : 0;
  _shopper->moveEndTalkType = TalkConditionType(row ? row->talk_type : 0);
}

std::vector<Shopper_PathData> ShopperRambleState::Route() {
  std::vector<Stop> stops;
  auto decors = [&](int count) {
    for (int uid : Shop().GetRanDecorUids(count, {})) stops.push_back({Stop::kDecoration, uid});
  };
  auto shelves = [&](const std::vector<int>& excluded) {
    // One to three shelves, as the random part is 0, 1 or 2.
    for (int uid : Shop().GetRanShelfUids(1 + RandomBelow(3), excluded)) stops.push_back({Stop::kShelf, uid});
  };
  auto pet = [&] {
    if (int uid = IndoorRoleSystem::inst() ? IndoorRoleSystem::inst()->GetOnePetUid() : kNone; uid != kNone)
      stops.push_back({Stop::kPet, uid});
  };
  auto wish = [&] {
    // The shelf is stored even when it is -1, because shopperRambleEndComplete uses that to tell
    // that he could not get there.
    int uid = _shopper->rambleTargetShelfUid = ShelfWithWish();
    if (uid != kNone) stops.push_back({Stop::kShelf, uid});
  };
  switch (_shopper->rambleType) {
    case Type::look_1:
      decors(1 + RandomBelow(3));
      break;
    case Type::look_2:
      decors(1);
      break;
    case Type::have_ramble_1:
      wish();
      break;
    case Type::look_3:
    case Type::have_ramble_2:
      decors(1);
      wish();
      break;
    case Type::have_ramble_3:
      // The shelf with his wish is left out here so that he comes to it last. If there is none, -1
      // is excluded, which is no shelf.
      shelves({ShelfWithWish()});
      wish();
      break;
    case Type::notHave_ramble_1:
      // Wipes the wish in the record itself, not in a copy. Unless he chooses something on the
      // way, the event at the end carries 0.
      _shopper->shopperData->data.targetEquipUid.clear();
      _shopper->shopperData->data.targetEquipId = 0;
      shelves({});
      break;
    case Type::pet_ramble_1:
      pet();
      wish();
      break;
    case Type::pet_ramble_2:
      pet();
      decors(1);
      wish();
      break;
    default:
      break;
  }
  return stops;
}

int ShopperRambleState::ShelfWithWish() {
  // Goes by the kind of equipment, so any shelf that holds one will do; the next method asks for
  // one particular piece.
  return FirstWithRoom(Shop().GetShelfUidsByEquipId(Record().targetEquipId));
}

int ShopperRambleState::GetTargetShelfByEquipUid(const std::string& targetEquipUid) {
  return FirstWithRoom(Shop().GetShelfUidsByEquipUid(targetEquipUid));
}

void ShopperRambleState::shopperRambleEndComplete() {
  // These three behaviours never call wish in Route, so a missing target shelf is normal for them
  // and no reason to complain.
  bool needsShelf = _shopper->rambleType != Type::look_1 && _shopper->rambleType != Type::look_2 &&
                    _shopper->rambleType != Type::notHave_ramble_1;
  if (needsShelf && _shopper->rambleTargetShelfUid == kNone) {
    // Lifts the limit first, or MayTalk could swallow the complaint of someone who has used up his
    // lines.
    _shopper->rambleTalkeCountLimit = -1;
    _shopper->Say(TalkConditionType::shopper_cantMoveToTargetShelf);
  }
  // What he picked at a shelf comes before what he came for.
  int wish = _shopper->rambleTargetEquipId ? _shopper->rambleTargetEquipId : Record().targetEquipId;
  Trigger(GameEventType::ShopperEvent::SHOPPER_BUY_CONFIRM, _shopper->shopperUid, "", wish);
  // The customer is passed as a parameter and not captured, since a parameter lives in the routine
  // while captures go with the lambda.
  Begin([](Ref<Shopper> shopper) -> Routine {
    // If nothing has moved him on after 2 seconds he gives up. A late answer can still bring a new
    // customer back, as OnDataChange accepts one who is leaving.
    co_await Seconds(kAnswer);
    shopper->SetState(MachineShopperState::leave);
  }(_shopper));
}

}  // namespace game
