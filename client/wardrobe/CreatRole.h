#pragma once
#include "client/core/BaseSystem.h"
#include "client/figures/FigureStand.h"
#include "client/messages/LoginMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/Scrolls.h"
#include "client/ui/Toggles.h"
#include "client/ui/uiWindow.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"

namespace game {

// What a new player can choose for the looks of his shopkeeper.
class CreatRoleProxy : public TSingletonHotfix<CreatRoleProxy> {
  SCRIPTED
 public:
  // The pieces for one part of the body, in the table's order.
  virtual std::vector<const dressconfig*> GetCurSexTypeSubDatas(FacadeType type, EGender sex);
  // Null when there is none.
  virtual const dressconfig* RandomGetTypeData(FacadeType type, EGender sex);
  // As everybody begins.
  virtual RoleDress DefaultLook(EGender sex);
};

// A piece to choose: a picture, or a colour.
class RoleSubItemComp : public Component {
  SCRIPTED
 public:
  Ref<Button> selfBtn;
  Ref<Image> icon, color;
  Ref<Node> isSelect;
  std::function<void(const dressconfig*)> clickHandler;

  virtual void InitData(const dressconfig* piece, bool isWorn);
  void Awake() override;

 private:
  const dressconfig* data = nullptr;
};

struct CreatRoleComp : Holder {
  Ref<Button> maleButton, femaleButton, randomButton, exteriorButton, startGameButton;
  Ref<Node> maleSelect, femaleSelect, roleTrans, moveToTrans, besidePanelTrans;
  // The parts of the body with their pieces.
  Ref<Node> pupopObj;
  Ref<ToggleGroupEX> subTypeGroup;
  Ref<ListView> scrollView;
  Ref<Text> titleText;
  Ref<Button> closeButton;
  // The name.
  Ref<Node> creatNameObj;
  Ref<InputField> nameInput;
  Ref<Button> nameCloseBtn, nameRandomBtn, nameEnterButton;
};

// Where a new player makes his shopkeeper: man or woman, looks, name.
class CreatRoleView : public ViewBase<CreatRoleComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::CreatRolePanel; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void sexSelectChange(EGender gender);
  virtual void subTypeSelectChange(int index);
  // A new look by chance.
  virtual void RandomClothe();
  virtual void OpenPopupPanel();
  virtual void closeCreatRolePanel();
  virtual void EnterCreatName();
  virtual void CloseCreatName();
  // Somebody has the name that he asked for.
  virtual void ProposeAnotherName();
  virtual void onNameRandomBtnClick();
  // Asks the server for the shopkeeper as he is now.
  virtual void EnterGame();
  virtual void BtnStateChange(bool state);

 protected:
  bool ShowAgain() override;

 private:
  virtual void Wear(const dressconfig* piece);
  virtual void ShowLook();
  virtual void Step(bool aside);
  virtual void ShowPieces();
  virtual int& Worn(FacadeType type);

  EGender curGender = EGender::Male;
  FacadeType curType = FacadeType::ModelColor;
  std::map<EGender, RoleDress> looks_;
  bool isChoosing_ = false, isNaming_ = false;  // which panel is open
  std::vector<const dressconfig*> needDatas;
  SimpleScroller<RoleSubItemComp> pieces_;
};

// Opens the window, and logs in again once the server has taken the shopkeeper.
class CreatRoleSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void ShowCreatRolePanelView();
  virtual void HideCreatRolePanelView();

 protected:
  void AddListeners() override;

 private:
  virtual void Created(const Reply<Response_User_Create>& reply);
};

}  // namespace game
