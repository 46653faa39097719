#pragma once
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/ActivityMessages.h"
#include "client/messages/Refused.h"
#include "client/messages/RewardMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// What the day brings: a gift that is simply there, and a box for an advert.
class GiftsDataProxy : public TSingletonHotfix<GiftsDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  void Init() override;
  void Clear() override;

  virtual bool HasGift() const { return gift.opening == 1; }
  // For players with a card the box needs no advert.
  virtual bool HasBox() const { return boxes.dailyBoxState != 0 || boxes.vipBoxState != 0; }
  // For the advert that he has watched, or with his card.
  virtual void AskForBox();

  DailyGift gift;  // the one that is there, or comes next
  Response_User_DailyBoxInfo boxes;
  Moment nextGift;
  Signal<std::vector<OneRewardItem>> onReward;
  Signal<Refused> onRefused;

 private:
  virtual void TakeList(const Reply<Response_Activity_List>& reply);
  virtual void TakeGift(const Reply<Response_Activity_DailyGiftReward>& reply);
  virtual void TakeBoxes(const Reply<Response_User_DailyBoxInfo>& reply);
  virtual void OpenBox(const Reply<Response_User_DailyBoxReward>& reply);
  virtual void Show(const DailyGift& told);
  virtual void Refuse(int why);
};

}  // namespace game
