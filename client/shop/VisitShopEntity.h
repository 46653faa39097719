#pragma once
#include "client/messages/PetRecords.h"
#include "client/shop/Entity.h"
#include "client/shop/ShelfDisplay.h"

namespace game {

// A piece of furniture in a shop that the player visits: to be looked at only. Whoever makes it fills the fields and
// calls create.
class VisitShopEntity : public Entity {
  SCRIPTED
 public:
  std::vector<ShelfEquip> equipList;  // on a shelf
  int fLV = 1;                        // its level
  std::optional<OnePetInfo> petInfo;  // who lives in this pet house

  virtual void setType(kTileGroupType wanted) { type = wanted; }
  virtual void setpos(int x, int y) { SetCellPosInt({x, y, 0}); }
  void create() override;
  void SetCellPosInt(const MapCell& cell) override;

  void Awake() override { actorPosCrl = GetNode()->GetOrAdd<ActorPosCrl>(); }

 private:
  virtual void OnLoaded(Node* model);
  virtual void ResetShelfData();
  virtual void UpdateSortingLayer();
  virtual void CreatPet();

  Ref<ActorPosCrl> actorPosCrl;
  Ref<Node> furnitureGO;  // the model
  Ref<ShelfDisplay> shelfDisplay;
};

}  // namespace game
