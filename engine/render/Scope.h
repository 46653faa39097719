#pragma once
#include "engine/graphics/DrawList.h"
#include "engine/scene/Node.h"

namespace engine {

class Mask;

// What holds for everything below a node, gathered from the top of the tree down.
struct ScopeState {
  int16_t layer = 0;
  int32_t order = 0;
  bool hasCanvas = false;
  Color tint;
  uint8_t grey = 0;
  float brightness = 1;
  bool interactable = true;  // widgets react
  bool touchable = true;     // pointers hit anything at all
  const Mask* mask = nullptr;
};

// A component that rules over all that is drawn and touched below its node.
class Scope : public Component {
 public:
  // Once the node is awake its scope counts, whether later parts of it changed or not: call Changed then.
  void OnEnable() override;
  void OnDisable() override;

  const ScopeState& State() const;
  // The state in force for what stands on this node.
  static const ScopeState& Of(const Node* node);

 protected:
  virtual void Apply(ScopeState& state) const = 0;
  // Must follow every change of what Apply uses.
  static void Changed();

 private:
  Scope* next_ = nullptr;  // on the same node
  mutable ScopeState state_;
  mutable uint64_t version_ = 0;
};

// A window or a part of one that stands at its own place among all that is drawn.
class Canvas : public Scope {
 public:
  const std::string& Layer() const { return layer_; }
  int Order() const { return order_; }
  void SetLayer(const std::string& layer) { Set(layer, order_); }
  void SetOrder(int order) { Set(layer_, order); }

 protected:
  void Apply(ScopeState& state) const override;

 private:
  void Set(const std::string& layer, int order);
  std::string layer_ = "Default";
  int order_ = 0;
};

// Fades a subtree and switches its widgets off.
class CanvasGroup : public Scope {
 public:
  float Alpha() const { return alpha_; }
  void SetAlpha(float alpha);
  void SetInteractable(bool interactable);
  void SetTouchable(bool touchable);

 protected:
  void Apply(ScopeState& state) const override;

 private:
  float alpha_ = 1;
  bool interactable_ = true, touchable_ = true;
};

// Changes the looks of a subtree, texts and figures included; clicks still work.
class Tint : public Scope {
 public:
  void SetColor(const Color& color);
  void SetGrey(bool grey);
  // In colour even where something above is grey; until SetGrey.
  void KeepColour();
  // 1 as drawn, 0.6 darker, at most 2.
  void SetBrightness(float brightness);
  bool Grey() const { return grey_; }

 protected:
  void Apply(ScopeState& state) const override;

 private:
  Color color_;
  bool grey_ = false, keepsColour_ = false;
  float brightness_ = 1;
};

// Hides what is drawn below the node outside its rectangle.
class Mask : public Scope {
 public:
  // In pixels of the screen that the context draws, within all masks above.
  Rect ScreenArea(const Affine& toScreen) const;
  bool IsVisibleAt(Vec2 screen) const;

 protected:
  void Apply(ScopeState& state) const override;

 private:
  const Mask* Above() const;
};

}  // namespace engine
