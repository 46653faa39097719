#pragma once
#include "client/core/Daylight.h"
#include "client/figures/FigureStand.h"
#include "client/market/MarketWidgets.h"
#include "client/ui/Panels.h"
#include "client/ui/uiWindow.h"
#include "client/ui/ViewParts.h"

namespace game {

enum class kBoothStateType { Lock, Extension, OK, HasItem };

// One of the eight stalls on the market. Its layout is market/Booth.
class BoothItemComp : public Holder {
  SCRIPTED
 public:
  Ref<Button> selfButton;
  Ref<Node> lockStateObj, levelObj, addStateObj, okStateObj, boothStateObj, obj_redPoint;
  // While it is for sale, and once something waits.
  Ref<Node> notChangeObj, hasChangedObj;
  Ref<WarePicture> ware;
  Ref<GUIIcon> arrowIcon;
  Ref<GUIIcon> moneyIcon;  // or the thing that has come
  Ref<Text> nc_numText, nc_timeText, hc_exchangeNumText, typeText, levelText, beforeText;
  Ref<CountdownText> countdown;
  Ref<Daylight> daylight;
  Ref<Node> shutter, lamplight, keeperPlace;

  virtual void SetState(kBoothStateType state);
  virtual void SetData(const std::shared_ptr<BoothItem>& data);
  // What it is locked by: the player's level, or else the stall before it, which has to be bought first.
  virtual void SetNeeds(int level, int before);
  // The shopkeeper comes to this stall.
  virtual void Receive(Node* keeper);
  virtual void onButtonClick();

  void Awake() override;

 private:
  kBoothStateType _state{};
  std::shared_ptr<BoothItem> _data;
};

struct MarketUIComp : Holder {
  Ref<Button> closeBtn, buyMarketBtn, sellMarketBtn;
  std::vector<Ref<BoothItemComp>> boothItems;
  Ref<FigureStand> keeper;
};

// The market place: the player's stalls, and the ways into the trading hall.
class MarketUIView : public ViewBase<MarketUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MarketUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftIn() override;

  virtual void RefreshMyList(int boothNum, const MarketDataProxy::Booths& boothList);
  virtual void AddBoothNumCallBack(int boothNum);

 protected:
  bool ShowAgain() override;

 private:
  virtual void ShowBooths();
  virtual void DressKeeper();
  virtual void PlaceKeeper();
};

}  // namespace game
