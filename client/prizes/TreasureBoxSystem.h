#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/TreasureBoxDataProxy.h"

namespace game {

class OpenTreasureBoxUIView;
class TreasureBoxCompleteView;
class TreasureBoxInfoUIView;

// Leads through the opening of treasure boxes: windows, camera and what is asked of the server.
class TreasureBoxSystem : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last.
  Ref<OpenTreasureBoxUIView> _openBoxView;
  Ref<TreasureBoxInfoUIView> _boxInfoView;
  Ref<TreasureBoxCompleteView> _boxCompleteView;

  virtual void showBoxUI();
  virtual void showOpenBoxUI(int boxId);
  virtual void hideOpenBoxUI();
  virtual void showBoxInfoUI(kTreasureBoxInfoType type, int boxId);
  virtual void hideBoxInfoUI();
  virtual void showBoxCompleteUI(const std::vector<OneRewardItem>& items, int boxItemId);
  virtual void hideBoxCompleteUI();
  virtual void setCameraOrth();
  virtual void setCameraRevert();
  virtual void requestTreasureBoxData();
  virtual void requestOpenTreasureBox(int boxGroupId, int useGem);

 protected:
  void AddListeners() override;

 private:
  virtual void ShowBoxes(int kind);
  virtual void OnRelink();
};

}  // namespace game
