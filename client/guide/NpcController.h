#pragma once
#include "client/characters/IndoorRole.h"

namespace game {

// Somebody whom the tutorial brings into the shop. Once he stands where he wants to be he has something to say.
class NpcController : public IndoorRole {
  SCRIPTED
 public:
  int npcId = 0;              // row of "artisan_npc"
  bool promptIsShow = false;  // his sign has been seen, or none is wanted

  void Init() override;
  // Tells when he is there.
  virtual void setData(int modelId, const MapCell& npcPos, bool needShowPrompt, RoleDirectionType dir);
  virtual void ShowPrompt();
  virtual void clickPopup();
  virtual void ChangeRoleDirection(RoleDirectionType dir);
  // Out of the door, and gone.
  virtual void Leave(const std::vector<MapCell>& way);
  void onMoveEndComplete() override;

 private:
  bool isLeaving_ = false;
  std::optional<RoleDirectionType> facing_;  // once he is there
};

// On the shop's scene, for scripts: what happens when it stands, and in each frame.
class NpcManager : public Component {
  SCRIPTED
 public:
  void Awake() override {}
  void Update() override {}
};

}  // namespace game
