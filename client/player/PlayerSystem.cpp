#include "client/player/PlayerSystem.h"

#include "client/core/EventController.h"
#include "client/player/ChangeNameView.h"
#include "client/player/PlayerUpView.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Tips.h"

namespace game {

void PlayerSystem::AddListeners() {
  using Events = GameEventType;
  EventController* events = EventController::inst();
  events->AddListener(Events::SHOWUI_SELFROLEINFO, this, &PlayerSystem::showSelfRoleInfoPanel);
  events->AddListener(Events::REFRESH_SELFROLEINFO, this, &PlayerSystem::refreshSelfRoleInfoPanel);
  events->AddListener(Events::SHOWUI_ROLEINFO, this, &PlayerSystem::ShowRoleInfoPanel);
  events->AddListener(Events::HIDEUI_ROLEINFO, this, [] { GUIManager::HideView<PlayerInfoPanelView>(); });
  // The wardrobe has no window yet.
  events->AddListener(Events::SHOWUI_SHOPKEEPERPANEL, this, [] { ShowTip("尚未开放，敬请期待！"); });
  events->AddListener(Events::SHOWUI_CHANGENAME, this, [] { GUIManager::OpenView<ChangeNameView>(); });
  events->AddListener(Events::HIDEUI_CHANGENAME, this, [] {
    if (GUIManager::Shown<ChangeNameView>()) GUIManager::HideView<ChangeNameView>();
  });
  events->AddListener(Events::SHOWUI_PLAYERUPUI, this, [] { GUIManager::OpenView<PlayerUpView>(); });
  events->AddListener(Events::HIDEUI_PLAYERUPUI, this, [] { GUIManager::HideView<PlayerUpView>(); });
  events->AddListener(Events::SHOWUI_MSGBOXPLAYERUPITEMUI, this, &PlayerSystem::showMsgBoxPlayerUpItem);
  events->AddListener(Events::SocialEvent::REQUEST_OTHERUSERDATA, this,
                      &PlayerSystem::request_getOtherUserData);
  events->AddListener(Events::REQUESTUSERCUSTOM, this, &PlayerSystem::requestCustom);
  OnReply(this, &PlayerSystem::getOtherUserData);
}

void PlayerSystem::showSelfRoleInfoPanel() {
  GUIManager::OpenView<PlayerInfoPanelView>([](PlayerInfoPanelView* view) { view->ShowSelfInfo(); });
}

void PlayerSystem::refreshSelfRoleInfoPanel() {
  if (auto* view = GUIManager::Shown<PlayerInfoPanelView>()) view->ShowSelfInfo();
}

void PlayerSystem::ShowRoleInfoPanel(const std::shared_ptr<PlayerInfoData>& data) {
  GUIManager::OpenView<PlayerInfoPanelView>([data](PlayerInfoPanelView* view) { view->RefreshUIData(data); });
}

void PlayerSystem::showMsgBoxPlayerUpItem(const std::shared_ptr<PlayerUpItemData>& data) {
  GUIManager::OpenView<MsgBoxPlayerUpItemUIView>(
      [data](MsgBoxPlayerUpItemUIView* view) { view->setMsgText(*data); });
}

void PlayerSystem::requestCustom(int gender, const RoleDress& dress) {
  Request_User_Custom request;
  request.gender = gender;
  request.userDress = dress;
  Send(request);
}

void PlayerSystem::request_getOtherUserData(const std::string& userId) {
  Request_Union_SearchUserData request;
  request.userId = userId;
  Send(request);
}

void PlayerSystem::getOtherUserData(const Reply<Response_Union_SearchUserData>& reply) {
  if (reply->errorCode) return;
  int away = reply->lastActiveTime < 1 ? -1 : reply->serverTime - reply->lastActiveTime;
  auto data = std::make_shared<PlayerInfoData>(
      PlayerInfoData{reply->userData, reply->unionData, reply->petInfo, reply->vipData, away, reply->userId});
  PlayerData& self = *UserDataProxy::inst()->playerData;
  if (reply->userId == self.userUid) self.memberJob = reply->unionData.memberJob;
  Trigger(GameEventType::SHOWUI_ROLEINFO, data);
}

}  // namespace game
