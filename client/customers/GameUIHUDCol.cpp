/*
 * Places a button on the HUD for a customer and moves it along with him. The buttons are copies of
 * one template, held in tipList by customer id from creation until he leaves. A tap triggers the
 * checkout event with the id that SetShopper stored.
 */
#include "client/customers/GameUIHUDCol.h"

#include "client/core/EventController.h"
#include "client/ui/FGUI.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widget.h"

namespace game {

void shopperHead::SetShopper(const std::shared_ptr<ShopperData>& data) {
  currShopperuid = data->data.shopperUid;
  if (auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfgByEquipId(data->data.targetEquipId))
    icon->SetSprite(drawing->atlas, drawing->icon);
}

void shopperHead::Start() {
  GetNode()->Get<Button>()->clicked.Add(
      this, [this] { Trigger(GameEventType::ShopperEvent::SHOPPER_START_CHECKOUT, currShopperuid); });
}

void GameUIHUDCol::creatnewShopper(int shopperuid) {
  auto data = ShopperDataProxy::inst()->GetShopperData(shopperuid);
  // One button per customer: a second call for the same id, such as from ShopperCheckout, changes
  // nothing.
  if (data && !tipList.contains(shopperuid)) tipList[shopperuid] = creatTip(data);
}

Node* GameUIHUDCol::creatTip(const std::shared_ptr<ShopperData>& d) {
  Node* tip = shopperHeadTip->Copy(FGUI::inst()->hudPlanel);
  tip->SetActive(true);
  tip->Get<shopperHead>()->SetShopper(d);
  return tip;
}

void GameUIHUDCol::updatePopupTipPoint(int uid, const Vec3& pos) {
  auto tip = tipList.find(uid);
  Camera* camera = Camera::Main();
  // A move may come for a customer without a button, or while there is no main camera; both are
  // ignored.
  if (tip == tipList.end() || !tip->second || !camera) return;
  if (auto place = ScreenToLocal(tip->second->Parent(), camera->ToScreen(pos)))
    tip->second->SetPosition(Vec3(*place));
}

void GameUIHUDCol::shopperLeaving(int shopperuid) {
  // Takes the entry out of the map before the node is destroyed, so tipList holds no dead button.
  // An unknown id gives an empty handle.
  auto tip = tipList.extract(shopperuid);
  if (tip && tip.mapped()) tip.mapped()->Destroy();
}

}  // namespace game
