#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// What a fight needs of its scene: places for both sides below "Sites", named by their numbers, the darkness of anger
// skills, and where the camera stands.
class CombatMapInfo : public Object {
  SCRIPTED
 public:
  Ref<Node> sceneCentreTF;
  std::map<int, Ref<Node>> attackerSites, adversarySites;
  Ref<Node> skillBlackPlane;

  // Only during a fight.
  virtual void initMapInfo();
  // The width that is seen stays, whatever the screen; both sides spread over what else there is.
  virtual void PlaceCamera();
  // Null for a place that the scene does not have.
  virtual Node* GetSiteTF(int site, bool isAdversary);

 private:
  virtual void SpreadSites(float middle, float half, bool lies);

  Ref<Node> sites_;
  std::vector<std::pair<Ref<Node>, Vec3>> places_;  // of all sites, before they spread
};

}  // namespace game
