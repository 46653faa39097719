#pragma once
#include "client/core/BaseSystem.h"
#include "client/player/PlayerInfoPanelView.h"
#include "client/union/messages/UnionMessages.h"

namespace game {

struct PlayerUpItemData;

// Opens the player's own windows when they are asked for, and looks up other players.
class PlayerSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void requestCustom(int gender, const RoleDress& dress);
  virtual void request_getOtherUserData(const std::string& userId);
  virtual void getOtherUserData(const Reply<Response_Union_SearchUserData>& reply);

 protected:
  void AddListeners() override;

 private:
  virtual void showSelfRoleInfoPanel();
  virtual void refreshSelfRoleInfoPanel();
  virtual void ShowRoleInfoPanel(const std::shared_ptr<PlayerInfoData>& data);
  virtual void showMsgBoxPlayerUpItem(const std::shared_ptr<PlayerUpItemData>& data);
};

}  // namespace game
