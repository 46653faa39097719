/*
 * Tells the player which furniture a kind of piece still needs and leads him to it. Show tries the
 * missing shelf first and the lack of a free place second, so one message at most appears. Both
 * end in the private Show, which fills the text and keeps the link that the button starts later.
 */
#include "client/steps/ShelfWay.h"

#include "client/config/GameFacts.h"
#include "client/config/GuideConfig.h"
#include "client/steps/GoOperationManager.h"
#include "client/stores/ShopDataProxy.h"

namespace game {

const helpConfig* MissingFurniture(int helpType, int subject) {
  const helpConfig* row = GameHelpNavigationConfigManager::inst()->GetHelpConfigBytyp(helpType, subject);
  auto& shop = Shop().shopData;
  // Without a row or shop data the answer is null too, so callers see nothing missing.
  if (!row || !shop) return nullptr;
  return std::ranges::any_of(row->triggered_val_2, [&](int id) { return shop->hasFurnitureInShop(id); })
             ? nullptr
             : row;
}

void ShelfWay::Awake() {
  goBtn->clicked.Add(this, [this] { GoOperationManager::inst()->StartHyperLink(link_); });
}

bool ShelfWay::Show(int subType) {
  if (ShowMissing(subType)) return true;
  const helpConfig* full =
      Shop().HasPlaceFor(subType)
          ? nullptr
          : GameHelpNavigationConfigManager::inst()->GetHelpConfigBytyp(helpConfig::kShelvesAreFull, subType);
  return Show(full, "没有空位：{0}");
}

bool ShelfWay::ShowMissing(int subType) {
  return Show(MissingFurniture(helpConfig::kNoShelf, subType), "顾客看不到它。需要：{0}");
}

bool ShelfWay::Show(const helpConfig* help, const char* text) {
  const FurnitureConfig* shelf = help ? FurnitureConfigManager::inst()->getConfig(help->Needed()) : nullptr;
  // No help row, or one whose furniture has no config, hides the whole node.
  GetNode()->SetActive(shelf);
  if (!shelf) return false;
  auto ways = GameHelpNavigationConfigManager::inst()->GetHelpLinkByGroup(help->link_group_id);
  // The first link of the group is taken; 0 stands for an empty group.
  link_ = ways.empty() ? 0 : ways.front()->id;
  whatTx->text = LocalText(text, {LocalText(shelf->name)});
  // Newcomers furnish later. Ways begin in the shop or in the town, not beside a treasure box.
  bool isOnWay = IsInShop() || gameFacts.state() == kGameState::Town;
  goBtn->GetNode()->SetActive(gameFacts.isGuideOver() && isOnWay);
  return true;
}

}  // namespace game
