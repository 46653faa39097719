#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/EquipMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/ui/PopUIInfo.h"

namespace game {

class ReceiveAwardUIView;

// Shows pop-ups one after another, whatever comes in at once: rewards, new levels, news. It asks the scripts for a
// turn, shows all that wait, each when the one before has said GO_ON, and gives the turn back.
class ReceiveAwardUIMediator : public BaseSystem {
  SCRIPTED
 public:
  // Its turn: one is seen, or the next will follow.
  static inline bool ismsguishow = false;

  // Shows how an expedition ended; set by the expeditions.
  static inline std::function<void()> OpenExploreEndUI;

  Ref<ReceiveAwardUIView> receiveAwardUIView;  // for scripts: the one that was opened last

  virtual void AddReceive(const std::shared_ptr<PopUIInfoBase>& item);
  virtual void nextmsg();
  void ReInitSystem() override;

  // ---- A better quality for a piece that was just made; it comes back as a pop-up of its own
  virtual void EquipImprovingQuality(const std::string& equipuid);
  virtual void OnEquipMakeImprove(const Reply<Response_Equip_MakeImprove>& reply);

 protected:
  void AddListeners() override;

 private:
  virtual void addReceive_realy(const std::string& jsonData);
  virtual void showUI();
  virtual void AskForTurn(PopUIInfoBase& item);
  virtual void PopMsgView(const std::shared_ptr<PopUIInfoBase>& info);
  virtual void HideAward();
  virtual bool IsToast();

  std::vector<std::shared_ptr<PopUIInfoBase>> msgQueue;  // the next one first
};

// Lets a pop-up wait for its turn.
void AnnouncePopUp(const std::shared_ptr<PopUIInfoBase>& info);

}  // namespace game
