#pragma once
#include "client/stores/ShopperDataProxy.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// A button with what a customer wants; a tap begins the deal.
class shopperHead : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;

  virtual void SetShopper(const std::shared_ptr<ShopperData>& data);
  void Start() override;

  int currShopperuid = 0;
};

// Such buttons on the screen, each over its customer. For scripts: in the shop the bubbles above the heads do this.
class GameUIHUDCol : public Component {
  SCRIPTED
 public:
  Ref<Node> shopperHeadTip;  // the template

  virtual void creatnewShopper(int shopperuid);
  virtual Node* creatTip(const std::shared_ptr<ShopperData>& d);
  virtual void ShopperMove(int shopperuid, const Vec3& movepos) { updatePopupTipPoint(shopperuid, movepos); }
  virtual void updatePopupTipPoint(int uid, const Vec3& pos);
  virtual void shopperLeaving(int shopperuid);
  virtual void ShopperCheckout(int shopperuid) { creatnewShopper(shopperuid); }

  std::map<int, Ref<Node>> tipList;  // by customer
};

}  // namespace game
