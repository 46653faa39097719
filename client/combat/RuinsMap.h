#pragma once
#include "client/core/InputEventListener.h"
#include "client/core/Singleton.h"
#include "client/ui/LuaListItem.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// A house of the ruins map; scripts hear when it is tapped.
class RuinsHouse : public InputEventListener {
  SCRIPTED
 public:
  int houseId = 0;
  Ref<LuaListItem> hud;
  Ref<SpriteRenderer> sprite;  // the light of those who hold it
  Ref<Node> mist;              // lies over it until the player comes
  Ref<Node> held, free;        // what is seen while somebody holds it, and afterwards
  Ref<Node> places;            // where his people stand

  void Awake() override { sprite = GetNode()->Get<SpriteRenderer>(); }
  bool TOnClick(Vec2 position) override;
  // Shows it as far as the player has come, with a panel over it.
  virtual void CreatRuinsHUD(int curHouseId);
  virtual void RefreshRuinsHUD(int) {}  // for scripts to fill

 private:
  virtual void ShowProgress(int curHouseId);
  virtual void LiftMist();
  virtual void CallGuards();
};

// The map of the ruins: how far the camera may go, and its way back to the house where the player is.
class RuinsMap : public SingletonMono<RuinsMap> {
  SCRIPTED
 public:
  std::vector<Ref<RuinsHouse>> houseList;
  std::map<int, Ref<LuaListItem>> houseDic;  // their panels
  bool updateState = true;                   // the camera will go back
  bool isInMain = false;                     // no window covers the map
  Ref<Node> curTargetHouse;
  float addTime = 0;

  virtual float maxX();
  virtual float minX();
  virtual float maxY();
  virtual float minY();

  virtual void setCurHouse(int houseId);
  virtual void setIsInMain(bool state) { isInMain = state; }
  // False from a touch on until it ends.
  virtual void setUpdateState(bool state);
  virtual void setHouseDic(int houseId, LuaListItem* hud) { houseDic[houseId] = hud; }
  // Within the first edge that the place lies beyond.
  virtual Vec3 GetClampPos(const Vec3& position);

  void Update() override;

 protected:
  void init() override;
};

}  // namespace game
