#pragma once
#include "client/Client.h"
#include "engine/reflect/Property.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace game {

// Tabs: toggles below one node of which one is always on. Their order is that of the layout.
class ToggleGroupEX : public ToggleGroup {
  SCRIPTED
 public:
  // Told whenever a tab is chosen.
  std::function<void(int)> OnSelectedIndexValueChange;

  // 0 when none is on.
  PROPERTY virtual int selectedIndex();
  virtual void SetselectedIndex(int index);
  virtual const std::vector<Ref<Toggle>>& togglesBtn();

  // The window begins with the first one, which is not told.
  void Awake() override { SwitchFirstOn(true); }
  // Takes the tabs of the layout anew, when some have come.
  virtual void StartMethod();

 protected:
  virtual void OnChosen(int index);
  // When none is on.
  virtual void SwitchFirstOn(bool silent);
  virtual void Forget();

  std::vector<Ref<Toggle>> tabs_;
  std::vector<ListenerId> listeners_;  // one at each tab
};

// Tabs of which the chosen one is larger; they stand side by side from the left.
class ToggleGroupMarget : public ToggleGroupEX {
  SCRIPTED
 public:
  Vec2 _selected, _unselected;  // (0, 0): as the layout has them
  bool IsSetOffsetX = true;     // otherwise all stand at the left
  bool NotNeedSetSize = false;  // all as the layout has them
  bool NotNeedEnable = false;   // begins with no tab chosen

  virtual void SetToggleSize(Vec2 selected, Vec2 unselected, bool selectFirst);
  // Chooses this one and tells so, even when it is on already.
  virtual void OnEnableMethod(int index);
  virtual void onEnable() {
    if (!NotNeedEnable && !togglesBtn().empty()) OnEnableMethod(0);
  }
  // Forgets them; others may follow.
  virtual void ClearTogglesBtn() { Forget(); }

  // The first one is told, unless a window that was turned has chosen its tab by then.
  void Awake() override { togglesBtn(); }
  void Start() override {
    if (!NotNeedEnable) SwitchFirstOn(false);
  }

 protected:
  void OnChosen(int index) override;

 private:
  virtual void LayOut();
};

// Shows whether the tab beside it is on: by the first node below it, another ground, and the colour of its text.
class ToggleGroupEX_ShelfUpgrade : public Component {
 public:
  Ref<Node> yellowBG, brownBG;
  Ref<Text> text;
  void Awake() override;
  void Start() override;

 private:
  void Show(bool isOn);
};

// All texts below it, which stay the same ones, get the size of the one with the least room.
class EvenTexts : public Component {
 public:
  void LateUpdate() override;

 private:
  std::string measured_;
  std::vector<float> sizes_;  // as the layout has them
};

// Shows further marks while its toggle is on.
class ToggleEx : public Component {
 public:
  std::vector<Ref<Node>> checkmarks;
  void Start() override;
};

// A toggle that says which one was clicked.
class NewToggle : public Toggle {
 public:
  int curToggleIndex = 0;
  Signal<int> onClickHandle;
  void OnClick(const PointerEvent& event) override;
};

// Tabs of toggles that stand anywhere, with a sound. One that is on stays on when it is clicked.
class CustomTabGroup : public Object {
 public:
  // Begins with the tab `selected`.
  explicit CustomTabGroup(const std::vector<Ref<Toggle>>& toggles, int selected = 0);
  ~CustomTabGroup() override { clear(); }

  Signal<int> onTabSelected;
  int mSelectIndex;
  // Leaves the toggles alone from now on.
  void clear();

 private:
  struct Tab {
    Ref<Toggle> toggle;
    ListenerId listener;
  };
  void Choose(size_t index);
  std::vector<Tab> mTabList;
};

}  // namespace game
