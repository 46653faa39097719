#pragma once
#include "client/core/BaseSystem.h"
#include "client/menu/MenuUIView.h"
#include "client/menu/TopPlayerInfoView.h"

namespace game {

// Stands between what happens in the shop and the windows that are always there, so that nobody holds those.
class GameShopUIMediator : public BaseSystem {
  SCRIPTED
 public:
  virtual void ShowMainUI();
  virtual void ShowTopPlayerInfo();
  virtual void showSubTop();
  // What the bar shows for the window that is on top now.
  virtual void setTopBtnState(TopPlayerShowType type);

 protected:
  void AddListeners() override;

 private:
  // The bar, also while it is hidden; null before it was made.
  virtual TopPlayerInfoView* Bar();
  NOT_REFLECTED void Counts(std::string_view event, int itemType);
  // What the main screen does when it is open.
  template <class... Args>
  void ToMenu(std::string_view event, void (MenuUIView::*operation)(Args...));
  NOT_REFLECTED void Flies(std::string_view event,
                           void (TopPlayerInfoView::*flight)(int64_t, int64_t, int64_t), bool onlyShown);
};

}  // namespace game
