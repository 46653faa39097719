#pragma once
#include "client/ui/GUIManager.h"

// From an event to a window.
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

// ---- What an operation of a system does with a window:
//   void RoleSystem::showBuyRoleSlotUI(int fieldCount) { OpenWith(&RoleBuySlotView::Init, fieldCount); }

// Opens it and fills it with these values, ...
template <class View, class... Args>
View* OpenWith(void (View::*fill)(Args...), const std::remove_cvref_t<Args>&... values) {
  return GUIManager::OpenView<View>(FillWith(fill, values...));
}
// ... fills it where it stands when it is open already, ...
template <class View, class... Args>
void RefillWith(void (View::*fill)(Args...), const std::remove_cvref_t<Args>&... values) {
  GUIManager::RefillView<View>(FillWith(fill, values...));
}
// ... or does so only then.
template <class View, class... Args>
void FillShown(void (View::*fill)(Args...), const std::remove_cvref_t<Args>&... values) {
  if (View* view = GUIManager::Shown<View>()) (view->*fill)(values...);
}

}  // namespace game
