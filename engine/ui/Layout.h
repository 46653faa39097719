#pragma once
#include "engine/base/Align.h"
#include "engine/scene/Node.h"

namespace engine {

// How large something wants to be along one axis.
struct Wish {
  float minimum = 0;
  float preferred = 0;
  // Its part of the room that is left over.
  float share = 0;
};

// Implemented by components that know how large their node should be: texts, images, layouts.
class Sized {
 public:
  virtual ~Sized() = default;
  // axis 0 is the width, 1 the height; the width is settled before the height is asked.
  virtual Wish Wanted(int axis) const = 0;
};

// Overrides what a node wants in the layout above it; values below 0 leave it to the other components.
class LayoutElement : public Component, public Sized {
 public:
  Vec2 minimum{-1, -1}, preferred{-1, -1}, share{-1, -1};
  // Stands where it is put and takes no room.
  bool ignored = false;
  Wish Wanted(int axis) const override;
};

// Arranges the children of its node. Runs by itself before drawing when something changed; RebuildLayout does
// it now.
class LayoutGroup : public Component, public Sized {
 public:
  float left = 0, bottom = 0, right = 0, top = 0;  // room at the edges
  Vec2 spacing;
  Align align = Align::kUpperLeft;

  void OnEnable() override { Touch(); }
  void OnDisable() override { Touch(); }
  void OnChildrenChanged() override { Touch(); }
  void OnBoxChanged() override { Touch(); }
  // Asks for a new arrangement after a change of the fields.
  void Touch();

  // Places the children along one axis.
  virtual void Arrange(int axis) = 0;

 protected:
  // The children that take part.
  std::vector<Node*> Items() const;
};

// Children in one row or column.
class Row : public LayoutGroup {
 public:
  bool upright = false;  // a column, from above
  // The children get their size from the row; otherwise they keep their own.
  bool sizesWidth = false, sizesHeight = false;
  // Room that is left over goes to the children.
  bool stretchesWidth = false, stretchesHeight = false;
  bool reversed = false;

  Wish Wanted(int axis) const override;
  void Arrange(int axis) override;
};
class Column : public Row {
 public:
  Column() { upright = true; }
};

// Children in cells of one size, row by row.
class Grid : public LayoutGroup {
 public:
  Vec2 cell{100, 100};
  // Cells in a row (or, when it fills columns first, in a column); 0: as many as fit.
  int count = 0;
  bool columnsFirst = false;

  Wish Wanted(int axis) const override;
  void Arrange(int axis) override;

 private:
  int PerLine(int axis) const;
};

// Gives its own node the size that its content wants.
class SizeFitter : public Component {
 public:
  bool width = false, height = true;

  void OnEnable() override { Touch(); }
  void OnChildrenChanged() override { Touch(); }
  void Touch();
};

// To be called when a node may want another size: layouts that depend on it run again before the next
// picture.
void TouchLayout(Node* node);
// What a node wants from the layout above it.
Wish WishOf(const Node* node, int axis);
// Arranges the node and all layouts below it at once.
void RebuildLayout(Node* node);

}  // namespace engine
