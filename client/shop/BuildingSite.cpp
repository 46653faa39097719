/*
 * Keeps a building site at the end of the shop while the shop can still grow, and turns a tap on
 * it into the offer to extend. A shop level up and the showing of certain views both end in
 * onShopLevelUp, which decides anew whether the site and its tip can be seen. Taps arrive through
 * the listeners found at Start or through the three touch methods, and both ways meet in onClick.
 */
#include "client/shop/BuildingSite.h"

#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/InputEventListener.h"
#include "client/stores/PetDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/ViewPrefabName.h"

namespace game {

bool BuildingSite::canClick() const {
  auto& shop = ShopDataProxy::inst()->shopData;
  return shop && shop->shopLevel < StaticConstants::shopMap_MaxLevel && IsOpen(Par::ExtensionLevel);
}

void BuildingSite::Start() {
  for (InputEventListener* listener : GetNode()->GetAll<InputEventListener>(true))
    listener->OnClick = [this](Vec2) { onClick(); };
  EventController::inst()->AddListener(GameEventType::UIUnlock::SHOP_ONLVUP, this,
                                       &BuildingSite::onShopLevelUp);
  EventController::inst()->AddListener(GameEventType::UIUnlock::VIEW_ONSHOW, this, &BuildingSite::onViewShow);
  onShopLevelUp();
}

void BuildingSite::onShopLevelUp() {
  auto& shop = ShopDataProxy::inst()->shopData;
  if (!shop) return;
  GetNode()->SetActive(shop->shopLevel < StaticConstants::shopMap_MaxLevel);
  if (tipTF)
    tipTF->SetActive(shop->currentState == kItemState::Idle && canClick() && !isInDeal_ &&
                     !PetDataProxy::inst()->isLookingAtHouse);
}

void BuildingSite::onViewShow(const std::string& viewId) {
  constexpr const char* kPetHouse = "PetHouseDesignUI";
  // Other views leave isInDeal_ as it is, so a window that opens during a deal does not bring the
  // tip back.
  if (viewId != ViewPrefabName::ShopperUI && viewId != ViewPrefabName::MainUI && viewId != kPetHouse) return;
  isInDeal_ = viewId == ViewPrefabName::ShopperUI;
  onShopLevelUp();
}

void BuildingSite::onClick() {
  auto& shop = ShopDataProxy::inst()->shopData;
  if (shop && canClick() && shop->currentState == kItemState::Idle)
    Trigger(GameEventType::SHOWUI_EXTENSIONPANEL);
}

void BuildingSite::MouseDown(Vec2 position) {
  if (GUIHelper::isPointerOnUI()) return;
  lastMousePos = position;
  onmouseDown = true;
  Draging = false;
}

void BuildingSite::Drag(Vec2 position) {
  constexpr float kFar = 10;
  // Draging stays set until the release, so a finger that comes back to where it began still makes
  // no tap.
  if (onmouseDown && (position - lastMousePos).Length() > kFar) Draging = true;
}

void BuildingSite::MouseUp(Vec2) {
  if (onmouseDown && !Draging) onClick();
  onmouseDown = Draging = false;
}

void BuildingSite::setSize(int Maxx) {
  auto put = [](Node* piece, int x) {
    if (piece) piece->SetPosition(MapUtils::CellPosToWorldPos({x, 0, 0}));
  };
  for (int x = 4; x < Maxx && sand_2; x += 2) {
    // A column that already has its copy is skipped, so repeated calls add just what is missing.
    // Maxx 9 gives copies at 4, 6 and 8.
    if (std::ranges::count(diList, x)) continue;
    diList.push_back(x);
    Node* piece = sand_2->Copy(sand_2->Parent());
    piece->SetName(Concat("d_", x));
    put(piece, x);
  }
  put(sand_3, Maxx);
  put(accessories, (Maxx - 5) / 2);
  onShopLevelUp();
}

}  // namespace game
