// Who lives on the shop's map.
#include "client/characters/IndoorCanLockWorker.h"
#include "client/characters/Passerby.h"
#include "client/characters/Pet.h"
#include "client/characters/Shopkeeper.h"
#include "client/characters/Shopper.h"
#include "client/characters/StreetDrop.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"

namespace game {

Shopkeeper* IndoorMap::CreateShopkeeper() {
  return BuildScene("shop/Shopkeeper", GetNode())->Get<Shopkeeper>();
}

// The first choice that fits wins: the special cell for certain new customers, then the saved
// cell, then the start point for new ones. Others go before the counter or, failing that, to a
// free cell. The result is a map cell; indoor cells serve only to ask the grid.
MapCell IndoorMap::GetShopperStart(const ShopperData& data, bool isNew) {
  constexpr Vec2 special = StaticConstants::specialRoleInitPos;
  if (isNew && (data.data.isGuide == 1 || data.data.shopperComeType == 1))
    return {int(special.x), int(special.y), 0};
  if (auto saved = Shopper::SavedCell(data.data.shopperUid)) {
    // Something may stand there by now.
    MapCell cell = MapUtils::MapCellPosToIndoorCellpos(*saved);
    bool isInside = Shop().GetIndoorSize().Contains(cell.x, cell.y);
    // Inside the shop a saved cell counts only if it bears no flags. Outside it the grid is not
    // asked, and only a new customer may begin there.
    if (isInside ? GetIndoorGridFlags(cell.x, cell.y) == 0 : isNew) return *saved;
  }
  if (isNew) return GetStartPoint();
  MapCell front = GetCounterFrontPos();
  // A cell equal to the default one means that there is no place before the counter.
  return front != MapCell() ? front : MapUtils::IndoorCellposToMapCellPos(GetFreeGridPos());
}

Shopper* IndoorMap::CreateShopper(const std::shared_ptr<ShopperData>& data, bool isNew) {
  auto* shopper = BuildScene("shop/Shopper", actorRoot)->Get<Shopper>();
  shopper->SetCellPos(GetShopperStart(*data, isNew));
  // TakeCell needs `currCellPos`, which SetCellPos has just written, so these two cannot change
  // places. A new customer takes no cell here.
  if (!isNew) shopper->TakeCell(MapUtils::MapCellPosToIndoorCellpos(shopper->currCellPos));
  shopper->SetData(data, isNew);
  return shopper;
}

Passerby* IndoorMap::CreatePasserby() { return BuildScene("shop/Passerby")->Get<Passerby>(); }

Pet* IndoorMap::CreatePet(const std::shared_ptr<PetData>& data) {
  Pet* pet = BuildScene("shop/Pet", petRoot)->Get<Pet>();
  pet->SetData(data);
  return pet;
}

IndoorCanLockWorker* IndoorMap::CreateIndoorCanLockWorker(int workerId) {
  auto* worker = BuildScene("shop/JobSeeker", workerCanLockRoot)->Get<IndoorCanLockWorker>();
  // The worker is returned while his figure may still be in the making; he goes to his cell when
  // it is ready.
  worker->SetData(workerId);
  return worker;
}

StreetDrop* IndoorMap::CreateStreetDropItem(const std::shared_ptr<StreetDropData>& data) {
  constexpr float kIconScale = 0.38f;
  // Set before SetData, so that the item meets its data in the waiting state. The data is shared,
  // so the caller sees the change too.
  data->state = StreetDropState::waitPick;
  auto* item = BuildScene("shop/StreetDrop", streetDropRoot)->Get<StreetDrop>();
  item->SetData(data, kIconScale);
  return item;
}

Node* IndoorMap::CreateIndoorStoryRole() { return BuildScene("shop/Friend", storyRoleRoot); }

}  // namespace game
