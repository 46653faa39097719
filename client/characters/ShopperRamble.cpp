// A buyer looks around before he asks for the counter.
#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/ShopperStateBase.h"
#include "client/config/HeroConfig.h"
#include "client/config/Pick.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopDataProxy.h"

namespace game {
namespace {

using Type = ShopperRambleType;

constexpr float kAnswer = 2;  // seconds in which the server lets him to the counter
constexpr int kNone = -1;
// Where the rows of "aistroll" for one group of behaviours begin.
enum { kLook = 1000, kHave = 2000, kNotHave = 3000, kPet = 4000 };

// One thing that he goes to see.
struct Stop {
  enum Kind { kShelf, kDecor, kPet } kind;
  int uid;
};
using Stops = std::vector<Stop>;

struct ShopperRambleState : ShopperStateBase {
  explicit ShopperRambleState(Shopper* shopper) : ShopperStateBase(shopper, State::ramble) {
    auto* rows = AITalkProbConfigManager::inst();
    for (int base : {kLook, kHave, kNotHave, kPet}) weights[base] = rows->GetWeights(base, base + 1000);
  }

  void onEnter(const StateInfo*) override {
    _shopper->rambleTalkeCount = _shopper->rambleTargetEquipId = _shopper->rambleCanMovePathNodeNum = 0;
    _shopper->rambleTargetShelfUid = kNone;
    _shopper->rambleTargetEquipUid.clear();
    _shopper->rambleType = Choose();
    SetTalk();
    Begin(Walk(Route()));
  }

  void onExit() override {
    ShopperStateBase::onExit();
    look_.End();
    _shopper->rambleTalkeCount = 0;
  }

 private:
  // ---- What he does

  Type Choose() {
    const OneShopper& record = Record();
    if (record.shopperAIType) return Type(record.shopperAIType);
    bool finds = std::ranges::any_of(ItemBagProxy::inst()->GetOnShelfEquipItems(),
                                     [&](auto& item) { return item->equipid == record.targetEquipId; });
    std::vector<int> groups{finds ? kHave : kNotHave};
    if (Shop().GetOneDecorUid() != kNone) groups.insert(groups.begin(), kLook);
    if (!_shopper->shopperData->isCacheRamble && IndoorRoleSystem::inst() &&
        IndoorRoleSystem::inst()->GetOnePetUid() != kNone)
      groups.push_back(kPet);
    std::vector<int> odds, numbers;
    for (int base : groups)
      for (size_t i = 0; i < weights[base].size(); ++i) {
        odds.push_back(weights[base][i]);
        numbers.push_back(base + int(i) + 1);
      }
    int choice = getRandomValuefromweights(odds);
    return choice < 0 ? Type::none : Type(numbers[choice]);
  }

  void SetTalk() {
    const AITalkProbConfig* row = AITalkProbConfigManager::inst()->GetConfig(int(_shopper->rambleType));
    if (!row) LogError("没有该行为对应的说话概率,行为id : ", int(_shopper->rambleType));
    _shopper->rambleTalkPointByDecor = row ? row->furniture1_probability : 100;
    _shopper->rambleTalkPointByShelf = row ? row->furniture2_probability : 100;
    _shopper->rambleTalkPointByPet = row ? row->pets_probability : 100;
    _shopper->rambleTalkeCountLimit = row ? row->aitalk_times : -1;
  }

