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

template <class View, class... Args>
std::function<void(View*)> FillWith(void (View::*fill)(Args...), const std::remove_cvref_t<Args>&... values) {
  return [fill, kept = std::make_tuple(Kept(values)...)](View* view) {
    std::apply([&](const auto&... value) { (view->*fill)(value...); }, kept);
  };
}

// Opens a window and fills it with what came with the event, ...
template <class View, class... Args>
auto Opens(void (View::*fill)(Args...)) {
  return [fill](const std::remove_cvref_t<Args>&... values) {
    GUIManager::OpenView<View>(FillWith(fill, values...));
  };
}
// ... fills it where it stands when it is open already, ...
template <class View, class... Args>
auto Refills(void (View::*fill)(Args...)) {
  return [fill](const std::remove_cvref_t<Args>&... values) {
    GUIManager::RefillView<View>(FillWith(fill, values...));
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
