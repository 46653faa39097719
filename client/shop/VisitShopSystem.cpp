/*
 * Takes the player into the shop of another and back. `EnterShop` notes the present state and
 * sends the request; the answer reaches `OnRequestUserDataEnd`, which changes the state, and
 * `ShowShop` then builds the room from the stored data. The owner and the camera come last, as
 * both depend on the counter found among the furniture. The state to return to is static, so that
 * the static `GoBack` can read it.
 */
#include "client/shop/VisitShopSystem.h"

#include "client/config/GameFacts.h"
#include "client/config/RoleConfig.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/figures/CharacterManager.h"
#include "client/figures/SpineUtils.h"
#include "client/net/NetworkManager.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/MapFigure.h"
#include "client/shop/VisitShopEntity.h"
#include "client/stores/UserDetailDataProy.h"
#include "client/ui/FGUI.h"
#include "client/ui/Limits.h"

namespace game {

void VisitShopSystem::AddListeners() {
  EventController::inst()->AddListener(GameEventType::VisitShopEvent::VISIT_ENTER_SHOP, this,
                                       &VisitShopSystem::EnterShop);
  UserDetailDataProy::inst()->onVisitData.Add(Stay(), [this] { OnRequestUserDataEnd(); });
  UserDetailDataProy::inst()->onRefused.Add(Stay(), TellRefusal);
}

void VisitShopSystem::EnterShop(const std::string& userId) {
  constexpr float kMaskSeconds = 2;
  // Not when the answer comes: he may be on his way elsewhere by then.
  kGameState here = gameFacts.state();
  // From one visited shop to the next the old value stays: town, shop A, shop B, and `GoBack`
  // leads to the town. A visit begun while loading returns to the state Shop.
  if (here != kGameState::VisitShop) cameFrom_ = here == kGameState::Loading ? kGameState::Shop : here;
  if (FGUI* ui = FGUI::inst()) ui->showGlobalMask(kMaskSeconds);
  RequestUserData(userId);
}

void VisitShopSystem::RequestUserData(const std::string& userId) {
  Send(Of(&Request_User_Detail::userId, userId));
}

void VisitShopSystem::GoBack() { HotfixBridge::inst()->ChangeState({cameFrom_, false}); }

void VisitShopSystem::OnRequestUserDataEnd() {
  if (NetworkManager::inst()->KeepAlivePause) return;  // a fight has begun meanwhile
  HotfixBridge::inst()->ChangeState({kGameState::VisitShop, false});
}

// The owner waits behind his counter.
static void ShowOwner(const UserData& owner, const VisitShopEntity& counter) {
  constexpr Vec2 kPlace = StaticConstants::shopKeeperPoint;
  MapCell behind{int(kPlace.x), int(kPlace.y), 0};
  // The place is given relative to an unturned counter. For a turned one the axes swap, so an
  // offset of {1, 2} becomes {2, 1}.
  if (counter.dir) std::swap(behind.x, behind.y);
  MapCell cell = MapUtils::IndoorCellposToMapCellPos(counter.cellpos + behind);
  auto direction = counter.dir ? RoleDirectionType::Left : RoleDirectionType::Right;
  auto gender = EGender(owner.gender);
  CharacterManager* people = CharacterManager::inst();
  // The figure may come later, so the callback holds copies of the cell, the direction and the
  // gender and does not touch the counter.
  people->GetCharacter<DressUpSystem>(
      people->GetPeopleShapeNudeSpinePath(gender), SpineUtils::RoleDressToUintList(owner.userDress), gender,
      CharacterManager::characterScale, true, Bind(IndoorMap::inst(), [=](DressUpSystem* figure) {
        figure->GetNode()->SetName("owner");
        figure->GetNode()->SetParent(IndoorMap::inst()->GetNode(), false);
        PutOnMap(figure, cell, direction);
        auto* motions = IndoorRoleActionConfigManager::inst();
        figure->Play(motions->GetRandomAction(gender, kIndoorRoleActionType::normal_standby), true);
      }));
}

void VisitShopSystem::ShowShop() {
  IndoorMap* map = IndoorMap::inst();
  const auto& visited = UserDetailDataProy::inst()->currVisitUserData;
  const auto& pets = UserDetailDataProy::inst()->visitedPets;
  if (!map || !visited) return;
  auto shop = Make<IndoorData>();
  shop->setShopData(visited->shopData);
  shop->InitIndoorFloorData(visited->floorData);
  shop->InitIndoorWallPaperData(visited->wallData);
  map->CreateIndoorRoom(visited->userUId, shop, true);
  const VisitShopEntity* counter = nullptr;
  for (const OneFurniture& record : visited->furnitureList) {
    // Left out are pieces without a row, those in storage and those whose cell is off the map.
    const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(record.furnitureId);
    if (!row || kItemState(record.state) == kItemState::Stored ||
        !MapUtils::kEverywhere.Contains(record.x, record.y))
      continue;
    auto* piece = Node::Create("visited", map->indoorFlootNode)->Add<VisitShopEntity>();
    piece->id = record.furnitureId;
    piece->uid = record.furnitureUid;
    piece->dir = record.rotate;
    // The type and `dir` must be set before `setpos`, which reads both to put wall furniture on
    // the shop's edge.
    piece->setType(kTileGroupType(row->type_1));
    piece->setpos(record.x, record.y);
    piece->equipList = record.equipList;
    piece->fLV = record.level;
    // Matched by the uid of the piece, not by its kind, so that two houses of one kind keep their
    // own pets.
    auto pet = std::ranges::find(pets, record.furnitureUid, &OnePetInfo::furnitureUid);
    if (pet != pets.end()) piece->petInfo = *pet;
    piece->create();
    // Should there be several counters, the last one in the list gets the owner and the camera.
    if (piece->type == kTileGroupType::Counter) counter = piece;
  }
  if (counter) ShowOwner(visited->userData, *counter);
  if (D2DragCamera* camera = D2DragCamera::inst()) {
    // The shop's level sets the widest zoom, so this must come before `maxZoom` is read. Without a
    // counter the camera goes to the default cell.
    camera->updateCameMaxZoom(shop->shopLevel, kCameraMoveType::shopExtend);
    camera->camera->size = camera->maxZoom();
    camera->setCameraPositionAndSaveLastPos(MapUtils::CellPosToWorldPos(
        MapUtils::IndoorCellposToMapCellPos(counter ? counter->cellpos : MapCell())));
  }
}

}  // namespace game
