#pragma once
#include "engine/base/Signal.h"
#include "engine/ui/Pointer.h"

namespace engine {

// Shows a part of a larger content that the player drags. Its node is the window onto it.
class ScrollView : public Component, public PointerHandler {
 public:
  Ref<Node> content;
  bool horizontal = false, vertical = true;
  // The content can be pulled over its edge and swings back.
  bool elastic = true;
  // False: fingers leave it where it is.
  bool movable = true;
  // Heard whenever the content moved, with the new position.
  Signal<Vec2> moved;

  // 0 to 1 on both axes: (0, 1) shows the upper left corner, 1 the end to the right and above.
  Vec2 Position() const;
  void SetPosition(Vec2 position);
  // How far the content is longer than the window.
  Vec2 Range() const;
  // Moves the content so that this node can be seen, at once or gliding.
  void Show(const Node* item, float seconds = 0);
  void Stop() { speed_ = {}; }

  int Takes() const override { return movable ? kPress | kDrag | kScroll : 0; }
  // A row that scrolls sideways leaves the other way to the list around it.
  bool TakesWay(Vec2 way) const override { return std::abs(way.x) > std::abs(way.y) ? horizontal : vertical; }
  void OnPress(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event, float notches) override;
  void LateUpdate() override;

 protected:
  // Where the content's lower left corner lies in the window, and where it may lie.
  Vec2 Corner() const;
  void MoveCorner(Vec2 corner);
  Vec2 Limit(Vec2 corner) const;

 private:
  Vec2 speed_, glideTo_, last_;
  float glide_ = 0;
  int finger_ = -1;  // that drags it
};

// A component on a row of a list that is told which row it is.
class NOT_REFLECTED ListItem {
 public:
  virtual ~ListItem() = default;
  virtual void onUpdateItem(int index) = 0;
};

// A scrolled list of any length that keeps only the rows that can be seen. Each row is a copy of a template
// and may hold several cells side by side.
class ListView : public ScrollView {
 public:
  // The first child of the content when not set; hidden itself.
  Ref<Node> rowTemplate;
  float spacing = 0;
  // Empty room before the first and after the last row.
  float before = 0, after = 0;
  // Called for each row when it comes into view or is to be drawn anew.
  std::function<void(Node* row, int index)> onRow;
  // A row of the template was made; a row left the view.
  std::function<void(Node*row)> onMade, onGone;
  // For rows of several kinds: the template of a row, and its length (else the template's own).
  std::function<Node*(int index)> pickTemplate;
  std::function<float(int index)> rowLength;

  int Count() const { return count_; }
  // Draws all rows anew; keeps the place unless the list became shorter.
  void SetCount(int count);
  void Refresh() { SetCount(count_); }
  // The row when it is in view, else null.
  Node* RowAt(int index) const;
  // Puts the row at the start of the window, as far as the list is long enough.
  void ScrollTo(int index);
  void ScrollToStart();
  // Destroys the rows that wait to be used again.
  void Shrink(const std::function<void(Node* row)>& beforeEach);

  void LateUpdate() override;
  void OnBoxChanged() override { stale_ = true; }
  void OnCopied(const std::function<Object*(Object*)>& map) override;

 private:
  struct Row {
    int index;
    Ref<Node> node;
    Ref<Node> madeFrom;
  };
  Node* TemplateOf(int index) const;
  void Measure();
  void Fill();
  void Give(Row& row, int index);

  int count_ = 0;
  bool stale_ = false;
  std::vector<float> ends_;  // where each row ends, from the start of the content
  std::vector<Row> rows_;
  std::vector<Row> spare_;
};

}  // namespace engine
