/*
 * Switches cobweb nodes on and off, passing over null ones.
 */
#include "client/core/SpiderWeb.h"

namespace game {

// Of three webs, 5 means the third; 0 and less do nothing.
void SpiderWeb::setSpiderClear(int which) {
  if (spiders.empty() || which < 1) return;
  if (Node* web = spiders[std::min(size_t(which), spiders.size()) - 1]) web->SetActive(false);
}

void SpiderWeb::Show(bool visible) {
  for (auto& web : spiders)
    if (web) web->SetActive(visible);
}

}  // namespace game
