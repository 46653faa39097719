#pragma once
#include "client/ui/uiWindow.h"

namespace game {

// The window's widgets, by their names in the layout.
struct ExampleComp : Holder {};

// The window. It has no layout of its own, and borrows that of a message box.
class ExampleView : public ViewBase<ExampleComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MsgBox_FurnitureUpgrade"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override {}
  void onShown() override {}
  void onHide() override {}

 protected:
  bool BindHolder(Node* root) override {
    root->GetOrAdd<ExampleComp>();
    return ViewBase::BindHolder(root);
  }
};

}  // namespace game
