/*
 * Drives the player's own figure: it dresses him, finds his ways, turns him towards things and
 * shows words or the achievement bubble above his head. The number of waiting customers and
 * changes to the shop choose the state, and the state then calls the ways and looks here. A walk
 * reports its end through one handler that the current state sets. His figure may come later than
 * he does, so whatever turns or dresses him first checks that it is there.
 */
#include "client/characters/Shopkeeper.h"

#include "client/assets/AtlasAssetHandler.h"
#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/ShopkeeperStates.h"
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/figures/SpineUtils.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"

namespace game {
namespace {

constexpr int kNone = -1;

// Reads the player's data afresh at each call, so a change of clothes shows up without being
// passed in.
CharacterManager::Looks PlayerLooks() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  auto gender = EGender(player.gender);
  return {CharacterManager::inst()->GetPeopleShapeNudeSpinePath(gender),
          SpineUtils::RoleDressToUintList(player.userDress), gender};
}

// Null without a map too, so turning to a piece then does nothing.
Furniture* FurnitureOf(int uid) { return IndoorMap::inst() ? IndoorMap::inst()->GetFunitures(uid) : nullptr; }

Pet* PetOf(int uid) {
  return IndoorRoleSystem::inst() ? IndoorRoleSystem::inst()->GetPetByUid(uid) : nullptr;
}

}  // namespace

void Shopkeeper::Init() {
  IndoorRole::Init();
  GetNode()->SetName("Shopkeeper");
  _machine.Init(MakeStates<ShopkeeperOnCounterRoundState, ShopkeeperRambleState, ShopkeeperToCounterState,
                           ShopkeeperOnGuideState>(&ShopkeeperState::_shopkeeper, this));
  CreateFigure(PlayerLooks(), [this] {
    UpdateSortingOrder();
    PlayRandom(kIndoorRoleActionType::normal_standby);
    _character->SetDirection(RoleDirectionType::Left);
    if (CheckIsRoundCounter()) FaceToCounter();
    // Clothes changed while the figure was being made are put on now, and the mark is cleared so
    // that this happens once.
    if (std::exchange(isRedressed_, false)) ChangeClothing();
  });
}

void Shopkeeper::ChangeClothing() {
  // Without a figure only the wish is kept; Init's callback carries it out.
  if (!_character) {
    isRedressed_ = true;
    return;
  }
  auto looks = PlayerLooks();
  CharacterManager::inst()->ReSetFullCharacter(_character, looks.body, looks.dressIds, looks.gender, true);
}

void Shopkeeper::SetRoundCounterShopperNum(int count) {
  // A count below zero is taken as zero.
  _roundCounterShopperNum = std::max(count, 0);
  auto state = GetCurState();
  // On his way or in the tutorial only the count is stored, so neither is interrupted.
  if (state == MachineShopkeeperState::toCounter || state == MachineShopkeeperState::inGuide) return;
  // Going from 0 to 1 while he rambles calls him to the counter; going back to 0 lets him ramble.
  // A count of 0 while he already rambles changes nothing, so his walk goes on.
  if (_roundCounterShopperNum > 0)
    SetState(MachineShopkeeperState::onCounterRound);
  else if (state != MachineShopkeeperState::ramble)
    SetState(MachineShopkeeperState::ramble);
}

// ---- Ways

bool Shopkeeper::GoTo(const MapCell& target, size_t atLeast) {
  auto path = IndoorMap::inst()->FindPath(currCellPos, target);
  // A path shorter than the caller asks for counts as no way, and he stays as he was.
  if (path.size() < atLeast) return false;
  move(path);
  return true;
}

bool Shopkeeper::MoveToFurniture(int furnitureUid) {
  if (furnitureUid == kNone) return false;
  MapCell target = IndoorMap::inst()->GetFurnitureFrontPos(furnitureUid);
  // The cell (0, 0, 0) means there is no place to stand, so it is ruled out before a path is
  // sought.
  if (target != MapCell() && GoTo(target, 1)) return true;
  Logger::Debug("<color=#ff0000> Error Log: ____店主无法前往该家具 当前位置：", currCellPos.x, " ",
                currCellPos.y, "   家具uid ： ", furnitureUid, "  家具位置：", target.x, " ", target.y,
                "</color>");
  return false;
}

bool Shopkeeper::MoveToPet(int petUid) {
  Pet* pet = PetOf(petUid);
  if (!pet) return false;
  MapCell target = pet->GetFreePos();
  if (target != MapCell() && GoTo(target, 1)) return true;
  Logger::Debug("<color=#ff0000> Error Log: ____店主无法前往该宠物 当前位置：", currCellPos.x, " ",
                currCellPos.y, "   宠物Id ： ", petUid, "  宠物位置：", target.x, " ", target.y, "</color>");
  return false;
}

bool Shopkeeper::MoveToRandomPos() {
  // The free place comes in indoor cells and has to be turned into map cells for the path. With a
  // minimum of 2, a path of a single cell is refused.
  return GoTo(MapUtils::IndoorCellposToMapCellPos(IndoorMap::inst()->GetFreeGridPos()), 2);
}

bool Shopkeeper::moveToCounter() {
  MapCell place = IndoorMap::inst()->GetCounterOperationPos();
  if (currCellPos != place) return GoTo(place, 1);
  // His cell is still the counter's although he is walking, so a path of just this cell replaces
  // the old one and brings him back to its centre.
  if (isMoving()) move({place});  // he has just set out
  return true;
}

// ---- Looking

void Shopkeeper::Face(const MapCell& from, const MapCell& to) {
  if (_character) _character->SetDirection(getDir(from, to));
}

