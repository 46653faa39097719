#pragma once
#include "client/core/IDataModelProx.h"
#include "client/messages/Refused.h"
#include "client/messages/UserMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Signal.h"

namespace game {

// The shop of the player who was visited last.
class UserDetailDataProy : public TSingletonHotfix<UserDetailDataProy>, public IDataModelProx {
  SCRIPTED
 public:
  // Null before Init and after Clear.
  Reply<Response_User_Detail> currVisitUserData;
  Signal<> onVisitData;  // it is another one
  Signal<Refused> onRefused;

  void Init() override {
    currVisitUserData = std::make_shared<Response_User_Detail>();
    OnReply(this, &UserDetailDataProy::OnResponseUserDetail,
            [this] { onRefused.Fire(Refused::kServerFault); });
  }
  void Clear() override { currVisitUserData = nullptr; }
  virtual void OnResponseUserDetail(const Reply<Response_User_Detail>& reply) {
    if (reply->errorCode) return onRefused.Fire(Refused(reply->errorCode));
    currVisitUserData = reply;
    onVisitData.Fire();
  }
};

}  // namespace game
