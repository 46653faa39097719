#pragma once
#include "client/characters/RoleMoveByAStar.h"
#include "client/config/RoleConfig.h"
#include "client/core/InputEventListener.h"
#include "client/figures/DressUpSystem.h"
#include "client/stores/UnionModels.h"
#include "engine/render/Scope.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// Who a member is, below his feet.
class UnionRoleAttacher : public Holder {
  SCRIPTED
 public:
  Ref<Text> lvTx, nameTx;
  Ref<Image> attacherBgRender, lvBgRender;
  Ref<Node> crown;  // of the president
  Ref<InputEventListener> inputEventListener;

  // As wide as the name needs.
  virtual void SetInfo(int level, const std::string& nickName);
  virtual void SetLayerAndSortingOrder(const std::string& layerName, int sortingOrder);
  // The only one that hears of a finger on the plate.
  virtual void SetClickHandler(const std::function<void(Vec2)>& handler) {
    inputEventListener->OnClick = handler;
  }
};

// A member who stands about in the hall; a finger asks who he is.
class UnionRole : public RoleBase {
  SCRIPTED
 public:
  Ref<InputEventListener> inputListener;
  Ref<UnionRoleAttacher> _attacher;
  float time_min = 5, time_max = 8;  // seconds until he does something else

  // Shows a member at one of the hall's places.
  virtual void SetData(const UnionMemberInfo& info, Node* slot, const std::string& sortingLayer, int order);
  virtual void SetActive(bool active);
  virtual DressUpSystem* Character() const { return _character; }
  // Whether somebody stands at the other place of his pair.
  virtual bool isOtherSideHasPeople() const;

  void Init() override;
  void Update() override;

 private:
  virtual void Dress();
  // Those of a pair look at each other.
  virtual void Turn();
  virtual void Play(kIndoorRoleActionType action);
  virtual void DoSomething();

  UnionMemberInfo _info;
  Ref<DressUpSystem> _character;
  std::vector<int> worn_;
  bool isSeen_ = false;
  bool isChating = false;  // for scripts: he talks to the other one of his pair
  float timer = 0, curTime = -1;
};

// The hall of the player's union: its members at their places, the first ones in front.
class UnionMap : public SingletonMono<UnionMap> {
  SCRIPTED
 public:
  std::vector<Ref<Node>>
      roleCreatPosTfs;  // the places; at one whose name ends in "-1" people look to the right
  std::vector<Ref<UnionRole>> roles;
  Ref<Node> cameraPoint, cameraPointL;  // where the camera begins, and on a screen that lies on its side

  virtual void RefreshRoles();
  // Who stands farther in front covers others.
  virtual int getOrderByRank(int rankIndex) const;

  void Start() override;
  void Update() override;

 private:
  // Where the windows of the screen leave them room.
  virtual void LookAtMembers();
  // How many members have one.
  virtual size_t Places() const;

  size_t arrived_ = 0;
  bool lies_ = false;  // the screen
};

}  // namespace game
