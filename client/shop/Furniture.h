#pragma once
#include "client/shop/Entity.h"
#include "client/shop/FurnitureSelectedGrid.h"
#include "client/shop/PethouseFeedTips.h"
#include "client/shop/ShelfDisplay.h"
#include "client/shop/UpgradeAttacher.h"
#include "engine/animation/Tween.h"

namespace game {

// A piece of furniture on the map: its looks, its cells, and what the player's finger does with it. Its parts
// stand in the layout "shop/Furniture", its model is the one that the table names. See also FurnitureLooks.cpp and
// FurnitureCells.cpp.
class Furniture : public Entity {
  SCRIPTED
 public:
  // ---- Parts
  Ref<Node> furnitureGO;        // the model
  Ref<Node> furnitureGOParent;  // bears it, and moves it
  Ref<Node> PopUIRoot;          // above the middle of the footprint
  Ref<Node> UpgradeVfx;
  Ref<FurnitureSelectedGrid> selectedGrid;
  Ref<ShelfDisplay> shelfDisplay;
  Ref<UpgradeAttacher> upgradeAttacher;
  Ref<PethouseFeedTips> pethouseFeedTips;
  std::vector<Ref<SpriteRenderer>> renderObjs;  // of the model
  std::vector<Ref<Renderer>> subRenderObjs;     // of what lies on it: cobwebs, its light

  bool Results = true;  // it may stand where it is
  bool isIndoor = true;
  bool isCreatFurniture = false;  // just bought: it pops up
  bool isWallDeco = false;
  int resBoxStage = -1;  // how full a bin looks; -1 not known yet
  Vec2 toUIOffset;       // of the model in a window

  // ---- Coming and going
  void create() override;
  // Takes the row and the cells, but no model yet.
  virtual void SetFurnitureId(int fid);
  // After its record has changed; with another model it loads that.
  virtual void updateData(const IndoorData::Item& data, bool changemodel);
  virtual void RemoveSelf();

  // ---- Place
  void SetCellPosInt(const MapCell& cell) override;
  int Rotate() override;
  // Back to where the server has it.
  virtual void ResetState();
  // From the piece's own corner.
  virtual Vec3 GetMiddlePos() const;
  virtual void SetVisible(bool visible);
  virtual void updateSortingOrder();
  virtual void UpdatePickUpSortingLayer();

  // ---- In a window, and back to the map
  virtual void SetUIPosition(Node* parent, const std::string& sortingLayer, int sortingOrder, int height);
  virtual void ReSetPos();

  // ---- Selecting and moving it
  void ShowGrid() override;
  void HideGrid() override;
  void MouseClick(Vec2 mousepos) override;
  void MouseDown(Vec2 mousepos) override;
  void Drag(Vec2 last, Vec2 now) override;
  void MouseUp(Vec2 mousepos) override;
  // Whether it may stand where it is now.
  virtual void changeState(bool results);
  // Nothing while no other piece is selected.
  virtual void SelectInsteadOfOther();
  virtual void PickUP(bool lift);

  // ---- What it shows
  virtual void updateUpgradePop(const IndoorData::Item& data);
  virtual void UpdateUpgradeAnim(bool running);
  virtual void ResetShelfData();
  virtual void OnResItemCountChange();
  virtual void EquipFlyOnAnim();
  // Whether its pet is hungry; not while the shop is designed.
  virtual void UpdatePethouseFeedTips();
  virtual void ShowPethouseFeedTips() { UpdatePethouseFeedTips(); }
  virtual void HidePethouseFeedTips();
  // Somebody likes it: it shines and stretches for a moment.
  virtual void Admire();

  // ---- Map cells beside it
  // Where customers and pets may stand.
  virtual std::vector<MapCell> GetFreePos() const;
  // Where customers wait before the counter, row after row.
  virtual std::vector<MapCell> GetWaitingPos() const;
  // The shopkeeper's, inside the counter; the first one is where he stands.
  virtual std::vector<MapCell> GetShopKeeperPos() const;

  void Awake() override;

 private:
  virtual void OnLoaded(Node* model);
  virtual void HangCobwebs();
  virtual void needSelected();
  virtual void setDir(int direction);
  virtual void MarkCells(bool taken);
  virtual void OrderForFingers();
  virtual bool IsUnder(Vec2 finger) const;
  // It can be had by a second tap.
  virtual Furniture* PictureBehind(Vec2 finger) const;
  // Takes its cells if it may stand there, else the player has to find another place.
  virtual void TakePlace();
  virtual bool IsNew() const;
  virtual bool LiesFlat() const { return type == kTileGroupType::Carpet || isWallDeco; }

  Ref<ActorPosCrl> actorPosCrl;
  Ref<Furniture> behind_;           // the chosen piece, which the finger moves through this one
  std::function<void()> toWindow_;  // into the one that shows it; empty while it stands on the map
  bool changemodel_ = false, needReSetPos = false, isUpgrading_ = false;
};

}  // namespace game
