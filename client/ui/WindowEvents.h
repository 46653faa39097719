#pragma once
#include "client/ui/GUIManager.h"

// Listeners that lead from an event to a window.
//   events->AddListener(Events::BUYSLOT_SHOWUI, this, Opens(&RoleBuySlotView::Init));
namespace game {

// A node may be gone when the window has come.
template <class Value>
Value Kept(const Value& value) {
  return value;
}
inline Ref<Node> Kept(Node* node) { return node; }

// Opens a window and fills it with what came with the event, ...
template <class View, class... Args>
auto Opens(void (View::*fill)(Args...)) {
  return [fill](const std::remove_cvref_t<Args>&... values) {
    GUIManager::OpenView<View>([fill, kept = std::make_tuple(Kept(values)...)](View* view) {
      std::apply([&](const auto&... value) { (view->*fill)(value...); }, kept);
    });
  };
}
// ... does the same with one that is open, ...
template <class View, class... Args>
auto Fills(void (View::*fill)(Args...)) {
  return [fill](const std::remove_cvref_t<Args>&... values) {
    if (View* view = GUIManager::Shown<View>()) (view->*fill)(values...);
  };
}
// ... or closes it.
template <class View>
auto Hides() {
  return [] { GUIManager::HideView<View>(); };
}

}  // namespace game
