#include "client/characters/Passerby.h"

#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/SpineUtils.h"
#include "client/config/GameFacts.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/IndoorMap.h"
#include "engine/ui/LayoutFile.h"

namespace game {
namespace {

constexpr int kWeapon = 1;  // type of a drawing
// Where the street ends, in map rows.
constexpr int kFarEnd = 38, kNearEnd = -10;

bool IsInShop() { return gameFacts.state() == kGameState::Shop; }

struct PasserbyState : StateBase {
  PasserbyState(Passerby* p, MachinePasserbyState s) : passerby(p), state(s) {}
  int getState() const override { return int(state); }

  Passerby* passerby;
  MachinePasserbyState state;
};

struct PasserbyOnWaitState : PasserbyState {
  explicit PasserbyOnWaitState(Passerby* p) : PasserbyState(p, MachinePasserbyState::wait) {}
  void onEnter(const StateInfo*) override {
    passerby->SetVisible(false);
    passerby->stopMove();
    if (IndoorRoleSystem::inst()) IndoorRoleSystem::inst()->SetPasserbyOriCachePos(passerby->passerbyUid);
  }
};

struct PasserbyOnCreateState : PasserbyState {
  explicit PasserbyOnCreateState(Passerby* p) : PasserbyState(p, MachinePasserbyState::onCreate) {}
  void onEnter(const StateInfo*) override {
    const StreetRoleOriPosConfig& from = *passerby->data.config;
    MapCell cell;
    if (IndoorRoleSystem* street = IndoorRoleSystem::inst()) {
      cell = street->GetPasserbyOriCachePos(passerby->passerbyUid);
      street->DelPasserbyOriCachePos(passerby->passerbyUid);
    }
    passerby->SetVisible(true);
    passerby->SetCellPos(cell == MapCell() ? MapCell{from.pos_x, from.pos_y} : cell);
    if (passerby->Character())
      passerby->Character()->SetDirection(from.direction ? RoleDirectionType::Right
                                                         : RoleDirectionType::Left);
    passerby->UpdateSortingOrder();
    passerby->SetState(MachinePasserbyState::toLeave);
  }
};

struct PasserbyToLeaveState : PasserbyState {
  explicit PasserbyToLeaveState(Passerby* p) : PasserbyState(p, MachinePasserbyState::toLeave) {}
  void onEnter(const StateInfo*) override { canLeave = false; }
  void onUpdate() override {
    if (canLeave) {
      if (!passerby->isMoving() && IndoorRoleSystem::inst())
        IndoorRoleSystem::inst()->RemovePasserby(passerby->passerbyUid);
      return;
    }
    if (!IndoorMap::inst()) return;
    const StreetRoleOriPosConfig& from = *passerby->data.config;
    auto path =
        IndoorMap::inst()->FindPath(passerby->currCellPos, {from.pos_x, from.direction ? kFarEnd : kNearEnd});
    canLeave = path.size() > 1;
    if (passerby->isVisible != canLeave) passerby->SetVisible(canLeave);
    if (canLeave) passerby->move(path);
  }

  bool canLeave = false;
};

}  // namespace

// ---- Passerby

void Passerby::Init() {
  IndoorRole::Init();
  GetNode()->SetName("Passerby");
  _machine.Init({std::make_shared<PasserbyOnWaitState>(this), std::make_shared<PasserbyOnCreateState>(this),
                 std::make_shared<PasserbyToLeaveState>(this)});
}

void Passerby::SetData(int uid, const PasserbyData& itsData) {
  passerbyUid = uid;
  data = itsData;
  creatRole();
}

void Passerby::creatRole() {
  uint32_t level = uint32_t(UserDataProxy::inst()->playerData->level);
  if (_character && level == creatShopkeeperLv) return onCreateEnd();
  creatShopkeeperLv = level;

  EGender gender;
  std::vector<int> looks, equips;
  dressconfigManager::inst()->GetRandomDressList(gender, looks, equips);
  int weapon = -1;
  for (int id : equips)
    if (auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfgByEquipId(id);
        drawing && drawing->type == kWeapon) {
      weapon = drawing->sub_type;
      break;
    }
  CharacterManager* figures = CharacterManager::inst();
  if (_character)
    return figures->ReSetFullCharacterByHero(
        _character, gender, equips, looks, true,
        Bind(this, [this, weapon](DressUpBase*) { placeWeapon(weapon); }));
  CreateFigure(figures->LooksOfHero(gender, equips, looks), [this, weapon] { placeWeapon(weapon); });
}

void Passerby::placeWeapon(int weaponEquipType2) {
  Run([](Passerby* self, int type) -> Routine {
    co_await Until([self] { return !self->_character || !self->_character->isInDressing(); });
    const EquipClassification* place =
        type < 0 ? nullptr : EquipConfigManager::inst()->GetEquipTypeByID(type);
    if (place && self->_character) {
      EGender gender = self->_character->gender;
      bool isMan = gender == EGender::Male;
      std::string motion;
      for (bool isFront : {true, false}) {
        using Names = StaticConstants;
        const char* hand = isFront ? isMan ? Names::man_weapon_slotName : Names::woman_weapon_slotName
                           : isMan ? Names::man_weapon_slotName_back
                                   : Names::woman_weapon_slotName_back;
        self->_character->AttToAnotherSlot(
            hand, SpineUtils::GetPlaceWeaponSlotName(gender, EquipSubType(type), isFront, motion),
            place->GetSlotRotation(gender, isFront), place->GetSlotPos(gender, isFront),
            place->GetSlotScale(gender, isFront), isFront);
      }
    }
    self->onCreateEnd();
  }(this, weaponEquipType2));
}

void Passerby::onCreateEnd() {
  SetState(IsInShop() ? MachinePasserbyState::onCreate : MachinePasserbyState::wait);
}

void Passerby::onMoveStepComplete(const Vec3& curPos, const Vec3& nextPos) {
  SortAt(kWalkingLift);
  if (_character)
    _character->SetDirection(
        getDir(MapUtils::WorldPosToCellPos(curPos), MapUtils::WorldPosToCellPos(nextPos)));
}

// ---- PasserByPoolMgr

Passerby* PasserByPoolMgr::Create() {
  Node* node = BuildScene("shop/Passerby", GetNode());
  return node ? node->Get<Passerby>() : nullptr;
}

void PasserByPoolMgr::initPasserByModels() {
  isInit = true;
  for (int i = 0; i < initNum; ++i) passerbyPool.push_back(Create());
}

Passerby* PasserByPoolMgr::GetPassBy(const PasserbyData& data) {
  if (!IsInShop()) return nullptr;
  if (!isInit) initPasserByModels();
  std::erase(passerbyPool, nullptr);
  Passerby* passerby = passerbyPool.empty() ? Create() : passerbyPool.back().Get();
  if (!passerbyPool.empty()) passerbyPool.pop_back();
  passerby->SetData(passerbyUid++, data);
  return passerby;
}

void PasserByPoolMgr::RecyclePasserby(Passerby* passerby) {
  passerby->SetState(MachinePasserbyState::wait);
  passerby->GetNode()->SetPosition({1000, 0});
  passerbyPool.push_back(passerby);
}

}  // namespace game
