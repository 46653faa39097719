#pragma once
#include "client/platform/LocalPlatform.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// What the shop and the advertisers of a plain computer show. Both lie above all windows, and above the sign that the
// game waits for them.

// Says what would have to be paid, and that nobody has to.
class TillPanel : public Holder {
 public:
  void Show(const LocalPlatform::Sale& sale);
  void Awake() override;

  Ref<Button> payBtn, cancelBtn, closeBtn;
  Ref<Text> nameTxt;

 private:
  void End(bool isAgreed);
  LocalPlatform::Sale sale_;
};

// Somebody of the town praises what he makes.
class AdvertPanel : public Holder {
 public:
  void Show();
  void Awake() override;
  void Update() override;

  Ref<Node> person;
  Ref<GUIIcon> ware;
  Ref<Text> nameTxt, speechTxt;
  Ref<Image> bar;
  Ref<Button> closeBtn;

 private:
  static constexpr float kSeconds = 5;
  void End(bool isWatched);
  float left_ = 0;
};

// From now on the local platform sells and advertises.
void ShowLocalProviders();

}  // namespace game