  // Without stops he asks for the counter at once.
  Stops Route() {
    Stops stops;
    auto decors = [&](int count) {
      for (int uid : Shop().GetRanDecorUids(count, {})) stops.push_back({Stop::kDecor, uid});
    };
    auto shelves = [&](const std::vector<int>& excluded) {
      for (int uid : Shop().GetRanShelfUids(1 + RandomBelow(3), excluded))
        stops.push_back({Stop::kShelf, uid});
    };
    auto pet = [&] {
      if (int uid = IndoorRoleSystem::inst() ? IndoorRoleSystem::inst()->GetOnePetUid() : kNone; uid != kNone)
        stops.push_back({Stop::kPet, uid});
    };
    auto wish = [&] {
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
        shelves({ShelfWithWish()});
        wish();
        break;
      case Type::notHave_ramble_1:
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

  int ShelfWithWish() {
    for (int uid : Shop().GetShelfUidsByEquipId(Record().targetEquipId))
      if (IndoorMap::inst()->GetFurnitureFrontPos(uid) != MapCell()) return uid;
    return kNone;
  }

  // ---- His way

  Routine Walk(Stops stops) {
    co_await NextFrame();
    for (const Stop& stop : stops) co_await See(stop);
    AskForCounter();
    co_await Seconds(kAnswer);
    _shopper->SetState(State::leave);
  }

  Routine See(Stop stop) {
    bool isPet = stop.kind == Stop::kPet;
    turn.Restart();
    co_await Until([this] { return turn.HasCome(); });
    if (!(isPet ? _shopper->MoveToPet(stop.uid) : _shopper->MoveToFurniture(stop.uid))) co_return;
    if (isPet) look_.Begin(IndoorRoleSystem::inst()->GetPetByUid(stop.uid));
    co_await Until([this] { return !_shopper->isMoving(); });
    MapCell way = _shopper->moveTargetPos - _shopper->currCellPos;
    if (_shopper->Character())
      _shopper->Character()->SetDirection(way.y >= 0 || way.x > 0 ? RoleDirectionType::Left
                                                                  : RoleDirectionType::Right);
    co_await _shopper->Perform(isPet                       ? Act::ornamental_pets
                               : stop.kind == Stop::kShelf ? Act::ornamental_furniture
                                                           : Act::ornamental_shelves);
    if (isPet) React(stop);
    _shopper->PlayRandom(Act::normal_standby);
    co_await Seconds(WorldPar(Par::CustomerLooks));
    if (!isPet) React(stop);
  }

  void AskForCounter() {
    bool needsShelf = _shopper->rambleType != Type::look_1 && _shopper->rambleType != Type::look_2 &&
                      _shopper->rambleType != Type::notHave_ramble_1;
    if (needsShelf && _shopper->rambleTargetShelfUid == kNone) {
      _shopper->rambleTalkeCountLimit = -1;
      _shopper->Say(TalkConditionType::shopper_cantMoveToTargetShelf);
    }
    int wish = _shopper->rambleTargetEquipId ? _shopper->rambleTargetEquipId : Record().targetEquipId;
    Trigger(Events::SHOPPER_BUY_CONFIRM, _shopper->shopperUid, "", wish);
  }

  // ---- What he thinks of it

  void SayMaybe(int chance, TalkConditionType condition) {
    if (randomResult(chance)) _shopper->Say(condition);
  }

  void React(const Stop& stop) {
    if (stop.kind == Stop::kPet) return nearPet(stop.uid);
    auto item = Shop().GetFuriture(stop.uid);
    if (item && item->type == kTileGroupType::Furniture) nearOrnamental(*item);
    if (item && item->type == kTileGroupType::Shelf) nearShelf(*item);
  }

  void nearPet(int uid) {
    SayMaybe(_shopper->rambleTalkPointByPet, TalkConditionType::lookPet);
    Trigger(Events::SHOPPER_LookOrnamental, _shopper->shopperUid, 0, uid);
    look_.End();
  }

  void nearOrnamental(const ShopDesignItem& item) {
    SayMaybe(_shopper->rambleTalkPointByDecor, TalkConditionType::lookSomething);
    Furniture* furniture = IndoorMap::inst()->GetFunitures(item.uid);
    if (Record().energyTimes < 1 || !furniture) return;
    furniture->Admire();
    Trigger(Events::SHOPPER_LookOrnamental, _shopper->shopperUid, item.uid, 0);
  }

  void nearShelf(const ShopDesignItem& shelf) {
    const OneShopper& record = Record();
    int chance = _shopper->rambleTalkPointByShelf;
    if (shelf.equipList.empty()) return SayMaybe(chance, TalkConditionType::shelfIsNull);
    bool hasWish = std::ranges::any_of(shelf.equipList,
                                       [&](auto& equip) { return equip.equipId == record.targetEquipId; });
    if (hasWish && ItemBagProxy::inst()->getEquipNumber(record.targetEquipId) > 0) {
      _shopper->rambleTargetEquipUid = record.targetEquipUid;
      _shopper->rambleTargetEquipId = record.targetEquipId;
      return SayMaybe(chance, TalkConditionType::optGood);
    }
    if (shelf.uid != _shopper->rambleTargetShelfUid) return SayMaybe(chance, TalkConditionType::notOptGood);
    if (!IsSpecial()) ChooseOther(shelf, chance);
  }

  // What he came for has gone: he takes something else that he can use.
  void ChooseOther(const ShopDesignItem& shelf, int chance) {
    auto kinds = HeroProfessionConfigManager::inst()->GetAllFieldEquipId(Record().shopperId);
    std::vector<const ShelfEquip*> fitting;
    for (const ShelfEquip& equip : shelf.equipList) {
      auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfgByEquipId(equip.equipId);
      if (drawing && ItemBagProxy::inst()->GetEquipItem(equip.equipUid) &&
          std::ranges::count(kinds, drawing->sub_type))
        fitting.push_back(&equip);
    }
    const ShelfEquip* choice = ListExstensions::GetRandomElement(fitting);
    if (!choice) return SayMaybe(chance, TalkConditionType::notOptGood);
    _shopper->rambleTargetEquipUid = choice->equipUid;
    _shopper->rambleTargetEquipId = choice->equipId;
    SayMaybe(chance, TalkConditionType::optGood);
  }

  std::map<int, std::vector<int>> weights;  // by the group's first number
  PetLook look_;
  WayTurn turn;
};

}  // namespace

std::shared_ptr<StateBase> MakeShopperRambleState(Shopper* shopper) {
  return std::make_shared<ShopperRambleState>(shopper);
}

}  // namespace game
