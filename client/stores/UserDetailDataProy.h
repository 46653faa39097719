#pragma once
#include "client/core/IDataModelProx.h"
#include "client/messages/Refused.h"
#include "client/messages/UserMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Signal.h"

namespace game {

// A visited player's shop, and whose it is.
struct UserIndoorData {
  std::string userUId;
  UserData userData;
  GuildData guildData;
  ShopData shopData;
  FloorData floorData;
  WallData wallData;
  std::vector<OneFurniture> furnitureList;
};

// The player who was visited last.
class UserDetailDataProy : public TSingletonHotfix<UserDetailDataProy>, public IDataModelProx {
  SCRIPTED
 public:
  // Null before Init and after Clear.
  std::shared_ptr<UserIndoorData> currVisitUserData;
  std::vector<OnePetInfo> visitedPets;  // they live in his furniture
  Signal<> onVisitData;                 // it is another one
  Signal<Refused> onRefused;

  void Init() override {
    currVisitUserData = std::make_shared<UserIndoorData>();
    OnReply(this, &UserDetailDataProy::OnResponseUserDetail,
            [this] { onRefused.Fire(Refused::kServerFault); });
  }
  void Clear() override { currVisitUserData = nullptr; }
  virtual void OnResponseUserDetail(const Reply<Response_User_Detail>& reply) {
    if (!currVisitUserData) return;
    if (reply->errorCode) {
      LogError("Response_User_Detail error:", reply->message);
      return onRefused.Fire(Refused(reply->errorCode));
    }
    *currVisitUserData = {reply->userId,    reply->userData, reply->guildData,    reply->shopData,
                          reply->floorData, reply->wallData, reply->furnitureList};
    visitedPets = reply->petList;
    onVisitData.Fire();
  }
};

}  // namespace game
