#pragma once
#include "client/stores/ShopkeeperDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Text.h"

namespace game {

// ---- Tabs, one for each part of the body

// What a tab shows, and the part that it opens, as the table "dress" counts them; 0 chooses the sex.
struct RoleTypeData {
  std::string atlasName, iconName, highLightName;
  uint32_t typeStr = 0;
};
struct ShopkeeperData : RoleTypeData {
  ShopkeeperData() = default;
  ShopkeeperData(const RoleTypeData& tab) : RoleTypeData(tab) {}
  ShopkeeperData(const std::string& atlas, const std::string& icon, const std::string& highLight,
                 uint32_t part)
      : RoleTypeData{atlas, icon, highLight, part} {}
};
// Of this part of a man or a woman.
RoleTypeData TabOf(int part, EGender sex);

// Names the part on its tab.
class ItemSubType : public Component {
 public:
  int subType = 0;
};

// A tab where a new player makes his shopkeeper.
class RoleClothingItemComp : public Component {
  SCRIPTED
 public:
  Ref<Image> icon;
  Ref<Node> selectImg, colorLogo;  // the latter where colours are chosen
  // For scripts: the tab was chosen.
  std::function<void(FacadeType, RoleClothingItemComp*)> typeClickHandle;

  virtual void InitData(const RoleTypeData& shown, int sex);
  virtual const RoleTypeData& Data() { return data; }
  void Awake() override;

 private:
  RoleTypeData data;
};

// A tab of the wardrobe.
class ShopTypeItemComp : public Component {
  SCRIPTED
 public:
  Ref<Image> icon;
  Ref<Node> typeImg, colorLogo;
  // For scripts: the tab was chosen.
  std::function<void(int bigType, int part, Node* tab)> changeTypeHandler;

  virtual void InitData(const ShopkeeperData& shown, int bigType);
  virtual const ShopkeeperData& Data() { return data; }
  void Awake() override;

 private:
  ShopkeeperData data;
  int bigType_ = 0;
};

// ---- Pieces

// A piece to choose, with its price or why it is locked.
class ShopClothingItemComp : public Component {
  SCRIPTED
 public:
  // The flag is false when the row reports itself, since its piece is worn.
  using ClickHandler = std::function<void(ShopClothingItemComp*, bool byPlayer)>;

  virtual void InitData(const std::shared_ptr<RoleSubTypeData>& data, int curSex,
                        const ClickHandler& clickAction, int index);
  virtual std::shared_ptr<RoleSubTypeData> Data() { return data; }
  virtual void onUpdateItem(int row) { index = row; }
  virtual void Clear();
  virtual void clearAnim();
  // For scripts to fill: how the first eight rows come in.
  virtual void showAnim(int row) { (void)row; }
  virtual void OnPointerClick() {}

  void Awake() override;

  Ref<OverrideAnimatorButton> selfBtn;
  Ref<Animator> btnAnim;  // that button's, where a layout has one; for scripts
  Ref<Image> icon, select, grayImg;
  Ref<Image> buyImg;  // behind the price; for scripts
  Ref<GUIIcon> saleBgIcon, saleIcon;
  Ref<Node> selectImg, buyObj, buySelectObj, glodIcon, gemIcon;
  Ref<Text> buyGemText, lockText;
  int index = 0;
  int timerId = 0;
  bool clickTime = false;  // for scripts; each new piece begins without

 private:
  virtual void ShowPicture();
  virtual void ShowPrice(int64_t price, bool isGem);
  virtual void ShowOffer();
  virtual void Lock(const std::string& reason);

  std::shared_ptr<RoleSubTypeData> data;
  ClickHandler clickHandler;
};

// A chosen piece that is still to be paid.
class CustomBuyItemComp : public Component {
  SCRIPTED
 public:
  virtual void InitData(const std::shared_ptr<RoleSubTypeData>& data, int curSex);
  virtual std::shared_ptr<RoleSubTypeData> data() { return _data; }
  virtual void ClearData();

  Ref<Button> deleteBtn;
  Ref<Image> iconImage;
  Ref<Text> goodText, priceText;
  Ref<Node> gemIcon, glodIcon;
  Ref<Node> maskObj;  // over a piece that is left out of this purchase

 private:
  std::shared_ptr<RoleSubTypeData> _data;
};

}  // namespace game
