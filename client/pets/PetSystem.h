#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/PetDataProxy.h"

namespace game {

// Asks the server for pets, lets their houses be put up, and leads from one pet to the next.
class PetSystem : public BaseSystem {
  SCRIPTED
 public:
  // Round and round. With stored ones the script's window of the pet opens, else the look at its house.
  virtual void petTurnPage(bool containsHide, bool isLeft, int petUid);
  // The design mode places a house out of the store.
  static void PutUp(int furnitureUid);

 protected:
  void AddListeners() override;

 private:
  virtual void request_getPetInfo();
  virtual void request_updatePetInfo(int petUid);
  virtual void petDataChanged(int) { RefreshFeedTips(); }
  virtual void PlaceSet(const OneFurniture& house, bool isNew);
  // Over the houses of hungry pets.
  virtual void RefreshFeedTips();
  virtual void PetFed(const std::shared_ptr<PetData>& pet);
};

}  // namespace game
