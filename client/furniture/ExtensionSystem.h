#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/DesignMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// Makes the shop larger, one level after another: for gold after some time, for gems at once.
class ExtensionSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void SendExtension(bool forGems);
  // Ends the time that is left, for gems.
  virtual void PostExtensionFinishRequest();

 protected:
  void AddListeners() override;

 private:
  virtual void OnUpgrade(const Reply<Response_Design_ShopUpgrade>& reply);
  virtual void OnImmediately(const Reply<Response_Design_ShopImmediately>& reply);
  virtual void OnFinish(const Reply<Response_Design_ShopFinish>& reply);
  virtual void OnRefresh(const Reply<Response_Design_ShopRefresh>& reply);
  // The shop has its new size.
  virtual void Grown(const ShopData& data);
};

}  // namespace game
