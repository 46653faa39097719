/*
 * Hides and shows a figure through its skeleton and moves it from the world onto a node of a
 * window.
 */
#include "client/figures/DressUpSystem.h"

namespace game {

void DressUpSystem::SetActive(bool active) {
  if (Skeleton()) Skeleton()->SetEnabled(active);
}

void DressUpSystem::SetSortingAndOrderLayer(const std::string& sortingLayerName, int sortingOrder) {
  if (!Skeleton()) return;
  Skeleton()->SetSortingLayer(sortingLayerName);
  Skeleton()->SetOrder(sortingOrder);
}

void DressUpSystem::SetUIPosition(Node* tf, const std::string& sortingLayerName, int sortingOrder,
                                  float scale) {
  SetActive(true);
  // Position and scale are set after the change of parent, counted from tf: a scale of 1.5 gives
  // 120.
  GetNode()->SetParent(tf, false);
  GetNode()->SetPosition({});
  GetNode()->SetScale(kInWindow * scale);
  GetNode()->SetLayer(kUiLayer, true);
  SetSortingAndOrderLayer(sortingLayerName, sortingOrder);
  if (!isInDressing) Repacked("");
}

}  // namespace game
