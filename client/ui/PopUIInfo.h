#pragma once
#include "client/config/GlobalBuffType.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/messages/UnionTaskMessages.h"
#include "client/ui/CommonReward.h"

namespace game {

// What a pop-up announces; of two that wait, the one with the smaller number comes first.
enum class ReceiveInfoUIType {
  LookBack,
  UnoinTaskResult,
  BuyGoodsComplete,
  VipBuyComplete,
  CommonReward,
  ShopperLvUp,
  StarUpEffectTrigger_return,
  StarUpEffectTrigger_double,
  StarUpEffectTrigger_super,
  AdvacedEquip,
  DrawingUpLv,
  UnLockDrawing,
  GetItem,
  ActivateDrawing,
  DrawingStarUp,
  ExploreEquipDamaged,
  ExploreEquipDamagedInfo,
  ExploreAward,
  UnlockWorker,
  WorkerUp,
  LuxuryUp,
  GlobalBuff,
  SpecialAchievement,
  DirectPurchasePush,
  UnionTaskTip,
  DailyTaskTip,
  Hint,
  UnlockSystem,
  GuideTrigger
};

// Who opens a pop-up: an event of the client, or one for the scripts.
struct NOT_REFLECTED PopUpRoute {
  std::string_view event;
  const char* script = nullptr;

  // Whether anybody would open it.
  bool IsServed() const;
  template <class... Values>
  void operator()(const Values&... values) const {
    if (script) return Tell(script, values...);
    Trigger(event, values...);
  }
};

// A pop-up that waits for its turn. Its classes differ in what they tell the one who opens it. As an object it is to
// scripts what it really is.
//   AnnouncePopUp(std::make_shared<Award_AboutVal>(ReceiveInfoUIType::LuxuryUp, level));
struct PopUIInfoBase : Object {
  int extend = 0;  // the highest comes first, whatever its type
  ReceiveInfoUIType type = ReceiveInfoUIType::LookBack;

  PopUIInfoBase() = default;
  explicit PopUIInfoBase(ReceiveInfoUIType kind) : type(kind) {}
  NOT_REFLECTED virtual void Open(const PopUpRoute& to) const { to(); }
};

// AdvacedEquip, DrawingUpLv, UnLockDrawing, GetItem, ActivateDrawing and DrawingStarUp.
struct queueItem : PopUIInfoBase {
  std::string equipuid;  // a new piece of equipment in the bag
  int equipid = 0;       // its quality row; for the types about drawings the drawing
  int itemid = 0;
  int64_t count = 1;

  queueItem() = default;
  queueItem(ReceiveInfoUIType kind, const std::string& uid, int equip, int item, int64_t amount)
      : PopUIInfoBase(kind), equipuid(uid), equipid(equip), itemid(item), count(amount) {}
};

// All types that need one number.
struct Award_AboutVal : PopUIInfoBase {
  int val = 0;
  Award_AboutVal() = default;
  Award_AboutVal(ReceiveInfoUIType kind, int value) : PopUIInfoBase(kind), val(value) {}
  NOT_REFLECTED void Open(const PopUpRoute& to) const override { to(val); }
};
struct Award_AboutWorker : PopUIInfoBase {
  int workerId = 0;
  NOT_REFLECTED void Open(const PopUpRoute& to) const override { to(workerId); }
};
struct Award_AboutCommon : PopUIInfoBase {
  std::vector<CommonRewardData> allRewardList;
  Award_AboutCommon() : PopUIInfoBase(ReceiveInfoUIType::CommonReward) {}
  explicit Award_AboutCommon(std::vector<CommonRewardData> rewards) : Award_AboutCommon() {
    allRewardList = std::move(rewards);
  }
  NOT_REFLECTED void Open(const PopUpRoute& to) const override { to(allRewardList); }
};
struct Award_AboutBuyGoods : PopUIInfoBase {
  std::string atlas, icon, tag;
  NOT_REFLECTED void Open(const PopUpRoute& to) const override { to(atlas, icon, tag); }
};
struct Award_AboutDirectPurchase : PopUIInfoBase {
  std::string directPurchaseUid;
  bool needShowToggle = false;
  NOT_REFLECTED void Open(const PopUpRoute& to) const override { to(directPurchaseUid, needShowToggle); }
};
struct Award_AboutHint : PopUIInfoBase {
  int helpId = 0;
  std::function<void()> skipBtnPrepositionHandler;
  int value = 0;
  NOT_REFLECTED void Open(const PopUpRoute& to) const override {
    to(helpId, skipBtnPrepositionHandler, value);
  }
};
struct Award_AboutGlobalBuff : PopUIInfoBase {
  GlobalBuffType buffType = GlobalBuffType::none;
  NOT_REFLECTED void Open(const PopUpRoute& to) const override { to(buffType); }
};
struct Award_AboutUnionTaskResult : PopUIInfoBase {
  std::shared_ptr<Response_Union_TaskResult> data;
  NOT_REFLECTED void Open(const PopUpRoute& to) const override { to(data); }
};

}  // namespace game
