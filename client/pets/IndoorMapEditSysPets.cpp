// A close look at one pet house: its pet, and the shopkeeper beside it.
#include "client/config/RoleConfig.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/figures/SpineUtils.h"
#include "client/pets/PetViews.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/shop/MapFigure.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIManager.h"

namespace game {
namespace {

// Stands it on a cell; it looks at the other one.
void Place(DressUpSystem* figure, const MapCell& cell, const MapCell& other) {
  // From (2,3) towards (2,5) the way is (0,2), which looks left; the other figure gets (0,-2) and
  // looks right, so two figures placed with swapped cells face each other. On the same row a
  // greater x means right, and equal cells mean left.
  MapCell way = other - cell;
  bool looksLeft = way.y > 0 || (way.y == 0 && way.x <= 0);
  figure->SetActive(true);
  PutOnMap(figure, cell, looksLeft ? RoleDirectionType::Left : RoleDirectionType::Right);
}

}  // namespace

void IndoorMapEditSys::lookPetHouse(const IndoorData::Item& house) {
  constexpr float kAboveFeet = 0.55f;  // heads are seen too when the screen lies on its side
  IndoorMap* map = IndoorMap::inst();
  Ref<Furniture> furniture = map && house ? map->GetFunitures(house->uid) : nullptr;
  // Checked before anything is changed: without the map or the piece of furniture the shop stays
  // in its present mode.
  if (!furniture) return;
  // Set before the figures are asked for, as ShowFigure only finishes them in this mode, and
  // exitLookPetHouse only works in it.
  shopDesignMode = DesignMode::LookPetHouse;
  PetDataProxy::inst()->isLookingAtHouse = true;
  Tell("HideUI_GuideTask");
  Trigger(GameEventType::MainlineTaskEvent::HIDEMAINLINEUI);
  map->MapGridLineVisible(false);
  Release();
  HideRole();
  // Everything is hidden first and the one house shown again after it; the other way round it
  // would vanish with the rest.
  map->SetFurnituresVisible(false);
  furniture->SetVisible(true);
  if (D2DragCamera* camera = D2DragCamera::inst())
    camera->LookToPosition(furniture->GetNode()->WorldPosition() + Vec3{0, kAboveFeet},
                           GUIManager::Shown<PetHouseDesignView>(), camera->minZoom(), {}, false,
                           Ease::kOutSine);
  Tell("ShowUI_PetHouseDesignUI", PetDataProxy::inst()->GetPetDataByFurnitureUid(house->uid));
  // True has the shopkeeper dressed anew on every visit, as the player's clothes may have changed
  // since the last one.
  ShowPethouseCharacter(furniture, true);
}

// Takes back what lookPetHouse did. In another mode it does nothing, so a second call does no
// harm.
void IndoorMapEditSys::exitLookPetHouse() {
  if (shopDesignMode != DesignMode::LookPetHouse) return;
  // Left before the figures are hidden: one whose dressing ends later finds the other mode and
  // stays out of sight.
  shopDesignMode = DesignMode::normal;
  PetDataProxy::inst()->isLookingAtHouse = false;
  Trigger(GameEventType::SHOW_FurnitureNumLimit, false);
  auto tell = [](const char* event) { Tell(event); };
  tell("HideUI_GuideTask");
  ShowRole();
  // The map may be gone by now; the windows and the tasks are still put in order.
  if (IndoorMap* map = IndoorMap::inst()) map->SetFurnituresVisible(true);
  tell("HideUI_ShopDesignUI");
  tell("HideUI_PetHouseDesignUI");
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->RestorePositionAndOrthgraphicSize();
  hidePethouseCharacter();
  using Tasks = GameEventType::MainlineTaskEvent;
  Trigger(Tasks::SETTIMERRESET, true);
  Trigger(Tasks::REFRESHTASKDATA, false);
}

// Only hides them. Both are kept, so that ShowFigure can dress them again on the next visit
// without creating new ones.
void IndoorMapEditSys::hidePethouseCharacter() {
  for (auto& figure : {petHouse_shopkeeper, petHouse_pet})
    if (figure) figure->SetActive(false);
}

// Puts the pet on the house's own cell and the shopkeeper on the first free one the house offers.
// With no free one his cell is a default MapCell.
void IndoorMapEditSys::ShowPethouseCharacter(Furniture* house, bool shopkeeperNeedChg) {
  auto free = house->GetFreePos();
  MapCell keeperCell = free.empty() ? MapCell() : free[0];
  MapCell petCell = MapUtils::IndoorCellposToMapCellPos(house->cellpos);
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  auto gender = EGender(player.gender);
  CharacterManager* people = CharacterManager::inst();
  // A shopkeeper who exists already is dressed again only on request, while the pet is set up at
  // each call, since each house may have another one.
  if (!petHouse_shopkeeper || shopkeeperNeedChg)
    ShowFigure(petHouse_shopkeeper, "petHouse_shopkeeper",
               {people->GetPeopleShapeNudeSpinePath(gender),
                SpineUtils::RoleDressToUintList(player.userDress), gender},
               [=](DressUpSystem* keeper) {
                 // Runs once he is dressed, which may be after this method has returned; gender
                 // and cells are therefore copied into the lambda.
                 keeper->Play(IndoorRoleActionConfigManager::inst()->GetRandomAction(
                                  gender, kIndoorRoleActionType::normal_standby),
                              true);
                 Place(keeper, keeperCell, petCell);
               });
  auto pet = PetDataProxy::inst()->GetPetDataByFurnitureUid(house->uid);
  if (pet) PetDataProxy::inst()->SetPethouseNeedFeedTipsFlag(pet->petUid, false);  // the player sees it
  const PetConfig* row = pet ? pet->petCfg : nullptr;
  // Without a pet in the house, or without its config row, no pet is set up and the shopkeeper's
  // part is not affected.
  if (row)
    ShowFigure(petHouse_pet, "petHouse_pet", people->LooksOfModel(row->model), [=](DressUpSystem* figure) {
      PlayPet(figure);
      // The cells are swapped against the shopkeeper's call, which turns the two towards each
      // other.
      Place(figure, petCell, keeperCell);
    });
}

// Creates the figure on first use and writes it into the member that was passed in, so later calls
// only change its looks. `ready` then gets the dressed figure, to set it moving and put it in its
// place.
void IndoorMapEditSys::ShowFigure(Ref<DressUpSystem>& figure, const std::string& name,
                                  const CharacterManager::Looks& looks,
                                  const std::function<void(DressUpSystem*)>& ready) {
  auto* people = CharacterManager::inst();
  if (!figure) {
    figure = static_cast<DressUpSystem*>(people->CreateFigureObjectSync(nullptr, false));
    figure->GetNode()->SetName(name);
    // Needs a map, which is not checked here: lookPetHouse has done so before it comes this way.
    figure->GetNode()->SetParent(IndoorMap::inst()->GetNode(), false);
    figure->GetNode()->SetScale(CharacterManager::characterScale);
  }
  people->ReSetCharacter(figure, looks.body, looks.dressIds, looks.gender, true,
                         Bind(figure, [this, ready](DressUpBase* dressed) {
                           // The player may have left while the figure was being dressed. `ready`
                           // ends in Place, which would make it visible again in the ordinary
                           // shop.
                           if (shopDesignMode == DesignMode::LookPetHouse)
                             ready(static_cast<DressUpSystem*>(dressed));
                         }));
}

}  // namespace game
