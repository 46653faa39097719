/*
 * Offers options in a list of rows copied from a template. Open builds the rows anew, so changed
 * options appear at the next opening; a click on a row closes the list and goes through SetValue,
 * which shows the text and fires the signal. Update lifts an open list that stands too low and
 * closes it at a press elsewhere.
 */
#include "engine/ui/Dropdown.h"

namespace engine {

void Dropdown::Awake() {
  if (list) list->SetActive(false);
  if (list && list->GetBox()) place_ = list->GetBox()->Position();
  if (entry) entry->SetActive(false);
  Show();
}

void Dropdown::Show() {
  if (caption) caption->text = value_ >= 0 && value_ < int(options.size()) ? options[value_] : "";
}

void Dropdown::SetValue(int index, bool silent) {
  index = std::clamp(index, 0, std::max(0, int(options.size()) - 1));
  bool isNew = index != value_;
  value_ = index;
  Show();
  if (isNew && !silent) changed.Fire(index);
}

void Dropdown::Open() {
  if (!CanUse() || !list || !entry) return;
  Node* parent = entry->Parent();
  for (Node* old : parent->Children())
    if (old != entry) old->Destroy();
  for (int i = 0; i < int(options.size()); ++i) {
    Node* row = entry->Copy(parent);
    row->SetName(options[i]);
    row->SetActive(true);
    for (Text* text : row->GetAll<Text>(true)) text->text = options[i];
    if (auto* button = row->Get<Button>())
      button->clicked.Add(this, [this, i] {
        // Closed first, so that a listener of `changed` may open the list again.
        Close();
        SetValue(i);
      });
  }
  list->SetActive(true);
}

// A long list near the lower edge stands higher.
void Dropdown::KeepOnScreen() {
  Box* box = list->GetBox();
  if (!box) return;
  // Starts from place_ each time, so the list comes down again once there is room.
  box->SetPosition(place_);
  constexpr float kEdge = 24;
  Rect area = ScreenArea(list);
  if (area.h <= 0) return;
  // An area at y -30 with height 600 and a box 400 high give -20, so the list rises by 44.
  float low = area.y * box->Size().y / area.h;
  if (low < kEdge) box->SetPosition(place_ + Vec2{0, kEdge - low});
}

void Dropdown::Close() {
  if (list) list->SetActive(false);
}

void Dropdown::OnDisable() {
  Control::OnDisable();
  Close();
}

void Dropdown::Update() {
  Control::Update();
  if (!list || !list->ActiveSelf()) return;
  KeepOnScreen();
  if (!Touches::PressBegan()) return;
  // Presses inside are left to the widgets there; closing here would let a click on the dropdown
  // open it again.
  Node* under = Pointers::WidgetAt(Touches::Pointer());
  if (!under || !under->IsBelow(GetNode())) Close();
}

}  // namespace engine