// With his face to the customers, whichever way the counter stands.
void Shopkeeper::FaceToCounter() {
  auto counter = ShopDataProxy::inst()->GetCounter();
  if (_character && counter)
    _character->SetDirection(counter->dir ? RoleDirectionType::Negative : RoleDirectionType::Right);
}

void Shopkeeper::FaceToFurniture(int furnitureUid) {
  if (Furniture* furniture = FurnitureOf(furnitureUid))
    Face(currCellPos, MapUtils::IndoorCellposToMapCellPos(furniture->cellpos));
}

void Shopkeeper::FaceToPet(int petUid) {
  if (Pet* pet = PetOf(petUid)) Face(currCellPos, pet->currCellPos);
}

void Shopkeeper::FaceToShopper(const Vec3& shopperPosition) {
  if (isMoving()) return;
  // Takes his cell from the node's position, and moves the shopper's cell by one in y before
  // comparing: a shopper in (4, 6) is looked at as if in (4, 7).
  Face(MapUtils::WorldPosToCellPos(GetNode()->WorldPosition()),
       MapUtils::WorldPosToCellPos(shopperPosition) + MapCell{0, 1, 0});
}

// ---- After the shop has been changed

bool Shopkeeper::CheckIsRoundCounter() { return currCellPos == IndoorMap::inst()->GetCounterOperationPos(); }

void Shopkeeper::OnDesignChanged() {
  auto state = GetCurState();
  // These two don't depend on his standing at the counter, so a changed shop leaves them alone.
  if (state == MachineShopkeeperState::ramble || state == MachineShopkeeperState::inGuide) return;
  if (!CheckIsRoundCounter()) return SetState(MachineShopkeeperState::toCounter);
  FaceToCounter();
  if (state != MachineShopkeeperState::onCounterRound) SetState(MachineShopkeeperState::onCounterRound);
}

void Shopkeeper::RefreshCurCellPos() {
  IndoorMap* map = IndoorMap::inst();
  MapCell cell = MapUtils::MapCellPosToIndoorCellpos(currCellPos);
  int flags = map->GetIndoorGridFlags(cell.x, cell.y);
  // The flags are compared as a whole, so a cell that holds his mark together with something else
  // counts as occupied. He is then put into a free cell at once, without walking, and that cell
  // gets his mark.
  if (flags != 0 && flags != int(kTileGroupType::Counter) && flags != kShopkeeperMark) {
    SetCellPos(MapUtils::IndoorCellposToMapCellPos(map->_FindFreeCell(cell, 1, 1, true, false)));
    UpdateSortingOrder();
    TakeCell();
  } else if (flags == 0) {
    // Nothing stands here, not even his own mark, so the cell is marked for him.
    TakeCell();
  }
  CheckIsRoundCounter() ? FaceToCounter() : OnDesignChanged();
  // His way may lead through what is new.
  if (GetCurState() != MachineShopkeeperState::ramble || !isMoving()) return;
  stopMove();
  SetState(MachineShopkeeperState::ramble);
}

void Shopkeeper::onPosChgHandler(const Vec3& pos) {
  IndoorRole::onPosChgHandler(pos);
  // Moving about within the marked cell keeps it; the first position in another cell gives it up.
  if (!taken_.Is(MapUtils::MapCellPosToIndoorCellpos(currCellPos))) taken_.Free();
}

// The handler is called through a copy because it may clear or replace the member while it runs,
// as the ramble state's does, and that would destroy the function in the middle of its own call.
void Shopkeeper::onMoveEndComplete() {
  IndoorRole::onMoveEndComplete();
  // It may set the next one.
  if (auto handler = onMoveEndCompleteHandler) handler();
}

// ---- Above his head

void Shopkeeper::ShowAcheivementBubble() {
  if (!gameFacts.hasNewAchievement()) return;
  // Set before the check for talking, so that the end of his words finds it and brings the bubble
  // up then.
  isShowingAcheivement = true;
  if (isTalking()) return;  // it comes after his words
  constexpr float kInBubble = 0.6f;
  auto with = [this](const char* picture, auto use) {
    AtlasAssetHandler::inst()->GetAtlasSprite("main_atlas", picture,
                                              Bind(this, [this, use](const std::shared_ptr<GSprite>& sprite) {
                                                // Asked again when the picture is there: he may have
                                                // begun to talk, or the bubble may have been put
                                                // away, since it was requested.
                                                if (isShowingAcheivement && !isTalking())
                                                  use(sprite->sprite());
                                              }));
  };
  with("zhuejiemian_qipao2", [this](const auto& background) { SetSpBgIcon(background); });
  with("zhuejiemian_iconchenjiu",
       [this](const auto& icon) { ShowSpPop(icon, 1, false, false, Color(), false, kInBubble); });
  SetBubbleClickHandler([] { Trigger(GameEventType::AcheivementEvent::SHOWUI_ACHEIVEMENTUI); });
}

void Shopkeeper::HideAcheivementBubble() {
  // Does nothing unless the achievement is marked as showing, so a needless call can't take his
  // words away.
  if (!std::exchange(isShowingAcheivement, false)) return;
  HidePopup();
  _attacher->SetTouchable(false);
}

void Shopkeeper::Talk(const std::string& msg, const std::function<void()>& talkComplete) {
  // The bubble's click handler stays set, so touch is turned off before the words take its place.
  _attacher->SetTouchable(false);
  IndoorRole::Talk(msg, [this, talkComplete] {
    // The caller goes first. If he hides the achievement, the bubble stays away, and if he starts
    // new words, it waits for the end of those.
    if (talkComplete) talkComplete();
    if (isShowingAcheivement) ShowAcheivementBubble();
  });
}

}  // namespace game
