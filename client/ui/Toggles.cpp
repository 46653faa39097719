/*
 * Keeps groups of toggles in step and passes on which one was chosen. ToggleGroupEX collects its
 * tabs on first use and hangs a listener on each, which turns a toggle's change into OnChosen with
 * its index; ToggleGroupMarget lays the tabs out anew before that is told. CustomTabGroup works on
 * a list it is given and enforces the single choice itself.
 */
#include "client/ui/Toggles.h"

#include <algorithm>

#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {

// ---- ToggleGroupEX

// A window uses its tabs before they are first seen, and hides some for good.
const std::vector<Ref<Toggle>>& ToggleGroupEX::togglesBtn() {
  if (!tabs_.empty()) return tabs_;
  for (Toggle* toggle : GetNode()->GetAll<Toggle>(true)) {
    toggle->group = this;
    // The index is taken before the push below, so it equals the tab's place in tabs_; listeners_
    // runs parallel to it, which Forget relies on.
    listeners_.push_back(toggle->changed.Add(this, [this, index = int(tabs_.size())](bool on) {
      if (on) OnChosen(index);
    }));
    tabs_.push_back(toggle);
  }
  return tabs_;
}

int ToggleGroupEX::selectedIndex() {
  auto& tabs = togglesBtn();
  auto found = std::ranges::find_if(tabs, [](auto& tab) { return tab && tab->IsOn(); });
  return found == tabs.end() ? 0 : int(found - tabs.begin());
}

void ToggleGroupEX::SetselectedIndex(int index) {
  auto& tabs = togglesBtn();
  if (index < 0 || index >= int(tabs.size()) || !tabs[index]) return;
  for (auto& tab : tabs)
    if (tab && tab != tabs[index]) tab->SetOn(false);
  tabs[index]->SetOn(true);
}

void ToggleGroupEX::SwitchFirstOn(bool silent) {
  auto& tabs = togglesBtn();
  bool isOneOn = std::ranges::any_of(tabs, [](auto& tab) { return tab && tab->IsOn(); });
  if (!tabs.empty() && tabs[0] && !isOneOn) tabs[0]->SetOn(true, silent);
}

void ToggleGroupEX::StartMethod() {
  if (GetNode()->Name() != "subtype (1)") return;
  Forget();
  SetselectedIndex(0);
}

void ToggleGroupEX::Forget() {
  // Without the removal, a toggle that togglesBtn collects again would tell its choice twice.
  for (size_t i = 0; i < tabs_.size(); ++i)
    if (tabs_[i]) tabs_[i]->changed.Remove(listeners_[i]);
  tabs_.clear();
  listeners_.clear();
}

void ToggleGroupEX::OnChosen(int index) {
  if (OnSelectedIndexValueChange) OnSelectedIndexValueChange(index);
}

// ---- ToggleGroupEX_ShelfUpgrade

void ToggleGroupEX_ShelfUpgrade::Awake() {
  GetNode()->Get<Toggle>()->changed.Add(this, [this](bool isOn) { Show(isOn); });
}

void ToggleGroupEX_ShelfUpgrade::Start() { Show(GetNode()->Get<Toggle>()->IsOn()); }

void ToggleGroupEX_ShelfUpgrade::Show(bool isOn) {
  GetNode()->Child(0)->SetActive(isOn);
  yellowBG->SetActive(isOn);
  text->color = GUIHelper::GetColorByColorHex(isOn ? "653727" : "613E28");
}

// ---- EvenTexts

void EvenTexts::LateUpdate() {
  auto texts = GetNode()->GetAll<Text>(true);
  std::string facts;
  // Text and width decide the size, so a change of either starts the work below; the sizes are
  // left out, as this method writes them itself.
  for (Text* text : texts) facts += Concat(text->text, text->Area().w, "|");
  if (std::exchange(measured_, facts) == facts) return;
  for (size_t i = sizes_.size(); i < texts.size(); ++i) sizes_.push_back(texts[i]->size);
  float least = std::numeric_limits<float>::max();
  for (size_t i = 0; i < texts.size(); ++i) {
    // Measuring starts from the layout's size, so that texts can grow again; results of 30, 24 and
    // 28 give all of them 24.
    texts[i]->size = sizes_[i];
    least = std::min(least, texts[i]->Layout().Size());
  }
  for (Text* text : texts) text->size = least;
}

// ---- ToggleGroupMarget

void ToggleGroupMarget::SetToggleSize(Vec2 selected, Vec2 unselected, bool selectFirst) {
  _selected = selected;
  _unselected = unselected;
  selectFirst ? OnEnableMethod(0) : LayOut();
}

void ToggleGroupMarget::OnEnableMethod(int index) {
  auto& tabs = togglesBtn();
  // A tab that is on goes straight to OnChosen; otherwise SetselectedIndex switches it on and the
  // listener leads there. An index out of range ends in SetselectedIndex without effect.
  bool isOn = index >= 0 && index < int(tabs.size()) && tabs[index] && tabs[index]->IsOn();
  isOn ? OnChosen(index) : SetselectedIndex(index);
}

void ToggleGroupMarget::OnChosen(int index) {
  LayOut();
  ToggleGroupEX::OnChosen(index);
}

void ToggleGroupMarget::LayOut() {
  if (_selected == Vec2{} || NotNeedSetSize) return;
  float x = 0;
  // With widths of 200 for the chosen tab and 150 for the others, and the second of three on, x
  // becomes 0, 150 and 350.
  for (auto& toggle : togglesBtn()) {
    Box& box = *toggle->GetNode()->GetBox();
    Vec2 size = toggle->IsOn() ? _selected : _unselected;
    box.SetSize(size);
    box.SetPosition({x, box.Position().y});
    if (IsSetOffsetX) x += size.x;
  }
}

// ---- Others

void ToggleEx::Start() {
  auto* toggle = GetNode()->Get<Toggle>();
  if (!toggle) return;
  auto show = [this](bool on) {
    for (auto& mark : checkmarks)
      if (mark) mark->SetActive(on);
  };
  toggle->changed.Add(this, show);
  show(toggle->IsOn());
}

void NewToggle::OnClick(const PointerEvent& event) {
  Toggle::OnClick(event);
  if (CanUse()) onClickHandle.Fire(curToggleIndex);
}

CustomTabGroup::CustomTabGroup(const std::vector<Ref<Toggle>>& toggles, int selected)
    : mSelectIndex(selected) {
  for (size_t i = 0; i < toggles.size(); ++i) {
    // Silent, and before the listener is there, so the first choice makes no sound and is not
    // told.
    toggles[i]->SetOn(int(i) == selected, true);
    ListenerId listener = toggles[i]->changed.Add(this, [this, i](bool on) {
      if (on)
        Choose(i);
      else if (int(i) == mSelectIndex)
        mTabList[i].toggle->SetOn(true, true);
    });
    mTabList.push_back({toggles[i], listener});
  }
}

void CustomTabGroup::Choose(size_t index) {
  PlaySound(kTabSound);
  // Set before the toggles change: when tab 2 replaces tab 0, the listener of tab 0 finds 0 != 2
  // and lets it go off instead of switching it back on.
  mSelectIndex = int(index);
  for (size_t i = 0; i < mTabList.size(); ++i)
    if (mTabList[i].toggle) mTabList[i].toggle->SetOn(i == index);
  onTabSelected.Fire(mSelectIndex);
}

void CustomTabGroup::clear() {
  for (Tab& tab : mTabList)
    if (tab.toggle) tab.toggle->changed.Remove(tab.listener);
  mTabList.clear();
}

}  // namespace game
