/*
 * Fills the view of a visited shop from the store's current visit each time it is shown, and
 * passes going back to VisitShopSystem.
 */
#include "client/shop/LookViews.h"

#include "client/config/PeopleNames.h"
#include "client/shop/VisitShopSystem.h"
#include "client/stores/UserDetailDataProy.h"

namespace game {

void VisitShopView::onShown() {
  const UserIndoorData& visited = *UserDetailDataProy::inst()->currVisitUserData;
  Show(NameOf(visited.userUId, visited.userData.nickName), visited.userData.level);
}

void VisitShopView::GoBack() { VisitShopSystem::GoBack(); }

}  // namespace game
