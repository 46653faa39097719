#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/DesignMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// One size of the shop in few bytes, for scripts.
struct ExtensionData {
  uint8_t sequence = 0;
  uint16_t level = 0;
  std::string icon;
  uint32_t money = 0;
  uint8_t diamond = 0;
  uint32_t time = 0;
  uint8_t size_x = 0, size_y = 0, furniture = 0;
};

// Makes the shop larger, one level after another: for gold after some time, for gems at once.
class ExtensionSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void ShowExtensionPanel();
  virtual void HideExtensionPanel();
  virtual void ShowExtendingPanel();
  virtual void hideExtendingPanel();
  virtual void ShowExtensionFinishPanel();

  virtual void SendCoinExtension();
  virtual void SendDimoExtension();  // for gems, at once
  // Ends the time that is left, for gems.
  virtual void PostExtensionFinishRequest();

 protected:
  void AddListeners() override;

 private:
  virtual void ExtensionCallbacks();
  virtual void OnUpgrade(const Reply<Response_Design_ShopUpgrade>& reply);
  virtual void OnImmediately(const Reply<Response_Design_ShopImmediately>& reply);
  virtual void OnFinish(const Reply<Response_Design_ShopFinish>& reply);
  virtual void OnRefresh(const Reply<Response_Design_ShopRefresh>& reply);
  // The shop has its new size.
  virtual void Grown(const ShopData& data);
};

}  // namespace game
