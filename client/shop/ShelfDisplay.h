#pragma once
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/messages/DesignRecords.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Node.h"

namespace game {

// Equipment that comes onto a shelf or leaves it while the player watches; for the effect that shows it.
struct ShelfChange_Equip_SFX_Data {
  Ref<SpriteRenderer> spriteRenderer;
  bool onOrOff = false;
  std::string equipUid;
  int isFromSlotOrBox = 0;
  int shelfUid = 0;
};

// Shows the equipment on a shelf. Stands on the shelf's model; the places are renderers below it that are called "1",
// "2" and so on.
class ShelfDisplay : public Component {
  SCRIPTED
 public:
  int shelfUid = 0;

  virtual void ResetShelfUpgradeCfg(const ShelfUpgradeConfig* cfg) { _shelfCfg = cfg; }
  virtual void RefreshDisPlay(const std::vector<ShelfEquip>& list);
  // With `isAuto` 1 the main screen, when it is open, lets the piece fly.
  virtual void TakeEquipOnOrOff(const ShelfEquip& equip, int isAuto, bool onOrOff, int isFromSlotOrBox);

  virtual void SetSortingLayer(const std::string& sortingLayer);
  // -1: each part by its place on the map.
  virtual void SetSortingOrder(int sizex, int sizey, int sortingOrder);
  // How large it looks: 1 to 3.
  virtual int getcurShelfLevel() const;

  void Awake() override { Init(); }

 private:
  virtual void Init();
  virtual void Place(SpriteRenderer& slot, const ShelfEquip& equip, int drawingId);

  const ShelfUpgradeConfig* _shelfCfg = nullptr;
  std::map<int, Ref<SpriteRenderer>> spriteRendersDic;
  std::map<int, std::string> wanted_;  // the equipment whose picture each place waits for or shows
  std::map<const Renderer*, int> defaultOrderDic;
  std::vector<Ref<SpriteRenderer>> spriteRenders;  // the shelf itself
  bool isInit = false;
};

}  // namespace game
