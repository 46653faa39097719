#pragma once
#include "client/stores/IndoorData.h"
#include "client/ui/LuaBehaviour.h"

namespace game {

// Keeps the map cell of an object and moves it there. Scripts may give it a life of its own.
class ActorPosCrl : public LuaBehaviour {
  SCRIPTED
 public:
  // For scripts: called behind the functions of a script of its own.
  std::function<void()> luaStart, luaUpdate, luaOnDestroy, luaOnEnable, luaOnDisable;

  virtual const MapCell& mMapCell() const { return mapCell; }
  virtual Vec3 tfPosition() const { return GetNode()->WorldPosition(); }
  virtual void SetPosition(const MapCell& cell);
  // To the cell below this place.
  virtual void SetPosition(const Vec3& position) { SetPosition(MapUtils::WorldPosToCellPos(position)); }

  void Start() override { LuaBehaviour::Start(), Do(luaStart); }
  void Update() override { LuaBehaviour::Update(), Do(luaUpdate); }
  void OnEnable() override { LuaBehaviour::OnEnable(), Do(luaOnEnable); }
  void OnDisable() override { LuaBehaviour::OnDisable(), Do(luaOnDisable); }
  void OnDestroy() override { LuaBehaviour::OnDestroy(), Do(luaOnDestroy); }

 private:
  static void Do(const std::function<void()>& hook) {
    if (hook) hook();
  }
  MapCell mapCell;
};

// Base of all that stands on a cell of the shop.
class Entity : public Component {
  SCRIPTED
 public:
  int id = 0;   // row of the table "furniture"
  int uid = 0;  // in the player's shop
  int dir = 0;  // 1 is turned: width and height change places
  MapCell currSize;
  kTileGroupType type = kTileGroupType::None;
  bool isSelected = false;
  MapCell cellpos;          // indoor; outdoor for what stands outdoors
  bool OccupyDrag = false;  // the finger moves it, not the camera
  const FurnitureConfig* currFurniture = nullptr;
  bool isPickUp = false;  // lifted from the floor
  MapCell offsetMousePos;

  virtual void create() {}
  virtual void SetCellPosInt(const MapCell& cell) { cellpos = cell; }
  virtual void ShowGrid() {}
  virtual void HideGrid() {}
  // The other direction.
  virtual int Rotate() { return dir == 0 ? 1 : 0; }
  virtual void OnSelected();
  virtual void UnSelected();
  virtual void MouseClick(Vec2) {}
  virtual void MouseDrag(Vec2, Vec2) {}  // for scripts, as the next one
  virtual void MousePointBlank() {}
  virtual void MouseUp(Vec2) {}
  virtual void MouseDown(Vec2) {}
  virtual void Drag(Vec2, Vec2) {}
  virtual void Reset() {}

  // Whether fingers find it.
  virtual void SetColliderVisible(bool visible);

 protected:
  // The row of `id`; without one the object goes, and the log names what it should have been.
  virtual bool FindConfig(const std::string& kind = "家具");
  // Its model with this picture. A later call replaces an earlier one that has not come yet.
  virtual void LoadModel(const std::string& picture, Node* parent, const std::function<void(Node*)>& loaded);
  // Lamps and fires shine: the scene "..._light" beside their picture. In the evening counter and shelves are lit. Gives
  // what belongs right before the picture.
  NOT_REFLECTED std::vector<Renderer*> AddLight(Node* model);
  // Fingers on the model reach the operations above.
  virtual void ListenTo(Node* model);

 private:
  int wantedModel_ = 0;
};

}  // namespace game
