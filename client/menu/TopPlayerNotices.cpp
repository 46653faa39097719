// What slides in below the top bar.
#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "client/menu/TopPlayerInfoView.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/ui/GUIManager.h"

namespace game {

static constexpr Color kFullColor{1, 0.16f, 0.16f, 1};

void TopPlayerInfoView::PlaceNotices(float seconds) {
  for (size_t i = 0; i < workerAniItems.size(); ++i) {
    Node* place = workerAniItems[i].second->GetNode()->Parent();
    Tween::Kill(place);
    Tween::MoveBox(place, {kKeep, -90 * float(i) - 60}, seconds);
  }
}

void TopPlayerInfoView::ShowWorkerNotice(int workerId, float share, const std::string& icon,
                                         const std::string& text) {
  auto found = std::ranges::find(workerAniItems, workerId, [](auto& item) { return item.first; });
  TopPlayerAniItem* item = found != workerAniItems.end() ? found->second : nullptr;
  if (!item && !animItemPool.empty()) {
    item = animItemPool.back();
    animItemPool.pop_back();
  }
  // Each slides in a place of its own, which moves up.
  if (!item)
    item = contentPane->expAniItemPfb->GetNode()
               ->Parent()
               ->Copy(contentPane->expAniTf)
               ->GetAll<TopPlayerAniItem>(true)[0];
  if (found == workerAniItems.end()) {
    workerAniItems.emplace_back(workerId, item);
    item->GetNode()->Parent()->SetActive(true);
    PlaceNotices(0);
    item->delAniCallBack = [this, item, workerId] {
      animItemPool.push_back(item);
      std::erase_if(workerAniItems, [&](auto& one) { return one.first == workerId; });
      PlaceNotices(0.15f);
    };
  }
  item->SetData(share, StaticConstants::roleHeadIconAtlasName, icon, text);
}

void TopPlayerInfoView::WorkerExpChange(const std::vector<WorkerExpData>& changes) {
  for (const WorkerExpData& change : changes) {
    auto worker = RoleDataProxy::inst()->GetWorker(change.id);
    if (!worker || !worker->config) continue;
    bool isFull = change.changeExp == 0;
    float share = isFull || worker->maxExp <= 0 ? 1 : float(worker->exp) / float(worker->maxExp);
    ShowWorkerNotice(change.id, share, worker->config->icon,
                     isFull ? "<color=#ff2828>" + LocalText("已满") + "</color>"
                            : Concat("+", change.changeExp, " ", LocalText("经验")));
  }
}

void TopPlayerInfoView::InventoryNumChange() {
  if (TreasureBoxDataProxy::inst()->isOpening) return;  // the player has not seen yet what is in it
  int64_t count = ItemBagProxy::inst()->GetEquipInventory(), limit = ItemBagProxy::inst()->bagCountLimit();
  contentPane->inventoryAni->SetData(limit > 0 ? float(count) / float(limit) : 0, "", "",
                                     limit > 0 && count == limit
                                         ? "<color=#ff2828>" + LocalText("已满") + "</color>"
                                         : Concat(count, "/", limit));
}

void TopPlayerInfoView::showMapCountLimit(bool show) {
  const auto& shop = ShopDataProxy::inst()->shopData;
  if (!contentPane) return;
  // Other windows have their titles there.
  constexpr std::string_view kBeside[] = {"", ViewPrefabName::MainUI, ViewPrefabName::ShopDesignUI,
                                          ViewPrefabName::FurnitureSelectionUI,
                                          ViewPrefabName::CustomizeSelectionUI};
  bool hasRoom = std::ranges::find(kBeside, GUIManager::GetCurrWindowViewID()) != std::end(kBeside);
  contentPane->mapCountLimit->GetNode()->SetActive(show && shop && hasRoom);
  if (!shop) return;
  int count = shop->indoorMapFurniture, limit = shop->furnitureLimit();
  contentPane->mapCountLimit->maximum = float(std::max(1, limit));
  contentPane->mapCountLimit->SetValue(float(count));
  contentPane->mapCountLimitText->text = Concat(count, "/", limit);
  contentPane->mapCountLimitText->color = count < limit ? Color{} : kFullColor;
}

}  // namespace game
