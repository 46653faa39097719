#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/UnionMessages.h"
#include "client/player/ChangeNameView.h"
#include "client/player/PlayerInfoPanelView.h"
#include "client/player/PlayerUpView.h"

namespace game {

// Opens the player's own windows when they are asked for, looks up other players, and tells what changes with a login,
// a new level and every value.
class PlayerSystem : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last.
  Ref<PlayerInfoPanelView> _roleInfoPanel;  // with his own card
  Ref<ChangeNameView> _changeNamePanel;
  Ref<MsgBoxPlayerUpItemUIView> _msgBoxView;

  // ---- Windows
  virtual void showSelfRoleInfoPanel();
  // Not while it shows somebody else.
  virtual void refreshSelfRoleInfoPanel();
  virtual void ShowRoleInfoPanel(const std::shared_ptr<PlayerInfoData>& data);
  virtual void HideRoleInfoPanel();
  virtual void ShowChangeNamePanel();
  virtual void HideChangeNamePanel();
  virtual void ShowPlayerUpView();
  virtual void HidePlayerUpView();
  virtual void ShowMsgBoxPlayerUpItemView(const std::shared_ptr<PlayerUpItemData>& data);

  // ---- Requests
  virtual void requestCustom(int gender, const RoleDress& dress);
  virtual void request_getOtherUserData(const std::string& userId);
  virtual void getOtherUserData(const Reply<Response_Union_SearchUserData>& reply);

  void ReInitSystem() override;

  // The setting that tells that he has looked back today.
  static std::string LookBackMark();

  void OnUpdate() override;

 protected:
  void AddListeners() override;

 private:
  virtual void LoggedIn();
  virtual void ReportRole(const std::string& name);
  virtual void ValueChanged(const Response_User_DataChange& news);
  virtual void EnergyChanged();
  virtual void MoneyChanged(int itemId, int64_t change);
  // They fly to where they are counted.
  virtual void PrizesSeen(const std::map<int, int64_t>& prizes);
  virtual void LeveledUp(uint32_t old);
  virtual void Renamed(bool agreed);
  virtual void OnResponseCommonReward(const Reply<Response_User_CommonReward>& reply);

  int celebrated_ = 0;  // the level before those that the player has not been congratulated on; 0 for none
};

}  // namespace game
