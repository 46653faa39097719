#pragma once
#include "client/Client.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Scroll.h"

namespace game {

// On a text beside a list: it is read while the list has no rows, once they had time to come. Pictures below it are seen
// with it.
class EmptyNote : public Component {
 public:
  Ref<ListView> list;
  void OnEnable() override { empty_ = 0; }
  void Update() override;

 private:
  float empty_ = 0;
};

// A list of any length as a grid of equal items, of which only those in view exist. The template is the first child
// of the list's content; T is a component on it.
//   items = SimpleScroller<BagCell>(list, 4);
//   items.setItemRenderer([this](int index, BagCell* cell) { cell->Show(equips[index]); });
//   items.setCount(equips.size());
template <class T>
class SimpleScroller {
 public:
  SimpleScroller() = default;
  // `itemsPerRow` (or per column, in a list that scrolls sideways); 0: as many as fit. `spacing` between items both ways.
  SimpleScroller(ListView* list, int itemsPerRow, float spacing = 12) : mScroll(list), mRowNum(itemsPerRow) {
    mItemTemplate = list->content->Child(0);
    if (!mItemTemplate->Get<T>())
      LogError("The rows of the list ", list->GetNode()->Name(), " have no ", InfoOf<T>()->name);
    mItemTemplate->SetActive(false);
    list->spacing = spacing;
    Vec2 size = mItemTemplate->GetBox()->Size(), room = list->GetNode()->GetBox()->Size();
    float width = list->vertical ? size.x : size.y;
    if (mRowNum <= 0)
      mRowNum = std::max(1, int(((list->vertical ? room.x : room.y) + spacing) / (width + spacing)));
    Node* row = Node::CreateBox("row", list->content);
    float across = float(mRowNum) * (width + spacing) - spacing;
    row->GetBox()->SetSize(list->vertical ? Vec2{across, size.y} : Vec2{size.x, across});
    for (int i = 0; i < mRowNum; ++i) {
      Node* cell = mItemTemplate->Copy(row);
      Box& box = *cell->GetBox();
      box.SetAnchors({0, 1}, {0, 1});
      box.SetPivot({0, 1});
      float at = float(i) * (width + spacing);
      box.SetPosition(list->vertical ? Vec2{at, 0} : Vec2{0, -at});
    }
    list->rowTemplate = row;
  }

  void setItemRenderer(std::function<void(int index, T* item)> renderer) {
    mScroll->onRow = [renderer, perRow = mRowNum, count = mCount](Node* row, int index) {
      for (int i = 0; i < perRow; ++i) {
        int item = index * perRow + i;
        T* cell = row->Child(i)->Get<T>();
        row->Child(i)->SetActive(cell && item < *count);
        if (cell && item < *count) renderer(item, cell);
      }
    };
  }
  // Draws all items anew.
  void setCount(int count) {
    *mCount = count;
    mScroll->SetCount((count + mRowNum - 1) / mRowNum);
  }
  // Puts the item's row at the start of the view, as far as the list is long enough.
  void setItemByIndex(int index) { mScroll->ScrollTo(index / mRowNum); }
  // Told of each item that is made, and of each that `clear` ends.
  void setItemLifeCycle(const std::function<void(T*)>& made, const std::function<void(T*)>& destroyed) {
    mScroll->onMade = [made](Node* row) { ForEach(row, made); };
    mItemDestroyCallback = destroyed;
  }
  // Destroys the items that are not in view.
  void clear() {
    mScroll->Shrink([&](Node* row) { ForEach(row, mItemDestroyCallback); });
  }

  // Null when it is not in view.
  T* ItemAt(int index) const {
    Node* row = mScroll->RowAt(index / mRowNum);
    return row && index < *mCount ? row->Child(index % mRowNum)->template Get<T>() : nullptr;
  }
  std::vector<T*> ItemsInView() const {
    std::vector<T*> items;
    for (int i = 0; i < *mCount; ++i)
      if (T* item = ItemAt(i)) items.push_back(item);
    return items;
  }

 private:
  static void ForEach(Node* row, const std::function<void(T*)>& action) {
    for (Node* cell : row->Children())
      if (T* item = cell->Get<T>(); item && action) action(item);
  }

  Ref<ListView> mScroll;
  Ref<Node> mItemTemplate;
  int mRowNum = 1;
  std::shared_ptr<int> mCount = std::make_shared<int>(0);
  std::function<void(T*)> mItemDestroyCallback;
};

// How far the finger has moved since the last event, in the node's own units.
Vec2 MovementIn(Node* node, const PointerEvent& event);

// A scroll view that also tells how it is dragged.
class NewScrollRect : public ScrollView {
 public:
  Signal<Vec2> onBeginDragHandle, onDragHandle, onEndDragHandle;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
};

// A surface that is dragged but does not scroll: what that means is up to its listeners. They hear how far the finger has
// moved, in the surface's own units.
class OverrideScrollRect : public Component, public PointerHandler {
  SCRIPTED
 public:
  Signal<Vec2> onBeginDragHandle, onDragHandle, onEndDragHandle;
  // Drags by itself, so far that one or (with a larger count) more places go by. Replaces one that runs.
  virtual void SetSpringback(bool leftToRight, int count);

  int Takes() const override { return kDrag; }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override { onDragHandle.Fire(MovementIn(GetNode(), event)); }
  void OnDragEnd(const PointerEvent& event) override { onEndDragHandle.Fire(MovementIn(GetNode(), event)); }
  void OnDisable() override { StopRoutines(this); }

 private:
  NOT_REFLECTED Routine Springback(bool leftToRight, int count);
};

// The size that its node's layout wants, at once.
class ContentSizeFitterImmediate : public Component {
 public:
  Vec2 GetPreferredSize() const;
};

// An item of a list that tells its index when it is clicked.
class ScrollListIem : public Component {
 public:
  int index = 0;
  std::function<void(int index, ScrollListIem* item)> clickCallback;
  void AddItemOnClickEvent(Button* button, const std::function<void(int, ScrollListIem*)>& callback);
  virtual void onUpdateItem(int) {}

 private:
  Uncopied<std::map<Button*, ListenerId>> relays_;
};

// ---- Lists that a layout fills

class ObjList : public Component, public ListItem {
 public:
  std::vector<Ref<Node>> objList;
  int index = 0;
  void onUpdateItem(int newIndex) override { index = newIndex; }
};
class BtnList : public Component, public ListItem {
 public:
  bool isBag = true;
  std::vector<Ref<Button>> buttonList;
  int index = 0;
  void onUpdateItem(int newIndex) override { index = newIndex; }
};
class SpriteList : public Component {
 public:
  std::vector<std::shared_ptr<const Sprite>> spriteList;
};

}  // namespace game
