#pragma once
#include "client/core/BaseSystem.h"
#include "client/figures/FigureStand.h"
#include "client/messages/LoginMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/Toggles.h"
#include "client/wardrobe/ClothingRows.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"

namespace game {

// What a new player can choose for the looks of his shopkeeper.
class CreatRoleProxy : public TSingletonHotfix<CreatRoleProxy> {
  SCRIPTED
 public:
  using Piece = std::shared_ptr<RoleSubTypeData>;

  // Before the first choice. Nothing is marked as worn.
  virtual void Init() { AwakeInitDatas(); }
  virtual void Clear() { Release(); }
  virtual void AwakeInitDatas();

  // All pieces for one sex, in the table's order, and those for one part of the body.
  virtual std::vector<Piece> GetSexListData(EGender sex);
  virtual std::vector<Piece> GetCurSexTypeSubDatas(FacadeType type, EGender sex);
  // Null when there is none.
  virtual Piece RandomGetTypeData(FacadeType type, EGender sex);
  // ---- What is worn. A piece for both sexes has one mark
  virtual void InitSelectData(EGender sex);
  virtual void ChangeDataList(EGender sex, int id, bool iswear);
  // As everybody begins.
  virtual RoleDress DefaultLook(EGender sex);

  std::string atlasName = "dressup_atlas";  // the window's signs

 private:
  std::vector<Piece> _manList, _womanList;
};

// A piece to choose: a picture, or a colour.
class RoleSubItemComp : public Component {
  SCRIPTED
 public:
  // The flag is false when the cell reports itself, since its piece is worn.
  using ClickHandler = std::function<void(RoleSubItemComp*, bool byPlayer)>;

  Ref<OverrideAnimatorButton> selfBtn;
  Ref<Image> icon, color;
  Ref<Node> isSelect, highLightObj;  // seen on what is worn

  virtual void InitData(const std::shared_ptr<RoleSubTypeData>& shown, const ClickHandler& clickAction,
                        int row);
  virtual std::shared_ptr<RoleSubTypeData> Data() { return data; }
  virtual void onUpdateItem(int row) { index = row; }
  virtual void Clear();
  // Of a page that opens the first eight come in one after another.
  virtual void showAnim(int row);
  virtual void clearAnim();
  void Awake() override;

  int index = 0;

 private:
  std::shared_ptr<RoleSubTypeData> data;
  ClickHandler clickHandler;
};

struct CreatRoleComp : Holder {
  Ref<Button> maleButton, femaleButton, randomButton, exteriorButton, startGameButton;
  Ref<Node> maleSelect, femaleSelect, roleTrans, moveToTrans, besidePanelTrans;
  Ref<Image> sexIcon;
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
  std::string viewID() override { return "CreatRolePanel"; }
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
  virtual void Wear(const dressconfig& piece);
  virtual void SmallItemClickHandler(RoleSubItemComp* item, bool isAuto);
  virtual void ShowLook();
  // He stands still until he has his name.
  virtual void ShowNaming(bool isShown);
  virtual void Step(bool aside);
  virtual void ShowPieces();
  virtual int& Worn(FacadeType type);

  EGender curGender = EGender::Male;
  FacadeType curType = FacadeType::ModelColor;
  std::map<EGender, RoleDress> looks_;
  bool isChoosing_ = false, isNaming_ = false;  // which panel is open
  std::vector<CreatRoleProxy::Piece> needDatas;
  SimpleScroller<RoleSubItemComp> pieces_;
};

// ---- For scripts: a second window, which the game itself does not open

struct CreatRolePopupComp : Holder {
  Ref<Button> closeBtn;
  Ref<Text> topText;
  Ref<ToggleGroupEX> group;
  Ref<ListView> scrollView;
  Ref<Animator> uiAnimator;
};

class CreatRolePopupView : public PopupView<CreatRolePopupComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CreatRolePopupPanel"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void setDataBySex(EGender sex) { (void)sex; }
  virtual void typeSelectChange(int index) { (void)index; }
};

// ----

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
