#pragma once
#include "client/config/GlobalBuffType.h"
#include "client/config/StoreConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/BuffMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/reflect/Property.h"

namespace game {

// Something that is better in the whole town for a while.
struct GlobalBuffData {
  int buffuId = 0;
  GlobalBuffType buffType{};
  ActivityBuff buffInfo;
  const GlobalBuffConfig* config = nullptr;  // its picture
  Moment end;

  GlobalBuffData() = default;
  GlobalBuffData(int uid, const ActivityBuff& info) { SetInfo(uid, info); }
  void SetInfo(int uid, const ActivityBuff& info);

  PROPERTY int remainTime() const { return end.Left(); }
  // In the player's language.
  PROPERTY std::string title_0() const { return In(&ActivityBuffText::buffTitle); }
  PROPERTY std::string title_1() const { return In(&ActivityBuffText::buffTitle1); }
  // What it does, "+" and how much.
  PROPERTY std::string title_2() const { return In(&ActivityBuffText::buffTitle2); }
  PROPERTY std::string title_3() const { return In(&ActivityBuffText::buffText); }
  PROPERTY std::string con() const { return In(&ActivityBuffText::buffConform); }
  PROPERTY std::string herald() const { return In(&ActivityBuffText::buffHerald); }  // "-1" for none

  // ---- For scripts
  PROPERTY int endTime() const { return end.Time(); }
  PROPERTY const std::vector<ActivityBuffText>& textList() const { return buffInfo.textList; }

 private:
  std::string In(std::string ActivityBuffText::*text) const;
};

// What runs for everybody in town; prices, deals and journeys ask here.
class GlobalBuffDataProxy : public TSingletonHotfix<GlobalBuffDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Buffs = std::vector<std::shared_ptr<GlobalBuffData>>;

  void Init() override;
  void Clear() override;

  Buffs globalBuffDatas;  // in the order in which they came

  // Null when nothing of that kind runs.
  virtual std::shared_ptr<GlobalBuffData> GetGlobalBuffData(GlobalBuffType buffType) const;
  virtual const Buffs& GetAllGlobalBuffData() const { return globalBuffDatas; }
  virtual void ClearOneGlobalBuffData(int buffuId);

 private:
  virtual void updateGlobalBuffData(const ActivityBuff& buffInfo);
  virtual void Take(const std::vector<ActivityBuff>& list);
  virtual void getGlobalBuffDataResp(const Reply<Response_Activity_Buff_Info>& reply);
  virtual void getGlobalBuffRefreshDataResp(const Reply<Response_Activity_Buff_Refresh>& reply);
  virtual void getGlobalBuffUpdateDataResp(const Reply<Response_Activity_Buff_Update>& reply);
};

}  // namespace game
