#include "client/core/Tips.h"
#include "client/messages/Refused.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/WindowEvents.h"
#include "client/union/UnionSystem.h"

namespace game {

void UnionSystem::AddWindows() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::UnionEvent::SHOWUI_UNIONINFO, this, &UnionSystem::showSelfUnionInfoUI);

  auto failed = [] { TellRefusal(int(Refused::kServerFault)); };
  OnReply(this, &UnionSystem::getFindUnionDataResp);
  OnReply(this, &UnionSystem::getFindPlayerDataResp);
  OnReply(this, &UnionSystem::getSetUnionInfoResp, failed);
  OnReply(this, &UnionSystem::getSetUnionMemberJobResp, failed);
  OnReply(this, &UnionSystem::getKickoutUnionMemberResp, failed);
}

void UnionSystem::showSelfUnionInfoUI() {
  if (User().playerData->hasUnion()) return showUnionInfoUI(User().unionDetailInfo);
  ShowTip("请先加入一个联盟");
  Trigger(GameEventType::UnionEvent::SHOWUI_UNIONFINDTOOL);
}

void UnionSystem::showUnionInfoUI(const UnionDetailInfo&) {}

void UnionSystem::getFindUnionDataResp(const Reply<Response_Union_List>&) {}

void UnionSystem::getFindPlayerDataResp(const Reply<Response_Union_UserData>&) {}

void UnionSystem::getSetUnionInfoResp(const Reply<Response_Union_SetInfo>& reply) {
  if (reply->errorCode) return TellRefusal(reply->errorCode);
  User().SetUnionDetail(reply->unionDetailData);
}

void UnionSystem::getSetUnionMemberJobResp(const Reply<Response_Union_SetUserRole>& reply) {
  if (reply->errorCode) return TellRefusal(reply->errorCode);
  User().SetUnionDetail(reply->unionDetailData);
}

void UnionSystem::getKickoutUnionMemberResp(const Reply<Response_Union_KickOut>& reply) {
  if (reply->errorCode) return TellRefusal(reply->errorCode);
  User().SetUnionDetail(reply->unionDetailData);
}

}  // namespace game
